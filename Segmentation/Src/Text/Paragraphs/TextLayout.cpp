/*
 * Proposes the layouts that a run of lines may have. The lines' statistics give the line height,
 * the gap and the outermost edges; FindEdgeClusters then looks for shared edges and centres, and
 * CLayoutsBuilder chooses alignments from these and makes a layout for each edge or pair of edges.
 * Where an alignment has no edge of its own, the outermost positions stand in for it. Tolerances
 * grow with the height and number of the lines, so the same run must be used for the statistics
 * and the layouts.
 */
#include "Text/Paragraphs/TextLayout.h"

#include "Platform/Vantle/Sort.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

// An edge is a place at which many lines begin, end or have their centres: a cluster in the sorted list of these
// positions. A left edge needs only an eighth of the lines, as lists and indents give a text several of them; a right
// edge or a centre needs half, since ragged lines meet there by chance. Each edge found gives a layout.

namespace Velmora::Paragraphs {

namespace {

using CValues = Vtl::CArray<int>;
using CClusters = Vtl::CArray<CEdgeCluster>;

int getLeft(const CSRect& rect)
{
    return rect.left;
}

int getRight(const CSRect& rect)
{
    return rect.right;
}

CValues getSortedPositions(CLineSpan lines, int (*getPosition)(const CSRect&))
{
    CValues positions;
    positions.reserve(lines.size());
    for (const auto& line : lines)
        positions.Add(getPosition(line->GetRect()));
    std::ranges::sort(positions);
    return positions;
}

// -1 without values.
int getLowerThird(CValues values)
{
    // Computed before the values are moved away. A single value gives 0, nine values give 3.
    const int third = (values.Size() + 1) / 3;
    return values.empty() ? -1 : GetNthSmallest(std::move(values), third);
}

// Each cluster starts at the smallest value that is left and takes all within the window; its value is their median.
// The largest comes first.
CClusters findClusters(std::span<const int> sortedValues, int window, int minSize)
{
    CClusters clusters;
    for (auto first = sortedValues.begin(); first != sortedValues.end();) {
        // The window includes its far end. With a window of 5 and a minimum of 2, the values 10,
        // 12, 13, 30 give one cluster of size 3 and value 12; 30 is dropped. Of an even number of
        // values the upper middle one is taken.
        const int size = static_cast<int>(std::upper_bound(first, sortedValues.end(), *first + window) - first);
        if (size >= minSize)
            clusters.Add({first[size / 2], size});
        first += size;
    }
    Vtl::QuickSort(clusters, [](const CEdgeCluster& a, const CEdgeCluster& b) { return a.Size > b.Size; });
    return clusters;
}

int getLargestSize(const CClusters& clusters)
{
    return clusters.empty() ? 0 : clusters.front().Size;
}

void addIndents(const CValues& sortedLefts, int from, int to, int window, int left, CValues& indents)
{
    // A hanging range can be turned round if the lines are short; the two searches below would
    // then give an invalid range.
    if (from > to)
        return;
    const auto first = std::ranges::lower_bound(sortedLefts, from), end = std::ranges::upper_bound(sortedLefts, to);
    const CClusters clusters = findClusters({first, end}, window, 1);
    for (const CEdgeCluster& cluster : clusters) {
        // Rounded down: beside a cluster of 5 lines, one of 3 is still kept.
        if (cluster.Size >= 3 * getLargestSize(clusters) / 4)
            indents.Add(cluster.Value - left);
    }
}

// Finds the edges once, on construction, and derives all proposals from them. Build asks
// chooseAlignments what is possible and propose for the layouts of each alignment.
class CLayoutsBuilder {
public:
    CLayoutsBuilder(CLineSpan lines, const CLinesStatistics& statistics, int resolution)
        : lines(lines),
          statistics(statistics),
          resolution(resolution),
          edges(FindEdgeClusters(lines, statistics.LineHeight, resolution))
    {
    }

    Vtl::CArray<CTextLayout> Build() const;

private:
    Vtl::CArray<TTextAlignment> chooseAlignments() const;
    Vtl::CArray<CTextLayout> propose(TTextAlignment alignment) const;
    void addLeftLayouts(TTextAlignment alignment, int right, Vtl::CArray<CTextLayout>& layouts) const;
    CTextLayout makeLayout(TTextAlignment alignment, int left, int right) const
    {
        return {statistics.LineHeight, statistics.LineGap, alignment, left, right, (left + right) / 2};
    }

