#include "MultiColumn/DivisionGraph/FullIncutPathFinder.h"

#include "MultiColumn/DivisionGraph/DijkstraPathFinder.h"
#include "MultiColumn/DivisionGraph/DivisionGraphTools.h"
#include "Toolset/Src/Geometry/Rects.h"

#include <numeric>

// The ends of a path may lie on both sides of the column, and on the border of the graph beyond them. From each
// possible start, beginning at the end of the column, the cheapest path to the other side is judged, until one is
// certain or the starts are too far inside the column; else the one with the widest gap wins.
//
// The search sees only the boundaries near the end of the column. None of them runs between two words of a line, and
// those between lines only lead to the right.
//
// Depth is how far inside the column something lies, seen from its end: y, or -y from the bottom.

namespace Velmora {

namespace {

class CFullIncutPathFinder {
public:
    CFullIncutPathFinder(const CDivisionGraph& graph, const CColumnSidePath& left, const CColumnSidePath& right,
        const CFullIncutOptions& options)
        : graph(graph), left(left), right(right), options(options)
    {
    }

    CDivisionPath Find() const;

private:
    int getDepth(int y) const { return options.IsFromBottom ? -y : y; }
    int getDepth(const CDivisionGraphNode* node) const { return getDepth(node->Point.y); }
    CDivisionNodes collectTerminals(bool isLeft) const;
    CSRect getSearchRect(const CDivisionNodes& starts, const CDivisionNodes& ends) const;
    int getMaxStartDepth() const;
    void copySearchedEdges(const CSRect& rect, CDivisionSubgraph& subgraph) const;

