/*
 * Places tables written as strings, one per row, on a page and checks where the splitter cuts
 * them. A character is 10 pixels wide, so 15 characters make a table 150 wide. Split returns the
 * parts left after lines of text are taken out, and SplitInTwo an upper and a lower half, by
 * whichever signs are switched on. A table that should stay whole gives an empty list from the
 * first and no value from the second. The splitter takes page objects made from the content, so
 * words and rules have to be on the page before it is built.
 */
#include "Tables/Extraction/TableVerticalSplitter.h"

#include "Tables/Test/PlacedTable.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPlacedPage;
using Test::PlaceTable;
using Test::PlaceTableRows;

// Rows of text begin every 30 pixels. The boundary between two that follow each other lies 5 pixels above the lower
// one.

TEST(TableVerticalSplitter, CutsAtTextBetweenTableRows)
{
    // The first two differ in the blanks at 30 to 60 and 90 to 120, which the text runs across.
    // The third has these blanks too, but its middle cell is missing.
    const std::string tableRow = "AAA   BBB   CCC", text = "TTTTTTTTTTTTTTT", other = "AAA         CCC";
    const struct {
        const char* what;
        std::string kinds; // of the rows: parted into columns, text, neither
        // Empty where the table stays whole. A text row at index 4 begins at 120, so its
        // boundaries are 115 and 145; the part above ends a pixel past the first, at 116, and the
        // next begins a pixel before the second, at 144.
        CIntervals parts = {}, partsInMultiPartMode = {};
        // The pair in the boxed case stands at 44 and 104, inside the two column gaps, and is as
        // high as the text row, 120 to 140.
        std::vector<CSRect> rules = {};
    } cases[] = {
        {"a table", "CCCCCCC"},
        {"a line of text", "CCCCTCC", {{0, 116}, {144, 200}}, {{0, 116}, {144, 200}}},
        {"twice", "CCCCTCTCC", {{0, 116}, {144, 176}, {204, 260}}, {{0, 116}, {144, 176}, {204, 260}}},
        {"text at the top and at the end", "CCTCCCT"},
        {"text in boxes is a table row", "CCCCTCC", {}, {}, {{44, 120, 46, 140}, {104, 120, 106, 140}}},
        {"an uncertain row within the text", "CCCCT?TCC", {{0, 116}, {144, 260}}, {{0, 116}, {204, 260}}},
    };
    // In the last case rows 4 and 6 are text and row 5 is uncertain. The plain mode cuts out row 4
    // alone and goes on at 144; the multi-part mode drops the whole stretch and goes on at 204.
    for (const auto& [what, kinds, parts, partsInMultiPartMode, rules] : cases) {
        SCOPED_TRACE(what);
        std::vector<std::string> rows;
        for (const char kind : kinds)
            rows.push_back(kind == 'C' ? tableRow : kind == 'T' ? text : other);
        CPlacedPage page;
        const auto table = PlaceTableRows(page, rows, {{30, 60}, {90, 120}}, rules);
        const CTableVerticalSplitter splitter(*page.Region, page.Create(), *table);
        // One splitter serves both modes, so a call must leave nothing behind that changes the
        // next.
        for (const bool isMultiPartMode : {false, true}) {
            Vtl::CArray<CSRect> expected;
            for (const CSInterval part : isMultiPartMode ? partsInMultiPartMode : parts)
                expected.Add({0, part.start, 150, part.end});
            EXPECT_EQ(splitter.Split(isMultiPartMode), expected);
        }
    }
}

