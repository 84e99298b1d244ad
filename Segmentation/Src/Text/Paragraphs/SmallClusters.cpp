/*
 * Turns short clusters, or the first line of a cluster of several, into paragraphs by the position
 * and size of the lines. The centred test comes first, then the one for large type, whose
 * alignment is taken from the edges, from a label or at last from the layout. Positions are
 * compared with the cluster's layout, within its tolerance or a part of that, and the result goes
 * back into the cluster through AddParagraph.
 */
#include "Text/Paragraphs/SmallClusters.h"

namespace Velmora::Paragraphs {

namespace {

constexpr int maxLinesInSmallCluster = 5;
constexpr int maxLabelWidthInLineHeights = 3;

// Lines that fill the text from edge to edge are centred, too, but that says nothing.
bool isCenteredBlock(const CClusterState& cluster)
{
    const CTextLayout& layout = cluster.GetLayout();
    const int tolerance = cluster.GetTolerance();
    const auto isCentered = [&](const CSRect& rect) {
        return std::abs(GetCenterX(rect) - layout.Center) < tolerance / 2;
    };
    const auto followsLayout = [&](const CSRect& rect) {
        const int leftOffset = std::abs(rect.left - layout.Left), rightOffset = std::abs(rect.right - layout.Right);
        // With more than two lines both edges must fit, whatever the alignment. With one or two,
        // the layout's own edges decide; an undefined alignment has none, so such lines count as
        // following it and don't become a centred block.
        if (cluster.Size() > 2)
            return layout.FitsLeftOrIndents(rect.left, tolerance) && rightOffset < tolerance;
        if (layout.Alignment == TA_Center)
            return std::max(leftOffset, rightOffset) < 3 * tolerance / 4;
        return (!HasLeftEdge(layout.Alignment) || leftOffset < tolerance) &&
               (!HasRightEdge(layout.Alignment) || rightOffset < tolerance);
    };
    return AllLineRects(cluster.GetLines(), isCentered) && !AllLineRects(cluster.GetLines(), followsLayout);
}

bool isLargeType(const CClusterState& cluster)
{
    // A quarter more than the layout's line height: if that is 20, each line must be at least 25
    // high.
    return std::ranges::all_of(cluster.GetLines(),
        [&](const auto& line) { return 4 * line->GetHeight() >= 5 * cluster.GetLayout().LineHeight; });
}

// Where the widest gap that is wider than minGap begins; the first of equal ones. Only the beginning of the line
// counts, as far as a label may reach.
std::optional<int> findLabelEnd(const CLineDocumentModelObject& line, int minGap)
{
    // A line that begins at 100 and is 20 high is searched up to 160. With fragments from 100 to
    // 110 and from 130 to 200, the gap of 20 is found and 110 returned, provided that minGap is
    // below 20.
    const int limit = line.GetRect().left + maxLabelWidthInLineHeights * line.GetHeight();
    std::optional<int> best;
    int bestGap = minGap, covered = line.GetRect().left;
    const auto closeGapAt = [&](int x) {
        if (x - covered > bestGap) {
            bestGap = x - covered;
            best = covered;
        }
    };
    for (const auto& fragment : line.GetFragments()) {
        if (fragment->GetRect().left >= limit)
            break;
        closeGapAt(fragment->GetRect().left);
        covered = std::max<int>(covered, fragment->GetRect().right);
    }
    // A gap that goes on past the limit is measured up to there.
    closeGapAt(limit);
    return best;
}

// The first line has a label, and the others begin where that ends.
bool isHangingBlock(const CClusterState& cluster)
{
    if (cluster.Size() < 2)
        return false;
    const int tolerance = cluster.GetTolerance();
    const std::optional<int> labelEnd = findLabelEnd(cluster.GetLine(0), tolerance / 2);
    return labelEnd && AllLineRects(cluster.GetLines().subspan(1),
                           [&](const CSRect& rect) { return std::abs(rect.left - *labelEnd) <= tolerance; });
}

TTextAlignment findLargeTypeAlignment(const CClusterState& cluster)
{
    const CTextLayout& layout = cluster.GetLayout();
    const int tolerance = cluster.GetTolerance();
    const bool isRight = layout.Alignment == TA_Right;
    const auto isAtEdge = [&](const CSRect& rect) {
        return isRight ? std::abs(rect.right - layout.Right) <= tolerance
                       : layout.FitsLeftOrIndents(rect.left, tolerance);
    };
    // Edges win over the layout: lines of a centred layout that begin at its left edge become
    // left-aligned.
    if (AllLineRects(cluster.GetLines(), isAtEdge))
        return isRight ? TA_Right : TA_Left;
    return isHangingBlock(cluster) ? TA_Left : layout.Alignment;
}

}

void BuildSmallClusterParagraph(CClusterState& cluster)
{
    if (cluster.Size() > maxLinesInSmallCluster || cluster.HasParagraphs())
        return;
    if (isCenteredBlock(cluster))
        cluster.AddParagraph(0, cluster.Size(), TA_Center, TParagraphOrigin::Block);
    else if (isLargeType(cluster))
        cluster.AddParagraph(0, cluster.Size(), findLargeTypeAlignment(cluster), TParagraphOrigin::Block);
}

void BuildCenteredFirstLine(CClusterState& cluster)
{
    const CTextLayout& layout = cluster.GetLayout();
    const CLineDocumentModelObject& line = cluster.GetLine(0);
    // For a line height of 32, a first line of 30 is high enough. Its centre may be off by almost
    // three quarters of the tolerance, against half of it in isCenteredBlock.
    if (cluster.Size() > 1 && cluster.IsFree(0) && 16 * line.GetHeight() >= 15 * layout.LineHeight &&
        std::abs(GetCenterX(line.GetRect()) - layout.Center) < 3 * cluster.GetTolerance() / 4)
        cluster.AddParagraph(0, 1, TA_Center, TParagraphOrigin::Block);
}

}
