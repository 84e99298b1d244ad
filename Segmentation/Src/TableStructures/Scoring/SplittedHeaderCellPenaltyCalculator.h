#pragma once

#include "TableGrid/Cells/TableCellExtractors.h"
#include "TableGrid/TableParams.h"

namespace Velmora {

// What speaks against cutting a cell of a head, or of a stub, at horizontal split points. Each penalty is from 0 to 10.
class CSplittedHeaderCellPenaltyCalculator {
public:
    // All is lent. The lines are to contain vertical text.
    CSplittedHeaderCellPenaltyCalculator(const CTableStructuresComparatorCommonParams& table,
        const CTableCellLinesExtractor& cellLines, const CTableCellPicturesExtractor& cellPictures)
        : textHeight(table.AverageLineHeight), cellLines(cellLines), cellPictures(cellPictures)
    {
    }

    // For lines of vertical text: they are cut in any case, and the worse the nearer to the cell's middle.
    int CalculateCutLinesPenalty(const CTableCell& cell, const CSplitPoints& splitPoints) const;
    // For what is cut off above and below the text without a drawn line.
    int CalculateEmptyPartsPenalty(const CTableCell& cell, const CSplitPoints& splitPoints) const;
    int CalculateCutPicturesPenalty(const CTableCell& cell, const CSplitPoints& splitPoints) const;

private:
    const int textHeight;
    const CTableCellLinesExtractor& cellLines;
    const CTableCellPicturesExtractor& cellPictures;
};

}
