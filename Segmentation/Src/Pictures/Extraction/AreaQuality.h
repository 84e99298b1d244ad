#pragma once

#include "Pictures/Extraction/PictureArea.h"
#include "Pictures/Extraction/PictureSurroundings.h"

namespace Velmora {

// How much an area looks like a picture, and how little like text. It may be known to be an image. With boxes: an area
// that rules divide is more likely a table or a form.
CQuality RateArea(const CPictureArea& area, bool isImage, bool rateBoxes, const CPictureSearch& search,
    const CPictureSurroundings& surroundings);

// Whether pictures of the source document fill most of it.
bool IsCoveredBySourcePictures(const CSRect& rect, const CPictureSearch& search);

}
