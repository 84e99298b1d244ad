/*
 * Scores a pair of neighbouring words by their distance, size, alignment and quality, and by what
 * the page holds around them: separators, pictures, inverted zones and possible gaps between
 * columns. The table ties names of features to the methods that measure them, and the registration
 * makes it known under one group name. Several scores look for a difference, something that
 * concerns one word but not the other, and so give 0 when it holds for both. Scores that make
 * sense only for certain kinds of words or positions return 0 for the rest.
 */
#include "MultiColumn/DivisionGraph/DivisionGraphEdgeFeaturesCalculator.h"

#include "Platform/Classification/FeatureInfo.h"
#include "Text/Blocks/NeighbourScores.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

using CCalculator = CDivisionGraphEdgeFeaturesCalculator;

// BindMeasure fixes the kind of separator, so that one method serves several rows:
// ScoreByVertSeparatorBetween stands here for black, dotted, gradient and white ones.
const CFeatureRow<double, CCalculator> features[] = {
    {"ScoreByAbsHorzDistance", &CCalculator::ScoreByAbsHorzDistance},
    {"ScoreByAlignment", &CCalculator::ScoreByAlignment},
    {"ScoreByBeingInsideGradientComponent", &CCalculator::ScoreByBeingInsideGradientComponent},
    {"ScoreByDividedIncutByIntercolumn", &CCalculator::ScoreByDividedIncutByIntercolumn},
    {"ScoreByDivisionFromOtherSource", &CCalculator::ScoreByDivisionFromOtherSource},
    {"ScoreByDivisionTextFromHorzSeparator", &CCalculator::ScoreByDivisionTextFromHorzSeparator},
    {"ScoreByHorzBlackSeparatorBetween", BindMeasure(&CCalculator::ScoreByHorzSeparatorBetween, SVK_Black)},
    {"ScoreByHorzDistance", &CCalculator::ScoreByHorzDistance},
    {"ScoreByHorzDottedSeparatorBetween", BindMeasure(&CCalculator::ScoreByHorzSeparatorBetween, SVK_Dotted)},
    {"ScoreByHorzGradientSeparatorBetween", BindMeasure(&CCalculator::ScoreByHorzSeparatorBetween, SVK_Gradient)},
    {"ScoreByIntercolumnBlackSeparator", BindMeasure(&CCalculator::ScoreByIntercolumnSeparator, SVK_Black)},
    {"ScoreByIntercolumnWhiteSeparator", BindMeasure(&CCalculator::ScoreByIntercolumnSeparator, SVK_White)},
    {"ScoreByKernelHeightDifference", &CCalculator::ScoreByKernelHeightDifference},
    {"ScoreByKernelVertDistance", &CCalculator::ScoreByKernelVertDistance},
    {"ScoreByMinQuality", &CCalculator::ScoreByMinQuality},
    {"ScoreByNearbyInvertedZone", &CCalculator::ScoreByNearbyInvertedZone},
    {"ScoreByNearbyPicture", &CCalculator::ScoreByNearbyPicture},
    {"ScoreByPossibleIntercolumns", &CCalculator::ScoreByPossibleIntercolumns},
    {"ScoreByPunctuationQualityDifference", &CCalculator::ScoreByPunctuationQualityDifference},
    {"ScoreByQualityDifference", &CCalculator::ScoreByQualityDifference},
    {"ScoreByVertBlackSeparatorBetween", BindMeasure(&CCalculator::ScoreByVertSeparatorBetween, SVK_Black)},
    {"ScoreByVertDottedSeparatorBetween", BindMeasure(&CCalculator::ScoreByVertSeparatorBetween, SVK_Dotted)},
    {"ScoreByVertGradientSeparatorBetween", BindMeasure(&CCalculator::ScoreByVertSeparatorBetween, SVK_Gradient)},
    {"ScoreByVertWhiteSeparatorBetween", BindMeasure(&CCalculator::ScoreByVertSeparatorBetween, SVK_White)},
};
const CFeaturesRegistration registration("MCDivisionGraphEdge", features);

// Below it, something is a picture rather than text.
constexpr CQuality minTextQuality(102);

bool isText(const CDivisionWord& word)
{
    return word.Kind == DWK_TextWord;
}

// Of those in the columns of one word only.
CQuality getBestQualityIn(const CSRect& word, const CSRect& otherWord, const CSeparatorVariants& separators)
{
    // Without a matching separator the worst quality remains, so two words that both have none
    // compare as equal. For a word in columns 0 to 100 and another in 0 to 40, a separator at 50
    // to 60 counts for the first, while one at 20 to 30 counts for neither.
    CQuality best = CQuality::WorstQuality;
    for (const CSeparatorVariant& separator : separators) {
        const CSInterval columns = GetColumns(separator.GetRect());
        if (Contains(GetColumns(word), columns) && !Contains(GetColumns(otherWord), columns))
            best = std::max(best, separator.GetQuality());
    }
    return best;
}

}

