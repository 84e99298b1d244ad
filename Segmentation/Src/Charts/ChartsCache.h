#pragma once

#include "Charts/SpecialChartsExtractor.h"
#include "Platform/Vantle/EnumSet.h"
#include "Toolset/Src/AnalysisCache.h"

#include <optional>

namespace Velmora {

// What is asked in one search for charts.
struct CChartsKey {
    Vtl::CPtr<const Image::IRegion> Region;
    CPagePtr Page;
    Vtl::CEnumSet<TChartType> Types;
};

// Remembers the charts of regions while analyses run, for many models ask for those of the same places.
class CChartsCache {
public:
    void Create() { searches.Create(); }
    void Destroy() { searches.Destroy(); }

    // What was found in the same region, or what of it lies in this part of another one. None: it wasn't searched, or
    // its edge cuts something that was taken for a chart, and might look different now.
    std::optional<CCharts> Find(const CChartsKey& key) const;
    // The hypotheses include the charts.
    void Add(const CChartsKey& key, const CFoundCharts& found) { searches.Add({key, found}); }

private:
    struct CSearch {
        CChartsKey Key;
        CFoundCharts Found;
    };

    CAnalysisCache<CSearch> searches;
};

}
