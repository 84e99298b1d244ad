#include "MultiColumn/EqualColumns/PairedSeparators.h"

#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

namespace {

// Whether the rule spans the pair, and sticks out of the column.
bool isRuleOfPair(const CSRect& rule, const CSRect& pairRect, const CSRect& columnRect, int textHeight)
{
    const int tolerance = textHeight / 3;
    const bool sticksOut = rule.left + tolerance < columnRect.left || columnRect.right < rule.right - tolerance ||
                           rule.top < columnRect.top || columnRect.bottom < rule.bottom;
    return sticksOut && Contains(pairRect, rule) && rule.left - pairRect.left <= 2 * textHeight &&
           pairRect.right - rule.right <= 2 * textHeight;
}

}

CSRect AddPairedSeparators(const CColumnedRegion& region, CSRect columnRect, int maxShift)
{
    for (const CSRect& pairRect : region.SeparatorPairRects) {
        if (!Intersects(pairRect, columnRect) || std::abs(pairRect.left - columnRect.left) > maxShift ||
            std::abs(pairRect.right - columnRect.right) > maxShift)
            continue;
        for (const CSeparatorVariant rule : region.PairedSeparators) {
            if (isRuleOfPair(rule.GetRect(), pairRect, columnRect, region.TextHeight))
                columnRect |= rule.GetRect();
        }
    }
    return columnRect;
}

bool IsCrossedByPairedSeparators(const CColumnedRegion& region, const Image::IRegion& columnRegion)
{
    const CSRect columnRect = GetRegionRect(columnRegion);
    return std::ranges::any_of(region.SeparatorPairRects, [&](const CSRect& pairRect) {
        return Intersects(pairRect, columnRect) &&
               std::ranges::any_of(region.PairedSeparators, [&](CSeparatorVariant rule) {
                   return isRuleOfPair(rule.GetRect(), pairRect, columnRect, region.TextHeight) &&
                          columnRegion.IntersectsRect(rule.GetRect());
               });
    });
}

}
