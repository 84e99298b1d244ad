#include "MultiColumn/StructureFinder/IncutRegions.h"

#include "Platform/Image/RunList.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

bool intersectsAny(const Image::IRegion& region, const CRegions& columns)
{
    return std::ranges::any_of(columns, [&](const CRegionPtr& column) { return column->Intersects(region); });
}

// The parts above the row, then those below it.
CRegions cutAtRow(const Image::IRegion& region, int y)
{
    const CSRect rect = GetRegionRect(region);
    CRegions parts = GetRegionParts(*GetIntersection(region, CSRect(rect.left, rect.top, rect.right, y)));
    parts.AppendArray(GetRegionParts(*GetIntersection(region, CSRect(rect.left, y, rect.right, rect.bottom))));
    return parts;
}

// What belongs to only one of two neighbouring rows.
int getStepLength(const CSInterval* row, const CSInterval* nextRow)
{
    Vtl::CArray<CSInterval> step(
        Image::FindEndOfRuns(row) - row + (Image::FindEndOfRuns(nextRow) - nextRow) + 1, CSInterval());
    Image::CombineRuns<Image::SO_Xor>(row, nextRow, step.data());
    return Image::GetRunsLength(step.data());
}

class CIncutRegionsRefiner {
public:
    // Both are lent.
    CIncutRegionsRefiner(const CColumnedRegion& region, const CRegions& columns)
        : region(region), content(region.GetContent()), columns(columns)
    {
        for (const CRegionPtr& column : columns)
            columnsRect |= GetRegionRect(*column);
    }

    CRegions Refine(const CRegions& incuts) const;

private:
    void splitBetweenColumns(const CRegionPtr& incut, CRegions& pieces) const;
    int findRowBetweenColumns(const Image::IRegion& incut, const Image::IRegion& gaps) const;
    CRegions splitAtEdgeOfColumns(const Image::IRegion& incut) const;
    int findStep(const Image::IRegion& incut, int y) const;
    CRegions splitAlongBlocks(const Image::IRegion& incut) const;

    const CColumnedRegion& region;
    const CPageContent& content;
    const CRegions& columns;
    CSRect columnsRect;
};

CRegions CIncutRegionsRefiner::Refine(const CRegions& incuts) const
{
    CRegions pieces, refined, parts;
    for (const CRegionPtr& incut : incuts)
        splitBetweenColumns(incut, pieces);
    for (const CRegionPtr& piece : pieces) {
        CRegions found = splitAtEdgeOfColumns(*piece);
        if (found.empty() && !piece->IsRectangle() && intersectsAny(*piece, columns))
            found = splitAlongBlocks(*piece);
        if (found.empty())
            refined.Add(piece);
        else
            parts.AppendArray(found);
    }
    refined.AppendArray(parts);
    return refined;
}

// An incut loses the gaps in its rows, unless columns run through them: then it is cut where these end.
void CIncutRegionsRefiner::splitBetweenColumns(const CRegionPtr& incut, CRegions& pieces) const
{
    if (!RegionHasWideGapRows(*incut, 0, 0)) {
        pieces.Add(incut);
        return;
    }
    const CRegionPtr filled = incut->Clone();
    FillRowGaps(*filled);
    const CRegionPtr gaps = filled->Clone();
    gaps->Subtract(*incut);
    const int y = findRowBetweenColumns(*incut, *gaps);
    if (y == -1) {
        pieces.Add(filled);
        return;
    }
    for (const CRegionPtr& part : cutAtRow(*incut, y))
        splitBetweenColumns(part, pieces);
}

