#pragma once

#include "Charts/Chart.h"
#include "Charts/ChartsArea.h"

namespace Velmora {

struct CFoundCharts {
    CCharts Charts;                      // the best first; no two overlap
    Vtl::CArray<CSRect> HypothesisRects; // of all places that were considered, the rejected ones too
};

// Finds the charts of one kind in an area; base of the finders of bar, flow and graphic charts. The kind proposes
// hypotheses, small as they may be. These take in the rules, words and lines of text around them, ring by ring, and
// merge where they meet. They are rated, once by their shapes and once more with their texts, and of those that want
// the same place the best one stays.
//
// A kind may call the base's version of any step from its own. The charts that it is given are those that it has made.
class CSpecialChartsExtractor {
public:
    CSpecialChartsExtractor(const CSpecialChartsExtractor&) = delete;
    virtual ~CSpecialChartsExtractor() = default;

    CFoundCharts Extract(); // once

protected:
    explicit CSpecialChartsExtractor(const CChartsArea& area);

    // The steps that a kind may change, in this order. Charts are filtered before and after their texts are built.

    virtual void FindChartHypotheses() = 0; // adds them to charts
    virtual void ExpandCharts();            // until none grows and no two can be merged
    // Drops the poor ones; after the texts also those that overlap a better one.
    virtual void FilterCharts(bool beforeTexts);

    // What the steps ask.

    virtual bool CanMergeCharts(const CChart& first, const CChart& second) const; // as a rule: they overlap
    virtual bool CanAddLine(const CLineFragment&, const CChart&) const { return true; }
    // Whether something that the chart consists of lies near the rectangle.
    virtual bool HasContentNearRect(const CChart& chart, const CSRect& rect) const;
    // What no text block of the chart runs across.
    virtual Vtl::CArray<CSRect> CollectSeparatorRects(const CChart& chart) const;
    // Whether the first of two that overlap stays. As a rule it must be of higher quality.
    virtual bool IsBetterChart(const CChart& first, const CChart& second) const;

    // The quality before the texts are built, and with them (CChart::IsCompleted).
    virtual CQuality CalculateChartQuality(const CChart& chart) const;
    // Factors of the latter: how well a chart of this kind holds such a text block, or such a word.
    virtual CQuality CalculateTextBlockQuality(const CChart& chart, const CAdditionalTextBlock& block) const;
    virtual CQuality CalculateWordFragmentQuality(const CWordFragment& word, const CChart& chart) const;

    // For the kinds' own versions of ExpandCharts.

    // Until nothing more joins it that lies in the place. True: its rectangle has changed.
    bool ExpandChart(CChart& chart, const CChartsArea& place) const;
    bool ExpandChart(CChart& chart) const { return ExpandChart(chart, area); }
    // Many charts stand on a grid, or have a box or a tinted ground of their own, with title and legend on it. False:
    // this one doesn't grow by any under its drawing.
    bool AddGround(CChart& chart, const CSRect& drawing) const;
    // All that can be merged. The answer are the charts that have taken in others.
    Vtl::CHashTable<const CChart*> MergeCharts();

    const CChartsArea area;
    CCharts charts; // the hypotheses
    // What is drawn in the region with its smaller side at least 8 text heights long, or at least 3.
    Vtl::CArray<const CRasterComponent*> bigComponents, mediumComponents;

private:
    void rateCharts(bool beforeTexts);
    void completeCharts();
};

}
