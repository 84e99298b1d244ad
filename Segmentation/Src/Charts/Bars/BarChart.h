#pragma once

#include "Charts/Chart.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

namespace Velmora {

// By left for upright bars, by top for lying ones: all bars are kept in this order.
void SortBars(Vtl::CArray<CSRect>& bars, bool isVertical);

enum TBarChartFrameKind { BCF_Box, BCF_ThreeDimensional, BCF_None };

struct CBarChartFrame {
    TBarChartFrameKind Kind = BCF_None;
    CSeparatorsBox Box;

    bool operator==(const CBarChartFrame& other) const; // both are frames
};

// Bars that stand on one base line, with their axes.
class CBarChart : public CChart {
public:
    CBarChart(bool isHorizontal, bool growsForward, int baseLine);

    TChartType GetType() const override { return CT_Bar; }
    bool IsHorizontal() const { return isHorizontal; } // the bars lie, one below the other
    // They start at the base line with their left or top ends. False for most upright bars, which rise from it.
    bool GrowsForward() const { return growsForward; }
    int GetBaseLine() const { return baseLine; } // an x for lying bars, a y for upright ones
    int GetBarWidth() const { return barWidth; } // across the bars; -1: not yet known
    const Vtl::CArray<CSRect>& GetBars() const { return bars; }
    CSRect GetBarsRect() const; // around all bars
    const CBarChartFrame& GetFrame() const { return frame; }
    bool HasFrame() const { return frame.Kind != BCF_None; }
    const CChartAxes& GetAxes() const { return axes; }
    // One along the bars, and one that they stand on.
    bool HasValueAxis() const { return isHorizontal ? axes.HasHorzAxis() : axes.HasVertAxis(); }
    bool HasCategoryAxis() const { return isHorizontal ? axes.HasVertAxis() : axes.HasHorzAxis(); }

    // How the bars were found.
    bool Is3D = false;
    bool IsFromRaster = false;
    bool HasSeparatorBars = false;

    void SetBarWidth(int value) { barWidth = value; }
    void SetBars(Vtl::CArray<CSRect> sortedBars) { bars = std::move(sortedBars); }
    void AddBars(const Vtl::CArray<CSRect>& added);
    void SetFrame(const CBarChartFrame& value); // once
    // Takes those that there are, at least one, each for a side without any; their texts become the chart's.
    void SetAxes(const CChartAxes& value);

private:
    void MergeSpecificData(CChart&) override { Vtl::CheckInternal(false); } // bar charts never merge

    const bool isHorizontal, growsForward;
    const int baseLine;
    int barWidth = -1;
    Vtl::CArray<CSRect> bars;
    CBarChartFrame frame;
    CChartAxes axes;
};

}
