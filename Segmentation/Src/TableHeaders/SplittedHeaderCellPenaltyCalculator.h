#pragma once

#include "TableGrid/Cells/TableCellExtractors.h"
#include "TableGrid/TableParams.h"

namespace Velmora {

// What speaks against cutting a cell of a head, or of a stub, at horizontal split points. Each penalty is from 0 to the weight.
class CSplittedHeaderCellPenaltyCalculator {
public:
    // All is lent.
    CSplittedHeaderCellPenaltyCalculator(const CTableStructuresComparatorCommonParams& table,
        const CTableCellLinesExtractor& cellLines, const CTableCellPicturesExtractor& cellPictures, int weight);

    int CalculateCutLinesPenalty(const CTableCell& cell, const CSplitPoints& splitPoints) const;
    int CalculateEmptyPartsPenalty(const CTableCell& cell, const CSplitPoints& splitPoints) const;
    int CalculateCutPicturesPenalty(const CTableCell& cell, const CSplitPoints& splitPoints) const;
};

}
