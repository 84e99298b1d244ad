/*
 * Rates a box of rules as a table with CalculateAgglomerateQuality, on grids built by hand. By
 * default the frame of 400 by 200 pixels is cut into four equal cells by one rule each way. A case
 * overrides only what it names, so the expected quality shows what that detail costs out of 1024.
 * The same lines go to the table structure and to the rating.
 */
#include "Tables/IndependentCellsAgglomerateQuality.h"

#include "Toolset/Test/PlacedPage.h"

namespace Velmora {

static Vtl::CPtr<CSplitPoint> createRule(bool isVertical, const CSRect& rect)
{
    return new CSplitPoint(isVertical, rect, SPT_BlackSeparator);
}

TEST(IndependentCellsAgglomerateQuality, WhatSpeaksAgainstATable)
{
    using CRects = std::vector<CSRect>;
    struct CCase {
        const char* what;
        int quality;
        std::vector<int> xs = {300}, ys = {200}; // inner rules
        CRects lines = {};
        CSRect rightRule = {499, 100, 501, 300};
        CRects nestedBoxes = {}, whiteGaps = {};
    };
    // The left column holds ten lines that end at its right edge, 300, and the first of them
    // continues from there into the next column.
    CRects flowingText{{300, 100, 400, 115}};
    for (int top = 100; top < 300; top += 20)
        flowingText.push_back({100, top, 300, top + 15});

    const CSRect rect(100, 100, 500, 300);
    // With four cells a spoilt one costs a quarter: the white gap leaves 3/4 * 1024 = 768. The
    // shortened side gives 1/2 * 3/4 * 1024 = 384. For the narrow cell, 20/101 = 0.198, and 0.198
    // + 0.75 * 0.802 = 0.7995 of 1024 rounds to 819.
    const CCase cases[] = {
        {.what = "nothing", .quality = 1024},
        {.what = "a single column", .quality = 0, .xs = {}},
        // Half of the frame's quality, and all of the cell at the bottom right.
        {.what = "a side is drawn for three quarters", .quality = 384, .rightRule = {499, 100, 501, 250}},
        {.what = "a white gap cuts a cell", .quality = 768, .whiteGaps = {{200, 100, 210, 200}}},
        {.what = "a box inside covers an eighth", .quality = 512, .nestedBoxes = {{110, 110, 210, 210}}},
        {.what = "lines far apart in a narrow cell",
            .quality = 819, // (100 - 80) / 101 for the cell's width, and three quarters of the rest forgiven
            .xs = {200, 300, 400},
            .ys = {},
            .lines = {{110, 100, 190, 120}, {110, 240, 190, 260}}},
        {.what = "text that goes on in the next cell", .quality = 512, .ys = {}, .lines = flowingText},
        {.what = "the same above another row", .quality = 1024, .ys = {299}, .lines = flowingText},
    };
    for (const CCase& test : cases) {
        SCOPED_TRACE(test.what);
        ::Test::CPlacedPage page;
        const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
        for (const CSRect& line : test.lines)
            lines->Add(new CLineFragment(page.AddWord(line)));
        for (const CSRect& gap : test.whiteGaps)
            page.Content->WhiteSeparators[true]->Add(new CWhiteSeparator(gap, true, CQuality::BestQuality));

        CTableSplitPoints grid{
            .Borders = {createRule(true, {99, 100, 101, 300}), createRule(false, {100, 99, 500, 101}),
                createRule(true, test.rightRule), createRule(false, {100, 299, 500, 301})}};
        for (const int x : test.xs)
            grid.Vertical.Add(createRule(true, {x - 1, 100, x + 1, 300}));
        for (const int y : test.ys)
            grid.Horizontal.Add(createRule(false, {100, y - 1, 500, y + 1}));
        CTableStructure table(rect, TM_ExplicitSeparators, 20, 100, lines);
        table.SetGrid(grid);

        CSeparatorsBox box{rect, {}};
        // The sides repeat the borders of the grid, so a shortened right rule is short in the box
        // as well as in the table.
        for (const TSide side : AllSides)
            box.Sides[side].Rect = grid.Borders[side]->GetRect();
        // The rated box is itself in the list, ahead of the boxes nested in it.
        CSeparatorsBoxes boxes{box};
        for (const CSRect& nested : test.nestedBoxes)
            boxes.Add({nested, {}});
        EXPECT_EQ(CalculateAgglomerateQuality(box, table, boxes, lines, page.Create()), CQuality(test.quality));
    }
}

}
