#pragma once

#include "Platform/Image/Region.h"

// Regions as the analysis makes and reads them: from and to 16-bit rectangles. That of one rectangle is
// Image::CreateRegion.

namespace Velmora {

using CRegionPtr = Vtl::CPtr<Image::IRegion>;
using CRegions = Vtl::CArray<CRegionPtr>;

CRegionPtr CreateEmptyRegion();
CRegionPtr CreateRegionFromSRects(const Vtl::CArray<CSRect>& rects); // the union

inline CSRect GetRegionRect(const Image::IRegion& region)
{
    return CSRect(region.GetBoundingRect());
}
// Disjoint, from top to bottom and from left to right.
Vtl::CArray<CSRect> GetRegionSRects(const Image::IRegion& region);
// The same for what the rectangle holds besides the region.
Vtl::CArray<CSRect> GetRectsOutsideRegion(const CSRect& rect, const Image::IRegion& region);

// New regions.
CRegionPtr GetIntersection(const Image::IRegion& a, const Image::IRegion& b);
CRegionPtr GetIntersection(const Image::IRegion& region, const CSRect& rect);
CRegionPtr GetUnion(const Image::IRegion& a, const Image::IRegion& b);

// What lies, row by row, between the region and a vertical line on its left or right. Rows without pixels have no gap.
CRegionPtr CreateLeftGapRegion(int x, const Image::IRegion& region);
CRegionPtr CreateRightGapRegion(const Image::IRegion& region, int x);

// The connected parts, ordered by their first pixels.
Vtl::CArray<CRegionPtr> GetRegionParts(const Image::IRegion& region);
int CountParts(const Image::IRegion& region);
// Whether more than minRows rows in succession have a gap of more than minGap pixels inside. Rows above the page don't
// count.
bool RegionHasWideGapRows(const Image::IRegion& region, int minGap, int minRows);

void FillRowGaps(Image::IRegion& region); // each row then reaches from its first pixel to its last
void FillHoles(Image::IRegion& region);

}
