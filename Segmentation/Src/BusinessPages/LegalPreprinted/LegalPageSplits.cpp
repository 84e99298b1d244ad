/*
 * Projects the words of a rectangle onto one axis and takes the empty runs between them as places
 * to divide it, rated by thickness. Rows are divided by such gaps alone. For columns, black rules
 * are gathered first and join the words as obstacles, so that rules and gaps are separate
 * candidates; each is then rated again by the horizontal rules that cross its middle.
 */
#include "BusinessPages/LegalPreprinted/LegalPageSplits.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

CLegalPageSplits CLegalPageSplitsFinder::FindHorizontalSplits() const
{
    return findGaps(context.GetRect(), /*isVertical*/ false, {});
}

CLegalPageSplits CLegalPageSplitsFinder::FindVerticalSplits(const CSRect& rect) const
{
    CLegalPageSplits splits = findVerticalRules(rect);
    // findGaps has read the rules and returned before anything is appended to them, so no gap ever
    // serves as an obstacle.
    splits.AppendArray(findGaps(rect, /*isVertical*/ true, splits));
    for (CLegalPageSplit& split : splits)
        split.Quality = split.Quality * rateByCrossingRules(split.Rect);
    return splits;
}

// What reaches out of the rectangle is no obstacle. The white at its edges divides nothing.
CLegalPageSplits CLegalPageSplitsFinder::findGaps(
    const CSRect& rect, bool isVertical, const CLegalPageSplits& rules) const
{
    const CSRect bounds = rect & context.GetRect();
    const CSInterval range = GetExtentAcross(rect, isVertical);
    CProfileBuilder builder(range);
    const auto addObstacle = [&](const CSRect& obstacle) {
        if (Contains(bounds, obstacle) && context.GetRegion()->IntersectsRect(obstacle))
            builder.Add(GetExtentAcross(obstacle, isVertical));
    };
    for (const CWordFragment* word : CollectObjectsInRect(*context.PageObjects->GetContent()->WordFragments, rect))
        addObstacle(word->GetRect());
    for (const CLegalPageSplit& rule : rules)
        addObstacle(rule.Rect);

    const Vtl::CArray<int> profile = builder.Build();
    CLegalPageSplits gaps;
    for (const CSInterval run : HistogramFindZeroRuns(profile, 0, profile.Size())) {
        // Without obstacles the profile is one run that touches both ends, so an empty rectangle
        // yields no gap.
        if (run.start == 0 || run.end == profile.Size())
            continue;
        // Runs count from the start of the range: if that is 200, a run from 30 to 45 becomes 230
        // to 245.
        gaps.Add(
            {ReplaceAcross(rect, isVertical, range.start + run.start, range.start + run.end), rateGap(run.Length())});
    }
    return gaps;
}

// Rules that stand close together, like double ones, are one split.
CLegalPageSplits CLegalPageSplitsFinder::findVerticalRules(const CSRect& rect) const
{
    const int pageHeight = context.GetRect().Height();
    Vtl::CArray<CSRect> rules;
    for (const CSeparatorVariant rule :
        CollectSeparatorVariantsInRect(*context.PageObjects->GetContent(), rect, /*isVertical*/ true, SK_Black)) {
        if (Contains(GetColumns(rect), GetColumns(rule.GetRect())))
            rules.Add(rule.GetRect());
    }
    std::ranges::sort(rules, {}, GetCenterX);
    // Going backwards keeps the indexes still to be visited valid after a deletion and lets merges
    // chain. With a text height of 20, rules at 100-102, 110-112 and 125-127 first become 100-102
    // and 110-127, then 100-127.
    for (int i = rules.Size() - 2; i >= 0; i--) {
        if (GetHorzGap(rules[i], rules[i + 1]) < textHeight) {
            rules[i] |= rules[i + 1];
            rules.DeleteAt(i + 1);
        }
    }
    CLegalPageSplits splits;
    for (const CSRect& rule : rules)
        splits.Add({rule, CalculateAscendingQuality(rule.Height(), pageHeight / 2, pageHeight)});
    return splits;
}

CQuality CLegalPageSplitsFinder::rateGap(int thickness) const
{
    // The ramp ends at half the text height: with numbers 20 pixels high, a gap of 10 rates as
    // well as one of 50.
    return CalculateAscendingQuality(thickness, 0, textHeight / 2);
}

// The lines of a form run from side to side.
CQuality CLegalPageSplitsFinder::rateByCrossingRules(const CSRect& split) const
{
    constexpr int usualCount = 2, maxCount = 10;
    const int x = GetCenterX(split);
    const auto rules = CollectSeparatorVariantsInRect(
        *context.PageObjects->GetContent(), {x, split.top, x + 1, split.bottom}, /*isVertical*/ false, SK_Visible);
    return CalculateDescendingQuality(rules.Size(), usualCount, maxCount);
}

}
