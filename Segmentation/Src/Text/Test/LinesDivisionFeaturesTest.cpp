/*
 * Checks the scores by which two lines are judged to belong together or not, and what the default
 * classifiers make of them. A pair of lines with the rules around it becomes page content and line
 * fragments in measure, which calculates a set of features for both orders of the lines. The first
 * test compares the scores that aren't 0 by name; the second gives each classifier the set it asks
 * for and checks the probability that the lines are not divisible.
 */
#include "Platform/Classification/ClassifiersManager.h"
#include "Text/Blocks/LinesDivisionFeaturesCalculator.h"

#include <gtest/gtest.h>

#include <cstring>

namespace Velmora::TextBlockBuilder {

namespace {

constexpr int lineHeight = 40, interlineGap = 20;

struct CLine {
    CSRect Rect;
    CSInterval Kernel = {}; // empty: all its rows
    int TextQuality = 1024, PunctuationQuality = 0;
    bool IsInverted = false;
    int WordsCount = 1; // all alike
};

struct CRule {
    TSeparatorVariantKind Kind;
    CSRect Rect; // vertical if it is higher than wide
    int Quality = 1024;
};

// The constructor lets a case leave out the rules and the gap, which few need to set.
struct CPair {
    CPair(const CLine& first, const CLine& second, std::vector<CRule> rules = {}, int gap = interlineGap)
        : First(first), Second(second), Rules(std::move(rules)), InterlineGap(gap)
    {
    }

