#include "Text/Paragraphs/ClusterParagraphsBuilder.h"

#include "Text/Paragraphs/ClusterState.h"
#include "Text/Paragraphs/InsetParagraphs.h"
#include "Text/Paragraphs/SmallClusters.h"

#include <unordered_map>

// The rules run from the surest to the weakest, and each sees only the lines that those before it have left free:
// several lines along the edges, a heading, a first line with a last one, a text set in from the edges, a single line.
// What is free in the end makes paragraphs without an alignment.

namespace Velmora::Paragraphs {

namespace {

// Whether all lines lie beyond the far side of the layout, as seen from the edge that they should follow.
bool contradictsLayout(const CClusterState& cluster)
{
    const CTextLayout& layout = cluster.GetLayout();
    const CSRect bounds = GetBoundingRect(cluster.GetLines());
    return (layout.Alignment != TA_Right && layout.Right < bounds.left) ||
           (!HasLeftEdge(layout.Alignment) && bounds.right < layout.Left);
}

// Grows upwards and downwards from a free line that fits. A try that fails has looked at no more than the neighbours,
// and one that succeeds takes the lines that it walked over: so all tries together take linear time.
void growParagraphFrom(CClusterState& cluster, int seed, const CSeparatorsBetweenLines& separators)
{
    const CTextLayout& layout = cluster.GetLayout();
    Vtl::CArray<std::pair<int, CLineTrim>> trims;
    const auto accept = [&](int i, CLineFit fit) {
        if (fit && fit->Line != nullptr)
            trims.emplace_back(i, std::move(*fit));
        return fit.has_value();
    };
    const auto joins = [&](int i) {
        if (!cluster.IsFree(i))
            return false;
        const int above = i < seed ? i : i - 1;
        return separators.HasSeparatorBetween(cluster.GetLine(above), cluster.GetLine(above + 1)) ||
               accept(i, cluster.FitInnerLine(layout, i));
    };
    if (!accept(seed, cluster.FitInnerLine(layout, seed)))
        return;

    int first = seed, end = seed + 1;
    while (joins(first - 1))
        --first;
    if (cluster.IsFree(first - 1) && cluster.FitsAsFirstLine(layout, first - 1))
        --first;
    std::ranges::reverse(trims); // into the order of the lines
    while (joins(end))
        ++end;
    if (cluster.IsFree(end) && accept(end, cluster.FitLastLine(layout, end)))
        ++end;
    if (end - first < 2)
        return;

    for (const auto& [i, trim] : trims)
        cluster.Trim(i, trim);
    cluster.AddParagraph(first, end, layout.Alignment, TParagraphOrigin::Body);
}

void growParagraphs(CClusterState& cluster, const CSeparatorsBetweenLines& separators)
{
    for (int i = 0; i < cluster.Size(); ++i) {
        if (cluster.IsFree(i))
            growParagraphFrom(cluster, i, separators);
    }
}

// In justified text these have no line that reaches both edges to grow from.
void buildTwoLineParagraphs(CClusterState& cluster)
{
    const CTextLayout& layout = cluster.GetLayout();
    for (int i = 0; i + 1 < cluster.Size(); ++i) {
        if (!cluster.IsFree(i) || !cluster.IsFree(i + 1) || !cluster.FitsAsFirstLine(layout, i))
            continue;
        if (const CLineFit last = cluster.FitLastLine(layout, i + 1)) {
            cluster.Trim(i + 1, *last);
            cluster.AddParagraph(i, i + 2, layout.Alignment, TParagraphOrigin::Body);
        }
    }
}

// One line can't tell its edges and its indent, so they come from the layout.
void buildOneLineParagraphs(CClusterState& cluster)
{
    const CTextLayout& layout = cluster.GetLayout();
    if (!HasLeftEdge(layout.Alignment) || layout.Indents.empty())
        return;
    for (int i = 0; i < cluster.Size(); ++i) {
        const CSRect& rect = cluster.GetLine(i).GetRect();
        const int height = cluster.GetLine(i).GetHeight(), tolerance = cluster.GetLineTolerance(i);
        const bool endsWell =
            layout.Alignment == TA_Left ? rect.right >= layout.Left + height : rect.right < layout.Right + tolerance;
        if (!cluster.IsFree(i) || !endsWell || !layout.FitsLeftOrIndents(rect.left, tolerance))
            continue;
        auto& paragraph = cluster.AddParagraph(i, i + 1, layout.Alignment, TParagraphOrigin::Body);
        const int indent = rect.left - layout.Left;
        paragraph.SetFirstLineIndent(std::abs(indent) < height ? 0 : indent);
        paragraph.SetEdges(layout.Left, layout.Right, (layout.Left + layout.Right) / 2);
    }
}

void buildLeftoverParagraphs(CClusterState& cluster)
{
    // Without an alignment there is nothing that the lines could have missed.
    const auto origin =
        cluster.GetLayout().Alignment == TA_Undefined ? TParagraphOrigin::Body : TParagraphOrigin::Leftover;
    cluster.ForEachFreeRun([](const CSRect&) { return true; },
        [&](int first, int end) { cluster.AddParagraph(first, end, TA_Undefined, origin); });
}

// A drop cap beside the first lines of several paragraphs is the initial of none.
void releaseSharedDropCaps(const CParagraphs& paragraphs)
{
    std::unordered_map<const CDropCapDocumentModelObject*, int> holders;
    for (const auto& paragraph : paragraphs) {
        if (paragraph->GetDropCap() != nullptr)
            ++holders[&*paragraph->GetDropCap()];
    }
    for (const auto& paragraph : paragraphs) {
        if (paragraph->GetDropCap() != nullptr && holders[&*paragraph->GetDropCap()] > 1)
            paragraph->RemoveDropCap();
    }
}

}

CClusterParagraphs BuildClusterParagraphs(
    CLineSpan lines, const CDropCaps& dropCaps, const CTextLayout& layout, const CClusterEnvironment& environment)
{
    CClusterState cluster(lines, dropCaps, layout, environment.Page);
    if (layout.Alignment != TA_Undefined && !contradictsLayout(cluster)) {
        growParagraphs(cluster, environment.Separators);
        if (!environment.SkipSmallClusters)
            BuildSmallClusterParagraph(cluster);
        buildTwoLineParagraphs(cluster);
        BuildInsetParagraphs(cluster);
        buildOneLineParagraphs(cluster);
        if (!environment.SkipSmallClusters)
            BuildCenteredFirstLine(cluster);
    }
    buildLeftoverParagraphs(cluster);
    CClusterParagraphs result = cluster.TakeResult();
    releaseSharedDropCaps(result.Paragraphs);
    return result;
}

}
