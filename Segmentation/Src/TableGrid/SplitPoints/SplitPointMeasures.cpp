/*
 * Measures how much of a split point its pieces cover, and tells how split points lie to each
 * other and to the sides of the table. The length functions all rest on one sweep over the sorted
 * pieces, and the overlap queries share one collector. Most comparisons use half-open extents and
 * the single position of a split point. The functions that insert candidates or take out borders
 * change the caller's arrays in place and need them sorted both by position and by start, which
 * they check first.
 */
#include "TableGrid/SplitPoints/SplitPointMeasures.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"

#include <climits>

namespace Velmora {

int CalculateSplitPointLength(const CSplitPoint& splitPoint, CSplitPointTypes types)
{
    // The range stands for no limit at all as long as coordinates fit into 16 bits.
    return CalculateSplitPointLengthInRange(splitPoint, types, {INT16_MIN, INT16_MAX});
}

int CalculateSplitPointLengthInRange(const CSplitPoint& splitPoint, CSplitPointTypes types, CSInterval range)
{
    if (!splitPoint.HasType(types))
        return 0;
    int length = 0, covered = range.start; // the pieces are sorted by their start
    for (const CSplitPointPiece& piece : splitPoint.GetPieces()) {
        if (!piece.Type.HasAny(types))
            continue;
        const CSInterval extent = GetExtentAlong(piece.Rect, splitPoint.IsVertical());
        // Starting no earlier than what is already covered keeps overlapping pieces from counting
        // twice. Pieces 0–10, 5–20 and 8–12 add 10, 10 and 0, so the length is 20. As the sweep
        // begins at the start of the range, parts before it are cut off in the same way.
        const int start = std::max<int>(extent.start, covered), end = std::min(extent.end, range.end);
        if (start < end) {
            length += end - start;
            covered = end;
        }
    }
    return length;
}

CSplitPointsLengths CalculateSplitPointsLengths(
    const Vtl::CArray<const CTableSplitPoint*>& splitPoints, CSplitPointTypes types)
{
    CSplitPointsLengths lengths;
    for (const CTableSplitPoint* record : splitPoints) {
        lengths.Typed += CalculateSplitPointLength(*record->SplitPoint, types);
        // Gaps between pieces and pieces of other types count here too, so the two sums can be set
        // against each other as a share.
        lengths.Total += record->SplitPoint->GetExtentAlong().Length();
    }
    return lengths;
}

CSplitPointsLengths CalculateInnerLengths(const CTableGridStructure& grid, bool isVertical, CSplitPointTypes types)
{
    const auto& inner = grid.GetInner(isVertical);
    return CalculateSplitPointsLengths({inner.begin(), inner.end()}, types);
}

bool IsShortHorzSplitPoint(const CSplitPoint& splitPoint, const CSRect& tableRect)
{
    constexpr CSplitPointTypes allTypes = CSplitPointTypes::FromBits(UINT_MAX);
    // Multiplying instead of dividing avoids rounding. In a table 400 wide, a split point is short
    // if it is less than 200 wide or if its pieces cover less than 100.
    return !splitPoint.IsVertical() && (2 * splitPoint.GetRect().Width() < tableRect.Width() ||
                                           4 * CalculateSplitPointLength(splitPoint, allTypes) < tableRect.Width());
}

bool IsIntervalCoveredBySolidPieces(const CSplitPoint& splitPoint, int from, int to)
{
    Vtl::CheckInternal(from <= to);
    // A single interval must hold both ends, so a break anywhere between them fails. The end is
    // inclusive: from 10 to 20 needs an interval that ends at 21 or later.
    return std::ranges::any_of(splitPoint.GetPiecesIntervals(SPT_Ruled),
        [&](CSInterval covered) { return covered.start <= from && to < covered.end; });
}

// The margin widens the half-open interval on both sides: 10–14 with a margin of 2 takes positions
// 8 to 15.
static bool contains(CSInterval interval, int position, int margin = 0)
{
    return interval.start - margin <= position && position < interval.end + margin;
}

bool AreSplitPointsCoincident(const CSplitPoint& a, const CSplitPoint& b)
{
    Vtl::CheckInternal(a.IsVertical() == b.IsVertical());
    return contains(a.GetExtentAcross(), b.GetPosition()) && contains(b.GetExtentAcross(), a.GetPosition());
}

int CountCrossingSplitPoints(const CSplitPoint& splitPoint, const CSplitPoints& others, int tolerance)
{
    return static_cast<int>(std::ranges::count_if(others, [&](const auto& other) {
        Vtl::CheckInternal(other->IsVertical() != splitPoint.IsVertical());
        // Each must reach the other's position, so a split point that ends short of the crossing
        // still counts if it misses by no more than the tolerance.
        return contains(splitPoint.GetExtentAlong(), other->GetPosition(), tolerance) &&
               contains(other->GetExtentAlong(), splitPoint.GetPosition(), tolerance);
    }));
}

static CSplitPoints collectOverlapping(const CSplitPoint& splitPoint, const CSplitPoints& others, int margin)
{
    const CSInterval own = splitPoint.GetExtentAcross();
    // A negative margin narrows the range. The maximum keeps it from turning inside out: 10–14
    // with a margin of -3 becomes the empty range at 13, which still matches an extent that has 13
    // inside it.
    const int start = own.start - margin, end = std::max(start, own.end + margin);
    CSplitPoints overlapping;
    for (const auto& other : others) {
        const CSInterval extent = GetExtentAcross(other->GetRect(), splitPoint.IsVertical());
        if (extent.start < end && start < extent.end)
            overlapping.Add(other);
    }
    return overlapping;
}

int CountOverlappingSplitPoints(const CSplitPoint& splitPoint, const CSplitPoints& others, int margin)
{
    return collectOverlapping(splitPoint, others, margin).Size();
}

Vtl::CPtr<CSplitPoint> FindSingleOverlappingSplitPoint(
    const CSplitPoint& splitPoint, const CSplitPoints& others, int margin)
{
    const CSplitPoints overlapping = collectOverlapping(splitPoint, others, margin);
    return overlapping.Size() == 1 ? overlapping[0] : nullptr;
}

void SeparateExplicitSplitPoints(const CSplitPoints& splitPoints, CSplitPoints& explicitOnes, CSplitPoints& whiteOnes)
{
    // Being explicit takes precedence, so one that also has white pieces goes only to the explicit
    // ones. Both outputs are appended to, not cleared, and keep the order of the input.
    for (const auto& splitPoint : splitPoints) {
        if (splitPoint->IsExplicit())
            explicitOnes.Add(splitPoint);
        else if (splitPoint->HasType({SPT_WhiteGap, SPT_WhiteRectsGap}))
            whiteOnes.Add(splitPoint);
    }
}

static bool isSortedByPositionAndStart(const CSplitPoints& splitPoints, bool isVertical)
{
    // The two orders can differ, since a thick split point may start before a thin one and yet
    // have its position behind it.
    return std::ranges::is_sorted(splitPoints, ByPosition) &&
           std::ranges::is_sorted(splitPoints, CCompareByRectStart{!isVertical});
}

void InsertSplitPointsBetween(const CSplitPoints& candidates, CSplitPoints& kept)
{
    Vtl::CheckInternal(isSortedByPositionAndStart(candidates, false) && isSortedByPositionAndStart(kept, false));
    const auto touches = [](const CSplitPoint& a, const CSplitPoint& b) {
        return Intersects(GetRows(a.GetRect()), GetRows(b.GetRect()));
    };
    // The size is read anew in each round because insertions make the kept array grow. Candidates
    // at or behind the last kept position are never added, and with fewer than two kept ones
    // nothing is.
    for (int i = 0, k = 0; i < candidates.Size() && k < kept.Size() - 1;) {
        const CSplitPoint& candidate = *candidates[i];
        const CSplitPoint &previous = *kept[k], &next = *kept[k + 1];
        const int position = candidate.GetPosition();
        if (position >= next.GetPosition()) {
            ++k;
            continue;
        }
        if (position == previous.GetPosition()) {
            ++k;
        } else if (position > previous.GetPosition()) {
            // The index stays where it is, so an inserted candidate becomes the next neighbour and
            // later candidates are tested against it as well.
            if (!touches(candidate, previous) && !touches(candidate, next))
                kept.insert(kept.begin() + k + 1, candidates[i]);
        } else if (!touches(candidate, previous)) {
            kept.insert(kept.begin() + k, candidates[i]);
            ++k;
        }
        ++i;
    }
}

bool DoesRuledSplitPointCrossText(
    const CLineFragments& lines, const CPageContent& content, const CSplitPoint& splitPoint)
{
    Vtl::CheckInternal(!splitPoint.IsVertical());
    if (!splitPoint.IsExplicit())
        return false;
    Vtl::CArray<CSRect> texts;
    for (const CLineFragment* line : CollectObjectsInRect(lines, splitPoint.GetRect())) {
        if (line->GetTextQuality() >= 716)
            texts.Add(line->GetRect());
    }
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, splitPoint.GetRect())) {
        if (word->TextQuality < 103)
            texts.Add(word->GetRect());
    }
    return !texts.empty() && std::ranges::any_of(splitPoint.GetPieces(), [&](const CSplitPointPiece& piece) {
        if (!piece.Type.HasAny(SPT_Explicit))
            return false;
        CIntervals crossed;
        for (const CSRect& text : texts) {
            // The piece must lie within the height of the text; one that runs just below the text,
            // like an underline, doesn't cross it.
            if (Intersects(GetColumns(text), GetColumns(piece.Rect)) && text.top <= piece.Rect.top &&
                piece.Rect.bottom < text.bottom)
                crossed.Add(GetColumns(text));
        }
        // Texts that share columns become one, so a text found both as a line and as a word counts
        // once. Columns 10–60 and 50–90 make one crossing, 10–60 and 100–150 make two.
        IntervalsSortAndUniteClose(crossed, 0);
        return crossed.Size() > 1;
    });
}