TEST(TableVerticalSplitter, CutsInTwoBySigns)
{
    // Each of these switches off three signs and leaves the fourth at its default, so a cut can be
    // put down to a single sign.
    constexpr CTableSplitSigns widthChange{.WidestGap = false, .UnsplitRows = false, .TextRows = false};
    constexpr CTableSplitSigns widestGap{.WidthChange = false, .UnsplitRows = false, .TextRows = false};
    constexpr CTableSplitSigns unsplitRows{.WidthChange = false, .WidestGap = false, .TextRows = false};
    constexpr CTableSplitSigns textRows{.WidthChange = false, .WidestGap = false, .UnsplitRows = false};
    // The narrow row is 90 pixels wide and the wide one 300. Each half is expected to shrink to
    // the width of its own rows.
    const std::string row = "AAA   BBB   CCC", narrow = "AAA   BBB", wide = "AAA   BBB   CCCCCCCCCCCCCCCCCC";
    // The text stops at 50 and resumes at 120, a gap of 70 pixels where rows otherwise have 10
    // between them. The halves keep 4 pixels of it each, up to 54 and from 116.
    const std::vector<std::string> gap{row, row, "", "", row, row};
    const struct {
        const char* what;
        CTableSplitSigns signs;
        std::vector<std::string> rows;
        CSRect upper = {}, lower = {}; // empty: it stays whole
        std::vector<CSRect> rules = {};
        int headRows = 0;
    } cases[] = {
        {"wider below a narrow rule", widthChange, {narrow, narrow, wide, wide}, {0, 0, 90, 52}, {0, 57, 300, 110},
            {{0, 24, 90, 26}}},
        {"wider above a narrow rule", widthChange, {wide, wide, narrow, narrow}, {0, 0, 300, 52}, {0, 57, 90, 110},
            {{0, 84, 90, 86}}},
        {"wider without a rule", widthChange, {narrow, narrow, wide, wide}},
        {"a wide gap", widestGap, gap, {0, 0, 150, 54}, {0, 116, 150, 170}},
        {"a rule through the gap", widestGap, gap, {}, {}, {{44, 0, 46, 170}}},
        {"a wide gap in the head", widestGap, gap, {}, {}, {}, 3},
        {"a headline", unsplitRows, {row, "HHH", row, row}, {0, 0, 150, 26}, {0, 49, 150, 110}},
        {"a headline at the top", unsplitRows, {"HHH", row, row, row}},
        {"text", textRows, {row, row, row, row, "TTTTTTTTTTTTTTT", row, row}, {0, 0, 150, 116}, {0, 144, 150, 200}},
    };
    // The narrow rules lie at 25 or 85, between the two narrow rows, while the cut comes at 55
    // where the width changes. With the headline the upper half ends at 26 and the lower begins at
    // 49, so the space between goes to neither.
    for (const auto& [what, signs, rows, upper, lower, rules, headRows] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        const auto table = PlaceTableRows(page, rows, {{30, 60}, {90, 120}}, rules);
        table->SetHeader(THM_Empty, {.TopRows = headRows});
        const auto halves = CTableVerticalSplitter(*page.Region, page.Create(), *table).SplitInTwo(signs);
        EXPECT_EQ(halves.has_value(), !upper.IsEmpty());
        // Guards the access below: a missing result has already been reported, and reading an
        // empty optional would be undefined.
        if (halves) {
            EXPECT_EQ(halves->Upper, upper);
            EXPECT_EQ(halves->Lower, lower);
        }
        // Such as that of a deskewed page, whose corners are blank.
        const auto region = Image::CreateRegionFromRects({{0, 0, 1000, 100}, {20, 100, 1000, 600}});
        // Each table here begins at 0 and reaches below 100, where this region begins at 20, so it
        // sticks out at the left. Even the tables cut above must then stay whole.
        EXPECT_FALSE(CTableVerticalSplitter(*region, page.Create(), *table).SplitInTwo(signs));
    }
}

TEST(TableVerticalSplitter, BlankFormStaysWhole)
{
    CPlacedPage page;
    CIntervals rows;
    // Five boundaries from 30 to 150 make six rows, each boundary 4 pixels high with a rule 2
    // pixels thick in its middle. The test adds no word, so the form offers neither text nor a
    // change of width to cut at.
    for (int y = 30; y < 180; y += 30) {
        rows.Add({y, y + 4});
        page.Content->BlackSeparators[false]->Add(
            new CBlackSeparator(CSRect(0, y + 1, 200, y + 3), false, CQuality::BestQuality));
    }
    page.Content->BlackSeparators[true]->Add(
        new CBlackSeparator(CSRect(101, 0, 103, 180), true, CQuality::BestQuality));
    const auto form = PlaceTable(page, {0, 0, 200, 180}, rows, {{100, 104}});
    const CTableVerticalSplitter splitter(*page.Region, page.Create(), *form);
    EXPECT_TRUE(splitter.Split(/*isMultiPartMode*/ true).empty());
    EXPECT_FALSE(splitter.SplitInTwo());
}
