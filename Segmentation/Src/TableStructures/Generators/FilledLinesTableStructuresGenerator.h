#pragma once

#include "TableStructures/Generators/FilledRows.h"

namespace Velmora {

// For tables whose rows are several lines high: one line of each is filled from side to side, the others go on with the
// text of some columns.
class CFilledLinesTableStructuresGenerator {
public:
    // The parameters are lent.
    explicit CFilledLinesTableStructuresGenerator(const CTableStructuresGeneratorsCommonParams& params);

    // Rows that begin with their filled line, rows that end with it, or both if neither way leaves fewer cells empty.
    // Where only some columns show in the head, there is another structure of these alone.
    CTableStructures Generate() const;

private:
    void addStructures(TFilledRowsMode mode, const CFilledRows& rows, CTableStructures& structures) const;
    bool isFirstColumnInFilledRows(const CSplitPoints& columns, const CFilledRows& rows) const;
    Vtl::CPtr<CTableStructure> createStructure(
        const CSplitPoints& columns, const CFilledRows& rows, bool isFilledLineFirst) const;
    void mergeSubHeaders(const Vtl::CDynamicBitSet& subHeaders, CTableStructure& structure) const;
    int countEmptyCells(CTableStructure& structure) const;

    const CTableStructuresGeneratorsCommonParams& params;
    const CTableSplitPoints splitPoints;
    Vtl::CPtr<const CTableHeaderStructure> header; // never null
};

}
