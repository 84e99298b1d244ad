#pragma once

#include "Charts/Bars/BarChart.h"
#include "Charts/ChartsArea.h"

// What the steps of a search for the axes of a bar chart share. Along and across are meant as seen from the axis.

namespace Velmora {

// A place where an axis of the chart may be.
struct CAxisHypothesis {
    TSide Side = S_Left;      // of the chart
    bool IsValueAxis = false; // it runs along the bars; else it carries them
    bool HasLine = false;     // it is drawn; else it is the white gap between the bars and their labels
    // Of the line or the gap, which has no extent along itself until its scale is known.
    CSInterval Along = {}, Across = {};
    CChartAxisText ScaleText = {};

    bool IsVertical() const { return IsVerticalSide(Side); }
    CSRect GetRect() const { return MakeRect(Along, Across, IsVertical()); }
    int GetInnerEdge() const { return IsStartSide(Side) ? Across.end : Across.start; } // on the side of the chart
    int GetOuterEdge() const { return IsStartSide(Side) ? Across.start : Across.end; }
};

// All of it is lent.
struct CAxisSearch {
    CAxisSearch(const CChartsArea& area, const CBarChart& chart)
        : Area(area), Chart(chart), BarsRect(chart.GetBarsRect())
    {
    }

    // On a scan, what is small may be noise: a word's smaller side must be twice as long there.
    int GetMinSizeFactor() const { return Area.Page->IsSourceImageSynthetic() ? 1 : 2; }

    const CChartsArea& Area;
    const CBarChart& Chart;
    const CSRect BarsRect; // around all bars
};

// So many pixels outwards from a place on this side of the chart.
constexpr CSInterval GetOuterInterval(TSide side, int from, int length)
{
    return IsStartSide(side) ? CSInterval(from - length, from) : CSInterval(from, from + length);
}

}
