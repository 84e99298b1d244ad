#pragma once

#include "TextColumnAnalysis/ColumnContext.h"
#include "TextColumnAnalysis/SplitPoints/ColumnSplitPoint.h"

namespace Velmora {

// Decides how far the bands of a column should reach that begin at a given split point.
class CArcEndsFinder {
public:
    // Both are lent. The split points are in order, the first and the last one hard.
    CArcEndsFinder(const CColumnContext& column, const CColumnSplitPoints& cuts);

    // One to three later split points, the best first, none of them behind the next hard one.
    Vtl::CArray<int> Find(int from) const;

private:
    struct CEnd;

    Vtl::CArray<CEnd> createEnds(int from) const;
    CQuality rateTallBoxes(CSInterval rows) const;
    double calculatePurity(int from, int to) const;
    double calculateImpurity(int from, int to) const;

    const CColumnSplitPoints& cuts;
    const int columnWidth;
    CIntervals tallBoxes;              // the rows of high boxes of separators; those that touch are one
    Vtl::CArray<CQuality> ruledShares; // of the width of each cut

    // The middles of the cuts, and behind them the bottom of the column; and how many pixels the column has above each.
    Vtl::CArray<int> positions;
    Vtl::CArray<long long> areasAbove;
};

}
