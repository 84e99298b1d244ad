/*
 * Gives the factors of a bar chart's quality their common measurements: margins between
 * rectangles, distances, and what text or other objects lie in a rectangle. The constructor fixes
 * directions and sizes once, and the const methods work from these. One method gathers and filters
 * the text, another weighs it.
 */
#include "Charts/Bars/Quality/JudgedBarChart.h"

#include "Charts/Bars/BarChartTools.h"
#include "Charts/Bars/Quality/BarChartQuality.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

// Area and Chart are kept by reference and must outlive this object, whereas copied measures such
// as BarsRect don't follow later changes of the chart.
CJudgedBarChart::CJudgedBarChart(const CChartsArea& area, const CBarChart& chart)
    : CBarsBase(GetBarsBase(chart)),
      Area(area),
      Chart(chart),
      Bars(chart.GetBars()),
      Rect(chart.GetRect()),
      BarsRect(chart.GetBarsRect()),
      BarWidth(chart.GetBarWidth()),
      TextHeight(area.TextHeight),
      Point(area.GetPixels(1))
{
}

// With an outer length of 10 to 100 and an inner one of 15 to 90, the base margin is 5 and the
// free one 10 if the bars grow forward, else the other way round.
int CJudgedBarChart::GetBaseMargin(const CSRect& outer, const CSRect& inner) const
{
    const CSInterval a = GetLength(outer), b = GetLength(inner);
    return GrowsForward ? b.start - a.start : a.end - b.end;
}
int CJudgedBarChart::GetFreeMargin(const CSRect& outer, const CSRect& inner) const
{
    const CSInterval a = GetLength(outer), b = GetLength(inner);
    return GrowsForward ? a.end - b.end : b.start - a.start;
}

CQuality CJudgedBarChart::RateDistanceToBaseLine(const CSRect& bar) const
{
    const int tolerance = Point + 1;
    return CalculateDescendingQuality(GetDistanceToBaseLine(bar), tolerance, 4 * tolerance);
}

const CChartAxisText* CJudgedBarChart::GetBarNames(TSide preferred) const
{
    const CChartAxes& axes = Chart.GetAxes();
    if (IsVertical || !axes[GrowsForward ? S_Left : S_Right].IsPresent())
        return nullptr;
    return &axes[axes[preferred].IsPresent() ? preferred : GetOppositeSide(preferred)].ScaleText;
}

Vtl::CArray<const CLineFragment*> CJudgedBarChart::CollectText(const CSRect& rect) const
{
    if (rect.IsEmpty() || Area.Lines == nullptr)
        return {};
    auto lines = CollectObjectsInRect(*Area.Lines, rect);
    std::erase_if(lines, [&](const CLineFragment* line) { return IsTooHighForText(Area, *line); });
    return lines;
}

// Doubtful text counts little or not at all.
int CJudgedBarChart::CountText(const CSRect& rect) const
{
    int count = 0;
    for (const CLineFragment* line : CollectText(rect)) {
        const CSRect text = Area.IsSourceText() ? line->CalculateRoughKernelRect() : line->GetRect();
        const int length = GetExtentAlong(text, line->IsVertical).Length();
        const CQuality share = QualityOfRatio(GetArea(text & rect), std::min(GetArea(text), GetArea(rect)));
        const int characters = InterpolateByQuality(0, std::max(length / (TextHeight + 1), 1), share);
        // Of 10 characters the best text quality makes 21 - 10 = 11 and a half about none; max
        // keeps still worse text from lowering the count.
        count += std::max(InterpolateByQuality(0, 2 * characters + 1, line->GetTextQuality()) - characters, 0);
    }
    return count;
}

CQuality CJudgedBarChart::RateCoverage(const CSRect& rect) const
{
    long long covered = 0;
    for (const CRasterComponent* component : CollectObjectsInRect(*Area.GetContent().NonTextComponents, rect))
        covered += GetArea(component->GetRect() & rect);
    // With a text height of 10, 800 covered pixels suffice in a rectangle of 100 by 100, and 200
    // in one of 20 by 20.
    return CQuality(512) |
           CalculateAscendingQuality(covered, 0, std::min(GetArea(rect) / 2, 8LL * TextHeight * TextHeight));
}

}
