#pragma once

#include "Charts/ChartDocumentModelObject.h"
#include "Platform/Document/Recognizer.h"
#include "Platform/Vantle/EnumSet.h"

namespace Velmora {

// Finds the charts of a region, of every kind: each has a finder of its own, and CSpecialChartsExtractor is what they
// have in common. Where two kinds claim the same place, what speaks for either of them is weighed.
class CChartsExtractor {
public:
    CChartsExtractor(const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page,
        Vtl::CEnumSet<TChartType> types = {CT_Graphic, CT_Flow, CT_Bar});

    CChartObjects Extract() const; // the best first, without their texts; their charts don't overlap

    // While the cache exists, a region is searched once, and the answer serves for parts of it.
    static void CreateCache();
    static void DestroyCache();

private:
    const Vtl::CPtr<const Image::IRegion> region;
    const CPagePtr page;
    const Vtl::CEnumSet<TChartType> types;
};

// Gives a found chart its texts, which takes longer than the search for it. The recogniser tells short ones from noise;
// without one all stay.
void FetchChartTexts(CChartDocumentModelObject& object, const Vtl::CPtr<Corvaine::IRecognizer>& recognizer);

}
