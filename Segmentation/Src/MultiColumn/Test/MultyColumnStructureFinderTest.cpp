#include "MultiColumn/StructureFinder/MultyColumnStructureFinder.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Test/DrawnPage.h"

#include <gtest/gtest.h>

namespace Velmora {

namespace {

// So many equal lines, each with a blank row below; a picture has none.
using CDrawnLines = std::vector<std::pair<int, std::string>>;

std::vector<std::string> drawLines(const CDrawnLines& lines)
{
    std::vector<std::string> rows;
    for (const auto& [count, line] : lines) {
        std::string below = line;
        std::ranges::replace_if(
            below, [](char cell) { return cell != '#'; }, ' ');
        for (int i = 0; i < count; ++i)
            rows.insert(rows.end(), {line, below});
    }
    return rows;
}

std::vector<CSRect> getRects(const CRegions& regions)
{
    std::vector<CSRect> rects;
    for (const CRegionPtr& region : regions)
        rects.push_back(GetRegionRect(*region));
    return rects;
}

}

TEST(MultyColumnStructureFinder, FindStructure)
{
    const std::string two = "AAAAA BBBBB CCCCC   DDDDD EEEEE FFFFF", across = "AAAAA BBBBB CCCCC DDDDD EEEEE FFFFFFF";
    const struct {
        const char* what;
        CDrawnLines lines;
        CSInterval body;
        int columnsCount;
        std::vector<CSRect> columns; // none: no structure
        std::vector<CSRect> incuts;
    } cases[] = {
        {"two columns", {{12, two}}, {}, 2, {{0, 0, 172, 230}, {198, 0, 370, 230}}, {}},
        {"not three", {{12, two}}, {}, 3, {}, {}},
        {"one column", {{12, across}}, {}, 2, {}, {}},
        {"a headline", {{1, across}, {1, ""}, {12, two}}, {}, 2, {{0, 38, 172, 270}, {198, 38, 370, 270}},
            {{0, 0, 370, 12}}},
        {"a line across the body", {{8, two}, {1, across}, {8, two}}, {100, 200}, 2, {}, {}},
        {"a picture narrower than both", {{8, two}, {3, "         ####################"}, {1, ""}, {8, two}}, {}, 2,
            {{0, 0, 172, 390}, {198, 0, 370, 390}}, {{88, 158, 292, 222}}},
    };
    for (const auto& [what, lines, body, columnsCount, columns, incuts] : cases) {
        SCOPED_TRACE(what);
        const auto content = ::Test::DrawPage(drawLines(lines));
        const CSRect rect = GetBoundingRect(*content->WordFragments);
        const auto page = Corvaine::IPageObjects::Create(content, {.LanguageInfo = new Corvaine::ILanguageInfo});
        CMultyColumnStructureFinder finder(
            page, Image::CreateRegion(rect), {.IntercolumnPositions = {rect.Width() / 2}, .Body = body, .Incuts = {}});
        const auto layout = finder.FindStructure(columnsCount, GetColumns(rect));
        EXPECT_EQ(layout ? getRects(layout->Columns) : std::vector<CSRect>(), columns);
        EXPECT_EQ(layout ? getRects(layout->Incuts) : std::vector<CSRect>(), incuts);
    }
}

}
