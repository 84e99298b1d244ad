#pragma once

#include "TableStructures/Quality/TableQualityCalculator.h"

#include <memory>

namespace Velmora {

struct CJudgedTable;

// Judges one structure of a table by single aspects, without a look at the rest of the page.
class CTableStructureQualityCalculator {
public:
    // The structure is lent. The kernel height is the usual one of the table's words in pixels; -1: unknown.
    CTableStructureQualityCalculator(
        const CTableStructure& table, int kernelHeight, const CTableQualityCalculatorParams& params);
    ~CTableStructureQualityCalculator();

    CQuality CalculateQuality(TTableStructureQualityType type) const;

    // While the cache exists, each aspect of a structure is computed once. In pairs, around a table's analysis.
    static void CreateCache();
    static void DestroyCache();

private:
    const std::unique_ptr<const CJudgedTable> table;
};

}