// The middle of the longest stretch of rows that have neither a column in the gaps nor a word in the incut. -1: none.
int CIncutRegionsRefiner::findRowBetweenColumns(const Image::IRegion& incut, const Image::IRegion& gaps) const
{
    CIntervals occupied;
    for (const CRegionPtr& column : columns) {
        if (const CSRect common = GetRegionRect(*GetIntersection(gaps, *column)); !common.IsEmpty())
            occupied.Add(GetRows(common));
    }
    if (occupied.empty())
        return -1;
    const CSRect incutRect = GetRegionRect(incut), gapsRect = GetRegionRect(gaps);
    const CRegionPtr band =
        GetIntersection(incut, CSRect(incutRect.left, gapsRect.top, incutRect.right, gapsRect.bottom));
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, GetRegionRect(*band))) {
        if (RegionIntersects(*band, *word))
            occupied.Add(GetRows(word->GetRect()));
    }
    IntervalsSortAndUniteClose(occupied, 0);
    CIntervals free = GetIntervalsGaps(occupied);
    ClipIntervals(GetRows(gapsRect), free);
    const auto longest = std::ranges::max_element(free, {}, &CSInterval::Length);
    // Both sides get something, so that the search comes to an end.
    return longest != free.end() && GetCenter(*longest) > incutRect.top ? GetCenter(*longest) : -1;
}

// Divides what reaches over the top or the bottom of the columns there, where it becomes wider or narrower. None: it
// stays whole.
CRegions CIncutRegionsRefiner::splitAtEdgeOfColumns(const Image::IRegion& incut) const
{
    const CSRect rect = GetRegionRect(incut);
    const int height = region.TextHeight;
    const auto straddles = [&](int y) { return rect.top < y - height && rect.bottom > y + height; };
    const int edge = straddles(columnsRect.top) ? columnsRect.top : columnsRect.bottom;
    const int y = straddles(edge) ? findStep(incut, edge) : -1;
    return y == -1 ? CRegions() : cutAtRow(incut, y);
}

// The row near the given one at which the outline of the incut has its longest horizontal step. -1: the step is short,
// or text stands there.
int CIncutRegionsRefiner::findStep(const Image::IRegion& incut, int y) const
{
    const CSRect rect = GetRegionRect(incut);
    const int reach = 2 * region.TextHeight;
    if (rect.top > y - reach || rect.bottom < y + reach)
        return -1;
    int bestRow = -1, maxLength = 0;
    for (int row = y - reach + 1; row < y + reach; ++row) {
        const int length = getStepLength(incut.GetRow(row - 1), incut.GetRow(row));
        if (length > maxLength) {
            maxLength = length;
            bestRow = row;
        }
    }
    const bool isLong = maxLength >= std::max(4 * region.TextHeight, rect.Width() / 6);
    if (!isLong || bestRow < rect.top + reach || bestRow > rect.bottom - reach)
        return -1;
    const CSRect strip(rect.left, bestRow - 1, rect.right, bestRow + 1);
    const auto crosses = [&](const CWordFragment* word) { return Intersects(*word, strip); };
    return std::ranges::any_of(CollectObjectsInRect(*content.WordFragments, strip), crosses) ? -1 : bestRow;
}

// What lies in each block of the smallest part of the cut page that has the incut. None: it is a single block.
CRegions CIncutRegionsRefiner::splitAlongBlocks(const Image::IRegion& incut) const
{
    const CSRect rect = GetRegionRect(incut);
    const int tolerance = region.TextHeight / 2;
    CRxycBlocks blocks;
    const CRxycBlock* block = region.Context.GetRxycPage()->GetRoot().First();
    while (block != nullptr) {
        const bool isNear = !(Inflated(block->GetRect(), -tolerance, -tolerance) & rect).IsEmpty();
        if (isNear && block->GetRegion().Contains(incut)) {
            blocks.DeleteAll();
            block = block->First();
            continue;
        }
        if (isNear && block->IntersectsRegion(incut))
            blocks.Add(block);
        block = block->Next();
    }
    CRegions parts;
    if (blocks.Size() < 2)
        return parts;
    for (const CRxycBlock* part : blocks) {
        const CRegionPtr area = part->GetRegion().Clone();
        area->Inflate(1, 1); // blocks may have a pixel between them
        area->IntersectWith(incut);
        parts.AppendArray(GetRegionParts(*area));
    }
    return parts;
}

}

CRegions RefineIncutRegions(const CColumnedRegion& region, const CRegions& columns, const CRegions& incuts)
{
    return CIncutRegionsRefiner(region, columns).Refine(incuts);
}

}
