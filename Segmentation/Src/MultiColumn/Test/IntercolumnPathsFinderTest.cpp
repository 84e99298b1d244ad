#include "MultiColumn/DivisionGraph/IntercolumnPathsFinder.h"
#include "MultiColumn/Test/DrawnColumnedRegion.h"
#include "MultiColumn/Test/DrawnColumnsArea.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::JoinDrawings;
using ::Test::RepeatRows;

TEST(IntercolumnPathsFinder, Find)
{
    const std::string blank(30, ' '), headline = "  HHHHHHHHHHHHHHHHHHHHHHHHHH  ";
    const std::vector<std::string> columns = RepeatRows({"AAAAAAA BBBBB   CCCCCCC DDDDDD", blank}, 10);
    const std::vector<std::string> shortColumns(columns.begin(), columns.begin() + 6);
    const struct {
        const char* what;
        std::vector<std::string> page;
        CSInterval interval;
        std::vector<CSInterval> rows; // that the paths run through at least
    } cases[] = {
        {"from top to bottom", columns, {120, 170}, {{20, 170}}},
        {"no gap there", columns, {40, 60}, {}},
        {"a headline parts the gap", JoinDrawings({columns, {headline, blank}, columns}), {120, 170},
            {{20, 170}, {240, 390}}},
        {"a wide space in the text below isn't one",
            JoinDrawings({columns, {headline, blank}, RepeatRows({"AAAAAAAAAA  BBBBBBB DDDDDDDDDD", blank}, 10)}),
            {100, 170}, {{20, 170}}},
        {"too low", JoinDrawings({{headline, blank}, shortColumns, {headline}}), {120, 170}, {}},
    };
    for (const auto& [what, page, interval, rows] : cases) {
        SCOPED_TRACE(what);
        const ::Test::CDrawnColumnsArea area(page);
        const CDivisionPaths paths = FindIntercolumnPaths(*area.Graph, interval, 10, /*isSourceText*/ false);
        ASSERT_EQ(paths.Size(), static_cast<int>(rows.size()));
        for (int i = 0; i < paths.Size(); ++i) {
            const CSInterval found(paths[i].front()->GetSource().Point.y, paths[i].back()->GetTarget().Point.y);
            EXPECT_TRUE(Contains(found, rows[i])) << found;
            for (const CDivisionGraphEdge* edge : paths[i])
                EXPECT_TRUE(130 < edge->GetSource().Point.x && edge->GetSource().Point.x < 160);
        }
    }
}
