/*
 * Judges by separators alone into how many equal columns a rectangle may fall. Scores come first
 * and must be computed for the same region and rectangle that the selection gets; they tell what
 * share of the boundaries' height has separators beside it. The selection admits counts with good
 * scores and enough width, adds their multiples on weaker evidence, and then lets counts that
 * divide each other compete. For that it uses weights, which tell how strong a separator is by its
 * kind, length and position.
 */
#include "MultiColumn/Preparation/SeparatorsScores.h"

#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

int getMaxShift(const CColumnedRegion& region, const CSRect& rect, int columnsCount)
{
    // At most a quarter of a column, so that the zones around neighbouring boundaries stay apart:
    // three columns across 600 pixels give no more than 50.
    return std::min(rect.Width() / (4 * columnsCount), region.TextHeight + 2 * region.HorizontalSpacing);
}

int calculateScore(const CColumnedRegion& region, const CSRect& rect, int columnsCount)
{
    const int maxShift = getMaxShift(region, rect, columnsCount);
    long long covered = 0;
    for (int i = 1; i < columnsCount; ++i) {
        const int x = rect.left + static_cast<int>(Vtl::RoundDiv(rect.Width() * i, columnsCount));
        CIntervals rows;
        for (const CSeparatorVariant separator : region.Separators) {
            const CSInterval common = GetIntersection(GetRows(separator.GetRect()), GetRows(rect));
            if (separator.GetLeft() < x + maxShift && x - maxShift < separator.GetRight() && !common.IsEmpty())
                rows.Add(common);
        }
        // United, so that rows with several separators side by side count once and a boundary
        // can't be covered by more than its height.
        IntervalsSortAndUniteClose(rows, 0);
        covered += IntervalsTotalLength(rows);
    }
    // An average over the boundaries, so a good one makes up for a poor one: with a height of
    // 1000, covered lengths of 900 and 700 give 1000 * 1600 / 2000 = 800, which is just good
    // enough.
    return static_cast<int>(Vtl::RoundDiv(1000 * covered, 1LL * rect.Height() * (columnsCount - 1)));
}

Vtl::rational getKindFactor(CSeparatorVariant separator, int textHeight)
{
    switch (separator.GetKind()) {
    case SVK_Black:
        return 3;
    case SVK_Dotted:
        return 2;
    case SVK_White: {
        const int fullWidth = std::max(3 * textHeight / 2, 1);
        // Rises with the width from 1 to 5. For a text height of 20 the full width is 30: a gap of
        // 15 gets 3, as much as a black rule, and one of 30 or more gets 5.
        return 1 + Vtl::rational(4 * std::min(separator.GetWidth(), fullWidth), fullWidth);
    }
    default:
        return 1;
    }
}

// Falls with the distance from the separator.
int getPositionFactor(const CSRect& separator, int x, int textHeight)
{
    if (separator.left <= x && x < separator.right)
        return 4;
    // The right side is exclusive, hence the 1: the first pixel beyond either side is at a
    // distance of 1.
    const int distance = x < separator.left ? separator.left - x : x - separator.right + 1;
    // For a text height of 20, a distance of 5 gives 80 / 40 = 2. Far away it stays at 1, so that
    // position alone never wipes out a weight.
    return std::max(static_cast<int>(Vtl::RoundDiv(4 * textHeight, 4 * distance + textHeight)), 1);
}

int calculateWeight(const CColumnedRegion& region, const CSRect& rect, CSeparatorVariant separator, int x)
{
    const int height = rect.Height();
    const CQuality length =
        CalculateAscendingQuality(GetVertOverlap(separator.GetRect(), rect), height / 2, 7 * height / 8);
    return RoundRational(getKindFactor(separator, region.TextHeight) *
                         getPositionFactor(separator.GetRect(), x, region.TextHeight) *
                         RoundRational({length.Value(), 32}));
}

