/*
 * Builds, combines and measures regions on top of the library's IRegion. The library's operations
 * change a region in place, so functions that return a new one work on a clone or a fresh region.
 * The gap functions and FillRowGaps all start from the row hulls, while FillRowGaps and FillHoles
 * alter the caller's region.
 */
#include "Toolset/Src/Images/Regions.h"

#include "Platform/Image/RunList.h"

namespace Velmora {

namespace {

Vtl::CArray<Vtl::CRect> getRowHullRects(const Image::IRegion& region)
{
    Vtl::CArray<Vtl::CRect> rects;
    region.GetRowHullRects(rects);
    return rects;
}

// Compares neighbouring runs, so a row with fewer than two has no gap. The width itself isn't
// enough: [0, 4) and [10, 12) pass for 5 but not for 6.
bool hasGapAbove(const CSInterval* row, int width)
{
    const CSInterval* const end = Image::FindEndOfRuns(row);
    return std::adjacent_find(row, end, [=](CSInterval a, CSInterval b) { return b.start - a.end > width; }) != end;
}

}

CRegionPtr CreateEmptyRegion()
{
    return Image::CreateRegion({});
}

CRegionPtr CreateRegionFromSRects(const Vtl::CArray<CSRect>& rects)
{
    return Image::CreateRegionFromRects(Vtl::CArray<Vtl::CRect>(rects.begin(), rects.end()));
}

Vtl::CArray<CSRect> GetRegionSRects(const Image::IRegion& region)
{
    Vtl::CArray<Vtl::CRect> rects;
    region.GetRects(rects);
    return Vtl::CArray<CSRect>(rects.begin(), rects.end());
}

Vtl::CArray<CSRect> GetRectsOutsideRegion(const CSRect& rect, const Image::IRegion& region)
{
    const CRegionPtr rest = Image::CreateRegion(rect);
    rest->Subtract(region);
    return GetRegionSRects(*rest);
}

CRegionPtr GetIntersection(const Image::IRegion& a, const Image::IRegion& b)
{
    CRegionPtr common = a.Clone();
    common->IntersectWith(b);
    return common;
}

CRegionPtr GetIntersection(const Image::IRegion& region, const CSRect& rect)
{
    CRegionPtr common = region.Clone();
    common->IntersectWithRect(rect);
    return common;
}

CRegionPtr GetUnion(const Image::IRegion& a, const Image::IRegion& b)
{
    CRegionPtr both = a.Clone();
    both->UniteWith(b);
    return both;
}

// Turns each hull into the strip before it: with x = 5, a hull from 12 to 30 becomes 5 to 12. An x
// beyond the hull's left side would put left after right.
CRegionPtr CreateLeftGapRegion(int x, const Image::IRegion& region)
{
    Vtl::CArray<Vtl::CRect> rects = getRowHullRects(region);
    for (Vtl::CRect& rect : rects)
        rect = {x, rect.top, rect.left, rect.bottom};
    return Image::CreateRegionFromRects(rects);
}

CRegionPtr CreateRightGapRegion(const Image::IRegion& region, int x)
{
    Vtl::CArray<Vtl::CRect> rects = getRowHullRects(region);
    for (Vtl::CRect& rect : rects)
        rect = {rect.right, rect.top, x, rect.bottom};
    return Image::CreateRegionFromRects(rects);
}

Vtl::CArray<CRegionPtr> GetRegionParts(const Image::IRegion& region)
{
    Vtl::CArray<CRegionPtr> parts;
    region.SplitIntoParts(parts);
    return parts;
}

// Builds all the parts just to count them; a caller that needs both should take the size of
// GetRegionParts.
int CountParts(const Image::IRegion& region)
{
    return GetRegionParts(region).Size();
}

bool RegionHasWideGapRows(const Image::IRegion& region, int minGap, int minRows)
{
    // With a negative minRows even a first row without a gap would count as enough.
    Vtl::CheckInternal(minGap >= 0 && minRows >= 0);
    const Vtl::CRect bounds = region.GetBoundingRect();
    int rowsWithGap = 0;
    for (int y = std::max(bounds.top, 0); y < bounds.bottom; ++y) {
        // A single row without a wide gap starts the count again.
        rowsWithGap = hasGapAbove(region.GetRow(y), minGap) ? rowsWithGap + 1 : 0;
        if (rowsWithGap > minRows)
            return true;
    }
    return false;
}

void FillRowGaps(Image::IRegion& region)
{
    region.SetRects(getRowHullRects(region));
}

void FillHoles(Image::IRegion& region)
{
    Vtl::CArray<CRegionPtr> holes;
    // The holes are collected before the region changes.
    region.GetHoles(holes);
    for (const CRegionPtr& hole : holes)
        region.UniteWith(*hole);
}

}
