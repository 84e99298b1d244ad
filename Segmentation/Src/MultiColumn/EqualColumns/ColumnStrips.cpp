/*
 * Distributes the blocks of a region's coverage over equal column cells, or finds that they don't
 * stand in such columns. Each block is either passed over, put into the strip of its cell, split
 * so that its parts are tried in its place, or kept as a leftover. Leftovers are then offered to
 * the strips, and at last the strips must all be wide enough. The coverage is changed on the way,
 * and splits remain even if no columns are found.
 */
#include "MultiColumn/EqualColumns/ColumnStrips.h"

#include "MultiColumn/EqualColumns/LeftoverAttachment.h"

namespace Velmora {

namespace {

Vtl::CArray<CSRect> findFreeIncuts(const CColumnedRegion& region, const CColumnCells& cells)
{
    Vtl::CArray<CSRect> incuts;
    for (const CTextColumnIncut& incut : region.PageIncuts) {
        bool isInStrip = false;
        for (int i = 0; i < cells.GetCount(); ++i)
            isInStrip |= cells.IsInStrip(incut.Rect, i);
        if (!isInStrip)
            incuts.Add(incut.Rect);
    }
    return incuts;
}

// False: it doesn't stand in a cell as a column does.
bool assignBlock(const CRxycBlock& block, const CSRect& textRect, const CColumnedRegion& region,
    const CColumnCells& cells, CBlockGroups& strips)
{
    // The caller has clipped the rectangle to the working rectangle and ruled out an empty one,
    // which keeps the cell a valid index.
    const int cell = cells.FindCellAt(textRect);
    if (!cells.IsInStrip(textRect, cell) || !cells.FillsCell(textRect) || block.GetTextHeight() == -1 ||
        2 * block.GetTextHeight() > 3 * region.TextHeight)
        return false;
    strips[cell].Add(block);
    return true;
}

// False: there are no such columns.
bool assignBlocks(CColumnedRegion& region, const CColumnCells& cells, CColumnStrips& strips)
{
    const Image::IRegion& area = *region.Context.GetRegion();
    CRxycCoverage& coverage = region.Coverage;
    bool isAnyAssigned = false;
    for (int i = 0; i < coverage.Size();) {
        const CRxycBlock& block = coverage[i];
        const CSRect rect = GetRegionRect(*GetIntersection(block.GetRegion(), area)) & region.WorkingRect;
        const CSRect textRect = block.GetContentRect() & region.WorkingRect;
        // Blocks without content here, outside the region's area or wholly within a free incut
        // have no say in whether there are columns.
        if (textRect.IsEmpty() || !area.IntersectsRect(rect) ||
            std::ranges::any_of(strips.FreeIncuts, [&](const CSRect& incut) { return Contains(incut, textRect); })) {
            ++i;
            continue;
        }
        // A single block that takes up the whole working rectangle shows no division into columns.
        if (rect == region.WorkingRect)
            return false;
        if (assignBlock(block, textRect, region, cells, strips.Strips)) {
            isAnyAssigned = true;
        } else if (cells.CrossesBoundary(rect) && block.HasChildren()) {
            coverage.SplitBlock(i); // now the next block has this index
            continue;
        } else if (strips.HasFreeIncutIn(textRect)) {
            // A block wholly within a free incut was passed over above, so this one only overlaps
            // it, and no clean division is possible.
            return false;
        } else {
            // A region of several rectangles gives one leftover for each, all pointing to the same
            // block.
            for (const CSRect& part : GetRegionSRects(block.GetRegion()))
                strips.Leftovers.Add({part, CRxycBlocks(1, &block)});
        }
        ++i;
    }
    return isAnyAssigned;
}

}

CRegionPtr CBlockGroup::CreateRegion() const
{
    const CRegionPtr region = CreateEmptyRegion();
    for (const CRxycBlock* block : Blocks)
        region->UniteWith(block->GetRegion());
    return region;
}

std::optional<CColumnStrips> BuildColumnStrips(CColumnedRegion& region, const CColumnCells& cells)
{
    CColumnStrips strips{
        .Strips = CBlockGroups(cells.GetCount(), CBlockGroup()), .FreeIncuts = findFreeIncuts(region, cells)};
    if (!assignBlocks(region, cells, strips) || !AttachLeftovers(region, cells, strips))
        return std::nullopt;
    if (!strips.Leftovers.empty() && region.Context.Has(AF_ProhibitIncuts))
        return std::nullopt;
    // With text height 20 and 3 columns in 1000 pixels this is the larger of 40 and 100. A strip
    // without blocks fails too, so no column may stay empty.
    const int minWidth = std::max(2 * region.TextHeight, region.WorkingRect.Width() / (3 * cells.GetCount() + 1));
    const auto isWide = [&](const CBlockGroup& strip) {
        return !strip.Rect.IsEmpty() && strip.Rect.Width() >= minWidth;
    };
    return std::ranges::all_of(strips.Strips, isWide) ? std::optional(std::move(strips)) : std::nullopt;
}

}
