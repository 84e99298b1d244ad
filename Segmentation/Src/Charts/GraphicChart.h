#pragma once

#include "Charts/Chart.h"

namespace Velmora {

// Curves or any other drawing of lines, mostly with axes.
class CGraphicChart : public CChart {
public:
    // Whether the fragment is a large drawing of thin lines, not text: both its sides are longer than the minimal size.
    static bool IsSparseWordFragment(const CWordFragment& fragment, int minSize);

    TChartType GetType() const override { return CT_Graphic; }
    const CChartAxes& GetAxes() const { return axes; }

    // The side must have none yet. The chart grows around the axis, not around its texts.
    void SetAxis(TSide side, const CChartAxis& axis);
    // The axis reaches around its texts. Without a line it is where they stand.
    void SetAxisTexts(TSide side, const CChartAxisText& scaleText, const CChartAxisText& labelText);

private:
    void MergeSpecificData(CChart& other) override; // of two axes on one side the longer one stays

    CChartAxes axes;
};

}
