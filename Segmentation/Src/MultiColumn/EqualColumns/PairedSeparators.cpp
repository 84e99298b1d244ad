/*
 * Decides which horizontal rules of a pair belong to a column and which run through it. Both
 * questions rest on the same two tests: the rule leaves the rectangle of the column, and it spans
 * its pair almost from side to side.
 */
#include "MultiColumn/EqualColumns/PairedSeparators.h"

#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

namespace {

// The tolerance holds only sideways; above and below, a single pixel counts. With a tolerance of
// 10 and a column starting at 100, a rule from 89 sticks out, one from 90 doesn't.
bool sticksOut(const CSRect& rule, const CSRect& columnRect, int tolerance)
{
    return rule.left + tolerance < columnRect.left || columnRect.right < rule.right - tolerance ||
           rule.top < columnRect.top || columnRect.bottom < rule.bottom;
}

bool spans(const CSRect& rule, const CSRect& pairRect, int tolerance)
{
    return Contains(pairRect, rule) && rule.left - pairRect.left <= tolerance &&
           pairRect.right - rule.right <= tolerance;
}

}

CSRect AddPairedSeparators(const CColumnedRegion& region, CSRect columnRect, int maxShift)
{
    for (const CSRect& pairRect : region.SeparatorPairRects) {
        // The rectangle grows in this loop, so later pairs are compared with the sides it has by
        // then.
        if (!Intersects(pairRect, columnRect) || std::abs(pairRect.left - columnRect.left) > maxShift ||
            std::abs(pairRect.right - columnRect.right) > maxShift)
            continue;
        for (const CSeparatorVariant rule : region.PairedSeparators) {
            if (sticksOut(rule.GetRect(), columnRect, region.TextHeight / 3) &&
                spans(rule.GetRect(), pairRect, 2 * region.TextHeight))
                columnRect |= rule.GetRect();
        }
    }
    return columnRect;
}

bool IsCrossedByPairedSeparators(const CColumnedRegion& region, const Image::IRegion& columnRegion)
{
    const CSRect columnRect = GetRegionRect(columnRegion);
    return std::ranges::any_of(region.PairedSeparators, [&](CSeparatorVariant separator) {
        const CSRect& rule = separator.GetRect();
        // Tests the real shape of the column, so a rule in a part that was cut out of it doesn't
        // count.
        return sticksOut(rule, columnRect, region.TextHeight / 3) && columnRegion.IntersectsRect(rule) &&
               std::ranges::any_of(region.SeparatorPairRects, [&](const CSRect& pairRect) {
                   return Intersects(pairRect, columnRect) && spans(rule, pairRect, 2 * region.TextHeight);
               });
    });
}

}
