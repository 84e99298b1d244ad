#pragma once

#include "TextColumnAnalysis/Paths/Arc.h"
#include "TextColumnAnalysis/SplitPoints/ColumnSplitPoint.h"

namespace Velmora {

// The bands of a column that are worth reading.
class CColumnDivisionGraph final : public CDivisionGraph {
public:
    // Both are lent. The split points are in order, the first and the last one hard.
    CColumnDivisionGraph(const CColumnContext& column, const CColumnSplitPoints& cuts);
};

}
