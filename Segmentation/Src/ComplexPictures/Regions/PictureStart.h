#pragma once

#include "ComplexPictures/Regions/GrowingPicture.h"

namespace Velmora {

// How a picture begins from its seed: either as a rectangle that needs no further growth, or as a first region.
struct CPictureStart {
    CComplexPictureRegion Picture;
    bool IsFinished = false;
};
CPictureStart StartPicture(const Image::IRegion& seed, const CPicturesPage& page);

}
