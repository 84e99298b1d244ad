/*
 * Rates a gap by the small marks that stand in it. A gap that is wide, holds no marks or holds
 * very few gets the best quality at once. Otherwise the rows of text that reach the gap from the
 * left and from the right are gathered, and the marks are counted once against all of these rows
 * and once against those found on both sides. Each count goes through a descending ramp, and the
 * two results are combined.
 */
#include "TableGrid/SplitPoints/ColumnsSearch.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

// Dots, dashes and the like stand in a gap where text runs through it. What counts is in how many rows of text they
// stand, and above all in how many that have text on both sides.

namespace Velmora {

namespace {

// The rows of text that reach into the rectangle.
CIntervals findRows(const CColumnsSearch& search, const CSRect& rect, int maxOverlap)
{
    CIntervals rows;
    for (const CLineFragment* line : CollectObjectsInRect(search.Lines, rect)) {
        if (!line->IsVertical && line->GetRect().Height() >= search.LineHeight / 2)
            rows.Add(GetRows(line->GetRect()));
    }
    IntervalsSortAndUniteClose(rows, -maxOverlap);
    return rows;
}

// Both lists must be sorted, because the row that ends first is passed over at each step. Left
// rows 0–20 and 30–50 with a right row 2–22 and an allowed overlap of 5 give one common row, 0–22.
CIntervals findCommonRows(const CIntervals& left, const CIntervals& right, int maxOverlap)
{
    CIntervals rows;
    for (int i = 0, k = 0; i < left.Size() && k < right.Size();) {
        if (GetOverlap(left[i], right[k]) > maxOverlap)
            rows.Add(GetHull(left[i], right[k]));
        if (left[i].end < right[k].end)
            ++i;
        else
            ++k;
    }
    IntervalsSortAndUniteClose(rows, -maxOverlap);
    return rows;
}

int countRowsWithMarks(const CIntervals& rows, const Vtl::CArray<int>& sortedTops)
{
    // A row counts once however many marks it holds: only the first top at or below its start is
    // looked at, which needs the tops in ascending order.
    return static_cast<int>(std::ranges::count_if(rows, [&](CSInterval row) {
        const auto mark = std::ranges::lower_bound(sortedTops, row.start);
        return mark != sortedTops.end() && *mark < row.end;
    }));
}

}

CQuality RateMarksInGap(const CColumnsSearch& search, const CSplitPoint& gap)
{
    const CSRect& rect = gap.GetRect();
    const int lineHeight = search.LineHeight;
    const bool isPlainGap = gap.GetTypeMask() == SPT_WhiteGap;
    if (rect.Width() >= (isPlainGap ? 3 : 5) * lineHeight / 2)
        return CQuality::BestQuality;

    Vtl::CArray<int> markTops;
    for (const CWordFragment* word : CollectObjectsInRect(*search.Content.WordFragments, rect)) {
        // The larger side decides, so a flat dash isn't lost. At a line height of 28, punctuation
        // must measure at least 4 pixels, which leaves out specks.
        const int size = std::max(word->GetRect().Width(), word->GetRect().Height());
        const bool isMark =
            word->PunctuationQuality >= 512 ? size >= lineHeight / 7 : search.IsHieroglyphic && size < lineHeight / 3;
        if (isMark)
            markTops.Add(word->GetRect().top);
    }
    if (markTops.empty())
        return CQuality::BestQuality;
    std::ranges::sort(markTops);

    const int maxOverlap = lineHeight / 4;
    // Both rectangles include the gap itself, so a line that runs through it is found on either
    // side and makes a common row.
    const CIntervals left = findRows(search, {rect.left - lineHeight, rect.top, rect.right, rect.bottom}, maxOverlap),
                     right = findRows(search, {rect.left, rect.top, rect.right + lineHeight, rect.bottom}, maxOverlap);
    CIntervals all = left;
    all.AppendArray(right);
    IntervalsSortAndUniteClose(all, -maxOverlap);
    // With 16 rows two marks are forgiven, with fewer than eight rows none.
    const int few = all.Size() / 8;
    if (markTops.Size() <= few)
        return CQuality::BestQuality;

    const CIntervals common = findCommonRows(left, right, maxOverlap);
    const int commonCount = std::min(all.Size(), common.Size());
    // A plain gap tolerates more: 8 common rows give the limits 1 and 5 there, but 0 and 2 for
    // other gaps.
    const int low = commonCount / (isPlainGap ? 8 : 16), high = isPlainGap ? commonCount / 2 + 1 : commonCount / 4;
    return CalculateDescendingQuality(countRowsWithMarks(all, markTops), few, all.Size()) *
               CalculateDescendingQuality(countRowsWithMarks(common, markTops), low, high) |
           CQuality(341);
}

}
