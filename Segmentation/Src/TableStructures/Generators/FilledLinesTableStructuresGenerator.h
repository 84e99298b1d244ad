#pragma once

#include "TableGrid/TableParams.h"

namespace Velmora {

// For tables whose rows show by lines that are filled from side to side.
class CFilledLinesTableStructuresGenerator {
public:
    // The parameters are lent.
    explicit CFilledLinesTableStructuresGenerator(const CTableStructuresGeneratorsCommonParams& params);

    CTableStructures Generate() const;
};

}
