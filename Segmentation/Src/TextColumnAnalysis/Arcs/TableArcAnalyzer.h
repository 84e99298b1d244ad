#pragma once

#include "TextColumnAnalysis/Arcs/ArcAnalyzer.h"

#include <array>

namespace Velmora {

// Reads an arc as a table. To find its rows and columns costs more than all else, so three steps come before it that
// only lower the expectations; by then another kind may have won.
class CTableArcAnalyzer final : public CArcAnalyzer {
public:
    explicit CTableArcAnalyzer(const CArcArea& arc);

private:
    CArcAnalysisResultPtr analyzeNext(CCutOffIntervals& cutOffs) override;
    void addDoubt(CQuality quality);
    CArcAnalysisResultPtr analyzeTable(CCutOffIntervals& cutOffs);
    Vtl::CPtr<const CTableStructure> findStructure() const;

    const Vtl::CPtr<const Image::IRegion> contents; // what the arc's words and separators take up
    const CSRect contentsRect;
    int step = 0;
    std::array<CQuality, 4> firstSight;            // limits that hold whatever the steps find
    CQuality confidence = CQuality::BestQuality;   // what the steps have left of it
    CQuality columnsSign = CQuality::WorstQuality; // at least so much is left for these signs of a table without rules
    CQuality headSign = CQuality::WorstQuality;
};

}
