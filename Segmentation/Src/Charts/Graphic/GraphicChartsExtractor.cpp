#include "Charts/Graphic/GraphicChartsExtractor.h"

#include "Charts/Graphic/AxisLocator.h"
#include "Charts/Graphic/GraphicChartHypotheses.h"
#include "Charts/Graphic/GraphicChartQuality.h"

namespace Velmora {

void CGraphicChartsExtractor::FindChartHypotheses()
{
    charts = FindGraphicChartHypotheses(area, bigComponents);
    MergeCharts();
}

static void setAxisLines(CGraphicChart& chart, const CAxisLines& lines)
{
    const auto setLine = [&](TSide side, const CBlackSeparator* line) {
        if (line == nullptr)
            return;
        CChartAxis axis;
        axis.Rect = line->GetRect();
        axis.IsVertical = IsVerticalSide(side);
        axis.HasLine = true;
        chart.SetAxis(side, axis);
    };
    setLine(S_Left, lines.Left);
    setLine(S_Bottom, lines.Bottom);
    setLine(S_Top, lines.Top);
}

void CGraphicChartsExtractor::ExpandCharts()
{
    CSpecialChartsExtractor::ExpandCharts();
    const CAxisLocator locator(area);
    for (const auto& element : charts) {
        auto& chart = *Vtl::CheckedCast<CGraphicChart>(element);
        if (!chart.GetAxes().HasAnyAxis())
            setAxisLines(chart, locator.FindAxisLines(chart.GetRect()));
        locator.AssignAxisTexts(chart);
        ExpandChart(chart);

        bool hasGrown = false;
        for (const bool isLeft : {true, false})
            hasGrown |= locator.LocateVertAxisTexts(chart, isLeft);
        for (const bool isTop : {false, true})
            hasGrown |= locator.LocateHorzAxisTexts(chart, isTop);
        if (hasGrown)
            ExpandChart(chart);
        ExpandChart(chart);
    }
    MergeCharts();
}

bool CGraphicChartsExtractor::CanMergeCharts(const CChart& first, const CChart& second) const
{
    const CSRect &a = first.GetRect(), &b = second.GetRect();
    if (GetArea(a & b) > std::min(GetArea(a), GetArea(b)) * 3 / 4)
        return true;
    const CChartAxes& axesOfFirst = Vtl::CheckedCast<CGraphicChart>(&first)->GetAxes();
    const CChartAxes& axesOfSecond = Vtl::CheckedCast<CGraphicChart>(&second)->GetAxes();
    const bool haveOwnAxes = std::ranges::any_of(AllSides, [&](TSide side) {
        return axesOfFirst[side].IsPresent() && axesOfSecond[side].IsPresent() &&
               axesOfFirst[side] != axesOfSecond[side];
    });
    const int margin = area.TextHeight / 8;
    return !haveOwnAxes && Intersects(Inflated(a, margin, margin), b);
}

CQuality CGraphicChartsExtractor::CalculateChartQuality(const CChart& chart) const
{
    return RateGraphicChart(
        *Vtl::CheckedCast<CGraphicChart>(&chart), area, CSpecialChartsExtractor::CalculateChartQuality(chart));
}

CQuality CGraphicChartsExtractor::CalculateWordFragmentQuality(const CWordFragment& word, const CChart& chart) const
{
    return std::max(CSpecialChartsExtractor::CalculateWordFragmentQuality(word, chart),
        CalculateDrawingQuality(word, *Vtl::CheckedCast<CGraphicChart>(&chart), area));
}

}
