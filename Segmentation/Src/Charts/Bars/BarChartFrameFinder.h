#pragma once

#include "Charts/Bars/BarArea.h"
#include "Charts/Bars/BarChart.h"
#include "Charts/ChartsArea.h"

namespace Velmora {

// Finds the frame that is drawn around the bars of a chart: a box with the base line on one of its sides, or the
// outline of a room in perspective. That has a left and a bottom side that meet, a top and a right side that meet, and
// the same distance between both pairs at the two open corners.
class CBarChartFrameFinder {
public:
    // The area is lent. Big things on the page, such as pictures and drawings, show where a frame may be.
    explicit CBarChartFrameFinder(const CChartsArea& area, Vtl::CArray<CSRect> bigObjects = {})
        : area(area), bigObjects(std::move(bigObjects))
    {
    }

    // Of either kind; BCF_None: there is none, or the chart has its frame already.
    CBarChartFrame FindFrame(const CBarChart& chart) const;
    // In perspective, or BCF_None.
    CBarChartFrame FindFrameAroundRect(const CSRect& rect) const;

private:
    // The smallest first.
    Vtl::CArray<CSRect> getPlaces(const CSRect& inner, const CSRect& around) const;
    CBarChartFrame findInPerspective(const Vtl::CArray<CSRect>& places, const CSRect& inner) const;
    CBarChartFrame findBox(const Vtl::CArray<CSRect>& places, const CSRect& bars, const CBarsBase& base) const;

    const CChartsArea& area;
    const Vtl::CArray<CSRect> bigObjects;
};

}
