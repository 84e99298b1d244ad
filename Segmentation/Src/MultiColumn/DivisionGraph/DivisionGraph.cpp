/*
 * Tells from the rectangles of two words how the boundary between them runs, and from its end
 * points which way an edge goes and how long it is. AddEdgePair creates two opposite edges for a
 * boundary; IsForward holds for exactly one of them, which lets GetForwardEdges list boundaries
 * without repeats.
 */
#include "MultiColumn/DivisionGraph/DivisionGraph.h"

#include "Toolset/Src/Geometry/Rects.h"

#include <tuple>

namespace Velmora {

namespace {

bool overlapAlong(const CDivisionGraphEdge& edge, bool isVertical)
{
    return Intersects(
        GetExtentAlong(edge.FirstWord.GetRect(), isVertical), GetExtentAlong(edge.SecondWord.GetRect(), isVertical));
}

}

// Words that overlap both in columns and in rows, or in neither, are not stacked and not side by
// side.
bool CDivisionGraphEdge::IsBetweenStackedWords() const
{
    return overlapAlong(*this, false) && !overlapAlong(*this, true);
}

bool CDivisionGraphEdge::IsBetweenWordsSideBySide() const
{
    return overlapAlong(*this, true) && !overlapAlong(*this, false);
}

bool CDivisionGraphEdge::IsForward() const
{
    const CSPoint source = GetSource().Point, target = GetTarget().Point;
    // Rows decide only between points with equal x: from (10, 5) to (10, 24) is forward, the way
    // back is not.
    return std::tie(source.x, source.y) < std::tie(target.x, target.y);
}

int CDivisionGraphEdge::GetLength() const
{
    const CSPoint source = GetSource().Point, target = GetTarget().Point;
    // From (10, 5) to (10, 24) it is 1 + 20 = 21. Even the shortest edge has a length above 0, so
    // a penalty above 0 always costs something.
    return std::abs(source.x - target.x) + 1 + std::abs(source.y - target.y) + 1;
}

CDivisionNodes CDivisionGraph::GetNodes() const
{
    CDivisionNodes nodes;
    nodes.Reserve(GetNodesCount());
    for (const CDivisionGraphNode* node = GetFirstNode(); node != nullptr; node = node->Next())
        nodes.Add(node);
    return nodes;
}

Vtl::CArray<CDivisionGraphEdge*> CDivisionGraph::GetForwardEdges() const
{
    Vtl::CArray<CDivisionGraphEdge*> edges;
    for (const CDivisionGraphNode* const node : GetNodes())
        for (const auto& edge : node->GetOutEdges())
            if (edge->IsForward())
                edges.Add(edge);
    return edges;
}

void CDivisionGraph::AddEdgePair(CDivisionGraphNode& first, CDivisionGraphNode& second, const CDivisionWord& firstWord,
    const CDivisionWord& secondWord)
{
    AddEdge(first, second, firstWord, secondWord);
    AddEdge(second, first, firstWord, secondWord);
}

}
