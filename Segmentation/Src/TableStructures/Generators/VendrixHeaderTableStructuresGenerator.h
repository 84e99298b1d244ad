#pragma once

#include "TableGrid/TableParams.h"

namespace Velmora {

// For tables with a head of outstanding lines, above, at the left, or both.
class CVendrixHeaderTableStructuresGenerator {
public:
    // The parameters are lent.
    CVendrixHeaderTableStructuresGenerator(
        const CTableStructuresGeneratorsCommonParams& params, bool hasLeftHeader, bool hasTopHeader);

    CTableStructures Generate() const;
};

}