CDivisionGraphEdgeFeaturesCalculator::CDivisionGraphEdgeFeaturesCalculator(
    const CDivisionSurroundings& surroundings, const CDivisionWord& first, const CDivisionWord& second)
    : surroundings(surroundings), first(first), second(second)
{
    // Heights are the unit for gaps and shifts below. With a height of 0, a range such as that
    // from one height to two would shrink to nothing.
    Vtl::CheckInternal(surroundings.KernelHeight >= 1 && first.GetKernelHeight() >= 1 && second.GetKernelHeight() >= 1);
}

double CDivisionGraphEdgeFeaturesCalculator::ScoreByAbsHorzDistance() const
{
    // The height comes from the surroundings, so the same gap scores alike whatever the size of
    // the two words.
    return GetHorzGapScore(first.GetRect(), second.GetRect(), surroundings.KernelHeight);
}

double CDivisionGraphEdgeFeaturesCalculator::ScoreByHorzDistance() const
{
    // Here the smaller word sets the scale: a gap of 20 between heights of 10 and 40 is judged
    // against 10.
    const int kernelHeight = std::min(first.GetKernelHeight(), second.GetKernelHeight());
    return GetHorzGapScore(first.GetRect(), second.GetRect(), kernelHeight);
}

double CDivisionGraphEdgeFeaturesCalculator::ScoreByKernelVertDistance() const
{
    const int usualGap = surroundings.KernelGap;
    // Without a usual gap there is nothing to compare with, and the range of the score would be
    // empty. With a usual gap of 12 the score rises between 12 and 24.
    if (usualGap < 1)
        return 0;
    return GetRisingScore(GetKernelGap(first, second), usualGap, 2 * usualGap);
}

double CDivisionGraphEdgeFeaturesCalculator::ScoreByAlignment() const
{
    const CSRect &a = first.GetRect(), &b = second.GetRect();
    // The worse of the two sides decides, so words that share only their left edge still count as
    // shifted. Left edges at 100 and 105 and right edges at 300 and 380 give 80, beyond the range
    // of 20 to 60 that belongs to a height of 20.
    const int shift = std::max(std::abs(a.left - b.left), std::abs(a.right - b.right));
    return GetRisingScore(shift, surroundings.KernelHeight, 3 * surroundings.KernelHeight);
}

double CDivisionGraphEdgeFeaturesCalculator::ScoreByKernelHeightDifference() const
{
    // The braces matter: for a list std::minmax returns values, whereas with two arguments it
    // returns references, which could outlive temporaries. The score depends on the ratio of the
    // heights and reaches its upper limit when one is twice the other, as with 10 and 20.
    const auto [low, high] = std::minmax({first.GetKernelHeight(), second.GetKernelHeight()});
    return GetRisingScore(high, low, 2 * low);
}

double CDivisionGraphEdgeFeaturesCalculator::ScoreByQualityDifference() const
{
    return GetDifferenceScore(first.Quality, second.Quality);
}

double CDivisionGraphEdgeFeaturesCalculator::ScoreByPunctuationQualityDifference() const
{
    return GetDifferenceScore(first.PunctuationQuality, second.PunctuationQuality);
}

double CDivisionGraphEdgeFeaturesCalculator::ScoreByMinQuality() const
{
    // The weaker word decides, so the score is high only if both are good.
    return std::min(first.Quality, second.Quality).ToDouble();
}

double CDivisionGraphEdgeFeaturesCalculator::ScoreByDivisionFromOtherSource() const
{
    return first.Kind == DWK_OtherSourceRegion || second.Kind == DWK_OtherSourceRegion ? 1 : 0;
}

double CDivisionGraphEdgeFeaturesCalculator::ScoreByDivisionTextFromHorzSeparator() const
{
    // The score is the quality of the text word, whichever side it is on. Two words of text or two
    // separators give 0.
    if (isText(first) && second.Kind == DWK_Separator)
        return first.Quality.ToDouble();
    return isText(second) && first.Kind == DWK_Separator ? second.Quality.ToDouble() : 0;
}

double CDivisionGraphEdgeFeaturesCalculator::ScoreByBeingInsideGradientComponent() const
{
    if (!areBothText())
        return 0;
    // A component counts as a drawing around the word if it holds the whole word and is more than
    // twice as tall, so at least 41 for a word of 20. It must also lie within the region; one that
    // reaches beyond it says nothing about a division inside.
    const auto isInDrawing = [&](const CSRect& word) {
        return std::ranges::any_of(
            CollectObjectsInRect(*surroundings.Content.NonTextComponents, word), [&](const auto* component) {
                const CSRect& rect = component->GetRect();
                return rect.Height() > 2 * word.Height() && Contains(rect, word) &&
                       Contains(surroundings.RegionRect, rect);
            });
    };
    // Two words inside drawings give 0 even if these are different drawings.
    return isInDrawing(first.GetRect()) != isInDrawing(second.GetRect()) ? 1 : 0;
}

