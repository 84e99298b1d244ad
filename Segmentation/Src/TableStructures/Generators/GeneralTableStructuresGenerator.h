#pragma once

#include "TableGrid/TableParams.h"

namespace Velmora {

// For tables of any look: tries several sets of rows and columns, drawn or white.
class CGeneralTableStructuresGenerator {
public:
    // The parameters are lent.
    explicit CGeneralTableStructuresGenerator(const CTableStructuresGeneratorsCommonParams& params);

    CTableStructures Generate() const;
};

}
