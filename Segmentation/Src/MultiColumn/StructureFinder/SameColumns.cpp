/*
 * Compares two divisions of one region by what stands in their columns rather than by their
 * outlines. Columns are paired in order, then the parts of each pair, so a different count of
 * either already makes the divisions differ. Each pair of parts passes a cheap test of its
 * rectangles before its contents are gathered and compared.
 */
#include "MultiColumn/StructureFinder/SameColumns.h"

#include "FoundLayout/FoundBlock.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

// The part of the region around what stands in it.
CRegionPtr getContentRegion(const CPageContent& content, const Image::IRegion& region)
{
    CSRect rect;
    for (const CWordFragment* word : CollectObjectsInRegion(*content.WordFragments, region))
        rect |= word->GetRect();
    for (const CBlackSeparator* rule : CollectObjectsInRect(*content.BlackSeparators[0], GetRegionRect(region))) {
        if (region.IntersectsRect(rule->GetRect()))
            rect |= rule->GetRect();
    }
    return GetIntersection(region, rect);
}

bool areSameParts(const CColumnedRegion& region, const Image::IRegion& first, const Image::IRegion& second)
{
    const CSRect firstRect = GetRegionRect(first), secondRect = GetRegionRect(second);
    // The shared area must be at least nine tenths of the smaller rectangle: of 1000 and 2000
    // square pixels, 900 must be common.
    if (10 * GetArea(firstRect & secondRect) < 9 * std::min(GetArea(firstRect), GetArea(secondRect)))
        return false;
    const CPageContent& content = region.GetContent();
    const int tolerance = std::max(CFoundBlock::GetTextMargin(content.GetResolution()), region.TextHeight / 4);
    const CRegionPtr difference = getContentRegion(content, first);
    difference->XorWith(*getContentRegion(content, second));
    // Strips no thicker than twice the tolerance vanish here, so only a broader difference counts.
    difference->Inflate(-tolerance, -tolerance);
    return difference->IsEmpty();
}

}

bool AreSameColumns(const CColumnedRegion& region, const CRegions& first, const CRegions& second)
{
    // The parts of a region come from top to bottom.
    return std::ranges::equal(first, second, [&](const CRegionPtr& a, const CRegionPtr& b) {
        return std::ranges::equal(GetRegionParts(*a), GetRegionParts(*b),
            [&](const CRegionPtr& c, const CRegionPtr& d) { return areSameParts(region, *c, *d); });
    });
}

}
