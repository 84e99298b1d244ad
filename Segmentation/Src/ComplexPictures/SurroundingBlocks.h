#pragma once

#include "ComplexPictures/PicturesPage.h"

// What the models that read the surroundings of pictures have found there.

namespace Velmora {

// Gives each analysis the blocks of its instance that are good enough, and drops analyses without any. Pictures and
// handwriting always go: this model has pictures of its own. Returns the places of the blocks that were refused.
Vtl::CArray<CSRect> ChooseBlocks(
    CNestedAnalyses& analyses, const CPicturesPage& page, const CComplexPictureRegions& pictures);

// Such a place most likely belongs to the picture beside it. The nearest one that isn't a plain rectangle grows over
// it, unless something lies between.
void GivePlacesToPictures(const Vtl::CArray<CSRect>& places, const CPicturesPage& page, const CNestedAnalyses& analyses,
    CComplexPictureRegions& pictures);

}
