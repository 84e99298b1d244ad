/*
 * Checks measures of a table's grid on small drawn tables, where each sign stands for 10 by 10
 * pixels. DrawTable turns a drawing into a structure, and the expected numbers can be read off the
 * drawing. Covered are the lengths of split points in a rectangle, the white widths around them,
 * and rows that the columns don't really divide.
 */
#include "TableGrid/GridMeasures.h"

#include "TableGrid/Test/DrawnTable.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::DrawTable;

TEST(GridMeasures, SplitPointsInRange)
{
    // Vertical split points at 5 (a border), 35 and 65; the last one is drawn in its lower half only.
    const Vtl::CPtr<CTableStructure> table = DrawTable({"|  |  :  ", "|  |  :  ", "|  |  |  ", "|  |  |  "}).Structure;
    const auto measure = [&](const CSRect& rect, bool withBorders) {
        const CSplitPointsInRange range = AnalyzeSplitPointsInRange(*table, SPT_Explicit, rect, true, 20, withBorders);
        return std::vector{range.TypedLength, range.InsideLength, range.LongCount, range.Count};
    };
    // Each split point is 40 long, which makes 120, but the one at 65 adds only its drawn 20 to
    // the typed length. That isn't enough for the count of long ones either.
    EXPECT_EQ(measure({0, 0, 90, 40}, true), (std::vector{100, 120, 2, 3}));
    EXPECT_EQ(measure({0, 0, 90, 40}, false), (std::vector{60, 80, 1, 2}));
    EXPECT_EQ(measure({35, 0, 65, 30}, false), (std::vector{30, 30, 1, 1})); // the end is exclusive
    EXPECT_EQ(measure({}, true), (std::vector{0, 0, 0, 0}));
    EXPECT_FALSE(table->GetGrid().HasRuledBorders());
    EXPECT_TRUE(DrawTable({"+--+", "|  |", "+--+"}).Structure->GetGrid().HasRuledBorders());
}

TEST(GridMeasures, GapWidths)
{
    const Vtl::CPtr<CTableStructure> table = DrawTable({"AA  :  BB|CC :  ", "AAA :   B|CC :  "}).Structure;
    const auto& vertical = table->GetGrid().GetVertical();
    // The nearest texts on either side decide, whichever row they are in: AAA ends at 30 in the
    // second row, BB begins at 70 in the first.
    EXPECT_EQ(GetSplitPointGapWidth(*vertical[0]), 40);
    EXPECT_EQ(GetSplitPointGapWidth(*vertical[1]), 10);
    EXPECT_EQ(GetSplitPointGapWidth(*vertical[2]), -1); // nothing on the right
    // The -1 takes no part, or the median of -1, 10 and 40 would be 10. Of the two real widths the
    // greater one is taken.
    EXPECT_EQ(GetMedianSplitPointGapWidth(*table, true), 40);
    EXPECT_EQ(GetMedianSplitPointGapWidth(*table, false), -1);
    // Text runs over the boundary: its thickness is left.
    EXPECT_EQ(GetSplitPointGapWidth(*DrawTable({"AAAAAAA ", "   :    "}).Structure->GetGrid().GetVertical()[0]), 10);
}

TEST(GridMeasures, RowWithoutColumnSplit)
{
    const struct {
        const char* what;
        std::vector<std::string> drawing;
        int row;
        bool isWithout;
    } cases[] = {
        {"one text", {"  :BB:  ", "..:..:..", "AA:BB:CC"}, 0, true},
        {"two texts", {"AA:BB:  ", "..:..:..", "AA:BB:CC"}, 0, false},
        {"the last row", {"AA:BB:CC", "..:..:..", "  :  :CC"}, 1, true},
        {"a drawn line through the row", {"  |BB:  ", "..+..:..", "AA:BB:CC"}, 0, false},
        {"nothing below the limit", {"AA:BB:  ", "  :  :  ", "..:..:..", "AA:BB:CC"}, 0, true},
    };
    // Only the last drawing has four lines, so its size selects the limit of 10 instead of 5. Its
    // first row holds the same two texts as the second case, yet the answer is the opposite.
    for (const auto& [what, drawing, row, isWithout] : cases)
        EXPECT_EQ(
            IsRowWithoutColumnSplit(*DrawTable(drawing).Structure, row, 5, drawing.size() == 4 ? 10 : 5), isWithout)
            << what;
}
