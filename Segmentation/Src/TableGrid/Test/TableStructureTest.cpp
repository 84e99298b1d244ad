/*
 * Checks the table structure as a whole: how lines are assigned to cells, how cells keep track of
 * their neighbours through merging and splitting, and how grid and heads follow such changes. Most
 * tables are drawn as text with 10 pixels to a character, so that coordinates can be read off the
 * drawing. Cells are changed first, then the grid is updated or cleaned, and then its split points
 * are examined. The remaining tests ask single cells about their contents and about the lines
 * along their sides.
 */
#include "TableGrid/Structure/TableStructure.h"

#include "TableGrid/Test/DrawnTable.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Test/PlacedPage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::DrawTable;
using Test::GetCellsPicture;
using Test::RectsOfAll;

namespace {

using CPicture = std::vector<std::string>;

// Finds the cell that covers a position of the grid. A merged cell is found from each position it
// covers, so (1, 1) and (1, 2) may give the same one. A position outside the grid is an error of
// the test.
CTableCell& findCell(CTableStructure& table, int row, int column)
{
    for (CTableCell& cell : table.GetCellsForChange()) {
        const CCellRange range = table.GetCellRange(cell);
        if (range.FirstRow <= row && row <= range.LastRow && range.FirstColumn <= column && column <= range.LastColumn)
            return cell;
    }
    Vtl::CheckInternal(false);
    // Control isn't meant to get here; the statement is there because a reference has to be
    // returned on each path.
    return *table.GetCellsForChange().begin();
}

// What the cells keep of their neighbours is what their rectangles say.
void expectTrueNeighbours(const CTableStructure& table)
{
    for (const CTableCell& cell : table.GetCells()) {
        for (const TSide side : AllSides) {
            std::vector<CSRect> expected, actual = RectsOfAll(cell.GetNeighbours(side));
            for (const CTableCell& other : table.GetCells()) {
                // A neighbour at the right starts exactly where this cell ends, and the two share
                // some height. Touching at a corner isn't enough.
                if (GetSideCoordinate(other.GetRect(), GetOppositeSide(side)) ==
                        GetSideCoordinate(cell.GetRect(), side) &&
                    Intersects(GetExtentAlong(other.GetRect(), IsVerticalSide(side)),
                        GetExtentAlong(cell.GetRect(), IsVerticalSide(side))))
                    expected.push_back(other.GetRect());
            }
            // The order of neighbours isn't part of what is checked, so both lists are sorted.
            std::ranges::sort(expected, ByAllSides);
            std::ranges::sort(actual, ByAllSides);
            EXPECT_EQ(actual, expected) << cell.GetRect() << " side " << side;
        }
    }
}

// Measures 80 x 50 pixels, with column boundaries at 25 and 55 and row boundaries at 15 and 35.
const CPicture threeByThree = {"AA:BB:CC", //
    "..:..:..",                            //
    "DD:EE:FF",                            //
    "..:..:..",                            //
    "GG:HH:II"};

}

TEST(TableStructure, LinesGoToTheCellsThatTheyReachInto)
{
    // Half the height of its small letters beyond a boundary isn't enough: 3 pixels, seen from the inner edge of a
    // drawn line.
    const struct {
        CSRect piece;
        TSplitPointType type;
        int count;
    } cases[] = {
        {{46, 0, 48, 20}, SPT_WhiteGap, 0},
        {{45, 0, 47, 20}, SPT_WhiteGap, 1},
        {{45, 0, 47, 20}, SPT_BlackSeparator, 0},
        {{44, 0, 46, 20}, SPT_BlackSeparator, 1},
    };
    const Vtl::CPtr<CTableStructure> table = DrawTable({"AAAAA ", "      "}).Structure;
    for (const auto& [piece, type, count] : cases) {
        // The text ends at 50. A white gap from 46 to 48 counts from its middle, 47, which leaves
        // 3 pixels beyond it; from 45 to 47 it leaves 4, and the line goes to both cells. A black
        // line from 45 to 47 counts from its edge at 47, so 3 pixels remain.
        table->SetGrid({.Vertical = {new CSplitPoint(true, piece, type)}});
        // The cells are looked up anew because SetGrid has just given the table another grid. The
        // left cell keeps the line in each case.
        EXPECT_EQ(findCell(*table, 0, 0).GetLineFragments().Size(), 1);
        EXPECT_EQ(findCell(*table, 0, 1).GetLineFragments().Size(), count) << piece << type;
    }
}

