/*
 * Checks the single signs by which an arc is judged to be a captioned object or a table. Each test
 * draws a small page, reads it as a column, takes the upper 400 rows as the arc and compares the
 * ratings with qualities up to 1024. The cases differ in one detail at a time where possible, so
 * that the numbers show what a sign depends on.
 */
#include "Text/Test/TextLines.h"
#include "TextColumnAnalysis/Arcs/LooseWords.h"
#include "TextColumnAnalysis/Arcs/TableArcEvidence.h"
#include "TextColumnAnalysis/Test/ReadColumn.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

namespace Velmora {

using ::Test::CPlacedPage;
using ::Test::ReadColumn;

namespace {

// Two lines of text, so that it is 20 pixels high, and more rectangles than fit into it.
CPlacedPage createPage()
{
    // Both lines lie below row 400, outside the default arc: they set the usual line height
    // without counting as content of the arc.
    CPlacedPage page;
    page.AddLine(500);
    page.AddLine(530);
    return page;
}

CArcArea getArc(const CColumnContext& column, const CSRect& rect = {0, 0, 1000, 400})
{
    return {column, Image::CreateRegion(rect)};
}

}

TEST(LooseWords, CountBySizeAndByWhatLiesOutside)
{
    const struct {
        const char* what;
        CSRect word;
        int quality;
    } cases[] = {
        {"inside the object", {100, 100, 140, 140}, 1024},
        {"twice as high as text, outside", {400, 100, 440, 140}, 512},
        {"once as high as text, outside", {400, 100, 440, 120}, 768},
        {"half outside", {280, 100, 320, 140}, 768},
        {"outside the arc", {400, 380, 440, 420}, 1024},
    };
    // A word of 40 pixels, twice the line height, costs 512 if it lies wholly outside the object.
    // Half the height or half the width outside halves the loss: 1024 - 256 = 768. The last word
    // crosses the lower end of the arc at 400 and costs nothing.
    for (const auto& [what, word, quality] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page = createPage();
        page.Add(word, 0);
        const CColumnContext column = ReadColumn(page.Create());
        EXPECT_EQ(RateCoverage(getArc(column), {100, 100, 300, 200}), quality);
    }
}

TEST(LooseWords, ACaptionStandsAlone)
{
    const struct {
        const char* what;
        CSRect word;
        int above, below;
    } cases[] = {
        {"beside the caption", {600, 200, 620, 220}, 768, 768},
        {"between it and the upper end", {600, 40, 640, 80}, 512, 1024},
        {"between it and the lower end", {600, 300, 640, 340}, 1024, 512},
        {"half beside it", {600, 200, 640, 240}, 768, 512},
    };
    // For a caption above, what stands between the upper end and the caption's bottom counts; for
    // one below, what stands from its top to the lower end. The rows of the caption belong to
    // both: of the word from 200 to 240 the first sees 20 rows, which gives 768, the second all
    // 40, which gives 512.
    for (const auto& [what, word, above, below] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page = createPage();
        page.Add(word, 0);
        const auto objects = page.Create();
        const CColumnContext column = ReadColumn(objects);
        const CCaption caption(::Test::MakeParagraph(::Test::MakeLines(*objects, {{100, 200, 500, 220}})));
        EXPECT_EQ(RateCaptionIsolation(getArc(column), caption, CS_Above), above);
        EXPECT_EQ(RateCaptionIsolation(getArc(column), caption, CS_Below), below);
    }
}

TEST(TableArcEvidence, SignsOfTablesWithoutRules)
{
    using CRects = std::vector<CSRect>;
    const struct {
        const char* what;
        int columns; // of text, at the height of 100
        CRects rules;
        int headOverRule, columnGaps, alignedRules;
    } cases[] = {
        {"five columns over a rule", 5, {{90, 140, 900, 142}}, 1024, 1024, 0},
        {"four columns over a rule", 4, {{90, 140, 900, 142}}, 512, 1024, 0},
        {"the rule is too short", 5, {{90, 140, 600, 142}}, 0, 1024, 0},
        {"the rule is above", 3, {{90, 60, 900, 62}}, 0, 512, 0},
        {"two rules", 5, {{90, 60, 900, 62}, {95, 140, 905, 142}}, 0, 1024, 1024},
        {"two unlike rules", 2, {{90, 60, 900, 62}, {90, 140, 700, 142}}, 0, 0, 0},
        {"nothing", 0, {}, 0, 0, 0},
    };
    for (const auto& [what, columns, rules, headOverRule, columnGaps, alignedRules] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page = createPage();
        // Words are 60 wide and 100 apart, so five of them end at 800 and the rule up to 600
        // doesn't span them. Four words have three gaps, enough for the best rating; three have
        // two and get half, two have one and get nothing.
        for (int i = 0; i < columns; ++i)
            page.AddWord({100 + 160 * i, 100, 160 + 160 * i, 120});
        // A rule below the head is no sign if another one lies above it, as the case with two
        // rules shows. Those two are shifted by 5 pixels and still count as aligned; ends 200
        // apart don't.
        for (const CSRect& rule : rules)
            page.AddRule(rule);
        const CColumnContext column = ReadColumn(page.Create());
        const CArcArea arc = getArc(column);
        EXPECT_EQ(RateHeadOverRule(arc), headOverRule);
        EXPECT_EQ(RateColumnGaps(arc), columnGaps);
        EXPECT_EQ(RateAlignedRules(arc), alignedRules);
    }
}

TEST(TableArcEvidence, BoxesBelowEachOtherAreAForm)
{
    const struct {
        const char* what;
        CSRect second;
        int quality;
    } cases[] = {
        {"as wide as the column", {50, 230, 950, 370}, 512},
        {"narrow", {50, 230, 350, 370}, 1024},
        {"a box in the other one", {100, 80, 900, 170}, 1024},
    };
    // The first box takes 900 of 1000 columns. The rating drops just for a second one of that
    // width below it, neither for a narrow one nor for one nested inside.
    for (const auto& [what, second, quality] : cases) {
        SCOPED_TRACE(what);
        const CPlacedPage page = createPage();
        for (const CSRect& box : {CSRect(50, 50, 950, 200), second})
            page.AddFrame(box);
        const CColumnContext column = ReadColumn(page.Create());
        EXPECT_EQ(RateStackedBoxes(getArc(column)), quality);
    }
}

TEST(TableArcEvidence, AWideParagraphIsText)
{
    const struct {
        const char* what;
        int gap; // between words
        bool hasRule;
        int minQuality, maxQuality;
    } cases[] = {
        {"usual gaps", 10, false, 512, 560},
        {"gaps as wide as between columns", 60, false, 1024, 1024},
        {"a rule in a line", 10, true, 1024, 1024},
    };
    for (const auto& [what, gap, hasRule, minQuality, maxQuality] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        for (int top = 100; top < 280; top += 30) {
            for (int left = 100; left < 900; left += 100)
                page.AddWord({left, top, left + 100 - gap, top + 20});
        }
        // Between the first two words of the top line, which end at 190 and begin at 200.
        if (hasRule)
            page.AddRule({192, 115, 198, 116});
        const CColumnContext column = ReadColumn(page.Create());
        // The lines run from 100 to 900 - gap, hence the width of 800 - gap. The usual gaps are
        // checked against a range because the rating needn't be exactly half.
        const CQuality quality = RateWideParagraphs(getArc(column), 800 - gap);
        EXPECT_GE(quality, minQuality);
        EXPECT_LE(quality, maxQuality);
    }
}

}
