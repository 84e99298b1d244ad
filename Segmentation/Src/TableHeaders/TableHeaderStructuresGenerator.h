#pragma once

#include "TableGrid/Structure/TableHeaderStructure.h"

namespace Velmora {

// Finds the head of a table: proposes some, each model in its own way, and keeps the best.
class CTableHeaderStructuresGenerator {
public:
    // The parameters are lent.
    explicit CTableHeaderStructuresGenerator(
        const CTableHeaderAnalysisCommonParams& params, CTableHeaderModels enabledModels = AllTableHeaderModels);

    // At the top: at most one, unless the parameters ask for all candidates. None for a table of one row.
    CTableHeaderStructures GenerateStructures() const;
    // At the left: at most one.
    CTableHeaderStructures GenerateLeftStructures() const;

    // While the cache exists, equal questions are answered once. In pairs, around a table's analysis.
    static void CreateHeaderCache();
    static void DestroyHeaderCache();

private:
    CTableHeaderStructures generateTopStructures() const;
    CTableHeaderStructures generateLeftStructures() const;

    const CTableHeaderAnalysisCommonParams& params;
    const CTableHeaderModels enabledModels;
};

}
