#pragma once

#include "TextColumnAnalysis/Arcs/ArcAnalyzer.h"

namespace Velmora {

// Reads an arc as nothing worth mentioning: no text and nothing large.
class CEmptyArcAnalyzer final : public CArcAnalyzer {
public:
    explicit CEmptyArcAnalyzer(const CArcArea& arc);

private:
    CArcAnalysisResultPtr analyzeNext(CCutOffIntervals& cutOffs) override;
};

}
