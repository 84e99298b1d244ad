/*
 * Turns the geometry, quality and separators of two neighbouring lines into scores and registers
 * these as a named set of features. The constructor works out both kernels once; the measures only
 * read, so they can be called in any order. Many distances go through a ramp that gives 0 up to a
 * lower limit and 1 from an upper one, with limits taken from the page's line height, its
 * interline gap or the kernels. Measures made for lines side by side or above each other may
 * return 0 for the other kind of pair.
 */
#include "Text/Blocks/LinesDivisionFeaturesCalculator.h"

#include "Platform/Classification/FeatureInfo.h"
#include "Text/Blocks/NeighbourScores.h"
#include "Toolset/Src/Geometry/Intervals.h"

namespace Velmora::TextBlockBuilder {

namespace {

using CCalculator = CLinesDivisionFeaturesCalculator;

// A measure that takes a kind of separator is bound to one kind in each row, so a single method
// yields several features.
const CFeatureRow<double, CCalculator> features[] = {
    {"ScoreByAbsHorzDistance", &CCalculator::ScoreByAbsHorzDistance},
    {"ScoreByHorzBlackSeparatorBetween", BindMeasure(&CCalculator::ScoreByHorzSeparatorBetween, SVK_Black)},
    {"ScoreByHorzDistance", &CCalculator::ScoreByHorzDistance},
    {"ScoreByHorzDottedSeparatorBetween", BindMeasure(&CCalculator::ScoreByHorzSeparatorBetween, SVK_Dotted)},
    {"ScoreByHorzGradientSeparatorBetween", BindMeasure(&CCalculator::ScoreByHorzSeparatorBetween, SVK_Gradient)},
    {"ScoreByIntercolumnBlackSeparator", BindMeasure(&CCalculator::ScoreByIntercolumnSeparator, SVK_Black)},
    {"ScoreByIntercolumnWhiteSeparator", BindMeasure(&CCalculator::ScoreByIntercolumnSeparator, SVK_White)},
    {"ScoreByInversion", &CCalculator::ScoreByInversion},
    {"ScoreByKernelHeightDifference", &CCalculator::ScoreByKernelHeightDifference},
    {"ScoreByKernelVertDistance", &CCalculator::ScoreByKernelVertDistance},
    {"ScoreByKernelsYDistance", &CCalculator::ScoreByKernelsYDistance},
    {"ScoreByLeftAlignment", &CCalculator::ScoreByLeftAlignment},
    {"ScoreByPinkingWhiteSeparators", &CCalculator::ScoreByPinkingWhiteSeparators},
    {"ScoreByPunctuationQualityDifference", &CCalculator::ScoreByPunctuationQualityDifference},
    {"ScoreByQualityDifference", &CCalculator::ScoreByQualityDifference},
    {"ScoreByRightAlignment", &CCalculator::ScoreByRightAlignment},
    {"ScoreByVertBlackSeparatorBetween", BindMeasure(&CCalculator::ScoreByVertSeparatorBetween, SVK_Black)},
    {"ScoreByVertDottedSeparatorBetween", BindMeasure(&CCalculator::ScoreByVertSeparatorBetween, SVK_Dotted)},
    {"ScoreByVertGradientSeparatorBetween", BindMeasure(&CCalculator::ScoreByVertSeparatorBetween, SVK_Gradient)},
    {"ScoreByVertWhiteSeparatorBetween", BindMeasure(&CCalculator::ScoreByVertSeparatorBetween, SVK_White)},
    {"ScoreByVertWhiteSeparatorBetweenWidthQuality", &CCalculator::ScoreByVertWhiteSeparatorBetweenWidthQuality},
};
// Has to stay below the array: objects of one file are initialized in the order of their
// definition.
const CFeaturesRegistration registration("TextBlockBuilderFeatures", features);

// A gap so many times its unit, or a kernel so many times the other, scores 1.
constexpr int fullScoreRatio = 4;
// A white gap that ends so far above or below a line, in line heights, still points into it.
constexpr int whiteGapsReach = 2;

// Only a lone word can be a mark.
CQuality getPunctuationQuality(const CLineFragment& line)
{
    // A line of several words gets the worst quality, even if one of them is a mark.
    const auto& words = line.GetWordFragments();
    return words.Size() == 1 ? words[0]->PunctuationQuality : CQuality::WorstQuality;
}

// That of the first separator which stands in the columns of one line only.
CQuality getQualityOfSeparatorIn(const CSRect& line, const CSRect& otherLine, const CSeparatorVariants& separators)
{
    // With a heading at 0 to 400, a column at 0 to 190 and a separator at 195 to 205, the
    // separator counts for the heading. One that lies in the columns of both lines counts for
    // neither.
    for (const CSeparatorVariant& separator : separators) {
        const CSInterval columns = GetColumns(separator.GetRect());
        if (Contains(GetColumns(line), columns) && !Contains(GetColumns(otherLine), columns))
            return separator.GetQuality();
    }
    return CQuality::WorstQuality;
}

}

CLinesDivisionFeaturesCalculator::CLinesDivisionFeaturesCalculator(const CPageContent& content, int lineHeight,
    int interlineGap, const CLineFragment& first, const CLineFragment& second)
    : content(content),
      lineHeight(lineHeight),
      interlineGap(interlineGap),
      first(first),
      second(second),
      firstKernel(first.CalculateRoughKernelRect()),
      secondKernel(second.CalculateRoughKernelRect())
{
    // The line height and the heights of the kernels serve as units and limits below, so none of
    // them may be 0.
    Vtl::CheckInternal(lineHeight >= 1 && !firstKernel.IsEmpty() && !secondKernel.IsEmpty());
}

double CLinesDivisionFeaturesCalculator::ScoreByAbsHorzDistance() const
{
    return GetHorzGapScore(first.GetRect(), second.GetRect(), lineHeight);
}

double CLinesDivisionFeaturesCalculator::ScoreByHorzDistance() const
{
    // The lower kernel makes the measure stricter for small print: the same gap is more of its
    // heights than of the other line's.
    const int kernelHeight = std::min(firstKernel.Height(), secondKernel.Height());
    return GetHorzGapScore(first.GetRect(), second.GetRect(), kernelHeight);
}

double CLinesDivisionFeaturesCalculator::ScoreByKernelVertDistance() const
{
    // A page without a usual gap passes -1, from which no limits can be made.
    if (interlineGap < 1)
        return 0;
    // With a usual gap of 6, a gap of up to 6 scores 0 and one of 24 scores 1.
    return GetRisingScore(GetVertGap(firstKernel, secondKernel), interlineGap, fullScoreRatio * interlineGap);
}

double CLinesDivisionFeaturesCalculator::ScoreByKernelsYDistance() const
{
    // Lines that share no rows are above each other, where distant centres are normal and tell
    // nothing.
    if (GetVertOverlap(first.GetRect(), second.GetRect()) == 0)
        return 0;
    const int height = std::max(firstKernel.Height(), secondKernel.Height());
    // For a higher kernel of 40, centres up to 8 apart score 0 and from 30 on 1.
    return GetRisingScore(std::abs(GetCenterY(firstKernel) - GetCenterY(secondKernel)), height / 5, 3 * height / 4);
}

double CLinesDivisionFeaturesCalculator::ScoreByLeftAlignment() const
{
    return scoreByAlignment(first.GetRect().left - second.GetRect().left);
}

double CLinesDivisionFeaturesCalculator::ScoreByRightAlignment() const
{
    return scoreByAlignment(first.GetRect().right - second.GetRect().right);
}

double CLinesDivisionFeaturesCalculator::ScoreByInversion() const
{
    return first.IsInverted != second.IsInverted ? 1 : 0;
}

double CLinesDivisionFeaturesCalculator::ScoreByKernelHeightDifference() const
{
    // The braces matter: this form of minmax returns values, while the one with two arguments
    // returns references, which would dangle if the heights are temporaries. Kernels of 20 and 80
    // score 1, equal ones 0.
    const auto [low, high] = std::minmax({firstKernel.Height(), secondKernel.Height()});
    return GetRisingScore(high, low, fullScoreRatio * low);
}

double CLinesDivisionFeaturesCalculator::ScoreByQualityDifference() const
{
    return GetDifferenceScore(first.GetTextQuality(), second.GetTextQuality());
}

double CLinesDivisionFeaturesCalculator::ScoreByPunctuationQualityDifference() const
{
    // A lone mark beside a line of several words stands out, as the latter counts with the worst
    // quality.
    return GetDifferenceScore(getPunctuationQuality(first), getPunctuationQuality(second));
}

double CLinesDivisionFeaturesCalculator::ScoreByHorzSeparatorBetween(TSeparatorVariantKind kind) const
{
    return CalculateHorzSeparatorCoverage(content, first.GetRect(), second.GetRect(), kind);
}

double CLinesDivisionFeaturesCalculator::ScoreByVertSeparatorBetween(TSeparatorVariantKind kind) const
{
    const auto [share, best] = CalculateVertSeparatorsCoverage(content, first.GetRect(), second.GetRect(), kind);
    // Separators that close half of the gap with a best quality of one half give 0.25. Without a
    // best separator there is no quality to multiply by.
    return best == nullptr || kind == SVK_Gradient ? share : share * best->Quality.ToDouble();
}

double CLinesDivisionFeaturesCalculator::ScoreByVertWhiteSeparatorBetweenWidthQuality() const
{
    const CSeparator* best = CalculateVertSeparatorsCoverage(content, first.GetRect(), second.GetRect(), SK_White).Best;
    // Rates the width of the best gap alone, not how much it covers: at a line height of 20, a gap
    // 80 wide scores 1.
    return best == nullptr ? 0 : GetRisingScore(best->GetRect().Width(), 0, fullScoreRatio * lineHeight);
}

double CLinesDivisionFeaturesCalculator::ScoreByIntercolumnSeparator(TSeparatorVariantKind kind) const
{
    // Only what stands in the columns of a line counts, so there is nothing to find beside the pair.
    const CSRect &a = first.GetRect(), &b = second.GetRect();
    const CSeparatorVariants separators = CollectSeparatorVariantsInRect(content, a | b, true, kind);
    // Asks once for each line, with the roles swapped. Separators of like quality on both sides
    // cancel out, so the score tells how one-sided the pair is.
    return GetDifferenceScore(getQualityOfSeparatorIn(a, b, separators), getQualityOfSeparatorIn(b, a, separators));
}

double CLinesDivisionFeaturesCalculator::ScoreByPinkingWhiteSeparators() const
{
    const int difference = countWhiteGapsPointingInto(first.GetRect()) - countWhiteGapsPointingInto(second.GetRect());
    // Three gaps into one line and one into the other differ by 2, which already gives the full
    // score; equal numbers give 0.
    return GetRisingScore(std::abs(difference), 0, 2);
}

double CLinesDivisionFeaturesCalculator::scoreByAlignment(int shift) const
{
    // The ends of lines side by side are apart anyway, so their shift says nothing about
    // alignment.
    if (GetVertOverlap(first.GetRect(), second.GetRect()) > 0)
        return 0;
    // At a line height of 20, a shift of up to 20 scores 0 and one of 60 scores 1; its direction
    // doesn't matter.
    return GetRisingScore(std::abs(shift), lineHeight, 3 * lineHeight);
}

// A gap that ends above the line and goes on below it counts once.
int CLinesDivisionFeaturesCalculator::countWhiteGapsPointingInto(const CSRect& line) const
{
    // Grows up and down only, so the columns compared below remain those of the line. At a line
    // height of 20 the band reaches 40 pixels beyond it on either side.
    const CSRect band = Inflated(line, 0, whiteGapsReach * lineHeight);
    CIntervals gaps;
    for (const CSeparatorVariant& separator : CollectSeparatorVariantsInRect(content, band, true, SK_White))
        if (Contains(GetColumns(line), GetColumns(separator.GetRect())))
            gaps.Add(GetColumns(separator.GetRect()));
    // Uniting by columns makes one gap of the pieces above and below the line: 100 to 110 and 105
    // to 115 become 100 to 115. Without it, a gap that the line interrupts would count twice.
    IntervalsSortAndUniteClose(gaps, 0);
    return gaps.Size();
}

}
