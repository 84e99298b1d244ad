/*
 * Combines vertical separators into simple, extended, shifted and zigzag frames by comparing their
 * rectangles and probing the text around them. Simple and extended frames are both made from the
 * result of FindPairs, which the caller passes in. Shifted and zigzag frames join a separator open
 * to the top with one open to the bottom, taken from a pool so that it serves only one frame. The
 * three kinds that divide the area finally pass through selectDividingFrames, which settles
 * conflicts over columns.
 */
#include "Separators/Frames/VerticalFramesFinder.h"

#include "Separators/Frames/SeparatorsPool.h"
#include "Toolset/Src/Geometry/RectOrders.h"

#include <ranges>

// A simple frame is an inset in running text. The other kinds divide the area from top to bottom: each begins with a
// separator that has no text above it, ends with one that has none below, and changes its course strictly inside the
// area.

namespace Velmora {

namespace {

// For a text height of 20 the near gap is 15, so the two must be at least 120 pixels apart.
constexpr int minShiftedDistanceInNearGaps = 8;
constexpr int minShiftedOverlapInTextHeights = 8;
constexpr int minShiftedOverlapInThicknesses = 4;

CSeparatorsPair makePair(CSeparatorVariant a, CSeparatorVariant b)
{
    return a.GetCenterX() < b.GetCenterX() ? CSeparatorsPair{a, b} : CSeparatorsPair{b, a};
}

bool areApart(const CSRect& a, const CSRect& b, int minGap)
{
    // Only columns count, so the two may lie at quite different heights. With a gap of 0,
    // rectangles that just touch are apart.
    return b.right + minGap <= a.left || a.right + minGap <= b.left;
}

// Short separators are allowed less.
int limitShift(int shift, const CSRect& a, const CSRect& b)
{
    // At most a quarter of the shorter one: for heights of 100 and 60, a shift of 40 is cut to 15.
    return std::min(shift, std::min(a.Height(), b.Height()) / 4);
}

// By at least the shift at both ends.
bool isHigher(const CSRect& upper, const CSRect& lower, int shift)
{
    return upper.top + shift <= lower.top && upper.bottom + shift <= lower.bottom;
}

// The lower one takes over where the upper one ends, or earlier.
bool continuesDown(const CSRect& upper, const CSRect& lower, int shift)
{
    // With a shift of 10 and an upper one from 0 to 100, a lower one from 90 to 200 continues it,
    // and so does one that begins at 110, but not one that begins at 111.
    return isHigher(upper, lower, shift) && lower.top <= upper.bottom + shift;
}

// Of two frames in conflict one goes; firstStays tells which.
template<class TFrame>
void resolveConflicts(Vtl::CArray<TFrame>& frames, const auto& areInConflict, const auto& firstStays)
{
    for (int i = 0; i < frames.Size(); ++i) {
        // Running backwards, the deletion of j doesn't move any frame that is still to be
        // compared.
        for (int j = frames.Size() - 1; j > i; --j) {
            const CSRect first = frames[i].GetRect(), second = frames[j].GetRect();
            if (!areInConflict(first, second))
                continue;
            if (firstStays(first, second)) {
                frames.DeleteAt(j);
            } else {
                frames.DeleteAt(i);
                // Another frame has moved to i. The loop's decrement makes j the last index again,
                // so this frame is compared with all behind it; those before i have been compared
                // with it already.
                j = frames.Size(); // the next frame meets all others
            }
        }
    }
}

// The rows in which a dividing frame leaves its course.
CSInterval getDetour(const CSeparatorsPair& frame)
{
    return frame.GetOverlap();
}
CSInterval getDetour(const CZigzagSeparatorsFrame& frame)
{
    // The upper and lower separators keep to the course, only the middle one leaves it.
    return GetRows(frame.Middle.GetRect());
}

template<class TFrame>
Vtl::CArray<TFrame> selectDividingFrames(Vtl::CArray<TFrame> frames, const CSRect& area)
{
    // Sharing columns is enough for a conflict, even if the rows differ. The larger frame stays,
    // and of two equal ones the later.
    resolveConflicts(
        frames, [](const CSRect& a, const CSRect& b) { return Intersects(GetColumns(a), GetColumns(b)); },
        [](const CSRect& a, const CSRect& b) { return GetArea(a) > GetArea(b); });
    // Done after the conflicts, so a frame dropped here may already have displaced a smaller one.
    // A detour that touches the top or bottom edge would leave no course to step aside from or
    // return to.
    std::erase_if(frames, [&](const TFrame& frame) {
        const CSInterval detour = getDetour(frame);
        return detour.start <= area.top || detour.end >= area.bottom;
    });
    return frames;
}

// The frame with the last of the lower separators in the place that makes one; that separator is then used up.
template<class TFrame>
void addFrameWithLast(
    CSeparatorsPool& lowers, const Vtl::CRect& place, Vtl::CArray<TFrame>& frames, const auto& makeFrame)
{
    // The pool answers in its given order, so the last one is tried first. The search stops at the
    // first success.
    for (const CSeparatorVariant lower : lowers.Find(place) | std::views::reverse) {
        if (const std::optional<TFrame> frame = makeFrame(lower)) {
            frames.Add(*frame);
            lowers.Take(lower);
            return;
        }
    }
}

}

// If the text height is unknown both shifts are 0, and ends that are compared must then match
// exactly.
CVerticalFramesFinder::CVerticalFramesFinder(const CFramesArea& area, const CSeparatorVariants& separators)
    : area(area),
      separators(separators),
      openAbove(area.SelectOpen(separators, S_Top)),
      openBelow(area.SelectOpen(separators, S_Bottom)),
      strictShift(area.GetTextHeight()),
      lenientShift(2 * area.GetTextHeight())
{
}

// The leftmost separator takes the rightmost that fits. Others that are aligned with them are their column lines.
CVerticalFramesFinder::CPairs CVerticalFramesFinder::FindPairs() const
{
    CSeparatorVariants sorted = separators;
    // The pool keeps this order, which makes the last of its answers the rightmost.
    Vtl::QuickSort(sorted, ByLeft);
    CSeparatorsPool unused(sorted);
    const auto fit = [this](CSeparatorVariant a, CSeparatorVariant b) {
        return areAligned(a.GetRect(), b.GetRect(), lenientShift);
    };

    CPairs pairs;
    for (const CSeparatorVariant left : sorted) {
        // It may be gone already, as the partner or a column line of an earlier pair. Taking it
        // also keeps it from being found as its own partner.
        if (!unused.Take(left))
            continue;
        // A partner's top may differ from the left one's by one shift, and the top of a separator
        // that fits the partner by another. With a shift of 40, the tops of all that matter lie
        // within 80 pixels; the added 1 is there because the bottom of the place is exclusive.
        const int reach = 2 * lenientShift; // to those that fit its partner
        const CSeparatorVariants others = unused.FindInRows(left.GetTop() - reach, left.GetTop() + reach + 1);
        const auto partner = std::find_if(others.rbegin(), others.rend(), [&](CSeparatorVariant right) {
            return fit(left, right) && standsInText(CSeparatorsPair{left, right}.GetOuterRect());
        });
        if (partner == others.rend())
            continue;
        pairs.Add({left, *partner});
        for (const CSeparatorVariant other : others) {
            // The partner fits the left one, so it is taken here too.
            if (fit(left, other) || fit(*partner, other))
                unused.Take(other);
        }
    }
    return pairs;
}

// Of nested frames the outer one stays, of those that overlap otherwise none.
Vtl::CArray<CSimpleSeparatorsFrame> CVerticalFramesFinder::SelectSimpleFrames(const CPairs& pairs) const
{
    Vtl::CArray<CSimpleSeparatorsFrame> frames;
    for (const CSeparatorsPair& pair : pairs) {
        // The pairs were found with the lenient shift, which is twice as large, because extended
        // frames may be less regular.
        if (areAligned(pair.Left.GetRect(), pair.Right.GetRect(), strictShift))
            frames.Add({pair});
    }
    // Nested frames must be resolved first; otherwise the outer one would be lost below together
    // with the inner one, as the two overlap.
    resolveConflicts(
        frames, [](const CSRect& a, const CSRect& b) { return Contains(a, b) || Contains(b, a); },
        [](const CSRect& a, const CSRect& b) { return Contains(a, b); });

    Vtl::CArray<bool> isOverlapped(frames.size(), false);
    for (int i = 0; i < frames.Size(); ++i) {
        // A marked frame doesn't mark others. If A overlaps B and B overlaps C, but A and C are
        // clear of each other, A and B go and C stays.
        if (isOverlapped[i])
            continue;
        for (int j = i + 1; j < frames.Size(); ++j) {
            if (!isOverlapped[j] && Intersects(frames[i].GetRect(), frames[j].GetRect()))
                isOverlapped[i] = isOverlapped[j] = true;
        }
    }
    // From the end, so that the marks still match the frames that are left to check.
    for (int i = frames.Size() - 1; i >= 0; --i) {
        if (isOverlapped[i])
            frames.DeleteAt(i);
    }
    return frames;
}

Vtl::CArray<CExtendedSeparatorsFrame> CVerticalFramesFinder::FindExtendedFrames(const CPairs& pairs) const
{
    Vtl::CArray<CExtendedSeparatorsFrame> frames;
    for (const CSeparatorsPair& pair : pairs) {
        // Both extensions are needed, since the frame has to divide the area from top to bottom.
        const CSeparatorVariant top = findExtension(pair, S_Top), bottom = findExtension(pair, S_Bottom);
        if (!top.IsEmpty() && !bottom.IsEmpty())
            frames.Add({pair, top, bottom});
    }
    return selectDividingFrames(std::move(frames), area.GetRect());
}

Vtl::CArray<CShiftedSeparatorsFrame> CVerticalFramesFinder::FindShiftedFrames() const
{
    Vtl::CArray<CShiftedSeparatorsFrame> frames;
    CSeparatorsPool lowers(openBelow);
    for (const CSeparatorVariant upper : openAbove | std::views::reverse) {
        // The full width beside the upper one: a lower one may stand on either side, but has to
        // share rows with it.
        const Vtl::CRect beside{INT_MIN, upper.GetTop(), INT_MAX, upper.GetBottom()};
        addFrameWithLast(
            lowers, beside, frames, [&](CSeparatorVariant lower) { return makeShiftedFrame(upper, lower); });
    }
    return selectDividingFrames(std::move(frames), area.GetRect());
}

Vtl::CArray<CZigzagSeparatorsFrame> CVerticalFramesFinder::FindZigzagFrames() const
{
    Vtl::CArray<CZigzagSeparatorsFrame> frames;
    // Nothing is taken from this pool, so one middle separator may be tried for several frames.
    const CSeparatorsPool all(separators);
    CSeparatorsPool lowers(openBelow);
    for (const CSeparatorVariant upper : openAbove | std::views::reverse) {
        // A middle one is at the end of the upper one, and the lower one begins no further down than those reach.
        const CSRect& rect = upper.GetRect();
        // From the last row of the upper one to the lowest start that continuesDown accepts. For a
        // bottom at 300 and a shift of 40, these are the rows 299 to 340.
        const CSeparatorVariants middles = all.FindInRows(rect.bottom - 1, rect.bottom + lenientShift + 1);
        int reach = rect.bottom;
        for (const CSeparatorVariant middle : middles)
            reach = std::max(reach, middle.GetBottom());
        // A lower one has to begin at or below the end of the upper one and in nearly the same
        // columns. This place is only a rough choice; makeZigzagFrame applies the exact limits.
        const Vtl::CRect below{
            rect.left - lenientShift, rect.bottom, rect.right + lenientShift, reach + lenientShift + 1};
        addFrameWithLast(
            lowers, below, frames, [&](CSeparatorVariant lower) { return makeZigzagFrame(upper, middles, lower); });
    }
    return selectDividingFrames(std::move(frames), area.GetRect());
}

bool CVerticalFramesFinder::areAligned(const CSRect& a, const CSRect& b, int maxShift) const
{
    // Tops and bottoms are held to the same shift, cut down for short separators.
    const int shift = limitShift(maxShift, a, b);
    return areApart(a, b, area.GetNearGap()) && std::abs(a.top - b.top) <= shift &&
           std::abs(a.bottom - b.bottom) <= shift;
}

bool CVerticalFramesFinder::standsInText(const CSRect& column) const
{
    // An edge is crossed only if there is text close to it on both sides, so a line just above the
    // column does no harm by itself. Some text above or below is required, however far away.
    return !area.IsCrossedByText(column) && (area.HasTextBeyond(column, S_Top) || area.HasTextBeyond(column, S_Bottom));
}

// Of the separators that continue the pair's column to the top or the bottom, the one that reaches farthest; may be
// empty.
CSeparatorVariant CVerticalFramesFinder::findExtension(const CSeparatorsPair& pair, TSide side) const
{
    const bool isTop = side == S_Top;
    const CSRect column = pair.GetOuterRect();
    // Only the pair's heights limit the shift, not that of the candidate.
    const int shift = limitShift(lenientShift, pair.Left.GetRect(), pair.Right.GetRect());
    const auto continues = [&](CSeparatorVariant candidate, CSeparatorVariant own) {
        // For the top the candidate is the upper one of the two, for the bottom the pair's own
        // separator is.
        return candidate != own && (isTop ? continuesDown(candidate.GetRect(), own.GetRect(), shift)
                                          : continuesDown(own.GetRect(), candidate.GetRect(), shift));
    };

    CSeparatorVariants candidates = isTop ? openAbove : openBelow;
    std::erase_if(candidates, [&](CSeparatorVariant candidate) {
        // The columns include the thickness of the pair, so an extension may stand right above or
        // below one of its separators. It has to continue both of them.
        return !Contains(GetColumns(column), GetColumns(candidate.GetRect())) || !continues(candidate, pair.Left) ||
               !continues(candidate, pair.Right);
    });
    // The one that reaches farthest comes first; the next is tried only if text lies between it
    // and the pair.
    if (isTop) {
        Vtl::QuickSort(candidates, ByTop);
    } else {
        Vtl::QuickSort(candidates, ByBottom);
        std::ranges::reverse(candidates);
    }
    for (const CSeparatorVariant candidate : candidates) {
        const CSRect& rect = candidate.GetRect();
        // Measured to the rows that both separators share. If the candidate reaches into these, no
        // gap is left that could hold text.
        const CSInterval gap = isTop ? CSInterval(rect.bottom, column.top) : CSInterval(column.bottom, rect.top);
        if (!area.HasText(MakeRect(gap, GetColumns(rect), /*isVertical*/ true)))
            return candidate;
    }
    return {};
}

std::optional<CShiftedSeparatorsFrame> CVerticalFramesFinder::makeShiftedFrame(
    CSeparatorVariant upper, CSeparatorVariant lower) const
{
    const CSRect &a = upper.GetRect(), &b = lower.GetRect();
    // For widths of 6 and 30 and a text height of 20 this is the larger of 24 and 160. If the
    // height is unknown, the thickness alone decides.
    const int minOverlap = std::max(minShiftedOverlapInThicknesses * std::min(a.Width(), b.Width()),
        minShiftedOverlapInTextHeights * area.GetTextHeight());
    if (!areApart(a, b, minShiftedDistanceInNearGaps * area.GetNearGap()) ||
        !isHigher(a, b, limitShift(lenientShift, a, b)) || GetVertOverlap(a, b) < minOverlap)
        return {};

    const CSeparatorsPair pair = makePair(upper, lower);
    if (area.IsCrossedByText(pair.GetOuterRect()))
        return {};
    return CShiftedSeparatorsFrame{pair, pair.Left == upper};
}

// No text may run through either step. Of several middles that fit, the one that lies farthest aside.
std::optional<CZigzagSeparatorsFrame> CVerticalFramesFinder::makeZigzagFrame(
    CSeparatorVariant upper, const CSeparatorVariants& possibleMiddles, CSeparatorVariant lower) const
{
    const CSRect &a = upper.GetRect(), &b = lower.GetRect();
    // The lower one must begin where the upper one has ended, and the gap between their columns
    // must be smaller than the thinner of the two. With a shift of 0 their columns have to
    // overlap.
    if (a.bottom > b.top || areApart(a, b, std::min({lenientShift, a.Width(), b.Width()})))
        return {};

    const int shift = limitShift(lenientShift, a, b);
    CSeparatorVariants middles;
    for (const CSeparatorVariant middle : possibleMiddles) {
        const CSRect& rect = middle.GetRect();
        // The probes span the separator and the middle one, so they cover the whole step, at the
        // middle one's top and at its bottom. With no clearance they begin right at that row.
        if (middle != upper && middle != lower && continuesDown(a, rect, shift) && continuesDown(rect, b, shift) &&
            !area.HasTextAround(GetColumns(a | rect), rect.top, 0) &&
            !area.HasTextAround(GetColumns(b | rect), rect.bottom, 0))
            middles.Add(middle);
    }
    if (middles.empty())
        return {};

    Vtl::QuickSort(middles, ByLeft);
    // The sum grows to either side of the upper and lower one, so comparing the outermost middles
    // is enough. For centres of 100 and 104, a middle at 60 has 40 + 44 = 84 and one at 150 has 50
    // + 46 = 96, so the latter is taken. On a tie it is the leftmost.
    const auto getDistance = [&](CSeparatorVariant middle) {
        return std::abs(middle.GetCenterX() - upper.GetCenterX()) + std::abs(middle.GetCenterX() - lower.GetCenterX());
    };
    const CSeparatorVariant first = middles.front(), last = middles.back();
    return CZigzagSeparatorsFrame{upper, getDistance(last) > getDistance(first) ? last : first, lower};
}

}
