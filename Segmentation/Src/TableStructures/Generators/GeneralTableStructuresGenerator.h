#pragma once

#include "TableStructures/Generators/StructureCreation.h"

namespace Velmora {

// For tables of any look: tries several sets of rows and columns, drawn or white.
class CGeneralTableStructuresGenerator {
public:
    // The parameters are lent. The line height is known.
    explicit CGeneralTableStructuresGenerator(const CTableStructuresGeneratorsCommonParams& params);

    // First those with the head that was found, then those without one; each set of rows with each set of columns.
    CTableStructures Generate() const;

private:
    void addStructures(const CTableHeaderStructure& header, CTableStructures& structures) const;
    CSplitPointSets collectRowSets(const CTableHeaderStructure& header) const;
    CSplitPointSets collectColumnSets(const CTableHeaderStructure& header) const;
    Vtl::CPtr<CTableStructure> createStructure(
        const CSplitPoints& rows, const CSplitPoints& columns, const CTableHeaderStructure& header) const;

    const CTableStructuresGeneratorsCommonParams& params;
    const CTableSplitPoints splitPoints;
};

}
