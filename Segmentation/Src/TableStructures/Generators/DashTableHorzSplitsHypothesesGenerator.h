#pragma once

#include "TableStructures/Generators/StructureCreation.h"

namespace Velmora {

// In a table that is ruled with dashes or dots it is hard to tell rules between rows from dashes in cells. Each set
// leaves out what one reason speaks against; whole structures are to show which one is right.
class CDashTableHorzSplitsHypothesesGenerator {
public:
    // The parameters are lent.
    explicit CDashTableHorzSplitsHypothesesGenerator(const CTableStructuresGeneratorsCommonParams& params)
        : params(params)
    {
    }

    // The candidates are horizontal, by position.
    CSplitPointSets GenerateHypotheses(const CSplitPoints& candidates) const;
    // All candidates are drawn.
    CSplitPointSets GenerateExplicitHypotheses(
        const CSplitPoints& candidates, const CSplitPoints& vertSplitPoints) const;

private:
    const CTableStructuresGeneratorsCommonParams& params;
};

}
