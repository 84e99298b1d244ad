#pragma once

#include "Charts/Bars/BarArea.h"
#include "Charts/Bars/BarChart.h"
#include "Charts/ChartsArea.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

// A bar chart as its judges see it. Bars are long from the base line to their free ends, and thick along the base line.
struct CJudgedBarChart : CBarsBase {
    CJudgedBarChart(const CChartsArea& area, const CBarChart& chart);

    CSInterval GetLength(const CSRect& rect) const { return GetExtentAlong(rect, IsVertical); }
    CSInterval GetThickness(const CSRect& rect) const { return GetExtentAcross(rect, IsVertical); }
    // How far the outer rectangle reaches beyond the inner one where the base line is, where the bars end, and furthest
    // along the base line. Negative: it doesn't.
    int GetBaseMargin(const CSRect& outer, const CSRect& inner) const;
    int GetFreeMargin(const CSRect& outer, const CSRect& inner) const;

    // The best up to so many text heights, the worst from so many on.
    CQuality RateDistance(int pixels, int bestHeights, int worstHeights) const
    {
        return CalculateDescendingQuality(pixels, bestHeights * TextHeight, worstHeights * TextHeight);
    }
    CQuality RateDistanceToBaseLine(const CSRect& bar) const;

    // The scale with the names of lying bars: with one on both sides, that of the preferred side. Null: there is none
    // where the bars start.
    const CChartAxisText* GetBarNames(TSide preferred) const;
    // The lines of text that overlap the rectangle, without bars that were taken for letters.
    Vtl::CArray<const CLineFragment*> CollectText(const CSRect& rect) const;
    // How much text lies in the rectangle, roughly in characters.
    int CountText(const CSRect& rect) const;
    // How far things that are no text fill the rectangle: from a half, for nothing there, to the best.
    CQuality RateCoverage(const CSRect& rect) const;

    const CChartsArea& Area;
    const CBarChart& Chart;
    const Vtl::CArray<CSRect>& Bars;
    const CSRect& Rect;    // of the chart
    const CSRect BarsRect; // around all bars
    const int BarWidth;    // the usual thickness
    const int TextHeight;  // all in pixels
    const int Point;
};

// The factors of a bar chart's quality.

// By the sizes and places of bars and axes
CQuality RateProportions(const CJudgedBarChart& chart);
CQuality RateThickness(const CJudgedBarChart& chart);
CQuality RateAxesPlaces(const CJudgedBarChart& chart);
CQuality RateBaseEdges(const CJudgedBarChart& chart);
CQuality RateBarsCount(const CJudgedBarChart& chart);
CQuality RateBarWidth(const CJudgedBarChart& chart);
CQuality RateLengths(const CJudgedBarChart& chart);
CQuality RateDensity(const CJudgedBarChart& chart);

// By text
CQuality RateTextInChart(const CJudgedBarChart& chart);
CQuality RateTextOnBars(const CJudgedBarChart& chart);
CQuality RateTextBetweenBars(const CJudgedBarChart& chart);

// By what else is drawn
CQuality RateOutlines(const CJudgedBarChart& chart);
CQuality RateStrayRules(const CJudgedBarChart& chart);
CQuality RateInvertedZones(const CJudgedBarChart& chart);
CQuality RateDrawnBaseLine(const CJudgedBarChart& chart);

}