double CDivisionGraphEdgeFeaturesCalculator::ScoreByNearbyInvertedZone() const
{
    if (!areBothText() || std::min(first.Quality, second.Quality) < minTextQuality)
        return 0;
    // The filter accepts all zones, so the result is the difference between the shares of the two
    // words that lie in inverted zones.
    return getDifferenceInCoverage(*surroundings.Content.InvertedZones, [](const CInvertedZone&) { return true; });
}

double CDivisionGraphEdgeFeaturesCalculator::ScoreByNearbyPicture() const
{
    // Both words must reach the text limit as a whole; only then are the fragments below that same
    // limit looked for around them. A high score means that such fragments cover much of one word
    // and little of the other.
    if (!areBothText() || first.HasShape() || second.HasShape() ||
        std::min(first.Quality, second.Quality) < minTextQuality)
        return 0;
    return getDifferenceInCoverage(*surroundings.Content.WordFragments,
        [](const CWordFragment& fragment) { return fragment.TextQuality < minTextQuality; });
}

double CDivisionGraphEdgeFeaturesCalculator::ScoreByPossibleIntercolumns() const
{
    const CSRect &a = first.GetRect(), &b = second.GetRect();
    if (Intersects(GetColumns(a), GetColumns(b)))
        return 0;
    // The hull takes in the words as well as the gap, without its outer ends. For columns 0 to 100
    // and 120 to 200, a position at 110 counts, and so does one at 50, but not one at 0.
    const CSInterval span = GetHull(GetColumns(a), GetColumns(b));
    return std::ranges::any_of(surroundings.IntercolumnPositions, [&](int x) { return span.start < x && x < span.end; })
               ? 1
               : 0;
}

double CDivisionGraphEdgeFeaturesCalculator::ScoreByDividedIncutByIntercolumn() const
{
    const CSRect &a = first.GetRect(), &b = second.GetRect();
    if (Intersects(GetRows(a), GetRows(b)))
        return 0;
    // A position that runs through both words counts for neither. With one word in columns 0 to
    // 200, another below it in 0 to 90 and a position at 100, only the wider word is divided and
    // the score is 1. If each word has a position of its own, the two cancel out and it is 0.
    const auto hasPositionInOnly = [&](const CSRect& word, const CSRect& otherWord) {
        return std::ranges::any_of(surroundings.IntercolumnPositions,
            [&](int x) { return word.left <= x && x < word.right && !(otherWord.left <= x && x < otherWord.right); });
    };
    return hasPositionInOnly(a, b) != hasPositionInOnly(b, a) ? 1 : 0;
}

double CDivisionGraphEdgeFeaturesCalculator::ScoreByHorzSeparatorBetween(TSeparatorVariantKind kind) const
{
    return CalculateHorzSeparatorCoverage(surroundings.Content, first.GetRect(), second.GetRect(), kind);
}

double CDivisionGraphEdgeFeaturesCalculator::ScoreByVertSeparatorBetween(TSeparatorVariantKind kind) const
{
    // The result of this calculation has more than one part; the score needs only the share.
    return CalculateVertSeparatorsCoverage(surroundings.Content, first.GetRect(), second.GetRect(), kind).Share;
}

double CDivisionGraphEdgeFeaturesCalculator::ScoreByIntercolumnSeparator(TSeparatorVariantKind kind) const
{
    if (!areBothText() || first.HasShape() || second.HasShape())
        return 0;
    // Only what stands in the columns of a word counts, so there is nothing to find beside the pair.
    const CSRect &a = first.GetRect(), &b = second.GetRect();
    // One collection over the hull of both words serves both comparisons; the flag asks for
    // vertical separators.
    const CSeparatorVariants separators = CollectSeparatorVariantsInRect(surroundings.Content, a | b, true, kind);
    // The score responds to a separator that belongs to one word and is better than the best of
    // the other, as under a wide line that spans a gap which the narrower line doesn't reach.
    return GetDifferenceScore(getBestQualityIn(a, b, separators), getBestQualityIn(b, a, separators));
}

bool CDivisionGraphEdgeFeaturesCalculator::areBothText() const
{
    return isText(first) && isText(second);
}

// The filter chooses which objects count. Coverage is measured for each word apart, and the order
// of the words doesn't matter because the difference is taken without its sign.
template<class T, class TFilter>
double CDivisionGraphEdgeFeaturesCalculator::getDifferenceInCoverage(
    const CRectangularObjectsContainer<T>& objects, const TFilter& counts) const
{
    // Objects are clipped to the word, but where they overlap one another their area is added
    // twice, hence the limit. For a word of 100 by 20, two objects that cover 1200 each add up to
    // 2400, are cut to 2000 and give 1. If the other word is covered by a quarter, the result is
    // 0.75. The word's rectangle must not be empty, as its area is the divisor.
    const auto getCoverage = [&](const CSRect& word) {
        long long area = 0;
        for (const T* const object : CollectObjectsInRect(objects, word))
            if (counts(*object))
                area += GetArea(object->GetRect() & word);
        return static_cast<double>(std::min(area, GetArea(word))) / static_cast<double>(GetArea(word));
    };
    return std::abs(getCoverage(first.GetRect()) - getCoverage(second.GetRect()));
}

}
