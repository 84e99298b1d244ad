/*
 * Combines, for each layout of the whole text, the layouts that the ranges of lines may have into
 * complete readings. The ranges are visited in order: the candidate layouts of a range are turned
 * into cluster indices, and the list of readings is multiplied by them. Clusters and the ranges'
 * own layouts are kept from one page layout to the next, so that equal clusters are found again
 * instead of being added twice.
 */
#include "Text/Paragraphs/Hypotheses.h"

namespace Velmora::Paragraphs {

namespace {

using CLayouts = Vtl::CArray<CTextLayout>;
using CHypotheses = Vtl::CArray<CParagraphsHypothesis>;

constexpr int maxHypothesesPerLayout = 32;
constexpr std::size_t minLinesForOwnLayout = 3;

bool areEqual(const CTextLayout& a, const CTextLayout& b)
{
    const auto measures = [](const CTextLayout& layout) {
        return std::tie(layout.LineHeight, layout.LineGap, layout.Alignment, layout.Left, layout.Right, layout.Center);
    };
    // The order of the indents doesn't matter, but their number does: 20, 40 equals 40, 20 but not
    // 20, 20, 40.
    return measures(a) == measures(b) && std::ranges::is_permutation(a.Indents, b.Indents);
}

// In justified text one edge will do: first and last lines have no more.
bool doesLineFitLayout(const CSRect& line, const CTextLayout& layout, int tolerance)
{
    if (layout.Alignment == TA_Center)
        return std::abs(GetCenterX(line) - layout.Center) < tolerance;
    return (HasLeftEdge(layout.Alignment) && layout.FitsLeftOrIndents(line.left, tolerance)) ||
           (HasRightEdge(layout.Alignment) && std::abs(line.right - layout.Right) < tolerance);
}

bool doLinesFitLayout(CLineSpan lines, const CTextLayout& layout, int resolution)
{
    const int tolerance = CalculateEdgeTolerance(static_cast<int>(lines.size()) + 1, layout.LineHeight, resolution);
    return std::ranges::all_of(
        lines, [&](const auto& line) { return doesLineFitLayout(line->GetRect(), layout, tolerance); });
}

// A range shows only some of the places at which the lines of its page begin: the page's left edge becomes an indent
// of the range, and so do the page's indents if the range has none.
void adaptRangeLayout(const CTextLayout& pageLayout, CTextLayout& layout)
{
    // Has to precede the next test: on a centred page a range without an alignment becomes centred
    // here and so goes on to take over the indents.
    if (layout.Alignment == TA_Undefined)
        layout.Alignment = pageLayout.Alignment;
    if (pageLayout.Alignment == TA_Center && layout.Alignment != TA_Center)
        return;
    // Indents count from the left edge of their own layout. With the page's edge at 100 and the
    // range's at 140 the shift is -40: a page indent of 30 becomes -10, and the page's left edge
    // becomes an indent of -40.
    const int shift = pageLayout.Left - layout.Left;
    if (layout.Indents.empty()) {
        for (const int indent : pageLayout.Indents)
            layout.Indents.Add(indent + shift);
    }
    layout.Indents.Add(shift);
    FilterIndents(layout);
}

// Those with the first cluster stay in front, then come those with the last, the last but one and so on.
void multiplyHypotheses(CHypotheses& hypotheses, const Vtl::CArray<int>& clusters)
{
    // Taken before the list grows, so that the loops run over the former hypotheses alone.
    // Hypotheses A, B and clusters 5, 6, 7 give A5, B5, A7, B7, A6, B6. There must be at least one
    // cluster.
    const int formerCount = hypotheses.Size();
    for (int i = 0; i < formerCount; ++i)
        hypotheses[i].Clusters.Add(clusters.front());
    for (int other = clusters.Size() - 1; other > 0; --other) {
        for (int i = 0; i < formerCount; ++i) {
            hypotheses.Add(hypotheses[i]);
            hypotheses.back().Clusters.back() = clusters[other];
        }
    }
}

class CHypothesesGenerator {
public:
    CHypothesesGenerator(const CLineRanges& ranges, int resolution)
        : ranges(ranges), resolution(resolution), ownLayouts(ranges.size()), clustersOfRanges(ranges.size())
    {
    }

    // Moves the result out, so a generator serves for one call.
    CParagraphsHypotheses Generate(const CLayouts& pageLayouts) &&;

private:
    CHypotheses generateForLayout(const CTextLayout& pageLayout);
    CLayouts proposeLayouts(int range, const CTextLayout& pageLayout);
    int findOrAddCluster(int range, const CTextLayout& layout);

    const CLineRanges& ranges;
    const int resolution;
    // By range.
    Vtl::CArray<CLayouts> ownLayouts; // empty until needed
    Vtl::CArray<Vtl::CArray<int>> clustersOfRanges;
    CParagraphsHypotheses result;
};

CParagraphsHypotheses CHypothesesGenerator::Generate(const CLayouts& pageLayouts) &&
{
    for (const CTextLayout& pageLayout : pageLayouts)
        std::ranges::move(generateForLayout(pageLayout), std::back_inserter(result.Hypotheses));
    return std::move(result);
}

CHypotheses CHypothesesGenerator::generateForLayout(const CTextLayout& pageLayout)
{
    CHypotheses hypotheses{{pageLayout}};
    for (int range = 0; range < ranges.Size(); ++range) {
        CLayouts layouts = proposeLayouts(range, pageLayout);
        // Three ranges with 4 layouts each would make 4, 16 and 64 hypotheses; the third range
        // therefore keeps just its first layout, and the count stays at 16. A later range with 2
        // layouts may still double it to 32.
        if (layouts.Size() * hypotheses.Size() > maxHypothesesPerLayout)
            layouts.SetSize(1);
        Vtl::CArray<int> clusters;
        for (const CTextLayout& layout : layouts)
            clusters.Add(findOrAddCluster(range, layout));
        multiplyHypotheses(hypotheses, clusters);
    }
    return hypotheses;
}

CLayouts CHypothesesGenerator::proposeLayouts(int range, const CTextLayout& pageLayout)
{
    const CLineSpan lines = ranges[range].Lines;
    // If the page layout has no alignment, even a single line gets layouts of its own.
    if (lines.size() < minLinesForOwnLayout && pageLayout.Alignment != TA_Undefined)
        return {pageLayout};
    if (ownLayouts[range].empty())
        ownLayouts[range] = BuildTextLayouts(lines, CalculateLinesStatistics(lines), resolution);
    // A copy, because the adaptation below depends on the page layout, while the stored layouts
    // serve the other page layouts too.
    CLayouts layouts = ownLayouts[range];
    if (doLinesFitLayout(lines, pageLayout, resolution)) {
        for (CTextLayout& layout : layouts)
            adaptRangeLayout(pageLayout, layout);
    }
    return layouts;
}

int CHypothesesGenerator::findOrAddCluster(int range, const CTextLayout& layout)
{
    for (const int cluster : clustersOfRanges[range]) {
        if (areEqual(result.Clusters[cluster].Layout, layout))
            return cluster;
    }
    // The size is the index of the cluster that the next line adds, so these two lines can't
    // change places.
    clustersOfRanges[range].Add(result.Clusters.Size());
    result.Clusters.Add({range, layout});
    return clustersOfRanges[range].back();
}

}

CParagraphsHypotheses GenerateParagraphsHypotheses(
    const Vtl::CArray<CTextLayout>& pageLayouts, const CLineRanges& ranges, int resolution)
{
    return CHypothesesGenerator(ranges, resolution).Generate(pageLayouts);
}

}
