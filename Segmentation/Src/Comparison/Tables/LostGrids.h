#pragma once

#include "FoundLayout/FoundTableBlock.h"
#include "Platform/Document/PageObjects.h"

namespace Velmora {

// Weighs what one reading has as tables and another one as anything else: cells with words in them that stand in rows
// and columns. One scale may be asked about many pairs of readings.
class CLostGridsScale {
public:
    explicit CLostGridsScale(Vtl::CPtr<const Corvaine::IPageObjects> page) : page(std::move(page)) {}

    // From 0 to 50. The blocks are those of the two readings.
    int Weigh(const CFoundBlocks& blocks, const CFoundBlocks& otherBlocks) const;

private:
    struct CCell {
        CSRect Rect;         // its place in the grid
        bool IsTorn = false; // a word sticks out of it
        int Weight = 0;
    };
    struct CGrid {
        Vtl::CPtr<const CFoundTableBlock> Table;
        Vtl::CArray<CCell> Cells;
    };

    int weigh(const CFoundTableBlock& table, const Vtl::CArray<CSRect>& otherTables) const;
    const CGrid& getGrid(const CFoundTableBlock& table) const;

    const Vtl::CPtr<const Corvaine::IPageObjects> page;
    mutable Vtl::CArray<CGrid> grids; // of the tables seen so far
};

}
