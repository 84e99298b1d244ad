/*
 * Keeps the axes of a chart of curves in step with its rectangle: setting an axis makes the chart
 * grow, setting texts changes only the axis, and merging moves over the longer or missing axes.
 */
#include "Charts/GraphicChart.h"

#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

bool CGraphicChart::IsSparseWordFragment(const CWordFragment& fragment, int minSize)
{
    const CSRect& rect = fragment.GetRect();
    // At most a fifth may be black: 1000 pixels of 100 by 50. Without raster info the answer is
    // no.
    return std::min(rect.Width(), rect.Height()) > minSize && fragment.RasterInfo &&
           5LL * fragment.RasterInfo->BlackPixels <= GetArea(rect);
}

void CGraphicChart::SetAxis(TSide side, const CChartAxis& axis)
{
    axes.SetAxis(side, axis);
    grow(axis.Rect);
}

void CGraphicChart::SetAxisTexts(TSide side, const CChartAxisText& scaleText, const CChartAxisText& labelText)
{
    CChartAxis axis = axes[side];
    axis.ScaleText = scaleText;
    axis.LabelText = labelText;
    axis.Rect = axis.GetBoundingRect();
    // The side must be empty before an axis is set. This goes past the chart's own SetAxis, which
    // would grow the chart around the texts.
    axes.ClearAxis(side);
    if (axis.IsPresent())
        axes.SetAxis(side, axis);
}

void CGraphicChart::MergeSpecificData(CChart& other)
{
    CChartAxes& otherAxes = Vtl::CheckedCast<CGraphicChart>(&other)->axes;
    const auto getLength = [](const CChartAxis& axis) { return GetExtentAlong(axis.Rect, axis.IsVertical).Length(); };
    for (const TSide side : AllSides) {
        const CChartAxis& axis = otherAxes[side];
        if (!axis.IsPresent() || (axes[side].IsPresent() && getLength(axis) <= getLength(axes[side])))
            continue;
        axes.ClearAxis(side);
        SetAxis(side, axis);
        otherAxes.ClearAxis(side);
    }
}

}
