/*
 * Checks where the splitter finds gaps between words, which of several gaps it uses and how it
 * rates the cuts. Drawn pages have cells of 10 pixels, and describeCuts turns the cuts found into
 * text, such as "x90" for a gap from 80 to 100. Most cases are rows of a table; the tests after it
 * place words by the pixel to hit both sides of a threshold. Looking for cuts leaves the block
 * undivided, so one drawing can be asked several times with other options or cutouts.
 */
#include "Rxyc/Splitters/SplitterByObjects.h"

#include "Rxyc/Test/DrawnCut.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

using COptions = CRxycSplitterByObjects::COptions;

// Such as "x100 x250" or "y40".
std::string describeCuts(CDrawnCut& drawn, const COptions& options = {})
{
    // The text follows the order in which FindCuts returns the cuts, so the tests check this order
    // too. No cuts give an empty string.
    std::string text;
    for (const auto& cut : CRxycSplitterByObjects(drawn.Root(), options).FindCuts())
        text.append(text.empty() ? "" : " ")
            .append(cut->IsVertical() ? "x" : "y")
            .append(std::to_string(cut->GetPosition()));
    return text;
}

// Lines whose blanks don't line up, 80 pixels wide, each followed by the same text.
CRows drawColumn(int lines, const std::string& beside = "")
{
    // The blank moves between the cells 3 and 5 from line to line, so no vertical gap runs through
    // the column itself. This takes at least two lines.
    CRows rows;
    for (int i = 0; i < lines; ++i)
        rows.push_back((i % 2 == 0 ? "AAA BBBB" : "AAAAA BB") + beside);
    return rows;
}

// With a blank row between each two.
CRows spaced(const CRows& lines)
{
    // Three lines give five rows, with text in 0, 2 and 4. There must be at least one line,
    // because the subtraction would wrap around at zero.
    CRows rows(2 * lines.size() - 1);
    for (size_t i = 0; i < lines.size(); ++i)
        rows[2 * i] = lines[i];
    return rows;
}

// Works on its own copy, so a shared page such as fourParagraphs stays as it is. The row counts
// from 0 and must exist.
CRows withEnd(CRows rows, int row, const std::string& end)
{
    rows[row] += end;
    return rows;
}

const std::string denseLine = "ABABABABABABABABABAB"; // twenty words

// The vertical gap runs from 80 to 120 and the horizontal one from 30 to 60, so their middles are
// 100 and 45.
const CRows fourParagraphs = {
    "AAA BBBB    CCC DDDD",
    "AAAAA BB    CCCCC DD",
    "AA BBBBB    CC DDDDD",
    "",
    "",
    "",
    "AAA BBBB    CCC DDDD",
    "AAAAA BB    CCCCC DD",
};

}

