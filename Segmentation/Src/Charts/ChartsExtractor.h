#pragma once

#include "Charts/ChartDocumentModelObject.h"
#include "Platform/Document/Recognizer.h"
#include "Platform/Vantle/EnumSet.h"

namespace Velmora {

struct CChartsExtractorOptions {
    Vtl::CEnumSet<TChartType> Types = {CT_Graphic, CT_Flow}; // CT_Bar is the other one
    bool EnableTexts = false;                                // the objects get their charts' texts, without noise
};

// Finds the charts of a region, of every kind: each has a finder of its own. Where two kinds claim the same place, what
// speaks for either of them is weighed.
class CChartsExtractor {
public:
    // The recogniser tells short texts from noise; without one all stay.
    CChartsExtractor(const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page,
        const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, const CChartsExtractorOptions& options = {});

    CChartObjects Extract() const; // the best first; their charts don't overlap

    // While the cache exists, a region is searched once, and the answer serves for parts of it.
    static void CreateCache();
    static void DestroyCache();

private:
    const Vtl::CPtr<const Image::IRegion> region;
    const CPagePtr page;
    const Vtl::CPtr<Corvaine::IRecognizer> recognizer;
    const CChartsExtractorOptions options;
};

// Gives an object that came without them the texts of its chart.
void FetchChartTexts(CChartDocumentModelObject& object, const Vtl::CPtr<Corvaine::IRecognizer>& recognizer);

}
