/*
 * Measures rules for the search for tables: how far one reaches for its neighbours, and where a
 * bundle of them really begins and ends.
 */
#include "Tables/Hypotheses/RuleTools.h"

#include "Toolset/Src/Numbers/Histogram.h"

namespace Velmora {

int GetReach(CSeparatorVariant rule, int usual, const Vtl::rational& dotPeriods)
{
    const int period = rule.IsDotted() ? rule.GetDottedSeparator().CalculateDotPeriod() : -1;
    return period != -1 ? RoundRational(dotPeriods * period) : usual;
}

CSRect TrimToRules(const CSRect& rect, const Vtl::CArray<CSRect>& rules, bool isVertical)
{
    const CSInterval extent = GetExtentAlong(rect, isVertical);
    CProfileBuilder builder(extent);
    CSRect bounds;
    for (const CSRect& rule : rules) {
        const CSRect part = rule & rect;
        builder.Add(GetExtentAlong(part, isVertical));
        bounds |= part;
    }
    if (bounds.IsEmpty())
        return {};

    // The bounds are not empty here, so there is a profile to take the maximum of. With at most 20
    // rules side by side the limit is 20 / 8 + 1 = 3; with fewer than 8 it is 1, so a place
    // without rules never counts.
    const Vtl::CArray<int> counts = builder.Build();
    const int minCount = std::ranges::max(counts) / 8 + 1;
    const int first = HistogramFindFirstNotLess(counts, 0, counts.Size(), minCount);
    const int last = HistogramFindLastNotLess(counts, 0, counts.Size(), minCount);
    // The last position still belongs to the rectangle, hence the 1 added to its end.
    return MakeRect({extent.start + first, extent.start + last + 1}, GetExtentAcross(bounds, isVertical), isVertical);
}

}
