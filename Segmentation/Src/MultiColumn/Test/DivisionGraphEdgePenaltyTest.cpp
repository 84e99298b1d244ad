/*
 * Checks the edge between two words of the division graph, first by its features and then by its
 * penalty. The features test makes words from plain rects, adds rules, zones or pictures to an
 * empty page and compares what isn't 0 with the scores listed. The penalty test gives one
 * calculator words of one or more rects and expects no value for some pairs, such as words that
 * overlap. Both tests ask in either order of the words, because the result mustn't depend on it.
 */
#include "MultiColumn/DivisionGraph/DivisionGraphEdgePenaltyCalculator.h"

#include <gtest/gtest.h>

#include <cstring>
#include <map>

namespace Velmora {

namespace {

struct CWord {
    CSRect Rect;
    CSInterval Kernel = {}; // empty: all its rows
    int Quality = 1024, PunctuationQuality = 0;
    TDivisionWordKind Kind = DWK_TextWord;
};

struct CPair {
    CWord First, Second;
    void (*AddObjects)(CPageContent&) = [](CPageContent&) {};
    // The default lies outside the page, left of the words, so no border is expected near them.
    int IntercolumnPosition = -1;
    int KernelGap = 40;
};

Vtl::CPtr<CDivisionWord> makeWord(const CWord& word)
{
    const Vtl::CPtr<CDivisionWord> result = new CDivisionWord(word.Rect, word.Kind);
    const CSInterval kernel = word.Kernel.IsEmpty() ? GetRows(word.Rect) : word.Kernel;
    result->KernelTop = kernel.start;
    result->KernelBottom = kernel.end;
    // Rules and pictures get no qualities here, and the cases expect them to count as 0: a picture
    // next to a good word has a QualityDifference of 1.
    if (word.Kind == DWK_TextWord) {
        result->Quality = CQuality(word.Quality);
        result->PunctuationQuality = CQuality(word.PunctuationQuality);
    }
    return result;
}

template<class TSeparators>
void add(Vtl::CPtr<TSeparators> (&separators)[2], const CSRect& rect, int quality = 1024)
{
    using TSeparator = std::remove_cvref_t<decltype(*(*separators[0])[0])>;
    // The flag is also the index: the list at 0 holds horizontal separators, the one at 1 vertical
    // ones. A square would go with the horizontal ones.
    const bool isVertical = rect.Height() > rect.Width();
    separators[isVertical]->Add(new TSeparator(rect, isVertical, CQuality(quality)));
}

// The features that aren't 0, by the ends of their names. Also expects the same for the words in the other order.
using CScores = std::map<std::string, double>;
CScores getScores(const CPair& pair)
{
    const CSRect rect(0, 0, 1000, 1000);
    const Vtl::CPtr<CPageContent> content = new CPageContent(rect, 100);
    pair.AddObjects(*content);
    const Vtl::CArray<int> positions{pair.IntercolumnPosition};
    const CDivisionSurroundings surroundings{*content, rect, positions, /*KernelHeight*/ 20, pair.KernelGap};
    const CFeaturesSet set = CFeaturesSet::GetGroup(u"MCDivisionGraphEdge");
    const auto measure = [&](const CWord& a, const CWord& b) {
        return CalculateFeaturesOfSet<double>(
            CDivisionGraphEdgeFeaturesCalculator(surroundings, *makeWord(a), *makeWord(b)), set);
    };
    const CObjectFeatures features = measure(pair.First, pair.Second), swapped = measure(pair.Second, pair.First);
    CScores scores;
    for (int i = 0; i < set.Size(); ++i) {
        const double value = features.GetValues()->GetAsDouble(i);
        // The values are compared exactly, so swapping the words mustn't change even the rounding.
        EXPECT_EQ(value, swapped.GetValues()->GetAsDouble(i));
        if (value != 0)
            scores[Vtl::ToUtf8(set.GetName(i)).substr(std::strlen("MCDivisionGraphEdge::ScoreBy"))] = value;
    }
    return scores;
}

// The first two have the same columns and 40 empty rows between them, the default kernel gap of a
// pair, so they score nothing but their quality. The third stands 40 to the right of the first.
const CWord upper{{100, 100, 300, 120}}, lower{{100, 160, 300, 180}}, beside{{340, 100, 540, 120}};
const CWord heading{{100, 100, 540, 120}};

}

TEST(DivisionGraphEdgePenalty, Scores)
{
    // Kernels 60 apart where 40 is usual give a KernelVertDistance of 0.5. A kernel of 16 rows
    // beside one of 20 differs by 4/16 = 0.25, and HorzDistance grows by the same 5/4 from 0.5 to
    // 0.625, while AbsHorzDistance stays at 0.5.
    const struct {
        const char* what;
        CPair pair;
        // Qualities are parts of 1024: 768 beside 1024 gives a MinQuality of 0.75 and a
        // QualityDifference of 0.25.
        CScores scores; // besides the quality of two good words
    } cases[] = {
        {"two lines", {upper, lower}, {}},
        {"ends apart", {upper, {{140, 160, 320, 180}}}, {{"Alignment", 0.5}}},
        {"kernels far apart", {upper, {{100, 170, 300, 200}, {180, 200}}}, {{"KernelVertDistance", 0.5}}},
        {"no usual gap", {.First = upper, .Second = {{100, 180, 300, 200}}, .KernelGap = 0}, {}},
        {"side by side", {upper, {beside.Rect, {102, 118}}},
            {{"AbsHorzDistance", 0.5}, {"Alignment", 1}, {"HorzDistance", 0.625}, {"KernelHeightDifference", 0.25}}},
        {"poor text, or a mark", {upper, {.Rect = lower.Rect, .Quality = 768, .PunctuationQuality = 512}},
            {{"MinQuality", 0.75}, {"PunctuationQualityDifference", 0.5}, {"QualityDifference", 0.25}}},
        {"a rule", {{.Rect = upper.Rect, .Quality = 512}, {.Rect = {100, 140, 300, 150}, .Kind = DWK_Separator}},
            {{"DivisionTextFromHorzSeparator", 0.5}, {"KernelHeightDifference", 1}, {"MinQuality", 0},
                {"QualityDifference", 0.5}}},
        {"a picture", {upper, {.Rect = lower.Rect, .Kind = DWK_OtherSourceRegion}},
            {{"DivisionFromOtherSource", 1}, {"MinQuality", 0}, {"QualityDifference", 1}}},

        {"of horizontal rules the longest counts",
            {upper, lower,
                [](CPageContent& content) {
                    // The words share the columns from 100 to 300. The first black rule covers 100
                    // of these 200 and the second 50, so the score is 0.5 and not 0.75; the dotted
                    // rule covers 50 and the gradient one all.
                    add(content.BlackSeparators, {0, 140, 200, 142});
                    add(content.BlackSeparators, {250, 140, 400, 142});
                    add(content.DottedSeparators, {100, 145, 150, 147});
                    add(content.GradientSeparators, {0, 150, 900, 151});
                }},
            {{"HorzBlackSeparatorBetween", 0.5}, {"HorzDottedSeparatorBetween", 0.25},
                {"HorzGradientSeparatorBetween", 1}}},
        {"vertical rules add up",
            {upper, beside,
                [](CPageContent& content) {
                    // The words share the 20 rows from 100 to 120. The black rules cover 10 and 5
                    // of them, together 0.75; the dotted one covers 10, the gradient one 5 and the
                    // white one all.
                    add(content.BlackSeparators, {310, 0, 312, 110});
                    add(content.BlackSeparators, {320, 115, 322, 300});
                    add(content.DottedSeparators, {325, 110, 327, 300});
                    add(content.GradientSeparators, {330, 90, 331, 105});
                    add(content.WhiteSeparators, {300, 0, 340, 900});
                }},
            {{"AbsHorzDistance", 0.5}, {"Alignment", 1}, {"HorzDistance", 0.5}, {"VertBlackSeparatorBetween", 0.75},
                {"VertDottedSeparatorBetween", 0.5}, {"VertGradientSeparatorBetween", 0.25},
                {"VertWhiteSeparatorBetween", 1}}},
        {"the gutter below a heading",
            {heading, lower,
                [](CPageContent& content) {
                    // The best separator counts, not the sum: 768 of 1024 makes 0.75, and the one
                    // of 512 adds nothing.
                    add(content.WhiteSeparators, {310, 150, 330, 900}, 512);
                    add(content.WhiteSeparators, {310, 80, 330, 110}, 768);
                    add(content.WhiteSeparators, {200, 150, 220, 900}); // also in the columns of the other
                    add(content.BlackSeparators, {320, 150, 322, 900}, 256);
                }},
            {{"Alignment", 1}, {"IntercolumnBlackSeparator", 0.25}, {"IntercolumnWhiteSeparator", 0.75}}},

        {"a border is expected between them", {.First = upper, .Second = beside, .IntercolumnPosition = 320},
            {{"AbsHorzDistance", 0.5}, {"Alignment", 1}, {"HorzDistance", 0.5}, {"PossibleIntercolumns", 1}}},
        {"a border is expected through one", {.First = heading, .Second = lower, .IntercolumnPosition = 320},
            {{"Alignment", 1}, {"DividedIncutByIntercolumn", 1}}},
        {"a border is expected through both", {.First = upper, .Second = lower, .IntercolumnPosition = 200}, {}},

        {"one half on dark ground",
            {upper, lower,
                [](CPageContent& content) {
                    // The zone covers the columns from 200 to 300 of the lower word, half its
                    // width, and doesn't reach the upper one.
                    content.InvertedZones->Add(new CInvertedZone({200, 150, 400, 200}));
                }},
            {{"NearbyInvertedZone", 0.5}}},
        {"a picture reaches into one",
            {upper, lower,
                [](CPageContent& content) {
                    for (const int quality : {0, 1024}) {
                        // The fragment of quality 0 covers 100 by 10 of the lower word's 200 by
                        // 20, which makes 0.25. The one of quality 1024 reaches over the word's
                        // whole width, so the score shows that text doesn't count as a picture.
                        const Vtl::CPtr<CWordFragment> fragment = new CWordFragment({100, 170, 200 + quality, 400});
                        fragment->TextQuality = CQuality(quality);
                        content.WordFragments->Add(fragment);
                    }
                }},
            {{"NearbyPicture", 0.25}}},
        {"one in a drawing",
            {upper, lower,
                [](CPageContent& content) {
                    content.NonTextComponents->Add(new CRasterComponent({90, 150, 320, 200}));
                    content.NonTextComponents->Add(new CRasterComponent({90, 95, 320, 130})); // hardly higher than it
                }},
            {{"BeingInsideGradientComponent", 1}}},
    };
    for (const auto& [what, pair, scores] : cases) {
        SCOPED_TRACE(what);
        CScores expected = scores;
        // Two good words have a MinQuality of 1, which is added unless the case names its own. A
        // case writes 0 for a feature that must be missing, since getScores leaves zeros out.
        if (expected.try_emplace("MinQuality", 1).first->second == 0)
            expected.erase("MinQuality");
        EXPECT_EQ(getScores(pair), expected);
    }
}

TEST(DivisionGraphEdgePenalty, Penalty)
{
    using CShape = std::vector<Vtl::CRect>;
    // The word at 30, 30 lies within the bounding rect of this L but doesn't touch its region, and
    // the pair has a penalty; the word at 10, 30 lies on the region, and the pair has none.
    const CShape corner{{0, 0, 100, 20}, {0, 0, 20, 100}}; // of a frame
    // No value is not the same as a penalty of 0. Words side by side get 200 when they touch, 188
    // when 10 apart and 0 when 40 apart; a single shared column of pixels already leaves them
    // without a value, and so do two shapes that are both more than a rect.
    const struct {
        const char* what;
        CShape first, second;
        std::optional<int> penalty;
    } cases[] = {
        {"two lines", {{0, 0, 100, 20}}, {{0, 40, 100, 60}}, 200},
        {"apart like words", {{0, 0, 100, 20}}, {{110, 0, 200, 20}}, 188},
        {"apart like columns", {{0, 0, 100, 20}}, {{140, 0, 200, 20}}, 0},
        {"only a side in common", {{0, 0, 100, 20}}, {{100, 0, 200, 20}}, 200},
        {"words that overlap", {{0, 0, 100, 20}}, {{99, 0, 200, 20}}, std::nullopt},
        {"a word inside a shape", corner, {{30, 30, 100, 50}}, 100},
        {"a word on a shape", corner, {{10, 30, 100, 50}}, std::nullopt},
        {"two shapes", corner, {{30, 30, 90, 50}, {30, 30, 40, 90}}, std::nullopt},
    };
    const CSRect rect(0, 0, 1000, 1000);
    const Vtl::CPtr<CPageContent> content = new CPageContent(rect, 100);
    const Vtl::CArray<int> noPositions;
    const CDivisionGraphEdgePenaltyCalculator calculator(
        {*content, rect, noPositions, /*KernelHeight*/ 20, /*KernelGap*/ 20});
    for (const auto& [what, first, second, penalty] : cases) {
        SCOPED_TRACE(what);
        const auto makeShape = [](const CShape& rects) {
            const Vtl::CPtr<CDivisionWord> word =
                new CDivisionWord(Image::CreateRegionFromRects({rects.begin(), rects.end()}), DWK_TextWord);
            word->Quality = CQuality::BestQuality;
            return word;
        };
        EXPECT_EQ(calculator.CalculatePenalty(*makeShape(first), *makeShape(second)), penalty);
        EXPECT_EQ(calculator.CalculatePenalty(*makeShape(second), *makeShape(first)), penalty);
    }
}

}
