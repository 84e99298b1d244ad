#pragma once

#include "TableGrid/Cells/TableCellExtractors.h"
#include "TableHeaders/TableHeaderCellPenaltiesCalculator.h"

namespace Velmora {

// What all who take part in the search for one table's head share.
struct CTableHeaderContext {
    // The parameters are lent.
    explicit CTableHeaderContext(const CTableHeaderAnalysisCommonParams& params);
    CTableHeaderContext(const CTableHeaderContext&) = delete;
    CTableHeaderContext& operator=(const CTableHeaderContext&) = delete;

    const CTableHeaderAnalysisCommonParams& Params;
    // The words of the lines inside the table, but not what drawn lines were taken for.
    const Vtl::CArray<CSeparatedObject> Words;
    CTableWordsGrid WordsGrid; // the same by the table's rows and columns
    const CTableCellLinesExtractor CellLines;
    const CTableHeaderCellPenaltiesCalculator CellPenalties;
};

}
