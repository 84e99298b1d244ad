#pragma once

#include "Charts/Chart.h"
#include "Text/Captions/Caption.h"
#include "Text/UnconstrainedText.h"

namespace Velmora {

// A chart as it takes part in an analysis, with its texts and captions. Whoever changes texts or captions calls Update:
// until then rectangle and quality stay as they were.
class CChartDocumentModelObject : public CDocumentModelObject, public ICaptionedDocumentModelObject {
public:
    static Vtl::CPtr<CChartDocumentModelObject> CreateFromChart(const Vtl::CPtr<CChart>& chart, const CPagePtr& source);
    Vtl::CPtr<CChartDocumentModelObject> Clone() const; // shares the chart and its texts

    const CChart& GetChart() const { return *chart; }
    const CUnconstrainedTexts& GetTexts() const { return texts; }
    const CSRect& GetObjectRect() const { return objectRect; } // without the captions
    CQuality GetQuality() const { return quality; }            // that of the chart

    void AddText(Vtl::CPtr<CUnconstrainedText> text) { texts.Add(std::move(text)); }
    void UpdateObjectRect();
    void Update();

private:
    CChartDocumentModelObject(const Vtl::CPtr<CChart>& chart, const CPagePtr& source);

    void OnCaptionChanged() override {}

    const Vtl::CPtr<CChart> chart;
    CUnconstrainedTexts texts;
    CSRect objectRect;
    CQuality quality;
};

using CChartObjects = Vtl::CArray<Vtl::CPtr<CChartDocumentModelObject>>;

}
