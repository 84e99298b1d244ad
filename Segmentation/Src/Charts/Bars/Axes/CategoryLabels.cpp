/*
 * Collects the lines of text in a window beside lying bars and decides whether they are the bars'
 * names. The lines are accepted or refused as a whole: one failed test gives an empty scale, which
 * tells a caller that tries several windows that this one doesn't fit. The tests compare the rows
 * of text with the bars and the gaps between them, then check that the text keeps out of the bars
 * and doesn't belong to a longer passage.
 */
#include "Charts/Bars/Axes/AxisScale.h"
#include "Charts/Bars/Axes/TextBands.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

// Names of lying bars stand in a column beside them: rows of text beside bars, gaps beside gaps. A name may take
// several rows, and the column may be incomplete, but it doesn't go on into other text.

namespace Velmora {

namespace {

using CLinePtrs = Vtl::CArray<const CLineFragment*>;

// All lines of the column that some in the window belong to.
CLinePtrs collectLabels(const CLineFragments& lines, const CSRect& window)
{
    // The window is widened once; lines that come in with the second collection don't widen it
    // further.
    return CollectObjectsInRect(lines, window | GetBoundingRect(CollectObjectsInRect(lines, window)));
}

bool areFewInverted(const CLinePtrs& labels)
{
    const auto inverted = std::ranges::count_if(labels, &CLineFragment::IsInverted);
    // One inverted line among three is refused, two among four are not, nor is a column that is
    // wholly inverted.
    return inverted > 0 && labels.Size() > 2 * inverted;
}

bool overlapsAny(const CIntervals& intervals, CSInterval place)
{
    return std::ranges::any_of(intervals, [&](CSInterval each) { return Intersects(each, place); });
}

bool matchBars(const CAxisSearch& search, const CLinePtrs& labels)
{
    constexpr int maxBridgedGaps = 2;
    int heights = 0;
    for (const CLineFragment* label : labels)
        heights += label->GetRect().Height();
    // The caller has made sure that there are labels, else this would divide by zero.
    const int labelHeight = std::max(heights / labels.Size(), 1);

    const CIntervals rows = GetTextRows(search, labels, search.Area.IsSourceText()), gaps = GetIntervalsGaps(rows);
    if (gaps.empty())
        return true;
    // Further up and down there may be bars without names.
    const CSInterval named(gaps.front().start, gaps.back().end);

    CIntervals bars;
    for (const CSRect& bar : search.Chart.GetBars())
        bars.Add(GetRows(bar));
    IntervalsSortAndUniteClose(bars, search.Area.GetPixels(1));
    for (const CSInterval bar : bars) {
        if (Intersects(bar, named) && !overlapsAny(rows, bar))
            return false;
    }
    int bridgedGaps = 0;
    for (const CSInterval gap : GetIntervalsGaps(bars)) {
        if (!Intersects(gap, named))
            continue;
        if (!overlapsAny(gaps, gap))
            return false;
        int covered = 0;
        for (const CSInterval row : rows)
            covered += GetOverlap(row, gap);
        // Text fills a gap if more than three quarters of a label's height lie in it, so 16 pixels
        // of 20 do. That is forgiven twice, and just for gaps wider than a bar.
        if (4 * covered > 3 * labelHeight &&
            (gap.Length() <= search.Chart.GetBarWidth() || ++bridgedGaps > maxBridgedGaps))
            return false;
    }
    return true;
}

bool reachIntoBars(const CAxisSearch& search, const CAxisHypothesis& axis, const CLinePtrs& labels)
{
    const int maxReach = axis.HasLine ? search.Area.GetPixels(8) : 0;
    return std::ranges::any_of(labels, [&](const CLineFragment* label) {
        const CSRect& rect = label->GetRect();
        const int reach = search.Chart.GrowsForward() ? rect.right - axis.Across.end : axis.Across.start - rect.left;
        // The reach is weighted by the text quality, so a doubtful line may jut out further than a
        // clear one.
        return InterpolateByQuality(0, std::max(reach, 0), label->GetTextQuality()) > maxReach;
    });
}

bool continueAsText(const CAxisSearch& search, const CAxisHypothesis& axis, const CLinePtrs& labels)
{
    const int textHeight = search.Area.TextHeight;
    const CSRect column = GetBoundingRect(labels);
    const CSInterval rows = GetRows(column);
    return std::ranges::any_of(FindTextBands(search, axis, Inflated(column, 0, 7 * textHeight)), [&](CSInterval band) {
        // With a text height of 12, the text must go on for 28 pixels above or below the column to
        // count as a longer passage.
        return Contains(band, rows) && std::max(band.end - rows.end, rows.start - band.start) >= 7 * textHeight / 3;
    });
}

}

CChartAxisText ReadCategoryLabels(const CAxisSearch& search, const CAxisHypothesis& axis, const CSRect& window)
{
    Vtl::CheckInternal(search.Chart.IsHorizontal() && axis.IsVertical());
    if (search.Area.Lines == nullptr || search.Chart.GetBars().Size() < 2)
        return {};
    const CLinePtrs labels = collectLabels(*search.Area.Lines, window);
    if (labels.empty() || areFewInverted(labels) || !matchBars(search, labels) || reachIntoBars(search, axis, labels) ||
        continueAsText(search, axis, labels))
        return {};
    CChartAxisText scale;
    for (const CLineFragment* label : labels)
        scale.AddLine(label);
    return scale;
}

}
