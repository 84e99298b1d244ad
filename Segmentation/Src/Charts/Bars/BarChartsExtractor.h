/*
 * Declares the bar chart variant of the special charts extractor, which fills in the base class's
 * steps for finding, expanding and judging charts. The overrides are private, so they are reached
 * through the base class.
 */
#pragma once

#include "Charts/Bars/BarChart.h"
#include "Charts/SpecialChartsExtractor.h"

namespace Velmora {

// Finds bar charts: first their bars, then what stands around these.
class CBarChartsExtractor final : public CSpecialChartsExtractor {
public:
    explicit CBarChartsExtractor(const CChartsArea& area) : CSpecialChartsExtractor(area) {}

private:
    void FindChartHypotheses() override;
    void ExpandCharts() override;

    // Hypotheses are rivals for the same bars and not pieces of one chart, so none are joined.
    bool CanMergeCharts(const CChart&, const CChart&) const override { return false; }
    bool CanAddLine(const CLineFragment& line, const CChart& chart) const override;
    bool IsBetterChart(const CChart& first, const CChart& second) const override;

    CQuality CalculateChartQuality(const CChart& chart) const override;
    CQuality CalculateTextBlockQuality(const CChart& chart, const CAdditionalTextBlock& block) const override;
    CQuality CalculateWordFragmentQuality(const CWordFragment& word, const CChart& chart) const override;

    // Both tell whether they found something, and ExpandCharts repeats them as long as either
    // does.
    bool addMissingBars(CBarChart& chart) const;
    bool addFrameAndAxes(CBarChart& chart) const;
};

}
