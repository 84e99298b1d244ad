#pragma once

#include "TableGrid/Test/DrawnTable.h"

#include <gtest/gtest.h>

#include <span>

namespace Test {

using CPicture = std::vector<std::string>;

// A drawn table, and the picture of its cells after a merger or a splitter has been at work.
struct CChangedCells {
    const char* What;
    CPicture Drawing, Cells;
    Velmora::TTableModel Model = Velmora::TM_General;
    int TopRows = 0; // in its head
};

template<class TChange>
void ExpectCells(std::span<const CChangedCells> cases, const TChange& change)
{
    for (const auto& [what, drawing, cells, model, topRows] : cases) {
        const Vtl::CPtr<Velmora::CTableStructure> table = DrawTable(drawing, model).Structure;
        table->SetHeader(Velmora::THM_Explicit, {.TopRows = topRows});
        change(*table);
        EXPECT_EQ(GetCellsPicture(*table), cells) << what;
    }
}

}
