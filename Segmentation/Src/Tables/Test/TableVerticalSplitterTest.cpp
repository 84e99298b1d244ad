#include "Tables/Extraction/TableVerticalSplitter.h"

#include "TableStructures/Test/DrawnTable.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// Rows 10 pixels high with as much white between them: C is parted into three columns, T is text, B the same in a box.
Test::CDrawnTable drawRows(const std::string& kinds)
{
    std::vector<std::string> drawing;
    for (const char kind : kinds) {
        if (!drawing.empty())
            drawing.push_back(".................");
        drawing.push_back(kind == 'C'   ? " AAA : BBB : CCC "
                          : kind == 'T' ? " TTTTTTTTTTTTTTT "
                          : kind == 'B' ? "|TTTTTTTTTTTTTTT|"
                                        : " AAA :     : CCC ");
    }
    return Test::DrawTable(drawing);
}

std::optional<CTableVerticalSplitter::CHalves> splitInTwo(
    const Test::CDrawnTable& table, const CTableSplitSigns& signs, const Image::IRegion& region)
{
    return CTableVerticalSplitter(region, Corvaine::IPageObjects::Create(table.Content), *table.Structure)
        .SplitInTwo(signs);
}

}

TEST(TableVerticalSplitter, CutsAtTextBetweenTableRows)
{
    // Row k reaches from 20 k to 20 k + 10, and the boundary below it lies at 20 k + 15.
    const struct {
        const char* what;
        std::string kinds;
        CIntervals parts, partsInMultiPartMode;
    } cases[] = {
        {"a table", "CCCCCCC", {}, {}},
        {"a line of text", "CCCCTCC", {{0, 76}, {94, 130}}, {{0, 76}, {94, 130}}},
        {"twice", "CCCCTCTCC", {{0, 76}, {94, 116}, {134, 170}}, {{0, 76}, {94, 116}, {134, 170}}},
        {"text at the top and at the end", "CCTCCCT", {}, {}},
        {"boxed text is a row", "CCCCBCC", {}, {}},
        {"an uncertain row within the text", "CCCCT?TCC", {{0, 76}, {94, 170}}, {{0, 76}, {134, 170}}},
    };
    for (const auto& [what, kinds, parts, partsInMultiPartMode] : cases) {
        SCOPED_TRACE(what);
        const Test::CDrawnTable table = drawRows(kinds);
        const CSRect& rect = table.Structure->GetRect();
        for (const bool isMultiPartMode : {false, true}) {
            CTableHypotheses expected;
            for (const CSInterval part : isMultiPartMode ? partsInMultiPartMode : parts)
                expected.Add({{rect.left, part.start, rect.right, part.end}, HS_AlignedRules});
            const auto page = Corvaine::IPageObjects::Create(table.Content);
            EXPECT_EQ(CTableVerticalSplitter(*Image::CreateRegion(rect), page, *table.Structure)
                          .Split(HS_AlignedRules, isMultiPartMode),
                expected);
        }
    }
}

