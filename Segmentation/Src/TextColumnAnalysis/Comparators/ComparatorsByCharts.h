#pragma once

#include "TextColumnAnalysis/Comparators/ColumnsComparisonContext.h"

// Comparators that ask whether the other reading has taken too much, or too little, for a chart.

namespace Velmora {

enum class TOverbuiltChartSign {
    SeparatorsBox,  // the smaller chart fills a frame
    MergedParagraph // the larger one takes in a paragraph
};

// Prefers the column with the smaller chart.
class CColumnsComparatorByOverbuiltCharts final : public CColumnsComparatorOfKind<TOverbuiltChartSign> {
public:
    using CColumnsComparatorOfKind::CColumnsComparatorOfKind;

private:
    int measure(const CColumnsPair& pair) const override;
    int rateFrames(const CSRect& smaller, const CSRect& larger) const;
    int rateMergedParagraphs(const CSRect& smaller, const CSRect& larger) const;
};

enum class TUnderbuiltChartSign {
    LostXTicks, // the numbers below the x axis
    LostXLabel  // the title below these
};

// Prefers the column with the larger chart.
class CColumnsComparatorByUnderbuiltCharts final : public CColumnsComparatorOfKind<TUnderbuiltChartSign> {
public:
    using CColumnsComparatorOfKind::CColumnsComparatorOfKind;

private:
    int measure(const CColumnsPair& pair) const override;
    CQuality rateLostLines(const CSRect& chart, const CSRect& smaller) const;
    CQuality rateTicks(const CLineDocumentModelObject& line) const;
    CQuality rateLabel(const CSRect& chart, const CLineDocumentModelObject& ticks, const CSRect& label) const;
};

}
