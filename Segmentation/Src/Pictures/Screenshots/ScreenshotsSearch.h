#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Toolset/Src/DocumentModelObject.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// What all steps of one search for screenshots share: where they look, in what scale, and what they read there besides
// the objects of the page.
class CScreenshotsSearch {
public:
    // The region is lent. The text height is that of a usual line in it, in pixels and positive.
    CScreenshotsSearch(const CPagePtr& page, const Image::IRegion& region, int textHeight);

    const CPagePtr Page;
    const CPageContent& Content;
    const Image::IRegion& Region;
    const CSRect RegionRect;
    const int TextHeight;
    const int TallHeight, WideWidth; // what is smaller is no window: 5/3 and 3 text heights

    bool HasInRegion(const CSRect& rect) const { return Contains(RegionRect, rect) && Region.ContainsRect(rect); }
    int ToPixels(int points) const { return PointsToPixels(points, Content.GetResolution()); }
    // Whether the page's languages have thresholds of their own for the quality of text.
    bool IsSpecialLanguage() const;

    // Black and gradient separators of one direction that overlap the rectangle, then the borders of all dark zones: a
    // window that is filled with colour has no drawn frame.
    CSeparatorVariants CollectSeparators(const CSRect& rect, bool isVertical) const;
    // The latter alone. They live as long as the search.
    CSeparatorVariants GetZoneBorders(bool isVertical) const;
    bool IsStrong(const CGradientSeparator& separator) const; // enough to count

    // The text lines that overlap the rectangle. All of the region are found at the first question.
    CLines CollectLines(const CSRect& rect) const;
    const CLineFragments& GetLines() const;

private:
    void addZoneBorders(const CInvertedZone& zone);
    CWords collectWords() const;

    Vtl::CArray<Vtl::CPtr<const CGradientSeparator>> zoneBorders;
    mutable Vtl::CPtr<const CLineFragments> lines;
};

}
