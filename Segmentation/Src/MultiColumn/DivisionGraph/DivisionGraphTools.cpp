/*
 * Works on paths through the division graph: lists their nodes, finds the edges that branch off to
 * one side, takes a median position, and copies parts of the graph for a separate search. A
 * subgraph is first filled pair by pair with CopyEdgePair; its two maps, filled together, then
 * translate nodes and paths there and back.
 */
#include "MultiColumn/DivisionGraph/DivisionGraphTools.h"

#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

// Above 0: b is clockwise from a, as the page is seen.
long long crossProduct(Vtl::CPoint a, Vtl::CPoint b)
{
    // As y grows downwards, right (1, 0) followed by down (0, 1) gives 1: clockwise. The products
    // are taken in 64 bits because those of two large coordinates may not fit an int.
    return static_cast<long long>(a.x) * b.y - static_cast<long long>(a.y) * b.x;
}

Vtl::CPoint getStep(const CDivisionGraphNode& from, const CDivisionGraphNode& to)
{
    return {to.Point.x - from.Point.x, to.Point.y - from.Point.y};
}

// Whether one who comes from the previous node and goes on to the next has the target on the left.
bool isLeftOfWay(const CDivisionGraphNode& previous, const CDivisionGraphNode& node, const CDivisionGraphNode& next,
    const CDivisionGraphNode& target)
{
    const Vtl::CPoint come = getStep(previous, node), back = getStep(node, previous), on = getStep(node, next),
                      away = getStep(node, target);
    const long long turn = crossProduct(come, getStep(previous, next));
    // Without a turn there is no inner angle to test. If the path goes straight back, the two
    // products have opposite signs, so nothing is on the left.
    if (turn == 0)
        return crossProduct(on, away) < 0 && crossProduct(come, away) < 0;
    // The target is inside the turn if it lies in the smaller angle between the way back and the
    // way on. Inside is left for a left turn, right for a right turn. Coming from the left and
    // going on down, turn is above 0: a target straight up is outside, so on the left.
    const bool isClockwise = crossProduct(back, on) >= 0;
    const bool isInsideTurn =
        (crossProduct(back, away) >= 0) == isClockwise && (crossProduct(away, on) >= 0) == isClockwise;
    return isInsideTurn == (turn < 0);
}

bool isExcluded(const CDivisionGraphEdge& edge, CDivisionDirections excluded)
{
    // If x stays the same, both edges of a pair between lines count as S_Right: excluding S_Left
    // then removes neither of them.
    const Vtl::CPoint step = getStep(edge.GetSource(), edge.GetTarget());
    return (edge.IsBetweenStackedWords() && excluded.Has(step.x < 0 ? S_Left : S_Right)) ||
           (edge.IsBetweenWordsSideBySide() && excluded.Has(step.y < 0 ? S_Top : S_Bottom));
}

template<class TNodeMap>
CDivisionPath translatePath(const CDivisionPath& path, const TNodeMap& nodes)
{
    CDivisionPath translated;
    translated.Reserve(path.Size());
    for (const CDivisionGraphEdge* const edge : path) {
        translated.Add(nodes[&edge->GetSource()]->FindOutEdgeTo(*nodes[&edge->GetTarget()]));
        // Fails for an edge that was excluded when copying or deleted since.
        Vtl::CheckInternal(translated.back() != nullptr);
    }
    return translated;
}

}

CDivisionGraphEdge& GetOppositeEdge(const CDivisionGraphEdge& edge)
{
    CDivisionGraphEdge* const opposite = edge.GetTarget().FindOutEdgeTo(edge.GetSource());
    Vtl::CheckInternal(opposite != nullptr);
    return *opposite;
}

CDivisionNodes GetPathNodes(const CDivisionPath& path)
{
    // Three edges give four nodes; a closed path has its start in the list twice.
    CDivisionNodes nodes;
    if (!path.empty())
        nodes.Add(&path[0]->GetSource());
    for (const CDivisionGraphEdge* const edge : path)
        nodes.Add(&edge->GetTarget());
    return nodes;
}

CDivisionNodesSet GetPathNodesSet(const CDivisionPath& path)
{
    CDivisionNodesSet nodes;
    for (const CDivisionGraphNode* const node : GetPathNodes(path))
        nodes.Add(node);
    return nodes;
}

CDivisionPath CollectPathSideEdges(const CDivisionPath& path, bool isLeft)
{
    const CDivisionNodes nodes = GetPathNodes(path);
    CDivisionPath sideEdges;
    for (int i = 0; i < nodes.Size(); ++i) {
        const CDivisionGraphNode* const previous = i > 0 ? nodes[i - 1] : nullptr;
        const CDivisionGraphNode* const next = i + 1 < nodes.Size() ? nodes[i + 1] : nullptr;
        // An end lacks the way in or the way on, so its edges are collected for either value of
        // isLeft.
        const bool isEnd = previous == nullptr || next == nullptr;
        for (const auto& edge : nodes[i]->GetOutEdges()) {
            const CDivisionGraphNode& target = edge->GetTarget();
            if (&target != previous && &target != next &&
                (isEnd || isLeftOfWay(*previous, *nodes[i], *next, target) == isLeft))
                sideEdges.Add(edge);
        }
    }
    return sideEdges;
}

int GetPathsMedianX(std::span<const CDivisionPath> paths, CSInterval interval)
{
    // A node shared by several paths counts once for each of them.
    Vtl::CArray<int> positions;
    for (const CDivisionPath& path : paths)
        for (const CDivisionGraphNode* const node : GetPathNodes(path))
            if (interval.start <= node->Point.x && node->Point.x < interval.end)
                positions.Add(node->Point.x);
    return positions.empty() ? -1 : GetMedian(std::move(positions));
}

CDivisionGraphNode& CDivisionSubgraph::getOrCreateCopy(const CDivisionGraphNode& original)
{
    // A null entry marks a node that is met for the first time; the reference then stores its copy
    // in the map.
    CDivisionGraphNode*& copy = copies.GetOrCreate(&original);
    if (copy == nullptr) {
        copy = &Graph.AddNode(original.Point);
        originals.Set(copy, &original);
    }
    return *copy;
}

void CDivisionSubgraph::CopyEdgePair(const CDivisionGraphEdge& edge, CDivisionDirections excluded)
{
    CDivisionGraphNode& source = getOrCreateCopy(edge.GetSource());
    CDivisionGraphNode& target = getOrCreateCopy(edge.GetTarget());
    if (!isExcluded(edge, excluded))
        Graph.AddEdge(source, target, edge.FirstWord, edge.SecondWord).SetPenalty(edge.GetPenalty());
    // Each direction is tested by its own step. With left, top and bottom excluded, a boundary
    // between words side by side loses both edges, while one between lines keeps the edge to the
    // right.
    if (!isExcluded(GetOppositeEdge(edge), excluded))
        Graph.AddEdge(target, source, edge.FirstWord, edge.SecondWord).SetPenalty(edge.GetPenalty());
}

CDivisionNodes CDivisionSubgraph::FindCopies(const CDivisionNodes& nodes) const
{
    // The order of the nodes is kept: the search for full incuts tries its starts in this order.
    CDivisionNodes found;
    for (const CDivisionGraphNode* const node : nodes)
        if (const auto* const copy = copies.Find(node))
            found.Add(*copy);
    return found;
}

CDivisionPath CDivisionSubgraph::GetCopy(const CDivisionPath& original) const
{
    return translatePath(original, copies);
}

CDivisionPath CDivisionSubgraph::GetOriginal(const CDivisionPath& copy) const
{
    return translatePath(copy, originals);
}

}