TEST(TableVerticalSplitter, CutsInTwoBySigns)
{
    constexpr CTableSplitSigns none{false, false, false, false};
    constexpr CTableSplitSigns widthChange{.WidestGap = false, .UnsplitRows = false, .TextRows = false};
    constexpr CTableSplitSigns widestGap{.WidthChange = false, .UnsplitRows = false, .TextRows = false};
    constexpr CTableSplitSigns unsplitRows{.WidthChange = false, .WidestGap = false, .TextRows = false};
    constexpr CTableSplitSigns textRows{.WidthChange = false, .WidestGap = false, .UnsplitRows = false};
    const std::vector<std::string> wideBelow{
        "AAA : BBB                     ",
        "---------                     ",
        "AAA : BBB                     ",
        "..............................",
        "AAA : BBB : CCCCCCCCCCCCCCCCCC",
        "..............................",
        "AAA : BBB : CCCCCCCCCCCCCCCCCC",
    };
    std::vector<std::string> withoutRule = wideBelow;
    withoutRule[1] = "..............................";
    const std::vector<std::string> gap{
        "AAA : BBB",
        ".........",
        "AAA : BBB",
        "    :    ",
        "    :    ",
        ".........",
        "    :    ",
        "    :    ",
        "AAA : BBB",
        ".........",
        "AAA : BBB",
    };
    std::vector<std::string> withColumnRule = gap;
    for (std::string& row : withColumnRule)
        row[4] = '|';

    const struct {
        const char* what;
        CTableSplitSigns signs;
        std::vector<std::string> rows;
        CSRect upper = {}, lower = {}; // empty: it stays whole
        int headRows = 0;
    } cases[] = {
        {"wider below, behind a narrow rule", widthChange, wideBelow, {0, 0, 90, 32}, {0, 37, 300, 70}},
        {"wider above", widthChange, {wideBelow.rbegin(), wideBelow.rend()}, {0, 0, 300, 32}, {0, 37, 90, 70}},
        {"wider without a rule", widthChange, withoutRule},
        {"a wide gap", widestGap, gap, {0, 0, 90, 32}, {0, 78, 90, 110}},
        {"the same in a head", widestGap, gap, {}, {}, 3},
        {"a rule through the gap", widestGap, withColumnRule},
        {"a headline between rows", unsplitRows,
            {
                "AAA : BBB : CCC",
                "...............",
                "HHH :     :    ",
                "...............",
                "AAA : BBB : CCC",
                "...............",
                "AAA : BBB : CCC",
            },
            {0, 0, 150, 16}, {0, 29, 150, 70}},
        {"a headline at the top", unsplitRows,
            {
                "HHH :     :    ",
                "...............",
                "AAA : BBB : CCC",
                "...............",
                "AAA : BBB : CCC",
                "...............",
                "AAA : BBB : CCC",
            }},
        {"no sign", none, gap},
    };
    for (const auto& [what, signs, rows, upper, lower, headRows] : cases) {
        SCOPED_TRACE(what);
        const Test::CDrawnTable table = Test::DrawTable(rows);
        table.Structure->SetHeader(THM_Empty, {.TopRows = headRows});
        const auto halves = splitInTwo(table, signs, *Image::CreateRegion(table.Structure->GetRect()));
        EXPECT_EQ(halves.has_value(), !upper.IsEmpty());
        if (halves) {
            EXPECT_EQ(halves->Upper, upper);
            EXPECT_EQ(halves->Lower, lower);
        }
    }

    const Test::CDrawnTable table = drawRows("CCCCTCC");
    const auto halves = splitInTwo(table, textRows, *Image::CreateRegion({0, 0, 170, 130}));
    ASSERT_TRUE(halves);
    EXPECT_EQ(halves->Upper, CSRect(10, 0, 160, 76));
    EXPECT_EQ(halves->Lower, CSRect(10, 94, 160, 130));
    // As on a deskewed page, which has blank corners.
    EXPECT_FALSE(splitInTwo(table, textRows, *Image::CreateRegionFromRects({{0, 0, 170, 100}, {20, 100, 170, 130}})));
}

TEST(TableVerticalSplitter, BlankFormStaysWhole)
{
    const Test::CDrawnTable form = Test::DrawTable({
        "+----+----+",
        "|    |    |",
        "+----+----+",
        "|    |    |",
        "+----+----+",
        "|    |    |",
        "+----+----+",
        "|    |    |",
        "+----+----+",
        "|    |    |",
        "+----+----+",
    });
    const auto region = Image::CreateRegion(form.Structure->GetRect());
    const CTableVerticalSplitter splitter(*region, Corvaine::IPageObjects::Create(form.Content), *form.Structure);
    EXPECT_TRUE(splitter.Split(HS_RuledFrame, true).empty());
    EXPECT_FALSE(splitter.SplitInTwo({.UnsplitRows = false}));
}
