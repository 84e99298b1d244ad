/*
 * Looks for runs of free lines that are set in from one side of the cluster, and turns those that
 * follow a layout of their own into inset paragraphs. A run with a left edge is cut where lines
 * open or close a paragraph; a centred or right-aligned one becomes a single paragraph or none.
 * The cluster is not changed until the whole run has passed its tests.
 */
#include "Text/Paragraphs/InsetParagraphs.h"

namespace Velmora::Paragraphs {

namespace {

// Of the alignments that the lines show, the first of: both edges, centre, left edge, right edge.
CTextLayout calculateRunLayout(CLineSpan lines, int resolution)
{
    const CLinesStatistics statistics = CalculateLinesStatistics(lines);
    const auto [lefts, rights, centers] = FindEdgeClusters(lines, statistics.LineHeight, resolution);
    CTextLayout layout{.LineHeight = statistics.LineHeight, .LineGap = statistics.LineGap};
    const auto align = [&](TTextAlignment alignment, int left, int right) {
        layout.Alignment = alignment;
        layout.Left = left;
        layout.Right = right;
        // The found centre needn't be the middle of the outermost edges, so it is taken as it is
        // for centred lines.
        layout.Center = alignment == TA_Center ? centers[0].Value : (left + right) / 2;
    };
    // Both edges must be tried before the centre: lines that share both edges share their centre
    // as well.
    if (!lefts.empty() && !rights.empty())
        align(TA_LeftAndRight, lefts[0].Value, rights[0].Value);
    else if (!centers.empty())
        align(TA_Center, statistics.Left, statistics.Right);
    else if (!lefts.empty())
        align(TA_Left, lefts[0].Value, statistics.Right);
    else if (!rights.empty())
        align(TA_Right, statistics.Left, rights[0].Value);

    // Indents are measured from the left edge, so they can't be sought before the edge is set.
    if (HasLeftEdge(layout.Alignment)) {
        layout.Indents = FindIndents(lines, layout.LineHeight, resolution, layout.Left);
        FilterIndents(layout);
    }
    return layout;
}

// A line that is off the left edge must open a paragraph, one that is off the right edge of justified text must close
// one. If any line can't, or two in a row would have to do the same, nothing is built.
void splitLeftAlignedRun(CClusterState& cluster, int first, int end, const CTextLayout& layout, int tolerance)
{
    Vtl::CArray<int> bounds = {first};
    const auto splitAbove = [&](int i) {
        // A line that closes a paragraph and a next one that opens one ask for the same cut.
        // Without this test there would be an empty paragraph between them.
        if (bounds.back() != i)
            bounds.Add(i);
    };
    Vtl::CArray<std::pair<int, CLineTrim>> lastLines;
    bool didPreviousOpen = false;
    for (int i = first; i < end; ++i) {
        const CSRect& rect = cluster.GetLine(i).GetRect();
        const bool opens = std::abs(rect.left - layout.Left) > tolerance;
        if (opens) {
            // An opening line needs another line below it, so the last of the run can't be one.
            if (i == end - 1 || didPreviousOpen || !cluster.FitsAsFirstLine(layout, i))
                return;
            splitAbove(i);
        } else if (layout.Alignment == TA_LeftAndRight && std::abs(rect.right - layout.Right) > tolerance) {
            const bool didPreviousClose = !lastLines.empty() && lastLines.back().first == i - 1;
            CLineFit fit = cluster.FitLastLine(layout, i);
            // A closing line needs a line above it that is not itself a closing one.
            if (i == first || didPreviousClose || !fit)
                return;
            lastLines.emplace_back(i, std::move(*fit));
            splitAbove(i + 1);
        }
        didPreviousOpen = opens;
    }
    splitAbove(end);

    // Trimming waits until here because each return above must leave the lines as they were.
    for (const auto& [i, trim] : lastLines)
        cluster.Trim(i, trim);
    for (int i = 1; i < bounds.Size(); ++i)
        cluster.AddParagraph(bounds[i - 1], bounds[i], layout.Alignment, TParagraphOrigin::Inset);
}

void buildRunParagraphs(CClusterState& cluster, int first, int end)
{
    // One line alone can't show how it is aligned.
    if (end - first < 2)
        return;
    const CLineSpan lines = cluster.GetLines().subspan(first, end - first);
    const CTextLayout layout = calculateRunLayout(lines, cluster.GetResolution());
    const int tolerance = CalculateEdgeTolerance(end - first, layout.LineHeight, cluster.GetResolution());
    const auto isAligned = [&](const CSRect& rect) {
        const int offset = layout.Alignment == TA_Right ? rect.right - layout.Right : GetCenterX(rect) - layout.Center;
        return std::abs(offset) < tolerance;
    };
    if (HasLeftEdge(layout.Alignment))
        splitLeftAlignedRun(cluster, first, end, layout, tolerance);
    else if (layout.Alignment != TA_Undefined && AllLineRects(lines, isAligned))
        cluster.AddParagraph(first, end, layout.Alignment, TParagraphOrigin::Inset);
}

}

void BuildInsetParagraphs(CClusterState& cluster)
{
    // With the left edge at 100 and a tolerance of 8, a line at 108 still stands at the edge and
    // one at 109 is set in.
    const int innerLeft = cluster.GetLayout().Left + cluster.GetTolerance();
    const int innerRight = cluster.GetLayout().Right - cluster.GetTolerance();
    const auto build = [&](int first, int end) { buildRunParagraphs(cluster, first, end); };
    cluster.ForEachFreeRun([&](const CSRect& rect) { return rect.left > innerLeft; }, build);
    cluster.ForEachFreeRun([&](const CSRect& rect) { return rect.right < innerRight; }, build);
}

}