TEST(TableStructure, NeighboursStayTrueWhileCellsAreMergedAndSplit)
{
    const Vtl::CPtr<CTableStructure> table = DrawTable(threeByThree).Structure;
    CTableCellsStructure& cells = table->GetCellsForChange();
    expectTrueNeighbours(*table);

    CTableCell& centre = findCell(*table, 1, 1);
    // The centre takes in its neighbour and lives on, so the reference can still be used below.
    cells.MergeWithNeighbour(centre, S_Right);
    expectTrueNeighbours(*table);
    EXPECT_EQ(GetCellsPicture(*table), (CPicture{"abc", "dee", "fgh"}));
    EXPECT_EQ(centre.GetLineFragments().Size(), 2);
    EXPECT_FALSE(centre.HasFittingNeighbour(S_Top));                    // two that together are as long
    EXPECT_FALSE(findCell(*table, 0, 1).HasFittingNeighbour(S_Bottom)); // one that is longer

    // The rectangle holds the two upper cells and the one merged before, and they become a single
    // cell over four positions.
    cells.MergeCellsInRect({25, 0, 80, 35});
    expectTrueNeighbours(*table);
    EXPECT_EQ(GetCellsPicture(*table), (CPicture{"abb", "cbb", "def"}));

    CTableCell& merged = findCell(*table, 0, 1);
    // The boundary at 55 runs through the merged cell. That cell keeps the left part, the right
    // part is returned as a new cell, and the lines are shared out between them.
    CTableCell& right = cells.SplitCell(merged, *table->GetGrid().GetVertical()[1]);
    expectTrueNeighbours(*table);
    EXPECT_EQ(GetCellsPicture(*table), (CPicture{"abc", "dbc", "efg"}));
    EXPECT_EQ(RectsOfAll(right.GetLineFragments()), (std::vector<CSRect>{{60, 0, 80, 10}, {60, 20, 80, 30}}));
    EXPECT_EQ(merged.GetContentsRect(), CSRect(30, 0, 50, 30));

    // The right side of the rectangle, at 45, lies inside cells. Such a rectangle is refused
    // rather than rounded to whole cells.
    EXPECT_EQ(ThrownError([&] { cells.MergeCellsInRect({0, 0, 45, 10}); }), "InternalError"); // cuts cells
}

TEST(TableStructure, EqualCells)
{
    const Vtl::CPtr<CTableStructure> drawn = DrawTable(threeByThree).Structure;
    // Both tables share the lines and split points of the drawn one, but have cells of their own,
    // so that one can change without the other.
    const auto create = [&] {
        const Vtl::CPtr<CTableStructure> table =
            new CTableStructure(drawn->GetRect(), TM_General, 10, 100, drawn->GetLines());
        table->SetGrid(drawn->GetGrid().GetSplitPoints());
        return table;
    };
    const Vtl::CPtr<CTableStructure> table = create(), same = create();
    EXPECT_TRUE(table->GetCells().IsEqualTo(same->GetCells()));

    // Merged in different orders, the cells stand and hold their lines in different orders.
    table->GetCellsForChange().MergeWithNeighbour(findCell(*table, 0, 0), S_Right);
    EXPECT_FALSE(table->GetCells().IsEqualTo(same->GetCells()));
    // Here the right cell takes in the left one, the other way round than above. The area is the
    // same, and that is what has to count.
    same->GetCellsForChange().MergeWithNeighbour(findCell(*same, 0, 1), S_Left);
    EXPECT_TRUE(table->GetCells().IsEqualTo(same->GetCells()));
}

