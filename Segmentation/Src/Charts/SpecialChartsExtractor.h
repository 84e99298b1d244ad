#pragma once

#include "Charts/Chart.h"
#include "Charts/ChartsArea.h"

namespace Velmora {

struct CFoundCharts {
    CCharts Charts;                      // the best first; no two overlap
    Vtl::CArray<CSRect> HypothesisRects; // of all places that were considered, the rejected ones too
};

// Finds the charts of one kind in an area; base of the finders of bar, flow and graphic charts. The kind proposes
// hypotheses, small as they may be. These take in the rules, words and lines of text around them, ring by ring, and merge
// where they meet. They are rated, once by their shapes and once more with their texts, and of those that want the same
// place the best one stays.
//
// A kind may call the base's version of any step from its own. Charts that it gets are those that it has made.
class CSpecialChartsExtractor {
public:
    CSpecialChartsExtractor(const CSpecialChartsExtractor&) = delete;
    virtual ~CSpecialChartsExtractor() = default;

    CFoundCharts Extract(); // once

protected:
    explicit CSpecialChartsExtractor(const CChartsArea& area);

    // The steps of Extract, in this order.

    virtual void FindChartHypotheses() = 0; // adds them to charts
    virtual void ExpandCharts();            // until none grows and no two can be merged
    // Drops the poor ones; after the texts were built, also those that a better one overlaps.
    virtual void FilterCharts(bool beforeTexts);

    // Questions that the steps ask.

    virtual bool CanMergeCharts(const CChart& first, const CChart& second) const; // as a rule: they overlap
    virtual bool CanAddLine(const CLineFragment&, const CChart&) const { return true; }
    // Whether something of the chart lies near the rectangle.
    virtual bool HasContentNearRect(const CChart& chart, const CSRect& rect) const;
    // No text block of the chart runs across these.
    virtual Vtl::CArray<CSRect> CollectSeparatorRects(const CChart& chart) const;
    // Whether the first of two that overlap stays. As a rule it is the one of higher quality; of equals, the second.
    virtual bool IsBetterChart(const CChart& first, const CChart& second) const;

    // Asked before and after the texts are built (CChart::IsCompleted).
    virtual CQuality CalculateChartQuality(const CChart& chart) const;
    // Its factors: how well a chart may hold the text block, or the word, which it has.
    virtual CQuality CalculateTextBlockQuality(const CChart& chart, const CAdditionalTextBlock& block) const;
    virtual CQuality CalculateWordFragmentQuality(const CWordFragment& word, const CChart& chart) const;

    // What the kinds use as it is.

    bool ExpandChart(CChart& chart); // until nothing more joins; whether its rectangle has changed
    bool MergeCharts();              // all that can be merged; whether there were any
    // How far the size of a rule or another object excuses that it doesn't belong to the chart.
    CQuality CalculateSmallnessQuality(const CChart& chart, const CSRect& rect) const;

    const CChartsArea area;
    CCharts charts; // the hypotheses
    // What is drawn in the region, if its smaller side is at least 8 text heights long, or 3.
    Vtl::CArray<const CRasterComponent*> bigComponents, mediumComponents;
};

}
