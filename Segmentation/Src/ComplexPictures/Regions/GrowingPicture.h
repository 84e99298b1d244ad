#pragma once

#include "ComplexPictures/PicturesPage.h"

#include <unordered_set>

namespace Velmora {

inline void SetRegion(CComplexPictureRegion& picture, const CRegionPtr& region)
{
    picture.Region = region;
    picture.Rect = GetRegionRect(*region);
}

// A picture in the course of its growth.
struct CGrowingPicture {
    CComplexPictureRegion Picture;
    std::unordered_set<const CRectangularArea*> Taken; // objects of the page that are part of it

    bool HasTaken(const CRectangularArea* object) const { return Taken.contains(object); }
    // False: the picture covers all of the place already.
    bool Add(const Image::IRegion& place);
};

// Whether the place holds a line that is surely text, beside those that the picture covers. One without a region covers
// its rectangle.
bool HasForeignText(
    const CSRect& place, const CSRect& picture, const Image::IRegion* pictureRegion, const CPicturesPage& page);

}
