#pragma once

#include "Charts/FlowChart.h"
#include "Charts/SpecialChartsExtractor.h"

namespace Velmora {

// Finds flow charts: boxes, dark fields and drawn shapes that are joined by lines.
class CFlowChartsExtractor final : public CSpecialChartsExtractor {
public:
    explicit CFlowChartsExtractor(const CChartsArea& area) : CSpecialChartsExtractor(area) {}

private:
    void FindChartHypotheses() override;
    void FilterCharts(bool beforeTexts) override; // a single box is no chart
    bool CanMergeCharts(const CChart& first, const CChart& second) const override;
    bool HasContentNearRect(const CChart& chart, const CSRect& rect) const override;
    Vtl::CArray<CSRect> CollectSeparatorRects(const CChart& chart) const override;
    CQuality CalculateChartQuality(const CChart& chart) const override;
    CQuality CalculateWordFragmentQuality(const CWordFragment& word, const CChart& chart) const override;
};

}