TEST(TableStructure, GridKnowsItsCells)
{
    const Vtl::CPtr<CTableStructure> table = DrawTable(threeByThree).Structure;
    table->GetCellsForChange().MergeCellsInRect({0, 15, 55, 50}); // the lower two rows of two columns
    // The lists of cells that the split points hold are examined below, so the grid has to be
    // updated after the merge.
    table->UpdateGridFromCells();

    const CTableSplitPoint& first = *table->GetGrid().GetVertical()[0];
    EXPECT_EQ(first.CellsBefore.Size(), 1);
    EXPECT_EQ(first.CellsAfter.Size(), 1);
    EXPECT_EQ(first.CrossingCells.Size(), 1);
    // The boundary at 25 separates cells only in the first row, from 0 to 15; below that the
    // merged cell crosses it. Between 20 and 50 nothing of it is left.
    EXPECT_EQ(first.GetGapLength({0, 50}), 15);
    EXPECT_EQ(first.GetGapLength({20, 50}), 0);
    const CTableSplitPoint& second = *table->GetGrid().GetVertical()[1];
    // The merged cell ends at 55 and stands before this boundary as one cell, although it covers
    // two rows; behind the boundary each row has its own.
    EXPECT_EQ(RectsOfAll(second.CellsBefore), (std::vector<CSRect>{{25, 0, 55, 15}, {0, 15, 55, 50}}));
    EXPECT_EQ(
        RectsOfAll(second.CellsAfter), (std::vector<CSRect>{{55, 0, 80, 15}, {55, 15, 80, 35}, {55, 35, 80, 50}}));
}

TEST(TableStructure, HeadsFollowRemovedSplitPoints)
{
    const struct {
        const char* what;
        CTableHeaderExtents extents;
        CSRect merged; // so that no cell ends at some split points
        CTableHeaderExtents left;
        CSRect body;
    } cases[] = {
        {"between the heads", {1, 1, 1, 1}, {25, 0, 55, 70}, {1, 1, 1, 1}, {25, 15, 55, 55}},
        {"in a head of two rows", {.TopRows = 2}, {0, 0, 80, 35}, {.TopRows = 1}, {0, 35, 80, 70}},
        {"the end of a head", {.TopRows = 1}, {0, 0, 80, 35}, {}, {0, 0, 80, 70}},
        {"the end of a foot", {.BottomRows = 1}, {0, 35, 80, 70}, {}, {0, 0, 80, 70}},
        {"in a foot of two rows", {.BottomRows = 2}, {0, 35, 80, 70}, {.BottomRows = 1}, {0, 0, 80, 35}},
        {"the end of a stub", {.LeftColumns = 1}, {0, 0, 55, 70}, {}, {0, 0, 80, 70}},
        {"in a stub at the right", {.RightColumns = 2}, {25, 0, 80, 70}, {.RightColumns = 1}, {0, 0, 25, 70}},
    };
    // The table has four rows with boundaries at 15, 35 and 55. If the first two rows are merged
    // across the whole width, the boundary at 15 goes. A head of two rows then shrinks to one and
    // ends at 35; a head of one row loses its end and disappears. In the first case cells still
    // end at each boundary in the outer columns, so nothing changes.
    for (const auto& [what, extents, merged, left, body] : cases) {
        SCOPED_TRACE(what);
        const Vtl::CPtr<CTableStructure> table =
            DrawTable({"  :  :  ", "..:..:..", "  :  :  ", "..:..:..", "  :  :  ", "..:..:..", "  :  :  "}).Structure;
        table->SetHeader(THM_Explicit, extents);
        table->GetCellsForChange().MergeCellsInRect(merged);
        table->RemoveUnusedSplitPoints();
        EXPECT_EQ(table->GetHeaderExtents(), left);
        EXPECT_EQ(table->GetBodyRect(), body);
        // The head reaches across the full width down to the body, so without head rows its
        // rectangle has no height.
        EXPECT_EQ(table->GetHeaderRect(), CSRect(0, 0, 80, body.top));
    }
}

