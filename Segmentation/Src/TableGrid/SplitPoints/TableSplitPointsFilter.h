#pragma once

#include "TableGrid/TableParams.h"

namespace Velmora {

struct CTableSplitPointsFilterOptions {
    bool CheckShortExplicitHorz = false;  // a short drawn row boundary needs drawn columns that confirm it
    bool MergeWhiteHorzPlainly = false;   // also white ones that text lies between
    bool MergeAndSortOutput = true;       // once more in the end; then short black ones between others come back, too
    bool MergeBlackOnlySeparately = true; // before black ones meet those of other kinds
};

// Thins the candidates for the boundaries of a table's rows and columns: near ones become one, weak and short ones go,
// and so do white gaps that are only the shadow of drawn lines. The candidates are not changed.
class CTableSplitPointsFilter {
public:
    // The table is lent.
    explicit CTableSplitPointsFilter(
        const CTableStructuresComparatorCommonParams& table, const CTableSplitPointsFilterOptions& options = {});

    // The borders are taken out of the rest.
    CTableSplitPoints Filter(const CSplitPoints& horzCandidates, const CSplitPoints& vertCandidates) const;
    CTableSplitPoints FilterWithoutBorders(
        const CSplitPoints& horzCandidates, const CSplitPoints& vertCandidates) const;
    CSplitPoints FilterHorz(const CSplitPoints& horzCandidates, const CSplitPoints& vertCandidates) const;
    CSplitPoints FilterVert(const CSplitPoints& vertCandidates) const;

    // Whether its quality is too low for its kinds to rely on it.
    static bool IsUnreliableSplitPoint(const CSplitPoint& splitPoint);

private:
    bool isRejectedHorz(const CSplitPoint& splitPoint, const CSplitPoints& explicitColumns) const;

    const CTableStructuresComparatorCommonParams& table;
    const CTableSplitPointsFilterOptions options;
};

}
