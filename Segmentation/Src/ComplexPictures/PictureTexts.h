#pragma once

#include "ComplexPictures/PicturesPage.h"

namespace Velmora {

// Finds the texts that lie on the pictures, but for those that are blocks of the surroundings already. Where the host
// wants no hidden text, only pictures that show text get any.
void FindPictureTexts(const CPicturesPage& page, const CNestedAnalyses& analyses, CComplexPictureRegions& pictures);

// The ruled tables on a picture that shows text.
void FindPictureTables(const CPicturesPage& page, CComplexPictureRegion& picture);

}
