#pragma once

#include "TextColumnAnalysis/Arcs/ArcAnalyzer.h"

namespace Velmora {

// Reads an arc as one chart, whatever its type: if charts were found on most of it, and it looks like one from afar.
class CUnknownChartArcAnalyzer final : public CArcAnalyzer {
public:
    explicit CUnknownChartArcAnalyzer(const CArcArea& arc);

private:
    CArcAnalysisResultPtr analyzeNext(CCutOffIntervals& cutOffs) override;
    CQuality rateCharts() const;
    CQuality classify() const;

    const Vtl::CPtr<const Image::IRegion> objectsRegion; // what the arc's words and separators take up
};

}
