/*
 * Checks the reading of a region as columns of equal width, from small geometric questions up to
 * the whole. The first tests change WorkingRect or the separators on a copy of a drawn region and
 * ask about hand-made rectangles. The later ones print a page with two columns of text, measure
 * its region and read columns from it, with a title, a table or leftovers in the way.
 */
#include "MultiColumn/EqualColumns/EqualColumns.h"

#include "MultiColumn/EqualColumns/OutsideRegions.h"
#include "MultiColumn/EqualColumns/PairedSeparators.h"
#include "MultiColumn/EqualColumns/SideInstances.h"
#include "MultiColumn/EqualColumns/StripRegions.h"
#include "MultiColumn/Test/DrawnColumnedRegion.h"
#include "PageModels/Test/PrintedPage.h"
#include "Toolset/Test/RuledTable.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CDrawnColumnedRegion;

// Two cells, 500 pixels wide. With text and spaces of 10 pixels, 25 pixels belong to neither side of a boundary.
TEST(ColumnCells, Geometry)
{
    const CDrawnColumnedRegion page({"A"});
    CColumnedRegion region = page.Region;
    region.WorkingRect = {100, 0, 1100, 1000};
    const CColumnCells cells(region, 2);
    // The cells meet at x = 600. The limits are tried a pixel apart: a left side at 124 still
    // fills the cell and 125 doesn't, a right side at 539 does and 538 doesn't. Having no cell
    // (-1) doesn't imply a crossing, as 300 to 900 shows.
    const struct {
        int left, right, cell;
        bool fills, crosses;
    } cases[] = {
        {100, 590, 0, true, false}, {610, 1090, 1, true, false}, {124, 590, 0, true, false},
        {125, 590, 0, false, false},  // a list that is set in
        {100, 539, 0, true, false},   // a ragged right side
        {100, 538, 0, false, false},  // a picture or a formula
        {95, 610, -1, false, true},   // wider than a cell
        {590, 800, -1, false, true},  // it hangs over a little
        {300, 900, -1, false, false}, // neither here nor there
    };
    for (const auto& [left, right, cell, fills, crosses] : cases) {
        SCOPED_TRACE(std::to_string(left) + " to " + std::to_string(right));
        const CSRect rect(left, 0, right, 100);
        EXPECT_EQ(cells.FindCell(rect), cell);
        EXPECT_EQ(cells.FillsCell(rect), fills);
        EXPECT_EQ(cells.CrossesBoundary(rect), crosses);
    }
}

TEST(PairedSeparators, FrameAColumnOrCrossIt)
{
    const CQuality best = CQuality::BestQuality;
    const CBlackSeparator upper({100, 100, 300, 102}, false, best), lower({100, 400, 300, 402}, false, best);
    const CDrawnColumnedRegion page({"A"});
    CColumnedRegion region = page.Region;
    region.PairedSeparators = {&upper, &lower};
    region.SeparatorPairRects = {{100, 100, 300, 402}};
    // Both sides lie 2 pixels inside the ends of the rules, within the 5 allowed, so the frame of
    // both rules is returned. A left side 10 pixels away leaves the rectangle as it was.
    EXPECT_EQ(AddPairedSeparators(region, {102, 120, 298, 380}, 5), CSRect(100, 100, 300, 402));
    EXPECT_EQ(AddPairedSeparators(region, {110, 120, 298, 380}, 5), CSRect(110, 120, 298, 380));
    // This region spans the rules from end to end; the next one stops at x = 200, halfway along
    // them, and so is crossed.
    EXPECT_FALSE(IsCrossedByPairedSeparators(region, *Image::CreateRegion(CSRect(100, 50, 300, 500))));
    EXPECT_TRUE(IsCrossedByPairedSeparators(region, *Image::CreateRegion(CSRect(100, 50, 200, 500))));
}

TEST(SideAreas, GrowToObstacles)
{
    const CDrawnColumnedRegion page({"A"});
    CColumnedRegion region = page.Region;
    region.WorkingRect = {100, 100, 900, 900}; // with a margin of 2 pixels
    const CSRect rect(400, 400, 500, 500);
    // A side grows to the near edge of what stands there, such as 300 on the left and 600 on the
    // right, or else to WorkingRect with its margin, 100 - 2 = 98. An incut that begins at 50,
    // outside of that, stops the growth at its right edge, 300.
    const struct {
        const char* what;
        Vtl::CArray<CSRect> obstacles, incuts;
        CSRect grown;
    } cases[] = {
        {"nothing around", {}, {}, {98, 98, 902, 902}},
        {"on all sides", {{200, 450, 300, 460}, {600, 450, 700, 460}, {450, 200, 460, 250}, {450, 700, 460, 800}}, {},
            {300, 250, 600, 700}},
        {"one that isn't beside it", {{200, 200, 300, 300}}, {}, rect},
        {"an incut is taken in", {}, {{200, 450, 300, 460}}, {98, 98, 902, 902}},
        {"unless it sticks out", {}, {{50, 450, 300, 460}}, {300, 98, 902, 902}},
    };
    for (const auto& [what, obstacles, incuts, grown] : cases) {
        SCOPED_TRACE(what);
        CColumnIncuts columnIncuts;
        for (const CSRect& incut : incuts)
            columnIncuts.Add({{.Rect = incut}, nullptr});
        EXPECT_EQ(GrowToObstacles(region, rect, columnIncuts, obstacles), grown);
    }
}

