#include "ComplexPictures/Regions/OutlineSmoothing.h"

#include "Toolset/Src/Geometry/Rects.h"

#include <optional>
#include <ranges>

// Seen from one side, the outline has a depth in each row. A bay is where it gets deeper and then shallower again. It
// is filled from the deepest row outwards, up to one of the levels where its walls form steps.

namespace Velmora {

namespace {

// By row from the top of the region. Depths grow towards the inside, from the left as well as from the right.
using CDepths = Vtl::CArray<int>;

// Of the rows, from the level to the bottom of the bay.
struct CFilling {
    int Level;
    int Top, Bottom;
};

// From the smallest to the largest. The depth grows from the first row to the deepest one, and falls behind it.
Vtl::CArray<CFilling> findFillings(const CDepths& depths, int first, int deepest)
{
    Vtl::CArray<CFilling> fillings;
    std::optional<int> upperLevel, lowerLevel;
    // Behind the end of the wall on one side, the other one counts only where it reaches the same level.
    const auto isBeyond = [](std::optional<int> level, int depth) { return level && depth < *level; };

    int up = deepest - 1, down = deepest + 1;
    while (up > first && depths[up] == depths[deepest])
        --up;
    bool isAtLowerEnd = false;
    while (up > first || !isAtLowerEnd) {
        bool isFound = false;
        while (up > first && (isAtLowerEnd || depths[up] >= depths[down]) && depths[up] != depths[up - 1]) {
            isFound = !isAtLowerEnd || !isBeyond(lowerLevel, depths[up]);
            --up;
        }
        if (isFound) {
            upperLevel = depths[up];
            fillings.Add({depths[up], up, down});
        }

        isFound = false;
        while (!isAtLowerEnd && down < depths.Size() && (up == first || depths[up] <= depths[down]) &&
               depths[down] <= depths[down - 1]) {
            isFound = up > first || !isBeyond(upperLevel, depths[down]);
            ++down;
        }
        if (isFound) {
            lowerLevel = depths[down - 1];
            fillings.Add({depths[down - 1], up, down - 1});
        }

        while (up > first && depths[up] == depths[up - 1])
            --up;
        while (!isAtLowerEnd && down < depths.Size() && depths[down] == depths[down - 1])
            ++down;
        isAtLowerEnd = down == depths.Size() || depths[down] >= depths[down - 1];
    }
    return fillings;
}

class CBaysFiller {
public:
    CBaysFiller(Image::IRegion& region, const CObstaclesInPlace& findObstacles, TSide side)
        : region(region), findObstacles(findObstacles), side(side), rect(GetRegionRect(region))
    {
    }

    bool Fill();

private:
    CDepths getDepths() const;
    CSRect getRect(const CFilling& filling, int bayDepth) const;
    std::optional<CFilling> chooseFilling(const Vtl::CArray<CFilling>& fillings, int bayDepth) const;

    Image::IRegion& region;
    const CObstaclesInPlace& findObstacles;
    const TSide side;
    const CSRect rect;
};

CDepths CBaysFiller::getDepths() const
{
    const int sign = side == S_Left ? 1 : -1;
    Vtl::CArray<Vtl::CRect> rows;
    region.GetRowHullRects(rows);
    // Rows without pixels are open all the way.
    CDepths depths(rect.Height(), sign * GetSideCoordinate(rect, GetOppositeSide(side)));
    for (const Vtl::CRect& row : rows)
        std::fill(depths.begin() + row.top - rect.top, depths.begin() + row.bottom - rect.top,
            side == S_Left ? row.left : -row.right);
    return depths;
}

CSRect CBaysFiller::getRect(const CFilling& filling, int bayDepth) const
{
    const int top = rect.top + filling.Top, bottom = rect.top + filling.Bottom;
    return side == S_Left ? CSRect(filling.Level, top, bayDepth, bottom)
                          : CSRect(-bayDepth, top, -filling.Level, bottom);
}

// The largest one without obstacles. A smaller one may reach farther out.
std::optional<CFilling> CBaysFiller::chooseFilling(const Vtl::CArray<CFilling>& fillings, int bayDepth) const
{
    CSRect place;
    for (const CFilling& filling : fillings)
        place |= getRect(filling, bayDepth);
    const Vtl::CArray<COutlineObstacle> obstacles = findObstacles(place);
    for (const CFilling& filling : std::views::reverse(fillings)) {
        const CSRect rect = getRect(filling, bayDepth);
        if (std::ranges::none_of(obstacles, [&](const COutlineObstacle& obstacle) {
                return Intersects(rect, obstacle.Rect) && (!obstacle.Shape || obstacle.Shape->IntersectsRect(rect));
            }))
            return filling;
    }
    return {};
}

bool CBaysFiller::Fill()
{
    CDepths depths = getDepths();
    Vtl::CArray<CSRect> filled;
    bool isDeepening = false;
    int first = 0;
    for (int row = 1; row < depths.Size(); ++row) {
        if (!isDeepening) {
            isDeepening = depths[row] > depths[row - 1];
            first = row - 1;
            continue;
        }
        if (depths[row] >= depths[row - 1])
            continue;

        isDeepening = false;
        const int bayDepth = depths[row - 1];
        const auto filling = chooseFilling(findFillings(depths, first, row - 1), bayDepth);
        if (!filling)
            continue;
        filled.Add(getRect(*filling, bayDepth));
        // What is left of the bay may be the beginning of a larger one.
        row = filling->Bottom;
        if (row < depths.Size() && depths[row] > depths[std::max(first, filling->Top - 1)]) {
            isDeepening = true;
            std::fill(depths.begin() + std::max(first + 1, filling->Top), depths.begin() + row, filling->Level);
        }
    }
    if (filled.empty())
        return false;
    region.UniteWith(*CreateRegionFromSRects(filled));
    return true;
}

}

bool FillBays(Image::IRegion& region, const CObstaclesInPlace& findObstacles)
{
    const bool isLeftFilled = CBaysFiller(region, findObstacles, S_Left).Fill();
    const bool isRightFilled = CBaysFiller(region, findObstacles, S_Right).Fill();
    return isLeftFilled || isRightFilled;
}

}
