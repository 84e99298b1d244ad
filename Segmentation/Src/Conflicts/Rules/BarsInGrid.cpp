#include "Conflicts/Rules/BarsInGrid.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"

namespace Velmora {

namespace {

int getDistance(CSInterval interval, int position)
{
    return GetGap(interval, {position, position});
}

// Across the boundary: its rules, or its position.
CSInterval getBand(const CSplitPoint& splitPoint)
{
    const int position = splitPoint.GetPosition();
    return splitPoint.IsExplicit() ? GetExtentAcross(splitPoint.GetPiecesRect(SPT_Explicit), splitPoint.IsVertical())
                                   : CSInterval(position - 1, position + 1);
}

// Of all boundaries of the direction; the sides of the table are there even without a split point.
CIntervals getBands(const CTableStructure& table, bool isVertical)
{
    CIntervals bands;
    for (const CTableSplitPoint* record : table.GetGrid().GetWithBorders(isVertical))
        bands.Add(getBand(*record->SplitPoint));
    const CSInterval extent = GetExtentAcross(table.GetRect(), isVertical);
    if (table.GetGrid().GetBorder(isVertical ? S_Left : S_Top) == nullptr)
        bands.Add({extent.start, extent.start + 1});
    if (table.GetGrid().GetBorder(isVertical ? S_Right : S_Bottom) == nullptr)
        bands.Add({extent.end - 1, extent.end});
    return bands;
}

// The direction of the boundaries that part the bars.
bool arePartedVertically(const CBarChart& chart)
{
    return !chart.IsHorizontal();
}

}

int CountBarsBetweenBoundaries(const CConflictContext& context, const CTableStructure& table, const CBarChart& chart)
{
    const bool isVertical = arePartedVertically(chart);
    const CIntervals bands = getBands(table, isVertical);
    const int tolerance = context.TextHeight / 4;
    return static_cast<int>(std::ranges::count_if(chart.GetBars(), [&](const CSRect& bar) {
        const CSInterval sides = GetExtentAcross(bar, isVertical);
        bool hasFirst = false, hasSecond = false; // one boundary doesn't do for both
        for (const CSInterval band : bands) {
            if (getDistance(band, sides.start) < tolerance)
                hasFirst = true;
            else if (getDistance(band, sides.end) < tolerance)
                hasSecond = true;
        }
        return hasFirst && hasSecond;
    }));
}

int CountBarsWithLongRules(const CConflictContext& context, const CTableStructure& table, const CBarChart& chart)
{
    const bool isVertical = arePartedVertically(chart);
    const Vtl::CArray<CSRect>& bars = chart.GetBars();
    const int tolerance = context.GetPixels(1);
    // Each rule belongs to the longest of the bars that it touches.
    Vtl::CArray<char> hasLongRule(bars.Size());
    for (const CTableSplitPoint* record : table.GetGrid().GetWithBorders(isVertical)) {
        const CSplitPoint& rule = *record->SplitPoint;
        int longest = -1;
        for (int i = 0; i < bars.Size(); ++i) {
            const CSInterval sides = GetExtentAcross(bars[i], isVertical);
            const bool touches = getDistance(rule.GetExtentAcross(), sides.start) <= tolerance ||
                                 getDistance(rule.GetExtentAcross(), sides.end) <= tolerance;
            const auto getLength = [&](int bar) { return GetExtentAlong(bars[bar], isVertical).Length(); };
            if (touches && (longest == -1 || getLength(i) > getLength(longest)))
                longest = i;
        }
        if (longest != -1) {
            const CSInterval bar = GetExtentAlong(bars[longest], isVertical);
            const int outside = CalculateSplitPointLength(rule, SPT_Explicit) -
                                CalculateSplitPointLengthInRange(rule, SPT_Explicit, bar);
            hasLongRule[longest] |= outside > 3 * context.TextHeight;
        }
    }
    return static_cast<int>(std::ranges::count(hasLongRule, true));
}

int CountBarsAtBorder(const CTableStructure& table, const CBarChart& chart, int distance)
{
    const TSide side =
        chart.IsHorizontal() ? (chart.GrowsForward() ? S_Right : S_Left) : (chart.GrowsForward() ? S_Bottom : S_Top);
    const CTableSplitPoint* const splitPoint = table.GetGrid().GetBorder(side);
    const int border = splitPoint != nullptr ? splitPoint->GetPosition() : GetSideCoordinate(table.GetRect(), side);
    return static_cast<int>(std::ranges::count_if(chart.GetBars(), [&](const CSRect& bar) {
        return Intersects(bar, table.GetRect()) && std::abs(GetSideCoordinate(bar, side) - border) < distance;
    }));
}

CQuality RateRulesBeyondAxis(const CConflictContext& context, const CTableStructure& table, const CChartAxis& axis)
{
    const CSInterval across = GetExtentAcross(axis.Rect, axis.IsVertical);
    const CSInterval along = GetExtentAlong(axis.Rect, axis.IsVertical);
    const auto& boundaries = table.GetGrid().GetInner(axis.IsVertical);
    const auto boundary = std::ranges::find_if(boundaries,
        [&](const CTableSplitPoint* record) { return Intersects(record->SplitPoint->GetExtentAcross(), across); });
    if (boundary == boundaries.end())
        return CQuality::WorstQuality;
    const CSplitPoint& splitPoint = *(*boundary)->SplitPoint;
    const int length =
        GetExtentAlong(table.GetRect(), axis.IsVertical).Length() - GetOverlap(splitPoint.GetExtentAlong(), along);
    if (length < context.GetPixels(1))
        return CQuality::BestQuality;
    const int ruledLength = CalculateSplitPointLength(splitPoint, SPT_Explicit) -
                            CalculateSplitPointLengthInRange(splitPoint, SPT_Explicit, along);
    return QualityOfRatio(std::min(ruledLength, length), length); // a rule may reach out of the table
}

CQuality RateRulesBesideAxis(
    const CConflictContext& context, const CTableStructure& table, const CChartAxis& axis, bool withBorders)
{
    const CSInterval across = GetExtentAcross(axis.Rect, axis.IsVertical);
    const CSInterval along = GetExtentAlong(axis.Rect, axis.IsVertical);
    const int margin = context.GetPixels(1);
    const CTableSplitPoint *before = nullptr, *after = nullptr;
    for (const CTableSplitPoint* record : table.GetGrid().GetWithBorders(axis.IsVertical)) {
        const int position = record->GetPosition();
        const bool isAxis = across.start + margin <= position && position < across.end - margin;
        if (isAxis || (record->Index < 0 && !withBorders))
            continue;
        if (position < GetCenter(across))
            before = record;
        else if (after == nullptr)
            after = record;
    }
    int length = 0;
    for (const CTableSplitPoint* record : {before, after}) {
        if (record != nullptr)
            length += CalculateSplitPointLengthInRange(*record->SplitPoint, SPT_Explicit, along);
    }
    return QualityOfRatio(length, 2 * along.Length());
}

}