// Lines of a headline don't count as long as there are no more than two.
TEST(SideAreas, AreLow)
{
    const CDrawnColumnedRegion page({"AAAA BBBB", "", "", "", "", "CCCC DDDD"});
    // Less its two lines of 10 pixels, the area of 60 is 40 high: half of 80, but more than half
    // of 78.
    const CSRect area(0, 0, 90, 60);
    EXPECT_TRUE(IsSideAreaLowEnough(page.Region, area, 120));
    EXPECT_TRUE(IsSideAreaLowEnough(page.Region, area, 80));
    EXPECT_FALSE(IsSideAreaLowEnough(page.Region, area, 78));
}

namespace {

// At 150 dpi.
struct CTwoColumnsPage {
    // The columns are 190 pixels wide with 20 between them. The callback draws last, so it can
    // paint over the text, and the region is measured after that.
    explicit CTwoColumnsPage(const std::function<void(::Test::CCanvas&)>& draw = {})
    {
        ::Test::CCanvas canvas(500, 600, 150);
        canvas.DrawColumn(50, 240, 110, 36, 13);
        canvas.DrawColumn(260, 450, 110, 36, 13);
        if (draw)
            draw(canvas);
        Context = ::Test::MakeContext(canvas);
        Region.emplace(*MeasureColumnedRegion(Context));
    }

    CDocumentModelContext Context;
    std::optional<CColumnedRegion> Region;
};

void drawTitle(::Test::CCanvas& canvas)
{
    canvas.DrawText(90, 60, "The river that kept moving", {.Size = 24});
}

}

TEST(EqualColumns, UnderATitle)
{
    CTwoColumnsPage page(drawTitle);
    // Bit 2 alone is set: two columns are possible and no other number. In line with that, the
    // call for three columns below finds nothing and leaves the list of tried regions as it was.
    EXPECT_EQ(page.Region->Counts, CColumnsCounts(1 << 2));
    Vtl::CArray<CRegions> tried;
    const auto structure = ReadEqualColumns(*page.Region, 2, tried);
    ASSERT_TRUE(structure);
    ASSERT_EQ(structure->Columns.Size(), 2);
    EXPECT_EQ(structure->Columns[0]->GetObjects().Size(), structure->Columns[1]->GetObjects().Size());
    EXPECT_TRUE(structure->UpperInstance);
    EXPECT_FALSE(structure->LowerInstance);
    EXPECT_TRUE(structure->Incuts.empty());
    EXPECT_EQ(tried.Size(), 1);

    EXPECT_FALSE(ReadEqualColumns(*page.Region, 3, tried));
    EXPECT_EQ(tried.Size(), 1);
}

// Between the lines of the title, a rule as long as the table below, on which the table may begin.
TEST(EqualColumns, HaveNoTableWithARuleOutsideOfThem)
{
    for (const bool hasRule : {false, true}) {
        CTwoColumnsPage page([hasRule](::Test::CCanvas& canvas) {
            canvas.DrawText(90, 56, "The river that kept moving", {.Size = 16});
            canvas.DrawText(90, 78, "and the town that did not", {.Size = 16});
            if (hasRule)
                canvas.Fill(50, 62, 240, 63);
            // Clears the first column from 90 to 250, so that the table at 110 to 220 doesn't
            // stand on lines of text.
            canvas.Fill(50, 90, 240, 250, /*darkness*/ 0);
            DrawRuledTable(canvas, {50, 110, 240, 220, 5, 3});
        });
        Vtl::CArray<CRegions> tried;
        EXPECT_EQ(ReadEqualColumns(*page.Region, 2, tried).has_value(), !hasRule);
    }
}

// What stands in the rows of a column is cut out with the white on its side; text on both sides stays.
TEST(EqualColumns, StripRegionsMakeRoomForLeftovers)
{
    CTwoColumnsPage page;
    const CColumnCells cells(*page.Region, 2);
    std::optional<CColumnStrips> strips = BuildColumnStrips(*page.Region, cells);
    ASSERT_TRUE(strips);
    EXPECT_TRUE(strips->Leftovers.empty());
    const CSRect column = strips->Strips[0].Rect;
    const int middle = GetCenterX(column);
    // Plain text gives no leftovers, so two are added by hand: one at the left edge of the first
    // column, which goes together with the white up to x = 0, and one from its middle, which
    // leaves the text to its left in place.
    strips->Leftovers.Add({{column.left, 400, column.left + 20, 440}, {}});
    strips->Leftovers.Add({{middle, 600, middle + 20, 660}, {}});
    const CRegions regions = CreateStripRegions(*page.Region, cells, *strips);
    ASSERT_EQ(regions.Size(), 2);
    EXPECT_FALSE(regions[0]->IntersectsRect(CSRect(0, 400, column.left + 20, 440)));
    EXPECT_TRUE(regions[0]->ContainsRect(CSRect(column.left + 20, 400, column.right, 440)));
    EXPECT_FALSE(regions[0]->IntersectsRect(CSRect(middle, 600, middle + 20, 660)));
    EXPECT_TRUE(regions[0]->ContainsRect(CSRect(column.left, 600, middle, 660)));
    EXPECT_TRUE(regions[1]->IsRectangle());
}