    const CDivisionGraph& graph;
    const CColumnSidePath &left, &right;
    const CFullIncutOptions& options;
};

CDivisionPath CFullIncutPathFinder::Find() const
{
    const CDivisionNodes starts = collectTerminals(true), ends = collectTerminals(false);
    if (starts.empty() || ends.empty())
        return {};
    CDivisionSubgraph subgraph;
    copySearchedEdges(getSearchRect(starts, ends), subgraph);
    const CDivisionNodes targets = subgraph.FindCopies(ends);
    const int maxDepth = getMaxStartDepth();

    CDivisionPath best;
    std::optional<int> bestGap;
    std::optional<int> previousDepth;
    for (const CDivisionGraphNode* start : subgraph.FindCopies(starts)) {
        // A start too far inside still gets its chance if it is nearer to the limit than the one before it.
        const int depth = getDepth(start);
        if (depth > maxDepth && (previousDepth.value_or(depth) + depth) / 2 > maxDepth)
            break;
        previousDepth = depth;
        const CDivisionPath path = CDijkstraPathFinder(*start).FindShortestPath(targets).Path;
        const auto verdict = path.empty() ? std::nullopt : JudgeFullIncutPath(path, options);
        if (!verdict || (!verdict->IsCertain && verdict->Gap <= bestGap))
            continue;
        best = path;
        bestGap = verdict->Gap;
        if (verdict->IsCertain)
            break;
    }
    return best.empty() ? best : subgraph.GetOriginal(best);
}

// Those of the nodes for which the measure is smallest.
template<class TMeasure>
CDivisionNodes collectExtremeNodes(const CDivisionGraph& graph, const TMeasure& measure)
{
    CDivisionNodes nodes = graph.GetNodes();
    const int smallest = measure(std::ranges::min(nodes, {}, measure));
    std::erase_if(nodes, [&](const CDivisionGraphNode* node) { return measure(node) != smallest; });
    return nodes;
}

// Along the border from the far side of the column to this one, then along this side into the column.
CDivisionNodes CFullIncutPathFinder::collectTerminals(bool isLeft) const
{
    const CColumnSidePath& side = isLeft ? left : right;
    const auto getX = [&](const CDivisionGraphNode* node) { return isLeft ? node->Point.x : -node->Point.x; };
    const auto depth = [&](const CDivisionGraphNode* node) { return getDepth(node); };

    CDivisionNodes terminals;
    if (!options.BorderInterval.IsEmpty() && (side.Path.empty() || side.IsOutermost)) {
        terminals = collectExtremeNodes(graph, depth);
        std::erase_if(terminals, [&](const CDivisionGraphNode* node) {
            return node->Point.x < options.BorderInterval.start || node->Point.x >= options.BorderInterval.end;
        });
        std::ranges::sort(terminals, std::greater(), getX);
    }
    CDivisionNodes sideNodes = side.Path.empty() ? collectExtremeNodes(graph, getX) : GetPathNodes(side.Path);
    if (side.Path.empty())
        std::ranges::sort(sideNodes, {}, depth);
    else if (options.IsFromBottom)
        std::ranges::reverse(sideNodes);
    terminals.AppendArray(sideNodes);
    return terminals;
}

int getMeanY(const CDivisionNodes& nodes)
{
    const auto add = [](long long sum, const CDivisionGraphNode* node) { return sum + node->Point.y; };
    return static_cast<int>(std::accumulate(nodes.begin(), nodes.end(), 0LL, add) / nodes.Size());
}

// Wider than the column by a tenth, and from some lines outside of its end to the middle of its sides.
CSRect CFullIncutPathFinder::getSearchRect(const CDivisionNodes& starts, const CDivisionNodes& ends) const
{
    const auto getX = [](const CDivisionGraphNode* node) { return node->Point.x; };
    const auto getY = [](const CDivisionGraphNode* node) { return node->Point.y; };
    const int x0 = getX(std::ranges::min(starts, {}, getX)), x1 = getX(std::ranges::max(ends, {}, getX));
    const int margin = (x1 - x0) / 10, reach = options.LineHeight * 15 / 2;
    const auto [highestStart, lowestStart] = std::ranges::minmax(starts, {}, getY);
    const auto [highestEnd, lowestEnd] = std::ranges::minmax(ends, {}, getY);
    const auto [upperMean, lowerMean] = std::minmax({getMeanY(starts), getMeanY(ends)});
    return options.IsFromBottom
               ? CSRect(x0 - margin, upperMean, x1 + margin, std::max(getY(lowestStart), getY(lowestEnd)) + 1 + reach)
               : CSRect(x0 - margin, std::min(getY(highestStart), getY(highestEnd)) - reach, x1 + margin, lowerMean);
}

// Some lines further inside than the end of that side which ends deeper.
int CFullIncutPathFinder::getMaxStartDepth() const
{
    const auto getWordDepth = [&](const CDivisionWord& word) {
        return options.IsFromBottom ? -word.GetRect().bottom : word.GetRect().top;
    };
    int depth = INT_MIN;
    for (const CDivisionPath* path : {&left.Path, &right.Path}) {
        if (path->empty())
            continue;
        const CDivisionGraphEdge& end = *(options.IsFromBottom ? path->back() : path->front());
        depth = std::max({depth, getDepth(&(options.IsFromBottom ? end.GetTarget() : end.GetSource())),
            std::min(getWordDepth(end.FirstWord), getWordDepth(end.SecondWord))});
    }
    return depth + 15 * options.LineHeight;
}

void CFullIncutPathFinder::copySearchedEdges(const CSRect& rect, CDivisionSubgraph& subgraph) const
{
    const CDivisionNodesSet leftNodes = GetPathNodesSet(left.Path), rightNodes = GetPathNodesSet(right.Path);
    const auto copy = [&](const CDivisionGraphEdge& edge) { subgraph.CopyEdgePair(edge, {S_Left, S_Top, S_Bottom}); };

    const auto isInColumns = [&](const CDivisionWord& word) {
        return Intersects(GetColumns(word.GetRect()), GetColumns(rect));
    };
    for (const CDivisionGraphEdge* edge : graph.GetForwardEdges()) {
        if (isInColumns(edge->FirstWord) && isInColumns(edge->SecondWord) && !leftNodes.Has(&edge->GetSource()) &&
            !rightNodes.Has(&edge->GetSource()) && !leftNodes.Has(&edge->GetTarget()))
            copy(*edge);
    }

    const auto copySideEdges = [&](const CDivisionPath& path, bool isLeft) {
        for (const CDivisionGraphEdge* edge : CollectPathSideEdges(path, isLeft)) {
            const CDivisionGraphNode* target = &edge->GetTarget();
            if (!leftNodes.Has(target) && !(rightNodes.Has(target) && !isLeft) &&
                Intersects(edge->FirstWord.GetRect(), rect) && Intersects(edge->SecondWord.GetRect(), rect))
                copy(*edge);
        }
    };
    copySideEdges(left.Path, true);
    copySideEdges(right.Path, false);
}

}

CDivisionPath FindFullIncutPath(const CDivisionGraph& graph, const CColumnSidePath& left, const CColumnSidePath& right,
    const CFullIncutOptions& options)
{
    Vtl::CheckInternal(!(left.Path.empty() && right.Path.empty()) && !(left.IsOutermost && right.IsOutermost));
    return CFullIncutPathFinder(graph, left, right, options).Find();
}

}
