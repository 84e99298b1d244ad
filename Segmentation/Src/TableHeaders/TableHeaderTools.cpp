/*
 * Measures how words, drawn lines and white gaps lie against the rows, columns and split points of
 * a table. Words are taken from the grid and filtered by how much of them is inside; drawn lengths
 * come from the split point itself or, in single table mode, from the page's separators and the
 * text lines that are pieces of rulings. White gaps are rated by their width and by their fit
 * around a split point's position.
 */
#include "TableHeaders/TableHeaderTools.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

Vtl::CArray<const CSeparatedObject*> CalculateRangeObjects(const CCellRange& range, const CTableWordsGrid& words)
{
    const CSRect rangeRect = words.GetRangeRect(range);
    Vtl::CArray<const CSeparatedObject*> found = words.GetObjects(range);
    // Exactly half is enough to stay, so a word that a boundary cuts evenly belongs to the ranges
    // on both sides.
    std::erase_if(found, [&](const CSeparatedObject* word) {
        const CSRect& rect = word->GetRect();
        return 2 * GetHorzOverlap(rect, rangeRect) < rect.Width() ||
               2 * GetVertOverlap(rect, rangeRect) < rect.Height();
    });
    return found;
}

CSRect CalculateRangeContentRect(const CCellRange& range, const CTableWordsGrid& words)
{
    return GetBoundingRect(CalculateRangeObjects(range, words));
}

Vtl::rational CalculateIndent(CSInterval text, CSInterval cell, int unit)
{
    // Text that sticks out of the cell counts as having no white there. With a unit of 20, a cell
    // from 0 to 200 and text from 60 to 180, the result is 80 to 40, or 2.
    return {unit + std::max(text.start - cell.start, 0), unit + std::max(cell.end - text.end, 0)};
}

bool IsRuledAcrossAllColumns(const CTableHeaderAnalysisCommonParams& params, const CSplitPoint& horzSplitPoint)
{
    int left = params.Table.TableRect.left;
    const auto isRuledUpTo = [&](int right) {
        // Each call takes the column from the last boundary up to this one and moves on, so the
        // split points must come from left to right and the table's right edge last.
        const CSInterval column(std::exchange(left, right), right);
        return 2 * CalculateSplitPointLengthInRange(horzSplitPoint, SPT_Explicit, column) >= column.Length();
    };
    return std::ranges::all_of(params.VertSplitPoints, [&](const auto& splitPoint) {
        return isRuledUpTo(splitPoint->GetPosition());
    }) && isRuledUpTo(params.Table.TableRect.right);
}

CLines CollectRulingFragments(const CTableHeaderAnalysisCommonParams& params, const CSplitPoint& horzSplitPoint)
{
    const CSInterval rows = horzSplitPoint.GetExtentAcross();
    CLines lines = CollectObjectsInRect(
        *params.Table.Lines, MakeRect(GetColumns(params.Table.TableRect), rows, /*isVertical*/ false));
    std::erase_if(lines, [&](const CLineFragment* line) {
        const int height = line->GetRect().Height();
        // A line stays text if it is half as high as usual lines, or has no more than half its
        // height on the split point, or was read with a quality of 512 or more. With a usual
        // height of 20, pieces of a ruling are lower than 10.
        return 2 * height >= params.Table.AverageLineHeight ||
               2 * GetOverlap(GetRows(line->GetRect()), rows) <= height || line->GetTextQuality() >= 512;
    });
    return lines;
}

int CalculateExplicitLength(
    const CTableHeaderAnalysisCommonParams& params, const CSplitPoint& splitPoint, CSInterval interval)
{
    const CTableStructuresComparatorCommonParams& table = params.Table;
    if (!table.IsSingleTableMode)
        return CalculateSplitPointLengthInRange(splitPoint, SPT_Explicit, interval);
    if (interval.IsEmpty())
        return 0;

    const bool isVertical = splitPoint.IsVertical();
    CIntervals drawn;
    for (const CSeparatorVariant separator :
        CollectSeparatorVariantsInRect(table.GetContent(), splitPoint.GetRect(), isVertical, SK_Visible))
        drawn.Add(GetExtentAlong(separator.GetRect(), isVertical));
    // Rulings read as text are looked for along horizontal split points alone.
    if (!isVertical) {
        for (const CLineFragment* line : CollectRulingFragments(params, splitPoint))
            drawn.Add(GetColumns(line->GetRect()));
    }
    ClipIntervals(interval, drawn);
    // A ruling may be found both as a separator and as text, so overlaps are united before they
    // are added up: 0 to 60 and 40 to 100 make 100, not 120.
    IntervalsSortAndUniteClose(drawn, 0);
    return IntervalsTotalLength(drawn);
}

CQuality CalculateWhiteGapQuality(const CSplitPoint& vertSplitPoint, CSInterval gap, int unit)
{
    Vtl::CheckInternal(vertSplitPoint.IsVertical());
    // The nearer to the position, the more a pixel counts: evenly from the ends of the window.
    const int position = vertSplitPoint.GetPosition();
    // The window reaches half a unit to each side of the position, but not beyond the split
    // point's own rectangle.
    const int start = std::max<int>(vertSplitPoint.GetRect().left, position - unit / 2);
    const int end = std::min<int>(vertSplitPoint.GetRect().right, position + unit / 2);
    const auto getShareUpTo = [&](int x) -> Vtl::rational {
        // Leaving here at the ends of the window also keeps the divisors below from being zero
        // when the position is at one of them.
        if (x <= start || x >= end)
            return x >= end;
        // With a window from 90 to 110 around 100, the share up to 95 is 25/200, or 1/8, and up to
        // 100 it is 1/2. A gap from 95 to 110 therefore gets 7/8.
        return x <= position ? Vtl::rational((x - start) * (x - start), (position - start) * (end - start))
                             : 1 - Vtl::rational((end - x) * (end - x), (end - position) * (end - start));
    };
    return start >= end || gap.IsEmpty()
               ? CQuality::WorstQuality
               : CalculateAscendingQuality(getShareUpTo(gap.end) - getShareUpTo(gap.start), 0, 1);
}

CQuality CalculateBestWhiteGapQuality(
    const CSplitPoint& vertSplitPoint, const CIntervals& gaps, int lowerWidth, int upperWidth, int unit)
{
    CQuality best = CQuality::WorstQuality;
    for (const CSInterval gap : gaps) {
        // A gap must be wide and must also fit the split point, as the two are multiplied. Without
        // a gap that touches it, the worst quality remains.
        if (gap.Length() > lowerWidth && Intersects(gap, GetColumns(vertSplitPoint.GetRect())))
            best = std::max(best, CalculateAscendingQuality(gap.Length(), lowerWidth, upperWidth) *
                                      CalculateWhiteGapQuality(vertSplitPoint, gap, unit));
    }
    return best;
}

}
