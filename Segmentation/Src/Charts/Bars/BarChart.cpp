/*
 * Keeps the bars of a chart in order and attaches its frame and axes as they are found. Bars may
 * be added repeatedly, but a frame is taken only once, and axes must bring at least one side.
 */
#include "Charts/Bars/BarChart.h"

#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

void SortBars(Vtl::CArray<CSRect>& bars, bool isVertical)
{
    Vtl::QuickSort(bars, CCompareByRectStart{!isVertical});
}

// Only the kind and the outer rectangle count, so frames with different separators on their sides
// can be equal.
bool CBarChartFrame::operator==(const CBarChartFrame& other) const
{
    Vtl::CheckInternal(Kind != BCF_None && other.Kind != BCF_None);
    return Kind == other.Kind && Box.Rect == other.Box.Rect;
}

CBarChart::CBarChart(bool isHorizontal, bool growsForward, int baseLine)
    : isHorizontal(isHorizontal), growsForward(growsForward), baseLine(baseLine)
{
}

CSRect CBarChart::GetBarsRect() const
{
    return GetBoundingRect(bars);
}

void CBarChart::AddBars(const Vtl::CArray<CSRect>& added)
{
    bars.AppendArray(added);
    SortBars(bars, !isHorizontal);
}

void CBarChart::SetFrame(const CBarChartFrame& value)
{
    Vtl::CheckInternal(!HasFrame());
    frame = value;
}

void CBarChart::SetAxes(const CChartAxes& value)
{
    Vtl::CheckInternal(value.HasAnyAxis());
    for (const TSide side : {S_Top, S_Left, S_Bottom, S_Right}) {
        const CChartAxis& axis = value[side];
        if (!axis.IsPresent())
            continue;
        axes.SetAxis(side, axis);
        // The chart takes over both texts of the axis, so that they belong to its own content.
        for (const CChartAxisText* text : {&axis.ScaleText, &axis.LabelText}) {
            for (const auto& line : text->Lines)
                AddLine(line);
            for (const auto& word : text->WordFragments)
                AddTextLine(word);
        }
    }
    // The chart's rectangle must cover the axes, too.
    grow(axes.GetBoundingRect());
}

}
