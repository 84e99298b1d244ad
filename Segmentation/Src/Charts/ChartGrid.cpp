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

// Whether a text stands there that is more than a piece of a dashed curve.
static bool hasText(const CSRect& place, const CChartsArea& area)
{
    return area.Lines != nullptr &&
           std::ranges::any_of(CollectObjectsInRect(*area.Lines, place), [&](const CLineFragment* line) {
               return std::max(line->GetRect().Width(), line->GetRect().Height()) > 4 * area.TextHeight;
           });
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
        const CSRect between = GetStripBeside(line, GetOppositeSide(side), border);
        const CSRect number = findNumberBeside(line, isVertical, area);
        if (!number.IsEmpty() && !hasText(between, area) && area.Contains(line | number))
            return line | number;
    }
    return {};
}

}
