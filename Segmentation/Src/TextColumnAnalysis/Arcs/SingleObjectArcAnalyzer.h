#pragma once

#include "TextColumnAnalysis/Arcs/ArcAnalyzer.h"

namespace Velmora {

// Reads an arc as a single object that accounts for all that is in it: a table of contents, an agglomerate of cells, a
// picture, a screenshot or a chart of a known type.
class CSingleObjectArcAnalyzer final : public CArcAnalyzer {
public:
    CSingleObjectArcAnalyzer(TArcKind kind, const CArcArea& arc);

private:
    CArcAnalysisResultPtr analyzeNext(CCutOffIntervals& cutOffs) override;
};

}
