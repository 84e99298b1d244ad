#pragma once

#include "TableStructures/Generators/StructureCreation.h"

namespace Velmora {

// For tables in which every line of text is a row.
class CSingleLineTableStructuresGenerator {
public:
    // The parameters are lent.
    explicit CSingleLineTableStructuresGenerator(const CTableStructuresGeneratorsCommonParams& params);

    // First those with the head that was found. Those without one need single lines in all rows.
    CTableStructures Generate() const;

    // Whether the text between any two neighbouring boundaries is a single line. Rows that a picture fills don't
    // matter, nor do short split points; the first rows may be left out.
    static bool AreAllRowsSingleLine(
        const CTableStructuresGeneratorsCommonParams& params, const CTableSplitPoints& splitPoints, int firstRow = 0);

private:
    void addStructuresWithHeader(const CTableHeaderStructure& header, CTableStructures& structures) const;
    void addStructuresWithoutHeader(CTableStructures& structures) const;
    CSplitPointSets collectColumnSets() const;
    CSplitPoints selectConfirmedColumns() const;
    bool isDoubtful(const CSplitPoint& column, bool isWhiteRectsGap) const;
    bool isClearOfText(const CSplitPoint& column) const;
    Vtl::CPtr<CTableStructure> createStructure(
        const CSplitPoints& rows, const CSplitPoints& columns, const CTableHeaderStructure& header) const;

    const CTableStructuresGeneratorsCommonParams& params;
    const CTableSplitPoints splitPoints;
};

}
