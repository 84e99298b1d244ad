/*
 * Tests where a column may be cut into parts one below the other, and what the features say about
 * such a cut. Pages are drawn with lines, words, frames and rules at known rows, turned into a
 * column context and given to the finder. The first test compares the rows of the cuts exactly,
 * the second their order in a region of two parts. The last one measures a single feature per
 * case, at a cut between two lines of text.
 */
#include "TextColumnAnalysis/SplitPoints/ColumnSplitPointsFinder.h"

#include "TextColumnAnalysis/SplitPoints/SplitPointFeaturesCalculator.h"
#include "TextColumnAnalysis/Test/ReadColumn.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

namespace Velmora {

using ::Test::CPlacedPage;
using ::Test::DescribeColumn;

namespace {

// Keeps what the tests compare of a cut. EXPECT_EQ on vectors of cuts needs the comparison, and
// the stream operator makes its messages readable.
struct CCut {
    CSInterval Rows;
    bool IsHard = false;
    bool operator==(const CCut&) const = default;
    friend std::ostream& operator<<(std::ostream& stream, const CCut& cut)
    {
        return stream << cut.Rows << (cut.IsHard ? " hard" : "");
    }
};
std::vector<CCut> getCuts(const CColumnSplitPoints& splitPoints)
{
    std::vector<CCut> cuts;
    for (const CColumnSplitPoint& splitPoint : splitPoints)
        cuts.push_back({splitPoint.Rows, splitPoint.IsHard});
    return cuts;
}

}

// The page is 600 pixels high, the lines 20.
TEST(ColumnSplitPointsFinder, CutsWhereNothingStands)
{
    // Lines at 100 and 300 end at 120 and 320, and the cut between takes just the free rows, 120
    // to 300. The hard cuts at the ends reach one row into the text, to 101 and from 319. A speck
    // of 5 by 5 pixels doesn't divide the gap, a square of 30 does. A frame gets cuts one row high
    // at its top and bottom even where the lines beside it leave no gap.
    const struct {
        const char* what;
        void (*draw)(CPlacedPage&);
        std::vector<CCut> cuts;
    } cases[] = {
        {"an empty column", [](CPlacedPage&) {}, {}},
        {"two lines",
            [](CPlacedPage& page) {
                page.AddLine(100);
                page.AddLine(300);
            },
            {{{0, 101}, true}, {{120, 300}}, {{319, 600}, true}}},
        {"a speck in the gap",
            [](CPlacedPage& page) {
                page.AddLine(100);
                page.Add({700, 200, 705, 205}, 0);
                page.AddLine(300);
            },
            {{{0, 101}, true}, {{120, 300}}, {{319, 600}, true}}},
        {"something larger in the gap",
            [](CPlacedPage& page) {
                page.AddLine(100);
                page.Add({700, 200, 730, 230}, 0);
                page.AddLine(300);
            },
            {{{0, 101}, true}, {{120, 200}}, {{230, 300}}, {{319, 600}, true}}},
        {"a frame beside lines without gaps",
            [](CPlacedPage& page) {
                for (int top = 100; top < 500; top += 20)
                    page.AddLine(top);
                page.AddFrame({600, 210, 800, 310});
            },
            {{{0, 101}, true}, {{209, 210}}, {{310, 311}}, {{499, 600}, true}}},
    };
    for (const auto& [what, draw, cuts] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        draw(page);
        const CColumnContext column(DescribeColumn(page.Create()));
        EXPECT_EQ(getCuts(FindColumnSplitPoints(column)), cuts);
    }
}

TEST(ColumnSplitPointsFinder, PartsThatTouchInTheirRowsHaveCutsOfTheirOwn)
{
    CPlacedPage page;
    page.AddLine(50);
    page.AddWord({700, 500, 900, 520});
    page.AddFrame({100, 100, 400, 300});
    CDocumentModelContext context = DescribeColumn(page.Create());
    // The left part ends at row 300, where the right one begins, and they have no column in
    // common, as 450 < 600. The region is set before the column context is made.
    context.SetRegion(CreateRegionFromSRects({{0, 0, 450, 300}, {600, 300, 1000, 600}}));
    const CColumnContext column(context);
    const CColumnSplitPoints cuts = FindColumnSplitPoints(column);
    // Stops the test before front and back could be called on an empty list.
    ASSERT_GE(cuts.Size(), 4);
    EXPECT_TRUE(cuts.front().IsHard && cuts.back().IsHard);
    // Strictly rising middles rule out a wrong order as well as two cuts at the same place.
    for (int i = 1; i < cuts.Size(); ++i)
        EXPECT_LT(cuts[i - 1].GetMiddle(), cuts[i].GetMiddle());
}

namespace {

// Lines at 100 and 300, of which the words are given by their columns; the cut between them is 180 pixels high.
struct CCutText {
    std::vector<CSInterval> Upper, Lower;
    std::vector<CSRect> Rules = {};
    // Stays empty where a case needs none, and then no separator is added to the page.
    CSRect WhiteGap = {}; // between columns
};

}

TEST(SplitPointFeatures, DescribeWhatStandsAtACut)
{
    using CFeatures = const CSplitPointFeaturesCalculator&;
    // These lambdas capture nothing and return double, as they have to convert to the plain
    // function pointer in the cases.
    const auto getThickness = [](CFeatures features) { return features.GetThickness(); };
    const auto getSimilarity = [](CFeatures features) { return features.GetSimilarityOfLines(); };
    const auto countGaps = [](CFeatures features) { return features.CountCommonGaps(); };
    const auto getRuledShare = [](CFeatures features) { return features.GetLengthOfSeparatorsAlong(); };
    const auto getInnerShare = [](CFeatures features) { return features.GetLengthOfInnerRules(); };
    const auto rateCrossing = [](CFeatures features) { return features.GetBestCrossingSeparator(SK_White); };
    const auto countEnding = [](CFeatures features) { return features.CountEndingSeparators(SK_Visible); };

    const std::vector<CSInterval> whole = {{100, 900}}, halves = {{100, 400}, {600, 900}}, left = {{100, 400}};
    // From row 50 to 350 it reaches past both lines, so it crosses the whole cut, in the middle of
    // the gap between the halves.
    const CSRect crossingGap(480, 50, 520, 350);
    // With lines of 20 pixels, the 300 - 120 = 180 rows are 9 heights, and the common gap from 400
    // to 600 is 10. The halves lack 200 of the 800 pixels of the whole line, a quarter, which
    // lowers the similarity by twice as much, to 0.5. A rule of 500 is half of the page's width of
    // 1000. The value for ending separators is no plain count: a single rule gives 10.
    const struct {
        const char* what;
        CCutText text;
        double (*measure)(CFeatures);
        double value;
    } cases[] = {
        {"a gap of nine lines", {whole, whole}, getThickness, 9},
        {"equal lines", {halves, halves}, getSimilarity, 1},
        {"a quarter of the columns differs", {whole, halves}, getSimilarity, 0.5},
        {"a common gap of ten line heights", {halves, halves}, countGaps, 10},
        {"only one line has a gap", {whole, halves}, countGaps, 0},
        {"a rule over half of the page", {whole, whole, {{0, 200, 500, 202}}}, getRuledShare, 0.5},
        {"a rule between others like it", {whole, whole, {{0, 50, 500, 52}, {0, 200, 500, 202}, {0, 400, 500, 402}}},
            getInnerShare, 0.5},
        {"the last one of these", {whole, whole, {{0, 50, 500, 52}, {0, 200, 500, 202}}}, getInnerShare, 0},
        {"a rule between longer ones", {whole, whole, {{0, 50, 900, 52}, {0, 200, 500, 202}, {0, 400, 900, 402}}},
            getInnerShare, 0},
        {"a gap between columns with text on all sides", {halves, halves, {}, crossingGap}, rateCrossing, 1},
        {"the same without text on its right", {left, left, {}, crossingGap}, rateCrossing, 0},
        {"a rule that begins in the gap", {halves, halves, {{500, 250, 502, 500}}}, countEnding, 10},
    };
    for (const auto& [what, text, measure, value] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        for (const CSInterval word : text.Upper)
            page.AddWord({word.start, 100, word.end, 120});
        for (const CSInterval word : text.Lower)
            page.AddWord({word.start, 300, word.end, 320});
        for (const CSRect& rule : text.Rules)
            page.AddRule(rule);
        if (!text.WhiteGap.IsEmpty())
            page.Content->WhiteSeparators[true]->Add(new CWhiteSeparator(text.WhiteGap, true, CQuality::BestQuality));
        const CColumnContext column(DescribeColumn(page.Create()));

        // This cut over the whole gap is measured if the finder has none inside it. A soft cut
        // found there replaces it and narrows the rows that later ones must lie in, so of several
        // cuts one below the other the first stays.
        CColumnSplitPoint cut;
        cut.Rows = {120, 300};
        cut.Rect = {0, 120, 1000, 300};
        for (const CColumnSplitPoint& found : FindColumnSplitPoints(column)) {
            if (!found.IsHard && Contains(cut.Rows, found.Rows))
                cut = found;
        }
        EXPECT_DOUBLE_EQ(measure(CSplitPointFeaturesCalculator(column, cut)), value);
    }
}

}
