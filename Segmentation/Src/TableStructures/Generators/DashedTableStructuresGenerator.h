#pragma once

#include "TableStructures/Generators/StructureCreation.h"

namespace Velmora {

// For tables whose rows are parted by dashes or dots.
class CDashedTableStructuresGenerator {
public:
    // The parameters are lent.
    explicit CDashedTableStructuresGenerator(const CTableStructuresGeneratorsCommonParams& params) : params(params) {}

    // First those with the head that was found, then those without one. None for an area that only may be a table.
    CTableStructures Generate() const;

    // Whether the columns hold enough short strokes for rules that are drawn with dashes.
    static bool HasDashesInColumns(
        const CSplitPoints& vertSplitPoints, const CTableStructuresGeneratorsCommonParams& params);

private:
    void addStructures(const CTableHeaderStructure& header, const CTableSplitPoints& splitPoints,
        const CSplitPoints& rowCandidates, CTableStructures& structures) const;
    CTableSplitPoints filterRows(
        const CSplitPoints& headerRows, const CTableSplitPoints& splitPoints, const CSplitPoints& rows) const;
    Vtl::CPtr<CTableStructure> createStructure(
        const CTableSplitPoints& splitPoints, const CTableHeaderStructure& header) const;

    const CTableStructuresGeneratorsCommonParams& params;
};

}
