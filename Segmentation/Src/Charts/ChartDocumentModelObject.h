#pragma once

#include "Charts/Chart.h"
#include "Text/Captions/Caption.h"
#include "Text/UnconstrainedText.h"

namespace Velmora {

// A chart as it takes part in an analysis, with its texts and captions. It has no rectangle and no quality before the
// first Update. The texts lie within the chart.
class CChartDocumentModelObject : public CDocumentModelObject, public ICaptionedDocumentModelObject {
public:
    static Vtl::CPtr<CChartDocumentModelObject> CreateFromChart(const Vtl::CPtr<CChart>& chart, const CPagePtr& source);
    Vtl::CPtr<CChartDocumentModelObject> Clone() const; // shares the chart and its texts

    const CChart& GetChart() const { return *chart; }
    const CUnconstrainedTexts& GetTexts() const { return texts; }
    CQuality GetQuality() const { return quality; } // that of the chart

    void AddText(Vtl::CPtr<CUnconstrainedText> text) { texts.Add(std::move(text)); }
    void Update();

private:
    CChartDocumentModelObject(const Vtl::CPtr<CChart>& chart, const CPagePtr& source);

    void OnCaptionChanged() override { Update(); }

    const Vtl::CPtr<CChart> chart;
    CUnconstrainedTexts texts;
    CQuality quality;
};

using CChartObjects = Vtl::CArray<Vtl::CPtr<CChartDocumentModelObject>>;

}
