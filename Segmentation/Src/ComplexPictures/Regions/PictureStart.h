#pragma once

#include "ComplexPictures/Regions/GrowingPicture.h"

namespace Velmora {

// How a picture begins from its seed: either as a rectangle that needs no further growth, or as a first region.
struct CPictureStart {
    CComplexPictureRegion Picture;
    bool IsFinished = false;
};
// The former picture is the one that begins anew from a larger seed; without a region it is the first time.
CPictureStart StartPicture(const Image::IRegion& seed, const CPicturesPage& page, const CComplexPictureRegion& former);

}