void ExtractBorders(const CSRect& tableRect, int unit, bool isVertical, CSplitPoints& splitPoints,
    std::array<Vtl::CPtr<CSplitPoint>, 4>& borders)
{
    Vtl::CheckInternal(isSortedByPositionAndStart(splitPoints, isVertical));
    const CSInterval table = GetExtentAcross(tableRect, isVertical);
    Vtl::CPtr<CSplitPoint>& first = borders[isVertical ? S_Left : S_Top];
    Vtl::CPtr<CSplitPoint>& last = borders[isVertical ? S_Right : S_Bottom];
    const auto takeFirst = [&] {
        first = splitPoints[0];
        splitPoints.DeleteAt(0);
    };
    const auto takeLast = [&] {
        last = splitPoints.back();
        splitPoints.pop_back();
    };
    const auto runsThrough = [](const CSplitPoint& splitPoint, int side) {
        return splitPoint.GetExtentAcross().start <= side && side <= splitPoint.GetExtentAcross().end;
    };
    // A split point on the side itself wins even over a border that was set before. Once taken, it
    // is gone from the array, so a lone split point can't become both borders.
    if (!splitPoints.empty() && runsThrough(*splitPoints[0], table.start))
        takeFirst();
    if (!splitPoints.empty() && runsThrough(*splitPoints.back(), table.end))
        takeLast();

    // With a unit of 30 the margin is 20 pixels for vertical split points and 24 for horizontal
    // ones.
    const int margin = static_cast<int>(isVertical ? Vtl::RoundDiv(2 * unit, 3) : Vtl::RoundDiv(4 * unit, 5));
    // Mere closeness to the side only fills a border that is still empty, so this has to come
    // after the tests above.
    if (first == nullptr && !splitPoints.empty() && splitPoints[0]->GetPosition() < table.start + margin)
        takeFirst();
    if (last == nullptr && !splitPoints.empty() && splitPoints.back()->GetPosition() > table.end - margin)
        takeLast();
}

}
