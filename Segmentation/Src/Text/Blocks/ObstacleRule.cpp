#include "Text/Blocks/ObstacleRule.h"

#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora::TextBlockBuilder {

CObstacleRule::CObstacleRule(const CLines& lines, const CObstacles& obstacles, bool isAxisRule) : isAxisRule(isAxisRule)
{
    constexpr int flatWidthInHeights = 5;
    for (const CRectangularArea* obstacle : obstacles)
        if (isAxisRule || obstacle->GetRect().Width() <= flatWidthInHeights * obstacle->GetRect().Height())
            map.AddObject(obstacle);
    for (const CLineFragment* line : lines)
        sides.Add(isAxisRule ? CSides() : findSides(line->GetRect()));
}

bool CObstacleRule::AreParted(const CLinesGroup& a, const CLinesGroup& b) const
{
    if (isAxisRule)
        return arePartedOnAxis(a.GetRect(), b.GetRect(), true) || arePartedOnAxis(a.GetRect(), b.GetRect(), false);
    const CSides &ofA = sides[a.Index], &ofB = sides[b.Index];
    return !(ofA.Left & ofB.Right).IsEmpty() || !(ofA.Right & ofB.Left).IsEmpty();
}

void CObstacleRule::Unite(int kept, int absorbed)
{
    sides[kept].Left |= sides[absorbed].Left;
    sides[kept].Right |= sides[absorbed].Right;
}

// A line that runs through an obstacle is on neither side, unless the obstacle lies wholly within it.
auto CObstacleRule::findSides(const CSRect& line) const -> CSides
{
    CSides found;
    for (const int index : map.FindOverlapping({INT_MIN, line.top, INT_MAX, line.bottom})) {
        const CSRect& obstacle = map.GetObjects()[index]->GetRect();
        const bool isWithin = Contains(line, obstacle);
        if ((isWithin ? GetCenterX(line) : line.right) < GetCenterX(obstacle))
            found.Left.Set(index);
        else if ((isWithin ? GetCenterX(line) : line.left) > GetCenterX(obstacle))
            found.Right.Set(index);
    }
    return found;
}

// By the tall obstacles if the axis is vertical, else by the others.
bool CObstacleRule::arePartedOnAxis(const CSRect& a, const CSRect& b, bool isVertical) const
{
    const CSInterval alongA = GetExtentAlong(a, isVertical), alongB = GetExtentAlong(b, isVertical);
    // The obstacle must reach the shorter of the two: that spares a look at all that a large group spans.
    const CSRect strip =
        MakeRect(alongA.Length() < alongB.Length() ? alongA : alongB, GetExtentAcross(a | b, isVertical), isVertical);
    return std::ranges::any_of(map.FindOverlapping(strip), [&](int index) {
        const CSRect& obstacle = map.GetObjects()[index]->GetRect();
        const CSInterval along = GetExtentAlong(obstacle, isVertical);
        return (obstacle.Width() < obstacle.Height()) == isVertical && GetOverlap(along, alongA) > 0 &&
               GetOverlap(along, alongB) > 0;
    });
}

}
