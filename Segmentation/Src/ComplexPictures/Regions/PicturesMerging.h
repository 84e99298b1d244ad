#pragma once

#include "ComplexPictures/Regions/PictureGrower.h"

namespace Velmora {

// Joins pictures that overlap or are framed by the same edges, and lets them grow on together.
void MergePictures(CComplexPictureRegions& pictures, CPictureGrower& grower, const CPicturesPage& page);

}