// Text height and word spacing are 10 pixels.
TEST(SplitterByObjects, FindsCuts)
{
    // Positions are middles of the free room. With 3 and 6 blanks the gaps are 80 to 110 and 150
    // to 210, so x95 and x180; with 3 and 7 the first is less than half of the second and waits.
    // Beside a rule the cut takes the room from the text at 80 to the rule at 84, hence x82.
    const struct {
        const char* what;
        CRows page;
        const char* cuts;
        COptions options = {};
    } cases[] = {
        {"no text", {"###", "###"}, ""},
        {"one paragraph", drawColumn(4), ""},
        {"two columns", drawColumn(6, "  CCCC"), "x90"},
        {"the same gap in one line is a blank", drawColumn(1, "  CCCC"), ""},
        {"blanks that line up", drawColumn(6, " CCCC"), ""},
        {"unless the widest gap will do", drawColumn(6, " CCCC"), "x85", {.IsWidestGapMode = true}},
        {"which is only one", drawColumn(6, "  CCCC   DDDD"), "x155",
            {.IsWidestGapMode = true, .IsHieroglyphicMode = true}},
        {"a gap half as wide as the widest", drawColumn(6, "   CCCC      DDDD"), "x95 x180"},
        {"a narrower one waits", drawColumn(6, "   CCCC       DDDD"), "x185"},
        {"a rule wins over a wider gap, and the cut keeps off it", drawColumn(6, "|CCCC       DDDD"), "x82"},
        {"a rule along a third of the gap doesn't",
            {"AAA BBBB|CCCC    DD", "AAAAA BB CCCC    DD", "AA BBBBB CCCC    DD"}, "x150"},
        {"a word that juts out of a high column", withEnd(drawColumn(10), 4, "   CCCC"), ""},
        {"a note well apart from it", withEnd(drawColumn(10), 4, "    CCCC"), "x100"},
        {"a word beside a low column", withEnd(drawColumn(8), 4, "   CCCC"), "x95"},
        {"a lone word doesn't cost both its gaps",
            {"AAA BBBB  E  CCC DDDD", "AAAAA BB     CCCCC DD", "AAA BBBB     CCC DDDD", "AAAAA BB     CCCCC DD"},
            "x120"},
        {"evenly spaced lines", spaced(drawColumn(3)), ""},
        {"are far enough apart among hieroglyphs", spaced(drawColumn(3)), "y15 y35", {.IsHieroglyphicMode = true}},
        {"where a row with a tenth of the usual text is blank", {denseLine, denseLine, "C", denseLine, denseLine},
            "y20", {.IsHieroglyphicMode = true}},
        {"twice the spacing", {"AAA BBBB", "", "AAAAA BB", "", "", "AAA BBBB", "", "AAAAA BB"}, "y40"},
        {"equally good directions: horizontal", fourParagraphs, "y45"},
        {"unless forbidden", fourParagraphs, "x100", {.ShouldCutHorizontally = false}},
        {"a picture in the gap spoils that direction", withEnd(fourParagraphs, 4, "###"), "x100"},
        {"a cut moves to the widest room beside a picture", drawColumn(6, " ####   CCCC"), "x145"},
        {"or to where pictures are lowest",
            {"AAA BBBB###   CCCC", "AAAAA BB### ##CCCC", "AA BBBBB###   CCCC", "AAA BBBB   #  CCCC",
                "AAAAA BB    ##CCCC"},
            "x110"},
        {"pictures in the margins are cut off next to the text",
            {"###", "", "", "###", "", "", "AAA BBBB", "AAAAA BB", "AAA BBBB", "", "", "###", "", "", "###"},
            "y50 y100"},
        {"not a picture close to the text", spaced({"###", "AAA BBBB", "AAAAA BB", "AAA BBBB"}), ""},
    };
    for (const auto& [what, page, cuts, options] : cases) {
        SCOPED_TRACE(what);
        CDrawnCut drawn(page);
        EXPECT_EQ(describeCuts(drawn, options), cuts);
    }
}

TEST(SplitterByObjects, WhiteSeparatorConfirmsNarrowGap)
{
    CDrawnCut drawn(drawColumn(6, " CCCC     DDDD"));
    // The separator fills the gap from 80 to 90 over all six lines. The gap confirmed this way is
    // cut before the much wider one from 130 to 180.
    drawn.Content->WhiteSeparators[1]->Add(new CWhiteSeparator({80, 0, 90, 60}, true, CQuality::BestQuality));
    EXPECT_EQ(describeCuts(drawn), "x85");
}

TEST(SplitterByObjects, GapNearSideMustBeFiveTimesAsWide)
{
    // A word 5 pixels wide still counts as the side, and its gap must reach 50, five times the
    // word spacing. At 6 pixels it no longer does, and 48 will do: the cut is at 80 + 24 = 104.
    const struct {
        int wordWidth, gap;
        const char* cuts;
    } cases[] = {{5, 48, ""}, {5, 50, "x105"}, {6, 48, "x104"}};
    for (const auto& [wordWidth, gap, cuts] : cases) {
        // The six blanks widen the page to 140 pixels, so that the added word lies on it; the
        // farthest ends at 80 + 50 + 5 = 135.
        CDrawnCut drawn(drawColumn(6, "      "));
        drawn.AddWord({80 + gap, 0, 80 + gap + wordWidth, 10});
        EXPECT_EQ(describeCuts(drawn), cuts) << wordWidth << ' ' << gap;
    }
}

