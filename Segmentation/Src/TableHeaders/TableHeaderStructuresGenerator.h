#pragma once

#include "TableGrid/Structure/TableHeaderStructure.h"

namespace Velmora {

// Finds the head of a table: how many rows it takes, and which of its cells span several columns. Most heads branch,
// and are put together column by column; some number their columns first, or are known by short drawn lines. Where
// several are found, a classifier weighs what speaks for each, two at a time.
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