    CLine First, Second;
    std::vector<CRule> Rules;
    int InterlineGap;
};

Vtl::CPtr<CLineFragment> makeLine(const CLine& line)
{
    const Vtl::CPtr<CWordFragment> word = new CWordFragment(line.Rect);
    const CSInterval kernel = line.Kernel.IsEmpty() ? GetRows(line.Rect) : line.Kernel;
    word->KernelStart = kernel.start;
    word->KernelEnd = kernel.end;
    word->TextQuality = CQuality(line.TextQuality);
    word->PunctuationQuality = CQuality(line.PunctuationQuality);
    const Vtl::CPtr<CLineFragment> result = new CLineFragment(line.IsInverted, false);
    // The same word is added each time, so the rectangle stays as it is and only the count of
    // words grows.
    for (int i = 0; i < line.WordsCount; ++i)
        result->AddWordFragment(word);
    return result;
}

// Also expects the same for the lines in the other order.
CObjectFeatures measure(const CPair& pair, const CFeaturesSet& set)
{
    // The page is as large as 16-bit coordinates allow, for the case at the far corner.
    const Vtl::CPtr<CPageContent> content = new CPageContent({0, 0, INT16_MAX, INT16_MAX}, 300);
    for (const auto& [kind, rect, value] : pair.Rules) {
        const bool isVertical = rect.Height() > rect.Width();
        const CQuality quality(value);
        if (kind == SVK_Black)
            content->BlackSeparators[isVertical]->Add(new CBlackSeparator(rect, isVertical, quality));
        else if (kind == SVK_Dotted)
            content->DottedSeparators[isVertical]->Add(new CDottedSeparator(rect, isVertical, quality));
        else if (kind == SVK_Gradient)
            content->GradientSeparators[isVertical]->Add(new CGradientSeparator(rect, isVertical, quality));
        else
            content->WhiteSeparators[isVertical]->Add(new CWhiteSeparator(rect, isVertical, quality));
    }
    // The lines made here are temporaries that last to the end of the full expression, so the
    // features have to be calculated within it and not from a calculator kept for later.
    const auto calculate = [&](const CLine& a, const CLine& b) {
        return CalculateFeaturesOfSet<double>(
            CLinesDivisionFeaturesCalculator(*content, lineHeight, pair.InterlineGap, *makeLine(a), *makeLine(b)), set);
    };
    const CObjectFeatures features = calculate(pair.First, pair.Second), swapped = calculate(pair.Second, pair.First);
    for (int i = 0; i < set.Size(); ++i)
        EXPECT_EQ(features.GetValues()->GetAsDouble(i), swapped.GetValues()->GetAsDouble(i));
    return features;
}

// The features that aren't 0, by the ends of their names.
using CScores = std::map<std::string, double>;

CScores getScores(const CPair& pair)
{
    const CFeaturesSet all = CFeaturesSet::GetGroup(u"TextBlockBuilderFeatures");
    const CObjectFeatures features = measure(pair, all);
    CScores scores;
    // Zeros are left out, so an empty map in a case means that every feature is 0. Names have to
    // start with the prefix, which is cut off by its length alone.
    for (int i = 0; i < all.Size(); ++i)
        if (const double value = features.GetValues()->GetAsDouble(i); value != 0)
            scores[Vtl::ToUtf8(all.GetName(i)).substr(std::strlen("TextBlockBuilderFeatures::ScoreBy"))] = value;
    return scores;
}

// lower lies just the usual gap of 20 below upper and has the same ends, so that pair scores
// nothing by itself; beside lies one line height of 40 to the right.
const CLine upper{{100, 100, 500, 140}}, lower{{100, 160, 500, 200}}, beside{{540, 100, 900, 140}};
const CLine heading{{100, 100, 900, 140}};

}

TEST(LinesDivisionFeatures, Scores)
{
    // The expected scores match these sums. Ends 100 and 60 apart give (100 / 40 - 1) / 2 = 0.75
    // and (60 / 40 - 1) / 2 = 0.25. A horizontal gap of 20 gives 20 / 160 = 0.125 by the line
    // height, and 20 / 40 = 0.5 by four times the smaller kernel of 10. Qualities are fractions of
    // 1024: 768 is 256 short, which gives 0.25.
    const struct {
        const char* what;
        CPair pair;
        CScores scores;
    } cases[] = {
        {"two lines of a paragraph", {upper, lower}, {}},
        {"ends apart", {upper, {{200, 160, 560, 200}}}, {{"LeftAlignment", 0.75}, {"RightAlignment", 0.25}}},
        {"lines that touch share no rows", {upper, {{200, 140, 500, 180}}}, {{"LeftAlignment", 0.75}}},
        {"kernels far apart", {{upper.Rect, {110, 130}}, {lower.Rect, {180, 200}}}, {{"KernelVertDistance", 0.5}}},
        {"no usual gap", {upper, {{100, 400, 500, 440}}, {}, -1}, {}},
        {"side by side, kernels of 10 and 25", {{upper.Rect, {115, 125}}, {{520, 100, 900, 140}, {108, 133}}},
            {{"AbsHorzDistance", 0.125}, {"HorzDistance", 0.5}, {"KernelHeightDifference", 0.5}}},
        {"out of step", {upper, {{500, 119, 900, 159}}}, {{"KernelsYDistance", 0.5}}},
        {"light and poor", {upper, {.Rect = lower.Rect, .TextQuality = 768, .IsInverted = true}},
            {{"Inversion", 1}, {"QualityDifference", 0.25}}},
        {"a lone mark", {upper, {.Rect = lower.Rect, .PunctuationQuality = 512}},
            {{"PunctuationQualityDifference", 0.5}}},
        {"two marks", {upper, {.Rect = lower.Rect, .PunctuationQuality = 512, .WordsCount = 2}}, {}},

        {"the longest horizontal rule counts, whatever its quality",
            {upper, lower,
                {{SVK_Black, {0, 150, 300, 152}, 100}, {SVK_Black, {350, 150, 600, 152}},
                    {SVK_Dotted, {100, 145, 200, 147}}, {SVK_Gradient, {0, 155, 600, 156}}}},
            {{"HorzBlackSeparatorBetween", 0.5}, {"HorzDottedSeparatorBetween", 0.25},
                {"HorzGradientSeparatorBetween", 1}}},
        {"rules within the lines", {upper, lower, {{SVK_Black, {100, 138, 500, 140}}, {SVK_Black, {300, 0, 302, 300}}}},
            {}},
        {"vertical rules add up and count by the best",
            {upper, beside,
                {{SVK_Black, {510, 0, 512, 124}, 256}, {SVK_Black, {520, 116, 522, 300}, 512},
                    {SVK_Dotted, {515, 130, 517, 300}, 512}, {SVK_Gradient, {530, 0, 531, 130}, 256}}},
            {{"AbsHorzDistance", 0.25}, {"HorzDistance", 0.25}, {"VertBlackSeparatorBetween", 0.5},
                {"VertDottedSeparatorBetween", 0.125}, {"VertGradientSeparatorBetween", 0.75}}},
        {"the first of equal white gaps gives the width",
            {upper, beside, {{SVK_White, {500, 0, 520, 300}, 768}, {SVK_White, {530, 0, 540, 300}, 768}}},
            {{"AbsHorzDistance", 0.25}, {"HorzDistance", 0.25}, {"VertWhiteSeparatorBetween", 0.75},
                {"VertWhiteSeparatorBetweenWidthQuality", 0.125}}},
        {"a heading over two columns",
            {heading, lower, {{SVK_White, {500, 150, 540, 900}, 768}, {SVK_Black, {519, 150, 521, 900}, 256}}},
            {{"RightAlignment", 1}, {"IntercolumnWhiteSeparator", 0.75}, {"IntercolumnBlackSeparator", 0.25},
                {"PinkingWhiteSeparators", 0.5}}},
        {"white gaps above each other count once",
            {heading, lower, {{SVK_White, {600, 0, 620, 90}}, {SVK_White, {620, 210, 640, 900}}}},
            {{"RightAlignment", 1}, {"PinkingWhiteSeparators", 0.5}}},
        {"two white gaps, and one out of reach",
            {upper, lower,
                {{SVK_White, {200, 220, 220, 900}}, {SVK_White, {300, 279, 320, 900}},
                    {SVK_White, {400, 280, 420, 900}}}},
            {{"PinkingWhiteSeparators", 1}}},
        {"at the far corner of the largest page",
            {{{32000, 32660, 32767, 32700}}, {{32000, 32720, 32400, 32760}},
                {{SVK_White, {32400, 32700, 32440, 32767}}}},
            {{"RightAlignment", 1}, {"IntercolumnWhiteSeparator", 1}, {"PinkingWhiteSeparators", 0.5}}},
    };
    // Horizontal rules count by their share of the 400 common columns: the black ones cover 200
    // and 150, and the longer gives 0.5. Of the vertical ones, the two black cover rows 100 to 124
    // and 116 to 140, together all 40, times the best quality, 512 / 1024. The dotted one covers
    // 10 of 40 at half quality, 0.125. The gradient one gives 30 / 40 whatever its quality.
    for (const auto& [what, pair, scores] : cases) {
        SCOPED_TRACE(what);
        // One white gap near the lines gives a pinking score of 0.5, two give 1. Below lower,
        // which ends at 200, a gap that starts at 279 still counts; 280, two line heights down, is
        // out of reach.
        EXPECT_EQ(getScores(pair), scores);
    }
}

TEST(LinesDivisionFeatures, FeedTheDefaultClassifiers)
{
    // Both classifiers must give the same figures, out of 1024: 716 is about 0.7 and 409 about
    // 0.4. A line that merely ends early stays with the one above, while a rule across the whole
    // width leaves no chance of it.
    const struct {
        const char* what;
        CPair pair;
        int notDivisible;
    } cases[] = {
        {"the short last line of a paragraph", {upper, {{100, 160, 200, 200}}}, 1024},
        {"a short centred line", {upper, {{250, 160, 350, 200}}}, 716},
        {"across a gutter of one and a half line heights", {upper, {{560, 100, 900, 140}}}, 256},
        {"a heading over two columns", {heading, lower, {{SVK_White, {500, 150, 540, 900}}}}, 409},
        {"a rule between", {upper, lower, {{SVK_Black, {100, 150, 500, 152}}}}, 0},
    };
    for (const char16_t* name :
        {u"TextBlockBuilder.LineSeparationClassifier", u"TextBlockBuilder.LineSeparationClassifier.SaveAllText"}) {
        const auto classifier = CClassifiersManager::GetObject()->GetClassifier(u"TextBlockBuilder", name);
        ASSERT_TRUE(classifier);
        const int target = classifier->GetTargetIndexAssociatedWith(u"NotDivisible");
        for (const auto& [what, pair, notDivisible] : cases) {
            SCOPED_TRACE(what);
            EXPECT_EQ(
                classifier->EstimateProbability(measure(pair, classifier->GetFeaturesSet()), target), notDivisible);
        }
    }
}

}
