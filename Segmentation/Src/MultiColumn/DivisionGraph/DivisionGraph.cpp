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
    return std::tie(source.x, source.y) < std::tie(target.x, target.y);
}

int CDivisionGraphEdge::GetLength() const
{
    const CSPoint source = GetSource().Point, target = GetTarget().Point;
    return std::abs(source.x - target.x) + 1 + std::abs(source.y - target.y) + 1;
}

void CDivisionGraph::AddEdgePair(CDivisionGraphNode& first, CDivisionGraphNode& second, const CDivisionWord& firstWord,
    const CDivisionWord& secondWord)
{
    AddEdge(first, second, firstWord, secondWord);
    AddEdge(second, first, firstWord, secondWord);
}

}