    const CLineSpan lines;
    const CLinesStatistics statistics;
    const int resolution;
    const CEdgeClusters edges;
};

Vtl::CArray<CTextLayout> CLayoutsBuilder::Build() const
{
    Vtl::CArray<CTextLayout> layouts;
    for (const TTextAlignment alignment : chooseAlignments()) {
        auto proposed = propose(alignment);
        std::erase_if(proposed, [](const CTextLayout& layout) { return !layout.IsValid(); });
        // The fallback isn't checked, so each alignment adds at least one layout even if the line
        // height or gap makes them all invalid.
        layouts.AppendArray(proposed.empty() ? propose(TA_Undefined) : proposed);
    }
    return layouts;
}

Vtl::CArray<TTextAlignment> CLayoutsBuilder::chooseAlignments() const
{
    if (!edges.Lefts.empty() && !edges.Rights.empty()) {
        // Justified lines have a common centre, too: it only means something if more lines share it than an edge.
        if (getLargestSize(edges.Centers) > std::max(getLargestSize(edges.Lefts), getLargestSize(edges.Rights)))
            return {TA_LeftAndRight, TA_Center};
        return {TA_LeftAndRight};
    }
    // Here at most one of the two sides has an edge. A common centre is proposed beside it,
    // however few lines share it compared with the edge.
    Vtl::CArray<TTextAlignment> alignments;
    if (!edges.Lefts.empty())
        alignments.Add(TA_Left);
    if (!edges.Rights.empty())
        alignments.Add(TA_Right);
    if (!edges.Centers.empty())
        alignments.Add(TA_Center);
    if (alignments.empty())
        alignments.Add(TA_Undefined);
    return alignments;
}

Vtl::CArray<CTextLayout> CLayoutsBuilder::propose(TTextAlignment alignment) const
{
    Vtl::CArray<CTextLayout> layouts;
    switch (alignment) {
    case TA_Undefined:
        layouts.Add(makeLayout(alignment, statistics.Left, statistics.Right));
        break;
    case TA_Left:
        addLeftLayouts(alignment, statistics.Right, layouts);
        break;
    case TA_Right:
        for (const CEdgeCluster& right : edges.Rights)
            layouts.Add(makeLayout(alignment, statistics.Left, right.Value));
        break;
    case TA_LeftAndRight:
        // Every right edge is paired with every left one: two and three give six layouts. Pairs
        // whose left edge lies beyond the right one fail IsValid and are removed in Build.
        for (const CEdgeCluster& right : edges.Rights)
            addLeftLayouts(alignment, right.Value, layouts);
        break;
    case TA_Center:
        for (const CEdgeCluster& center : edges.Centers) {
            layouts.Add(makeLayout(alignment, statistics.Left, statistics.Right));
            // Replaces the middle of the outermost edges: between 100 and 500 that would be 300,
            // even if the lines are centred at 320.
            layouts.back().Center = center.Value;
        }
        break;
    }
    return layouts;
}

// Of several left edges each is tried as the main one, with the others as its indents.
void CLayoutsBuilder::addLeftLayouts(TTextAlignment alignment, int right, Vtl::CArray<CTextLayout>& layouts) const
{
    for (const CEdgeCluster& left : edges.Lefts) {
        CTextLayout layout = makeLayout(alignment, left.Value, right);
        // Weaker indents are searched for only if there is no second left edge. Edges at 100 and
        // 140 give an indent of 40 to the first layout and of -40 to the second.
        if (edges.Lefts.Size() == 1)
            layout.Indents = FindIndents(lines, statistics.LineHeight, resolution, left.Value);
        for (const CEdgeCluster& other : edges.Lefts) {
            if (&other != &left)
                layout.Indents.Add(other.Value - left.Value);
        }
        FilterIndents(layout);
        layouts.Add(std::move(layout));
    }
}

}

bool CTextLayout::IsValid() const
{
    // A gap of -1 is that of a single line. The comparison with the centre also rejects a left
    // edge to the right of the right one.
    return LineHeight > 0 && (LineGap == -1 || LineGap > 0) &&
           (Alignment == TA_Undefined || (Left <= Center && Center <= Right));
}

bool CTextLayout::FitsLeftOrIndents(int x, int tolerance) const
{
    int from = Left, to = Left;
    for (const int indent : Indents) {
        from = std::min(from, Left + indent);
        to = std::max(to, Left + indent);
    }
    // With Left 100, indents of -30 and 40 and a tolerance of 10, x may lie from 61 to 149, so 120
    // fits although it is near neither edge nor indent.
    return from - tolerance < x && x < to + tolerance;
}

int CalculateEdgeTolerance(int linesCount, int lineHeight, int resolution, int points)
{
    constexpr int maxCountedLines = 8, linesPerLineHeight = 6;
    const int minTolerance = PointsToPixels(points, resolution);
    // If the points come to 10 pixels and lines are 30 high, one line gives 5, raised to 10; four
    // give 20; eight or more give 40, cut to 30.
    return std::clamp(
        std::min(linesCount, maxCountedLines) * lineHeight / linesPerLineHeight, minTolerance, 3 * minTolerance);
}

CLinesStatistics CalculateLinesStatistics(CLineSpan lines)
{
    Vtl::CheckInternal(!lines.empty());
    CValues heights, gaps;
    heights.reserve(lines.size());
    gaps.reserve(lines.size() - 1);
    for (std::size_t i = 0; i < lines.size(); ++i) {
        heights.Add(lines[i]->GetHeight());
        if (i > 0)
            gaps.Add(lines[i - 1]->GetInterlineDistance(*lines[i]));
    }
    const CSRect bounds = GetBoundingRect(lines);
    // The lower third keeps a few tall lines or wide gaps from raising the measures.
    return {getLowerThird(std::move(heights)), getLowerThird(std::move(gaps)), bounds.left, bounds.right};
}

CEdgeClusters FindEdgeClusters(CLineSpan lines, int lineHeight, int resolution)
{
    const int count = static_cast<int>(lines.size());
    const int window = CalculateEdgeTolerance(count, lineHeight, resolution);
    // Of 20 lines, 3 make a left edge and 10 a right edge or a centre. The lower bounds matter for
    // short runs: a single line has no edges at all, and two lines can't have a right one.
    const int anEighth = (count + 4) / 8, half = (count + 1) / 2;
    return {.Lefts = findClusters(getSortedPositions(lines, getLeft), window, std::max(anEighth, 2)),
        .Rights = findClusters(getSortedPositions(lines, getRight), window, std::max(half, 3)),
        .Centers = findClusters(getSortedPositions(lines, GetCenterX), window / 2, std::max(half, 2))};
}

Vtl::CArray<int> FindIndents(CLineSpan lines, int lineHeight, int resolution, int left)
{
    constexpr int minIndentsPerLineWidth = 5;
    const int window = CalculateEdgeTolerance(static_cast<int>(lines.size()), lineHeight, resolution);
    int maxIndent = window, shortestReach = INT16_MAX;
    for (const auto& line : lines) {
        maxIndent = std::max(maxIndent, line->GetRect().Width() / minIndentsPerLineWidth);
        shortestReach = std::min(shortestReach, line->GetRect().right - left);
    }
    // If the widest line measures 1000, indents go up to 200 and hangs up to 400. With left at 600
    // and the shortest line ending at 900, hangs stop at 300, so that they don't exceed what that
    // line has right of the edge.
    const int maxHang = std::min(2 * maxIndent, shortestReach);

    const CValues lefts = getSortedPositions(lines, getLeft);
    CValues indents;
    // Positions nearer than the window belong to the edge itself. Each side is clustered alone, so
    // strong hangs don't displace weaker indents.
    addIndents(lefts, left + window, left + maxIndent, window, left, indents);
    addIndents(lefts, left - maxHang, left - window, window, left, indents);
    return indents;
}

void FilterIndents(CTextLayout& layout)
{
    // With a line height of 30 and a width of 800, indents from 31 to 199 remain. In a layout no
    // wider than four line heights none does.
    const int tooSmall = layout.LineHeight,
              tooLarge = std::min(8 * layout.LineHeight, (layout.Right - layout.Left) / 4);
    std::erase_if(
        layout.Indents, [&](int indent) { return std::abs(indent) <= tooSmall || std::abs(indent) >= tooLarge; });
}

Vtl::CArray<CTextLayout> BuildTextLayouts(CLineSpan lines, const CLinesStatistics& statistics, int resolution)
{
    return CLayoutsBuilder(lines, statistics, resolution).Build();
}

}
