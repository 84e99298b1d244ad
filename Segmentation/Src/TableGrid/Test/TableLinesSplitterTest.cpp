/*
 * Checks when a line of text that runs across a column or row boundary is cut there. Tables are
 * drawn, or vertical words placed, so that another line does or doesn't confirm the boundary, and
 * the lines that come back are compared with the expected parts. If nothing is cut, the very same
 * list has to come back.
 */
#include "TableGrid/TableLinesSplitter.h"

#include "TableGrid/Test/DrawnTable.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CreateSplitPoints;
using Test::DrawTable;
using Test::RectsOfAll;

TEST(TableLinesSplitter, HorizontalText)
{
    const struct {
        const char* what;
        std::vector<std::string> drawing; // the text is 10 pixels high
        std::vector<int> columns, rows;
        std::vector<CSRect> parts; // none: nothing is cut
    } cases[] = {
        {"another line shows the column", {"AAA   BBBBB", "CCCCC DDDDD"}, {55}, {},
            {{60, 10, 110, 20}, {0, 10, 50, 20}, {0, 0, 30, 10}, {60, 0, 110, 10}}},
        {"the column starts two text heights further right", {"AAAA  BBBBB", "CCCCC DDDDD"}, {55}, {}, {}},
        {"no other line", {"CCCCC DDDDD"}, {55}, {}, {}},
        {"the other line is in another row", {"AAA   BBBBB", "           ", "CCCCC DDDDD"}, {55}, {15}, {}},
        {"through a word", {"AAA   BBBBB", "CCCCCCC DDD"}, {55}, {}, {}},
        {"outside the table", {"AAA   BBBBB", "CCCCC DDDDD"}, {0, 110}, {}, {}},
        {"two cuts", {"A    B    C", "DDD EEE FFF"}, {35, 75}, {},
            {{80, 10, 110, 20}, {40, 10, 70, 20}, {0, 10, 30, 20}, {0, 0, 10, 10}, {50, 0, 60, 10}, {100, 0, 110, 10}}},
    };
    for (const auto& [what, drawing, columns, rows, parts] : cases) {
        SCOPED_TRACE(what);
        const Vtl::CPtr<CTableStructure> table = DrawTable(drawing).Structure;
        const Vtl::CPtr<const CLineFragments> lines = SplitLinesBySplitPoints(
            table->GetLines(), table->GetRect(), 10, CreateSplitPoints(false, rows), CreateSplitPoints(true, columns));
        // The pointers are compared here, so an equal copy of the lines wouldn't pass.
        if (parts.empty())
            EXPECT_EQ(lines, table->GetLines());
        else
            EXPECT_EQ(RectsOfAll(*lines), parts);
    }
}

// Two words below each other, 60 pixels in all, with a boundary between them. With the text above them it must be 180.
TEST(TableLinesSplitter, VerticalText)
{
    // The two words reach from 180 to 240. Together with the other text they span 179 pixels if it
    // starts at 61, and 180, three times their own length, if it starts at 60.
    for (const auto& [top, isCut] : {std::pair(61, false), {60, true}}) {
        const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
        const Vtl::CPtr<CLineFragment> line = new CLineFragment(false, true);
        line->AddWordFragment(new CWordFragment({0, 180, 10, 205}));
        line->AddWordFragment(new CWordFragment({0, 215, 10, 240}));
        lines->Add(line);
        const Vtl::CPtr<CLineFragment> other = new CLineFragment(false, true);
        other->AddWordFragment(new CWordFragment({20, top, 30, 150}));
        lines->Add(other);
        const Vtl::CPtr<const CLineFragments> split = SplitLinesBySplitPoints(
            lines, {0, 0, 100, 400}, 10, CreateSplitPoints(false, {210}), CreateSplitPoints(true, {50}));
        // The boundary at 210 lies in the gap between the words, from 205 to 215, so a cut turns
        // two lines into three.
        EXPECT_EQ(split->Size(), isCut ? 3 : 2);
    }
}