TEST(TableStructure, Properties)
{
    // Missing outer borders don't keep a table from being fully ruled, and one drawn boundary is
    // enough for it not to be unruled. AA with CC below it in one cell makes two lines, unless the
    // cell belongs to the head. Texts side by side, such as AA and BB, count as one.
    const struct {
        const char* what;
        CPicture drawing;
        int topRows;
        bool isFullyRuled, hasSingleLineCells, isUnruled;
    } cases[] = {
        {"white gaps", {"AA:BB", "..:..", "CC:DD"}, 0, false, true, true},
        {"drawn, without borders", {"AA|BB", "--+--", "CC|DD"}, 0, true, true, false},
        {"partly drawn", {"AA|BB", "--+--", "CC:DD"}, 0, false, true, false},
        {"lines below each other", {"AA|BB", "CC|  "}, 0, true, false, false},
        {"only in the head", {"AA|BB", "CC|  ", "--+--", "DD|EE"}, 1, true, true, false},
        {"lines beside each other", {"AA  BB", "------", "DDDDDD"}, 0, true, true, false},
    };
    for (const auto& [what, drawing, topRows, isFullyRuled, hasSingleLineCells, isUnruled] : cases) {
        SCOPED_TRACE(what);
        const Vtl::CPtr<CTableStructure> table = DrawTable(drawing).Structure;
        table->SetHeader(THM_Explicit, {.TopRows = topRows});
        EXPECT_EQ(table->IsFullyRuled(), isFullyRuled);
        EXPECT_EQ(table->HasSingleLineCells(), hasSingleLineCells);
        EXPECT_EQ(table->IsUnruled(), isUnruled);
    }
}

TEST(TableStructure, OneCell)
{
    const Vtl::CPtr<CTableStructure> whole = DrawTable(threeByThree).Structure;
    // The rectangle cuts the second text at 45 of 50 and the lower row at 28 of 30, yet these
    // lines still belong to the cell. The third column starts at 60 and is left out.
    const Vtl::CPtr<CTableStructure> table =
        CTableStructure::CreateOneCellTableStructure({0, 0, 45, 28}, TM_General, -1, 100, whole->GetLines());
    EXPECT_EQ(GetCellsPicture(*table), CPicture{"a"});
    EXPECT_FALSE(table->HasMergedCells());
    EXPECT_EQ(findCell(*table, 0, 0).GetLineFragments().Size(), 4);
    // Identifiers are given out in sequence, so no other table may be created between the two.
    EXPECT_EQ(table->GetId(), whole->GetId() + 1);
}

TEST(TableCell, ContentsProfileSeesRows)
{
    // Rows of 10 pixels, 10 and 20 apart; one has two texts side by side.
    const Vtl::CPtr<CTableStructure> table =
        DrawTable({"AA  BB", "      ", "CC    ", "      ", "      ", "DDDDDD"}).Structure;
    const CCellContentsProfile& profile = findCell(*table, 0, 0).GetContentsProfile(/*useKernels*/ false);
    EXPECT_EQ(profile.LinesCount, 3);
    EXPECT_EQ(profile.MedianLineHeight, 10);
    EXPECT_EQ(profile.LineHeightDeviation, 0);
    // With the gaps 10 and 20 the larger one is taken as the median. The deviation is the mean
    // distance from it, (10 + 0) / 2 = 5.
    EXPECT_EQ(profile.MedianGap, 20);
    EXPECT_EQ(profile.GapDeviation, 5);
    EXPECT_EQ(profile.MaxHorzGap, 0); // the last row closes it

    const Vtl::CPtr<CTableStructure> empty = DrawTable({"  "}).Structure;
    // Without text there is no height to measure, and -1 says so.
    EXPECT_EQ(findCell(*empty, 0, 0).GetContentsProfile(false).MedianLineHeight, -1);
}

