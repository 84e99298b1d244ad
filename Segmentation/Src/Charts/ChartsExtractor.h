#pragma once

#include "Charts/ChartDocumentModelObject.h"
#include "Platform/Document/Recognizer.h"

namespace Velmora {

enum TChartsKind { CK_Graphic, CK_Flow, CK_Bar };
using CChartsKinds = Vtl::CEnumSet<TChartsKind>;

struct CChartsExtractorOptions {
    CChartsKinds Kinds = {CK_Graphic, CK_Flow};
    bool EnableTexts = false; // the charts' texts are made objects of their own, noise left out
    bool CacheFlag = false;   // what was found with and without it isn't mixed
};

// Finds the charts of a region, of every kind: each has a finder of its own. Where two kinds claim the same place, what
// speaks for either of them is weighed.
class CChartsExtractor {
public:
    // The recogniser, which may be null, tells texts from noise.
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

}