TEST(SplitterByObjects, DoubtfulSpecksDoNotCloseLastGapOfArabicText)
{
    // A quality of 613 is still doubtful and 614 is not. The cut survives in just one case, Arabic
    // with doubtful specks; in the other languages specks of the same quality close the gap.
    for (const auto& [language, quality, cuts] :
        {std::tuple("ar", 613, "x85"), {"ar", 614, ""}, {"zh", 613, ""}, {"en", 613, ""}}) {
        CDrawnCut drawn(drawColumn(6, " CCCC"));
        drawn.Language->Languages = {language};
        // The specks are 4 pixels wide and overlap, so together they cover the gap from 80 to 90
        // without a hole.
        for (const int left : {80, 83, 86})
            drawn.AddWord({left, 20, left + 4, 24}, quality);
        EXPECT_EQ(describeCuts(drawn, {.IsWidestGapMode = true, .IsHieroglyphicMode = true}), cuts)
            << language << quality;
    }
}

TEST(SplitterByObjects, ChangeOfFontConfirmsNarrowGap)
{
    // The gap from 20 to 30 is no wider than those between the other lines, so only the height of
    // the upper words can speak for a cut. Against a text height of 10, 17 is enough and 16 isn't.
    for (const auto& [height, cuts] : {std::pair(17, "y25"), std::pair(16, "")}) {
        CDrawnCut drawn({"", "", "", "AAA BBBB", "", "AAAAA BB", "", "AAA BBBB", "", "AAAAA BB"});
        drawn.AddWord({0, 20 - height, 40, 20});
        drawn.AddWord({50, 20 - height, 80, 20});
        EXPECT_EQ(describeCuts(drawn), cuts) << height;
    }
}

TEST(SplitterByObjects, VerticalWordsCloseGapsOnlyWhereAskedAndNotBetweenTheirLetters)
{
    CDrawnCut drawn({"         AAA BBBB    ", "         AAAAA BB", "         AAA BBBB", "", "", "", "         AAAAA BB",
        "         AAA BBBB"});
    drawn.Options.IsHorizontalTextOnly = false;
    const Vtl::CPtr<CRasterObjectInfo> letters = new CRasterObjectInfo;
    // The letters fill 56 to 70 and 20 to 30, and are added in that order, the lower one first.
    // The room between them is 30 to 56.
    letters->Add(new CRasterComponent({170, 56, 195, 70}));
    letters->Add(new CRasterComponent({170, 20, 195, 30}));
    drawn.AddWord({170, 20, 195, 70}, 1024, true).RasterInfo = letters;
    for (const int left : {40, 60, 80}) // they keep the text height low
        drawn.AddWord({left, 0, left + 10, 30}, 1024, true);

    // By default the vertical word is ignored, and the whole gap from 30 to 60 counts.
    EXPECT_EQ(describeCuts(drawn), "y45");
    COptions options{.ShouldUseVerticalFragments = true, .ShouldCutVertically = false};
    // Taken as one piece, the word covers 20 to 70 and closes the gap.
    EXPECT_EQ(describeCuts(drawn, options), "");
    options.ShouldSplitVerticalFragments = true;
    // Taken letter by letter, it leaves the room from 30 to 56, with 43 in the middle.
    EXPECT_EQ(describeCuts(drawn, options), "y43");
}

TEST(SplitterByObjects, CutLiesInRegionAndIsRated)
{
    CDrawnCut drawn(spaced(drawColumn(5, "  CCCC")));
    CRxycBlock& block = drawn.Root();
    // Kept for all the checks below: it looks at the block anew in each call and so sees cutouts
    // added after it was made.
    const CRxycSplitterByObjects splitter(block, {});

    // Long enough, and 20 pixels thick on a ramp from -160 to 40.
    EXPECT_EQ(splitter.FindCuts()[0]->GetQuality(), 921);
    EXPECT_EQ(drawn.List(splitter.Split().Children), "AB C");

    // 60 pixels are half long (512), and 20 a 24th of eight lengths (42): 533 together.
    block.AddCutouts({{80, 0, 100, 30}});
    // The cutout takes the upper 30 of the 90 pixels out of the gap, and the cut may only lie in
    // what is left of the block.
    EXPECT_EQ(splitter.FindCuts()[0]->GetRect(), CSRect(80, 30, 100, 90));
    // The two parts add up like chances: 512 + 42 - 512 * 42 / 1024 = 533. The factor 921 for the
    // thickness then brings this down to 479.
    EXPECT_EQ(splitter.FindCuts()[0]->GetQuality(), 533 * 921 / 1024);

    // Together with the first cutout this covers the whole gap, so no room for a cut remains.
    block.AddCutouts({{80, 30, 100, 90}});
    EXPECT_TRUE(splitter.FindCuts().empty());
}
