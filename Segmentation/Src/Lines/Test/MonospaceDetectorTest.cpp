/*
 * Checks the detector's verdict, and the calculator's features one by one, on lines built from
 * exact pixel rectangles, so that the expected values can be worked out by hand. Pairs of centre
 * and width become a one-word line on a blank page, which goes to the detector or straight to the
 * calculator. The last test builds its word itself and adds a text layer whose boxes disagree with
 * the ink.
 */
#include "Lines/MonospaceDetector.h"

#include "Lines/MonospaceFeaturesCalculator.h"
#include "Lines/Test/PlacedLines.h"
#include "Platform/Classification/ObjectFeatures.h"

#include <cmath>
#include <gtest/gtest.h>

using namespace Test;
using namespace Velmora;
using Vtl::CArray;
using Vtl::CPtr;

namespace {

// One word of letters 20 pixels high, from their centres and widths.
CLineObjects makeLine(const Corvaine::IPageObjects& page, const CArray<std::pair<int, int>>& letters)
{
    CArray<CSRect> rects;
    for (const auto& [center, width] : letters)
        rects.Add({center - width / 2, 0, center + width / 2, 20});
    return {PlaceLine(page, {PlaceLetters(rects)})};
}

double getFeature(const CMonospaceFeaturesCalculator& calculator, const Vtl::CUnicodeString& name)
{
    CFeaturesSet set;
    // The set holds this one feature, so its value is at index 0.
    set.Add(CFeatureInfo::GetFullName(u"Monospace", name));
    return CalculateFeaturesOfSet<double>(calculator, set).GetValues()->GetAsDouble(0);
}

}

TEST(MonospaceDetector, TellsFixedPitchFromProportionalPrint)
{
    const auto page = CreateBlankPage();
    const auto detect = [&](const CLineObjects& lines) { return CMonospaceDetector(*page, lines).Calculate(); };
    // Widths vary from 6 to 18, but the centres stay 20 apart: the distance of centres has to
    // decide, not the widths.
    EXPECT_EQ(detect(makeLine(*page, {{10, 16}, {30, 6}, {50, 18}, {70, 16}, {90, 6}, {110, 16}})), 1024);
    // Here the gaps are nearly even, 2 or 3 pixels, while the centres are 20, 15, 8, 13 and 22
    // apart.
    EXPECT_EQ(detect(makeLine(*page, {{10, 16}, {30, 20}, {45, 6}, {53, 6}, {66, 16}, {88, 22}})), 0);
    EXPECT_TRUE(detect({}).IsUndefined());
    // A single letter has no distance to a neighbour, so there is no pitch to judge.
    EXPECT_TRUE(detect(makeLine(*page, {{10, 16}})).IsUndefined());
}

TEST(MonospaceDetector, ChineseHasNoAnswer)
{
    const CPtr<Corvaine::ILanguageInfo> languages = new Corvaine::ILanguageInfo;
    languages->Languages = {"zh"};
    const auto page = CreateBlankPage({.LanguageInfo = languages});
    const CLineObjects lines = makeLine(*page, {{10, 16}, {30, 16}, {50, 16}});
    EXPECT_TRUE(CMonospaceDetector(*page, lines).Calculate().IsUndefined());
}

TEST(MonospaceDetector, Features)
{
    // Distances 10, 12, 12, 12, 15 and 23; the last one is to a letter of twice the usual width, and no good one.
    const auto page = CreateBlankPage();
    const CMonospaceFeaturesCalculator calculator(
        *page, makeLine(*page, {{4, 8}, {14, 8}, {26, 8}, {38, 8}, {50, 8}, {65, 8}, {88, 16}}));
    // The distances have the mean 84 / 6 = 14, and their squared deviations add up to 110. Without
    // the 23 the mean is 61 / 5 = 12.2 and the deviation sqrt(12.8 / 5) = 1.6.
    const std::pair<const char16_t*, double> expected[] = {
        {u"DiffGoodWidthLetterDistanceAndMedianPlus2", 2.0 / 5},
        {u"DiffMeanDistanceAnd1Percentile", 0},
        {u"DiffMedianDistanceAndMedianPlus2", 2.0 / 6},
        {u"DistanceDeviation", std::sqrt(110.0 / 6) / 14},
        {u"GoodWidthLetterDistanceDeviation", 1.6 / 12.2},
        {u"LowerPartLengthOfXProjectionsHisto01", 0}, // all 13 cells reach a threshold of 0
        {u"LowerPartLengthOfXProjectionsHisto05", 0}, // the letters stretch over 12 cells only
        {u"PercentageGoodLettersDistanceAroundMedian", 3.0 / 5},
        {u"PercentageGoodLettersDistanceAroundMedian2", 4.0 / 5},
        {u"WidthsDeviation", std::sqrt(6.0) / 8},
    };
    for (const auto& [name, value] : expected)
        EXPECT_NEAR(getFeature(calculator, name), value, 1e-9) << Vtl::ToUtf8(name);
    // Fails when a feature joins the group without an expected value above.
    EXPECT_EQ(CFeaturesSet::GetGroup(u"Monospace").Size(), std::ssize(expected));
}

TEST(MonospaceDetector, LettersAboveEachOtherLeaveValleys)
{
    const auto page = CreateBlankPage();
    CArray<std::pair<int, int>> letters;
    for (int i = 0; i < 10; ++i)
        letters.Add({4 + 16 * i, 8});
    const CMonospaceFeaturesCalculator calculator(*page, makeLine(*page, letters));
    // The line is 152 pixels long, 19 stretches of 8: ten under letters and nine empty between
    // them.
    EXPECT_DOUBLE_EQ(calculator.LowPartOfProjection(0.5), 9.0 / 19);
}

TEST(MonospaceDetector, TheTextLayerHoldsOverTheInk)
{
    const CPtr<CXTextSource> text = new CXTextSource;
    const std::pair<char16_t, int> characters[] = {
        {u'x', 0}, {u'a', 14}, {u',', 20}, {u'b', 34}, {u' ', 41}, {u'c', 54}};
    for (const auto& [code, left] : characters)
        text->Characters.Add({code, {left, 0, left + 12, 20}});
    const CPtr<CXTextRunObjectInfo> run = new CXTextRunObjectInfo;
    run->Source = text;
    // Leaves out the x, whose centre is only 14 before that of the a.
    run->From = 1;
    run->To = 6;
    const CPtr<CXObjectInfo> info = new CXObjectInfo;
    info->Items.Add(run);
    const auto word = PlaceLetters({{0, 0, 5, 20}, {6, 0, 30, 20}, {31, 0, 70, 20}});
    word->XInfo = info;

    const auto page = CreateBlankPage();
    const CMonospaceFeaturesCalculator calculator(*page, {PlaceLine(*page, {word})});
    // Without comma and space, a, b and c have centres 20, 40 and 60 and equal widths; the ink
    // blocks are 5, 24 and 39 wide.
    EXPECT_EQ(calculator.DistancesDeviation(), 0);
    EXPECT_EQ(calculator.WidthsDeviation(), 0);
}
