#pragma once

#include "Charts/SpecialChartsExtractor.h"

namespace Velmora {

// Finds line plots and other drawings of curves, with their axes and what is written along them.
class CGraphicChartsExtractor final : public CSpecialChartsExtractor {
public:
    explicit CGraphicChartsExtractor(const CChartsArea& area) : CSpecialChartsExtractor(area) {}

private:
    void FindChartHypotheses() override;
    void ExpandCharts() override; // also finds the axes
    bool CanMergeCharts(const CChart& first, const CChart& second) const override;
    CQuality CalculateChartQuality(const CChart& chart) const override;
    CQuality CalculateWordFragmentQuality(const CWordFragment& word, const CChart& chart) const override;

    CChartsArea getPlaceBesideOthers(const CChart& chart) const;
    bool areInTwoColumns(const CSRect& first, const CSRect& second) const;
};

}
