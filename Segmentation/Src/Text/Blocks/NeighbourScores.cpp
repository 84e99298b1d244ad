/*
 * Measures how far separators fill the gap between two rectangles. Both functions build the gap as
 * a rectangle, collect the separators in it and relate their overlap to its length; an empty gap
 * returns early, which also keeps the division from a zero.
 */
#include "Text/Blocks/NeighbourScores.h"

namespace Velmora {

// Empty if they touch or overlap.
static CSInterval getIntervalBetween(CSInterval a, CSInterval b)
{
    return {std::min(a.end, b.end), std::max(a.start, b.start)};
}

double CalculateHorzSeparatorCoverage(
    const CPageContent& content, const CSRect& a, const CSRect& b, CSeparatorKinds kinds)
{
    const CSRect gap =
        MakeRect(GetIntersection(GetColumns(a), GetColumns(b)), getIntervalBetween(GetRows(a), GetRows(b)), false);
    if (gap.IsEmpty())
        return 0;
    int longest = 0;
    // The longest counts, not the sum: two of 40 pixels in a gap 100 wide give 0.4.
    for (const CSeparatorVariant& separator : CollectSeparatorVariantsInRect(content, gap, false, kinds))
        longest = std::max(longest, GetHorzOverlap(gap, separator.GetRect()));
    return static_cast<double>(longest) / gap.Width();
}

CVertSeparatorsCoverage CalculateVertSeparatorsCoverage(
    const CPageContent& content, const CSRect& a, const CSRect& b, CSeparatorKinds kinds)
{
    const CSRect gap =
        MakeRect(GetHull(GetRows(a), GetRows(b)), getIntervalBetween(GetColumns(a), GetColumns(b)), true);
    if (gap.IsEmpty())
        return {};
    int covered = 0;
    const CSeparator* best = nullptr;
    for (const CSeparatorVariant& separator : CollectSeparatorVariantsInRect(content, gap, true, kinds)) {
        // Capped, so that 60 and 70 in a gap 100 high give 1, not 1.3.
        covered = std::min(covered + GetVertOverlap(gap, separator.GetRect()), gap.Height());
        if (best == nullptr || separator.GetQuality() > best->Quality)
            best = &separator.GetSeparator();
    }
    return {static_cast<double>(covered) / gap.Height(), best};
}

}