// Of the strongest separator at each place where two columns meet.
Vtl::CArray<int> calculateBoundaryWeights(const CColumnedRegion& region, const CSRect& rect, int columnsCount)
{
    Vtl::CArray<int> weights(columnsCount - 1, 0);
    const int columnWidth = static_cast<int>(Vtl::RoundDiv(rect.Width(), columnsCount));
    const int maxShift = getMaxShift(region, rect, columnsCount);
    for (const CSeparatorVariant separator : region.Separators) {
        const int center = separator.GetCenterX() - rect.left;
        // The nearest boundary. With three columns across 600 pixels, a center at 390 gives index
        // 2 at 400, and so the second weight. Indices 0 and columnsCount are the outer sides,
        // where no columns meet.
        const int index = static_cast<int>(Vtl::RoundDiv(center, columnWidth));
        const int x = index * columnWidth;
        if (1 <= index && index < columnsCount && std::abs(x - center) < maxShift) {
            int& weight = weights[index - 1];
            weight = std::max(weight, calculateWeight(region, rect, separator, rect.left + x));
        }
    }
    return weights;
}

// The separators of the fewer columns are among those of the many: either they are much stronger than the others, and
// the many columns are none, or all are alike, and there are more than the fewer columns.
void decideBetweenDivisors(const CColumnedRegion& region, const CSRect& rect, int count, CColumnsCounts& counts)
{
    const Vtl::CArray<int> weights = calculateBoundaryWeights(region, rect, count);
    for (int divisor = MinColumnsCount; divisor < count; ++divisor) {
        if (count % divisor != 0 || !counts[divisor])
            continue;
        int minShared = INT_MAX, minOther = INT_MAX, maxOther = 0;
        for (int i = 1; i < count; ++i) {
            const int weight = weights[i - 1];
            // For a count of 6 and a divisor of 2, boundary 3 is shared, and 1, 2, 4 and 5 are the
            // others.
            if (i % (count / divisor) == 0) {
                minShared = std::min(minShared, weight);
            } else {
                minOther = std::min(minOther, weight);
                maxOther = std::max(maxOther, weight);
            }
        }
        // With a weakest shared weight of 40, the many columns fall if no other weight exceeds 19,
        // and the divisor falls if all others reach 38. In between, both counts stay. Once the
        // many are out, there is nothing left to compare with further divisors.
        if (2 * maxOther < minShared) {
            counts.reset(count);
            return;
        }
        if (16 * minOther > 15 * minShared)
            counts.reset(divisor);
    }
}

}

CSeparatorsScores CalculateSeparatorsScores(const CColumnedRegion& region, const CSRect& rect)
{
    // Entries below the smallest count stay 0, so a maximum over the whole array is that of real
    // counts.
    CSeparatorsScores scores{};
    for (int count = MinColumnsCount; count <= MaxColumnsCount; ++count)
        scores[count] = calculateScore(region, rect, count);
    return scores;
}

CColumnsCounts SelectCountsBySeparators(
    const CColumnedRegion& region, const CSRect& rect, const CSeparatorsScores& scores)
{
    // The boundaries that a multiple shares with its divisor are less than half of its own: 1 of 3
    // for four columns against two. More than 500 therefore takes separators at the additional
    // boundaries too.
    constexpr int minScoreOfMultiple = 501;
    CColumnsCounts counts;
    for (int count = MinColumnsCount; count <= MaxColumnsCount; ++count)
        counts[count] = rect.Width() >= count * region.GetMinColumnWidth() && scores[count] >= GoodSeparatorsScore;
    for (int count = MinColumnsCount; count <= MaxColumnsCount; ++count) {
        for (int multiple = 2 * count; counts[count] && multiple <= MaxColumnsCount; multiple += count) {
            if (scores[multiple] >= minScoreOfMultiple)
                counts.set(multiple);
        }
    }
    // From the largest count down, so that a count already struck out by one of its multiples no
    // longer judges its own divisors.
    for (int count = MaxColumnsCount; count > MinColumnsCount; --count) {
        if (counts[count])
            decideBetweenDivisors(region, rect, count, counts);
    }
    return counts;
}

}
