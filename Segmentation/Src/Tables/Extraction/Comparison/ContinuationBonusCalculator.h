#pragma once

#include "TableGrid/Structure/TableStructure.h"

namespace Velmora {

// Tells whether the rows and columns of a small table go on in a large one that reaches beyond it. Above 0: they do, so
// the large table is right. Both are lent.
class CContinuationBonusCalculator {
public:
    CContinuationBonusCalculator(const CTableStructure& large, const CTableStructure& small);

    // At the sides of the small table, from -64 to 64. Where the large table has no columns beyond it, the texts that
    // the small one cuts count, and there is no limit.
    int CalculateRowsContinuation() const;
    // Above and below the small table, from -64 to 64.
    int CalculateColumnsContinuation() const;

private:
    // The same boundary in both tables; null: a table doesn't have it.
    struct CPair {
        const CTableSplitPoint* Large = nullptr;
        const CTableSplitPoint* Small = nullptr;
    };
    using CPairs = Vtl::CArray<CPair>;

    CPairs pairSplitPoints(bool isVertical) const;
    CPairs matchInOrder(bool isVertical) const;
    void rearrange(CPairs& pairs) const;
    bool areMatching(const CTableSplitPoint* a, const CTableSplitPoint* b) const;

    int countCutLines() const;
    int scoreRowBoundary(const CTableSplitPoint& boundary, bool isMatched) const;
    bool isRulingContinuedOutside(const CTableSplitPoint& boundary, TSplitPointType type) const;

    struct CStretch;
    int scoreColumnBoundary(const CTableSplitPoint& boundary, const CStretch& stretch) const;
    bool isEmptyAcross(const CTableCell& cell, TSide side, bool walksOn) const;

    const CTableStructure& large;
    const CTableStructure& small;
    const int meanLineHeight;
};

}