TEST(TableCell, SidesOnDrawnLines)
{
    // Two pieces of 40 pixels along a side of 100. Only those of a vertical split point add up.
    const CSplitPoint upright(true, {{{50, 0, 52, 40}, SPT_BlackSeparator}, {{50, 60, 52, 100}, SPT_DottedSeparator}});
    const CSplitPoint level(
        false, {{{0, 100, 20, 102}, SPT_BlackSeparator}, {{30, 100, 50, 102}, SPT_DottedSeparator}});
    const Vtl::CPtr<CTableStructure> table =
        new CTableStructure({0, 0, 200, 200}, TM_General, 10, 100, new CLineFragments);
    table->SetGrid({.Horizontal = {new CSplitPoint(level)}, .Vertical = {new CSplitPoint(upright)}});
    const CTableCell& cell = findCell(*table, 0, 0);
    // The pieces cover 80 of about 100 pixels, which is more than three quarters but less than
    // nine tenths. The dotted piece alone covers 40, too little for the check by type.
    EXPECT_TRUE(cell.IsSideOnExplicitSplitPoint(S_Right, {3, 4}));
    EXPECT_FALSE(cell.IsSideOnExplicitSplitPoint(S_Right, {9, 10}));
    EXPECT_FALSE(cell.IsSideOnSplitPointOfTypes(S_Right, SPT_DottedSeparator, {3, 4}));
    EXPECT_FALSE(cell.IsSideOnExplicitSplitPoint(S_Bottom, {1, 2}));
    // The side at the bottom is about 50 pixels long and each piece covers 20 of it. That is more
    // than a third, but one piece alone doesn't reach half.
    EXPECT_TRUE(cell.IsSideOnExplicitSplitPoint(S_Bottom, {1, 3}));
    EXPECT_FALSE(cell.IsSideOnExplicitSplitPoint(S_Left, 0)); // no split point at all
    // The interior ends at the inner edges of the lines, at 50 and 100, not at their middles.
    EXPECT_EQ(cell.GetInteriorRect(), CSRect(0, 0, 50, 100));
}

TEST(TableCell, NoSeparatorAlongCell)
{
    const CSRect cell(0, 0, 100, 20);
    const struct {
        const char* what;
        CSplitPointPiece piece;
        int margin;
        bool withoutGradient, isFree;
    } cases[] = {
        {"a line", {{40, 20, 50, 22}, SPT_BlackSeparator}, 40, false, false},
        {"a line at the very end", {{90, 20, 200, 22}, SPT_BlackSeparator}, 40, false, true},
        {"a line that reaches a pixel further", {{89, 20, 200, 22}, SPT_BlackSeparator}, 40, false, false},
        {"unknown text height", {{99, 20, 200, 22}, SPT_BlackSeparator}, -1, false, false},
        {"a white gap", {{0, 20, 100, 22}, SPT_WhiteGap}, 40, false, true},
        {"an edge of a tone", {{0, 20, 100, 22}, SPT_GradientSeparator}, 40, false, false},
        {"an edge of a tone, strictly", {{0, 20, 100, 22}, SPT_GradientSeparator}, 40, true, true},
        {"a dash, strictly", {{0, 20, 100, 22}, SPT_Dash}, 40, true, true},
        {"a cell shorter than its margins", {{0, 20, 100, 22}, SPT_BlackSeparator}, 200, false, true},
    };
    // A quarter of the margin is left out of account at each end. With 40 that is 10 pixels: a
    // line that starts at 90 doesn't matter, one at 89 does. With -1 nothing is left out, and with
    // 200 the two ends of 50 cover the whole cell, so that no line can count. The strict variant
    // disregards edges of tones and dashes.
    for (const auto& [what, piece, margin, withoutGradient, isFree] : cases)
        EXPECT_EQ(HasNoSeparatorAlongCell(CSplitPoint(false, piece), cell, margin, withoutGradient), isFree) << what;
}
