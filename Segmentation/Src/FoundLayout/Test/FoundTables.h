/*
 * Builds one fixed table with merged cells for tests to share. Lines are numbered from 0 in both
 * directions, borders included, and a cell is given by the four lines around it. The rules run the
 * full width or height of the table, even through merged cells, so only the cells tell what is
 * merged.
 */
#pragma once

#include "FoundLayout/FoundTableBlock.h"

namespace Test {

// A ruled table in (100, 100, 400, 300), open at the bottom. Its rules are 3 pixels thick, with their positions in the
// middle; the contents of each cell keep the margin from these.
//
//         101   160   300   398
//     101  +-----------+-----+
//          |     0     |     |
//     150  +-----+-----+  1  |
//          |  2  |  3  |     |
//     200  +-----+-----+-----+
//          |  4  |     5     |
//     240  +-----+-----------+
//          |        6        |
inline Vtl::CPtr<Velmora::CFoundTableBlock> CreateSampleFoundTable(int margin = 10)
{
    using namespace Velmora;
    const auto vertical = [](int x) { return new CSplitPoint(true, {x - 1, 100, x + 2, 300}, SPT_BlackSeparator); };
    const auto horizontal = [](int y) { return new CSplitPoint(false, {100, y - 1, 400, y + 2}, SPT_DottedSeparator); };
    const CFoundTableGrid grid{.Borders = {vertical(101), horizontal(101), vertical(398), nullptr},
        .Horizontal = {horizontal(150), horizontal(200), horizontal(240)},
        .Vertical = {vertical(160), vertical(300)}};
    grid.Vertical[0]->SetQuality(CQuality(700));

    // In ys, 300 is no rule but the table's bottom edge.
    const int xs[] = {101, 160, 300, 398}, ys[] = {101, 150, 200, 240, 300};
    const std::array<int, 4> spans[] = {
        {0, 0, 2, 1}, {2, 0, 3, 2}, {0, 1, 1, 2}, {1, 1, 2, 2}, {0, 2, 1, 3}, {1, 2, 3, 3}, {0, 3, 3, 4}};
    CFoundTableCells cells;
    for (const auto& lines : spans) {
        const auto [left, top, right, bottom] = lines;
        // With the default margin cell 3 holds (170, 160, 290, 190). The row from 200 to 240 is
        // the lowest in height, so a margin of 20 or more leaves cells 4 and 5 without contents.
        cells.Add({{xs[left] + margin, ys[top] + margin, xs[right] - margin, ys[bottom] - margin}, lines});
    }
    return new CFoundTableBlock({100, 100, 400, 300}, grid, cells, /*needsTableAnalysis*/ true);
}

}
