#include "MultiColumn/StructureFinder/PageParts.h"
#include "MultiColumn/StructureFinder/SameColumns.h"
#include "MultiColumn/Test/DrawnColumnedRegion.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CDrawnColumnedRegion;
using ::Test::JoinDrawings;
using ::Test::RepeatRows;

TEST(PageParts, Split)
{
    const std::string blank(24, ' '), title = "     TTTTTTTT UUUU      ";
    // 200 pixels high.
    const std::vector<std::string> columns = RepeatRows({"AAAA BBBB CC  DDDD EE FFF", blank}, 10);
    const std::vector<std::string> gap(4, blank);
    const struct {
        const char* what;
        std::vector<std::string> page;
        CSRect top, middle, bottom;
    } cases[] = {
        {"columns only", columns, {}, {0, 0, 250, 200}, {}},
        {"title and notes", JoinDrawings({{title}, gap, columns, gap, {title}}), {0, 0, 250, 10}, {0, 50, 250, 240},
            {0, 290, 250, 300}},
        {"a gap in the middle", JoinDrawings({columns, gap, columns}), {}, {}, {}},
        {"a top part of more than half the height", JoinDrawings({RepeatRows({title, blank}, 7), gap, columns}), {}, {},
            {}},
    };
    for (const auto& [what, page, top, middle, bottom] : cases) {
        SCOPED_TRACE(what);
        const auto parts = SplitIntoPageParts(CDrawnColumnedRegion(page).Region);
        ASSERT_EQ(parts.has_value(), !middle.IsEmpty());
        if (parts) {
            EXPECT_EQ(parts->Top, top);
            EXPECT_EQ(parts->Middle, middle);
            EXPECT_EQ(parts->Bottom, bottom);
        }
    }
}

// The white below a title ends the title area, unless a photograph beside the title reaches across it.
TEST(PageParts, KeepAPictureWhole)
{
    const std::string blank(24, ' ');
    const CDrawnColumnedRegion drawn(JoinDrawings(
        {{"     TTTTTTTT UUUU      "}, std::vector(4, blank), RepeatRows({"AAAA BBBB CC  DDDD EE FFF", blank}, 10)}));
    EXPECT_EQ(SplitIntoPageParts(drawn.Region)->Top, CSRect(0, 0, 250, 10));
    drawn.Region.GetContent().WordFragments->Add(new CWordFragment({200, 5, 250, 60}));
    EXPECT_EQ(SplitIntoPageParts(drawn.Region)->Top, CSRect());
}

// The white around the text makes no difference, a word does.
TEST(SameColumns, CompareTheirText)
{
    const CDrawnColumnedRegion drawn(RepeatRows({"AAAA BBBB CC    DDDD EE FF", "                          "}, 10));
    const auto makeColumns = [](const CSRect& left, const CSRect& right) {
        return CRegions{Image::CreateRegion(left), Image::CreateRegion(right)};
    };
    const CRegions columns = makeColumns({0, 0, 130, 200}, {150, 0, 260, 200});
    EXPECT_TRUE(AreSameColumns(drawn.Region, columns, makeColumns({0, 0, 140, 195}, {155, 0, 260, 200})));
    EXPECT_FALSE(AreSameColumns(drawn.Region, columns, makeColumns({0, 0, 130, 200}, {150, 0, 240, 200})));
    EXPECT_FALSE(AreSameColumns(drawn.Region, columns, {Image::CreateRegion({0, 0, 260, 200})}));
}
