/*
 * Answers whether separators close or accompany a bar, for upright and lying bars alike. Each test
 * on a bar's outline collects the separators near the place in question and then compares extents
 * along and across the bar. Passing the negated direction of the bars asks for lines across them,
 * the direction itself for lines along them. The tests differ in the kinds of separators they
 * admit and in whether lengths are measured against the bar or the usual bar width.
 */
#include "Charts/Bars/BarOutline.h"

#include "Charts/Bars/BarChartTools.h"

#include <array>

namespace Velmora {

bool IsFreeEndClosed(const CChartsArea& area, const CBarsBase& base, const CSRect& bar)
{
    const CSInterval length = GetExtentAlong(bar, base.IsVertical);
    const int freeEnd = base.GrowsForward ? length.end : length.start, point = area.GetPixels(1);
    const CSeparatorVariants lines =
        CollectSeparatorVariantsInRect(area.GetContent(), bar, !base.IsVertical, SK_Visible);
    return std::ranges::any_of(lines, [&](CSeparatorVariant line) {
        const int overlap = GetOverlapAcross(line.GetRect(), bar, base.IsVertical);
        // The free end is widened to two pixels to have an extent to measure from. For a bar 20
        // thick the line must cover at least 17 of it, and one that covers all 20 must be shorter
        // than 40, which leaves out lines running on to other bars.
        return GetGap(GetExtentAlong(line.GetRect(), base.IsVertical), {freeEnd - 1, freeEnd + 1}) < point &&
               5 * overlap > 4 * GetBarThickness(bar, base.IsVertical) &&
               GetBarThickness(line.GetRect(), base.IsVertical) < 2 * overlap;
    });
}

// A longer line belongs to a grid.
bool IsFreeEndClosedByUsualLine(const CChartsArea& area, const CBarsBase& base, const CSRect& bar, int barWidth)
{
    const int point = area.GetPixels(1), tolerance = PointsToPixelsRational({5, 2}, area.GetResolution());
    const CSInterval length = GetExtentAlong(bar, base.IsVertical);
    // The guessed bar may end just short of its line, so the search goes a point beyond it.
    const CSeparatorVariants lines =
        CollectSeparatorVariantsInRect(area.GetContent(), Inflated(bar, point, point), !base.IsVertical, SK_Visible);
    return std::ranges::any_of(lines, [&](CSeparatorVariant line) {
        const CSInterval extent = GetExtentAlong(line.GetRect(), base.IsVertical);
        // Measured to the edge of the line that faces the bar, so a thick line is not taken for a
        // distant one. With a free end at 200 and a line from 198 to 201 the shift is 2.
        const int shift = base.GrowsForward ? length.end - extent.start : extent.end - length.start;
        return std::abs(shift) < tolerance &&
               5 * GetOverlapAcross(line.GetRect(), bar, base.IsVertical) > 4 * barWidth &&
               GetBarThickness(line.GetRect(), base.IsVertical) < barWidth + tolerance;
    });
}

bool IsAnyEndClosed(const CChartsArea& area, const CBarsBase& base, const CSRect& bar)
{
    // The added pixel leaves some tolerance for tiny text; a text height of 20 gives 6.
    const int tolerance = area.TextHeight / 4 + 1, thickness = GetBarThickness(bar, base.IsVertical);
    const CSInterval length = GetExtentAlong(bar, base.IsVertical);
    const CSeparatorVariants lines =
        CollectSeparatorVariantsInRect(area.GetContent(), bar, !base.IsVertical, SK_Black | SK_Gradient);
    return std::ranges::any_of(lines, [&](CSeparatorVariant line) {
        // The middle of the line counts here, so its own thickness shifts the result by half at
        // most.
        const int place = GetCenter(GetExtentAlong(line.GetRect(), base.IsVertical));
        return std::min(std::abs(place - length.start), std::abs(place - length.end)) <= tolerance &&
               std::abs(GetBarThickness(line.GetRect(), base.IsVertical) - thickness) <= 2 * tolerance &&
               2 * GetOverlapAcross(line.GetRect(), bar, base.IsVertical) > thickness;
    });
}

bool AreBothEndsCrossed(const CChartsArea& area, const CBarsBase& base, const CSRect& bar)
{
    const int tolerance = area.TextHeight / 4 + 1;
    const CSInterval across = GetExtentAcross(bar, base.IsVertical), length = GetExtentAlong(bar, base.IsVertical);
    // Cuts the corners off, so that lines which merely touch a side of the bar don't count as
    // crossing it. At most a quarter goes on each side, so at least half of the thickness is still
    // looked at.
    const int margin = std::min(across.Length() / 4, tolerance);
    return std::ranges::all_of(std::array{length.start, length.end}, [&](int end) {
        const CSRect strip =
            MakeRect({end - tolerance, end + tolerance}, {across.start + margin, across.end - margin}, base.IsVertical);
        // Any separator in the strip will do, as its length is not asked for; this holds for grid
        // lines too.
        return HasSeparatorsInRect(area.GetContent(), strip, !base.IsVertical, SK_Black | SK_Gradient);
    });
}

bool AreBothSidesDrawn(const CChartsArea& area, const CBarsBase& base, const CSRect& bar)
{
    const CSInterval length = GetExtentAlong(bar, base.IsVertical), across = GetExtentAcross(bar, base.IsVertical);
    const int reach = area.GetPixels(1) + 1;
    return std::ranges::all_of(std::array{across.start, across.end}, [&](int side) {
        // A side has no thickness of its own, so it must be inflated before anything can be found
        // in it.
        const CSRect place = Inflated(MakeRect(length, {side, side}, base.IsVertical), reach, reach);
        return std::ranges::any_of(CollectSeparatorVariantsInRect(area.GetContent(), place, base.IsVertical, SK_Black),
            [&](CSeparatorVariant line) {
                // One line has to cover the share alone, as pieces are not added up: for a bar of
                // 100, at least 76.
                return 4 * GetOverlap(GetExtentAlong(line.GetRect(), base.IsVertical), length) > 3 * length.Length();
            });
    });
}

bool RunsBesideBar(const CChartsArea& area, const CBarsBase& base, const CSRect& bar, const CSRect& line)
{
    const CSInterval length = GetExtentAlong(line, base.IsVertical);
    const int gap = GetGap(GetExtentAcross(bar, base.IsVertical), GetExtentAcross(line, base.IsVertical));
    // The share is of the line and not of the bar, so a short line beside a long bar passes: one
    // of 20 needs 16 next to it.
    return gap <= area.GetPixels(1) + 1 &&
           4 * GetOverlap(GetExtentAlong(bar, base.IsVertical), length) > 3 * length.Length();
}

bool IsOnSideOfBar(const CChartsArea& area, const CSRect& bar, CSeparatorVariant line)
{
    if (area.IsSourceText() && Intersects(line.GetRect(), bar))
        return true;
    // The line's direction is used for both, so the bar is measured between the two sides parallel
    // to the line, even if these are its ends.
    const CSInterval place = GetExtentAcross(line.GetRect(), line.IsVertical());
    const CSInterval sides = GetExtentAcross(bar, line.IsVertical());
    // A line that reaches over the edge lies on it, however far its middle is away. One wholly
    // within the bar's extent or outside it is judged by distance.
    if (Intersects(place, sides) && !Contains(sides, place))
        return true;
    const int distance = std::min(std::abs(GetCenter(place) - sides.start), std::abs(GetCenter(place) - sides.end));
    // For a bar 40 thick and a text height of 30 the middle of the line must be less than 10 from
    // a side. The quarter keeps a line down the middle of a thin bar from counting.
    return distance < std::min(sides.Length() / 4, area.TextHeight / 2);
}

}
