// Which boundaries of the large table are those of the small one.

#include "Tables/Extraction/Comparison/ContinuationBonusCalculator.h"

namespace Velmora {

CContinuationBonusCalculator::CContinuationBonusCalculator(const CTableStructure& large, const CTableStructure& small)
    : large(large), small(small), meanLineHeight((large.GetTextHeight() + small.GetTextHeight()) / 2)
{
}

// Null matches nothing, so a table without a border there can be passed as it is. The order of the
// two arguments doesn't matter.
bool CContinuationBonusCalculator::areMatching(const CTableSplitPoint* a, const CTableSplitPoint* b) const
{
    if (a == nullptr || b == nullptr)
        return false;
    const CSInterval first = a->SplitPoint->GetExtentAcross(), second = b->SplitPoint->GetExtentAcross();
    // With a mean line height of 20 the tolerance is 10: extents 100-102 and 111-113 match, since
    // 102 > 101, but 100-102 and 112-114 don't, since 102 > 102 fails.
    const int tolerance = meanLineHeight / 2;
    return first.start < second.end + tolerance && first.end > second.start - tolerance;
}

auto CContinuationBonusCalculator::pairSplitPoints(bool isVertical) const -> CPairs
{
    CPairs pairs = matchInOrder(isVertical);
    // This has to come before the trimming: a lone boundary just outside the shared range may
    // still find its partner here, and complete pairs are kept wherever they lie.
    rearrange(pairs);
    const CSInterval outer = GetExtentAcross(large.GetRect(), isVertical);
    const CSInterval inner = GetExtentAcross(small.GetRect(), isVertical);
    // If the large table spans 0-500 and the small one 100-300, a lone boundary at 50 is dropped
    // and one at 200 or exactly 300 stays.
    const int start = std::max(outer.start, inner.start), end = std::min(outer.end, inner.end);
    std::erase_if(pairs, [&](const CPair& pair) {
        if (pair.Large != nullptr && pair.Small != nullptr)
            return false;
        const int position = (pair.Large != nullptr ? pair.Large : pair.Small)->GetPosition();
        return position < start || position > end;
    });
    return pairs;
}

// Both tables' split points side by side, as far as the first of their far borders.
auto CContinuationBonusCalculator::matchInOrder(bool isVertical) const -> CPairs
{
    const auto ofLarge = large.GetGrid().GetWithBorders(isVertical);
    const auto ofSmall = small.GetGrid().GetWithBorders(isVertical);
    const TSide farSide = isVertical ? S_Right : S_Bottom;
    const CTableSplitPoint* const largeEnd = large.GetGrid().GetBorder(farSide);
    const CTableSplitPoint* const smallEnd = small.GetGrid().GetBorder(farSide);
    // Taken from the rectangle, as the border itself may be null.
    const int smallEndPosition = GetExtentAcross(small.GetRect(), isVertical).end;
    CPairs pairs;
    for (int i = 0, j = 0; i < ofLarge.Size() || j < ofSmall.Size();) {
        const CTableSplitPoint* const a = i < ofLarge.Size() ? ofLarge[i] : nullptr;
        const CTableSplitPoint* const b = j < ofSmall.Size() ? ofSmall[j] : nullptr;
        // The first match in order is taken, even if a later boundary would be closer; rearrange
        // mends that.
        if (areMatching(b, a)) {
            pairs.Add({a, b});
            ++i;
            ++j;
        } else if (a == nullptr || (b != nullptr && b->GetPosition() < a->GetPosition())) {
            pairs.Add({nullptr, b});
            if (b == smallEnd)
                break;
            ++j;
        } else {
            // Once the small table's boundaries are used up, one of the large table counts only
            // before the small one's end or close to its far border, which it may still win in
            // rearrange.
            if (b != nullptr || a->GetPosition() < smallEndPosition || areMatching(a, smallEnd))
                pairs.Add({a, nullptr});
            if (a == largeEnd)
                break;
            ++i;
        }
    }
    return pairs;
}

// Neighbouring pairs exchange their members where these then lie closer to each other.
void CContinuationBonusCalculator::rearrange(CPairs& pairs) const
{
    // Moves a member of one pair into the other, which lacks it. If it was alone, its new partner comes to it instead.
    const auto move = [&](CPair& from, CPair& to, const CTableSplitPoint* CPair::*member,
                          const CTableSplitPoint* CPair::*partner) {
        if (from.*member == nullptr || to.*member != nullptr || !areMatching(to.*partner, from.*member))
            return false;
        // Two lone members become one complete pair in from, and to is left empty for the caller
        // to delete.
        if (from.*partner == nullptr) {
            std::swap(from.*partner, to.*partner);
            return true;
        }
        const int position = (from.*member)->GetPosition();
        // Only a strictly closer partner wins. Large 100 paired with small 92 moves to a lone
        // small 101, as 1 < 8. On a tie the member would go back and forth and the outer loop
        // would never end.
        if (std::abs((to.*partner)->GetPosition() - position) >= std::abs((from.*partner)->GetPosition() - position))
            return false;
        std::swap(from.*member, to.*member);
        return true;
    };
    const auto isComplete = [](const CPair& pair) { return pair.Large != nullptr && pair.Small != nullptr; };
    const auto isEmpty = [](const CPair& pair) { return pair.Large == nullptr && pair.Small == nullptr; };
    for (bool hasChanged = true; hasChanged;) {
        hasChanged = false;
        // Going down keeps the index valid after a deletion.
        for (int i = pairs.Size() - 1; i > 0; --i) {
            CPair &previous = pairs[i - 1], &next = pairs[i];
            // Nothing can be gained if both pairs are complete or if neither has a member of one
            // of the tables.
            if ((isComplete(previous) && isComplete(next)) || (previous.Large == nullptr && next.Large == nullptr) ||
                (previous.Small == nullptr && next.Small == nullptr))
                continue;
            for (const auto& [from, to, member, partner] : {std::tuple(&previous, &next, &CPair::Large, &CPair::Small),
                     std::tuple(&next, &previous, &CPair::Large, &CPair::Small),
                     std::tuple(&previous, &next, &CPair::Small, &CPair::Large),
                     std::tuple(&next, &previous, &CPair::Small, &CPair::Large)}) {
                hasChanged |= move(*from, *to, member, partner);
                if (isEmpty(previous) || isEmpty(next)) {
                    pairs.DeleteAt(isEmpty(previous) ? i - 1 : i);
                    // The references to the two pairs no longer hold after the deletion.
                    break;
                }
            }
        }
    }
}

}
