#pragma once

#include "ComplexPictures/ComplexPicturesDocumentModelInstance.h"
#include "ComplexPictures/PicturesPage.h"

namespace Velmora {

// Makes blocks and picture objects of what was found on the pictures and around them. Texts on a picture that shows no
// text belong to the picture.
CPicturesReading AssembleReading(
    const CPicturesPage& page, const CComplexPictureRegions& pictures, const CNestedAnalyses& analyses);

}
