#pragma once

#include "TextColumnAnalysis/Paths/Arc.h"
#include "TextColumnAnalysis/Paths/ArcEndsFinder.h"

namespace Velmora {

// The bands of a column that are worth reading.
class CColumnDivisionGraph final : public CArcsGraph {
public:
    // Both are lent. The split points are in order, the first and the last one hard.
    CColumnDivisionGraph(const CColumnContext& column, const CColumnSplitPoints& cuts);

    void PrepareArcs(int node) override;

private:
    const CColumnContext& column;
    const CColumnSplitPoints& cuts;
    const CArcEndsFinder endsFinder;
    CCutOffIntervals cutOffs; // what the bands that were read spare the others
};

}
