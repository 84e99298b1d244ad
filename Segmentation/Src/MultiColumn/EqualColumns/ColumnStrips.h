#pragma once

#include "MultiColumn/EqualColumns/ColumnCells.h"

#include <ranges>

namespace Velmora {

// Blocks that belong together, and the rectangle around them and what frames them.
struct CBlockGroup {
    CSRect Rect = {};
    CRxycBlocks Blocks = {};

    void Add(const CRxycBlock& block)
    {
        Rect |= block.GetRect();
        Blocks.Add(&block);
    }
    CRegionPtr CreateRegion() const; // of the blocks
};
using CBlockGroups = Vtl::CArray<CBlockGroup>;

inline CSRect GetBoundingRect(const CBlockGroups& groups)
{
    return GetBoundingRect(groups | std::views::transform(&CBlockGroup::Rect));
}

// The blocks of a region, distributed over columns of equal width.
struct CColumnStrips {
    CBlockGroups Strips;                 // one for each column, from left to right
    CBlockGroups Leftovers = {};         // what fits into no column
    Vtl::CArray<CSRect> FreeIncuts = {}; // those of the page that stand in no column

    CSRect GetRect() const { return GetBoundingRect(Strips); } // of the columns
    bool HasFreeIncutIn(const CSRect& rect) const
    {
        return std::ranges::any_of(FreeIncuts, [&](const CSRect& incut) { return Intersects(incut, rect); });
    }
};

// None: the blocks don't stand in such columns. Blocks that lie across columns are split in the coverage.
std::optional<CColumnStrips> BuildColumnStrips(CColumnedRegion& region, const CColumnCells& cells);

}
