#include "Charts/ChartGrid.h"

#include "Charts/SideDistance.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

// A word that stands in the middle beside an end of the line, as the numbers of a scale do. Empty: there is none.
static CSRect findNumberBeside(const CSRect& line, bool isVertical, const CChartsArea& area)
{
    const int reach = 2 * area.TextHeight, tolerance = area.TextHeight / 4 + 1;
    for (const CWordFragment* word :
        CollectObjectsInRect(*area.GetContent().WordFragments, InflatedAlong(line, isVertical, reach, 0))) {
        const CSRect& rect = word->GetRect();
        const int shift = GetCenter(GetExtentAcross(rect, isVertical)) - GetCenter(GetExtentAcross(line, isVertical));
        if (std::abs(shift) <= tolerance &&
            !Intersects(GetExtentAlong(rect, isVertical), GetExtentAlong(line, isVertical)))
            return rect;
    }
    return {};
}

// Whether words stand there in a row, or one below the other: a text, or the labels along the axis of another chart.
// Pieces of a dashed curve don't.
static bool hasLabels(const CSRect& place, bool isColumn, const CChartsArea& area)
{
    constexpr int minCount = 3;
    Vtl::CArray<int> levels;
    for (const CWordFragment* word : CollectObjectsInRect(*area.GetContent().WordFragments, place)) {
        if (word->HasKernel() && 2 * word->GetRect().Height() >= area.TextHeight)
            levels.Add(isColumn ? word->GetRect().right : word->KernelEnd);
    }
    std::ranges::sort(levels);
    for (int i = minCount - 1; i < levels.Size(); ++i) {
        if (levels[i] - levels[i - minCount + 1] <= area.TextHeight / 4)
            return true;
    }
    return false;
}

CSRect FindGridLineBeyond(const CSRect& chart, TSide side, const CChartsArea& area)
{
    const bool isVertical = IsVerticalSide(side);
    const int border = GetSideCoordinate(chart, side), reach = GetExtentAcross(chart, isVertical).Length();
    const CSRect place = GetStripBeside(chart, side, IsStartSide(side) ? border - reach : border + reach);
    const CSInterval ends = GetExtentAlong(InflatedAlong(chart, isVertical, area.TextHeight, 0), isVertical);
    for (const CRasterComponent* component : CollectObjectsInRect(*area.GetContent().DrawnComponents, place)) {
        const CSRect& line = component->GetRect();
        const CSInterval along = GetExtentAlong(line, isVertical);
        const bool isAsLong = Contains(ends, along) && 4 * along.Length() >= 3 * ends.Length();
        const bool isThin = 2 * GetExtentAcross(line, isVertical).Length() <= area.TextHeight;
        if (!isAsLong || !isThin || GetNearDistance(chart, side, line) < 0)
            continue;
        // The chart may have taken its own labels in already.
        const int start = IsStartSide(side) ? border + area.TextHeight : border - area.TextHeight;
        const CSRect between = GetStripBeside(line, GetOppositeSide(side), start);
        const CSRect number = findNumberBeside(line, isVertical, area);
        if (!number.IsEmpty() && !hasLabels(between, isVertical, area) && area.Contains(line | number))
            return line | number;
    }
    return {};
}

}
