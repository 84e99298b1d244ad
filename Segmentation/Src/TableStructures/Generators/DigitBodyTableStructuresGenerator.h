#pragma once

#include "TableGrid/TableParams.h"

namespace Velmora {

// For tables of figures below a head.
class CDigitBodyTableStructuresGenerator {
public:
    // The parameters are lent.
    explicit CDigitBodyTableStructuresGenerator(const CTableStructuresGeneratorsCommonParams& params);

    CTableStructures Generate() const;
};

}
