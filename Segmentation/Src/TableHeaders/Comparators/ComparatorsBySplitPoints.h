#pragma once

#include "TableHeaders/Comparators/TableHeaderStructuresPair.h"

// Comparators that look at the split points that heads hide in their cells or divide cells at.

namespace Velmora {

// No drawn line should run through a cell.
class CTableHeaderComparatorByExplicitSplitPointsIntersection final : public CTableHeaderComparatorBase {
public:
    using CTableHeaderComparatorBase::CTableHeaderComparatorBase;

private:
    int measure(const CTableHeaderStructuresPair& pair) const override;
    int rateDrawnLines(const CTableHeaderCell& cell, bool isVertical) const;
};

// Cells shouldn't end at a doubtful split point.
class CTableHeaderComparatorBySelectedVertSplits final : public CTableHeaderComparatorBase {
public:
    using CTableHeaderComparatorBase::CTableHeaderComparatorBase;

private:
    int measure(const CTableHeaderStructuresPair& pair) const override;
};

// Of two white gaps with nothing between them, the wider one should divide the head.
class CTableHeaderComparatorByShiftedWhiteSplitPoints final : public CTableHeaderComparatorBase {
public:
    using CTableHeaderComparatorBase::CTableHeaderComparatorBase;

private:
    int measure(const CTableHeaderStructuresPair& pair) const override;
};

}
