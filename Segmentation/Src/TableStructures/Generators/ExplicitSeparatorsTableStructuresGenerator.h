#pragma once

#include "TableGrid/TableParams.h"

namespace Velmora {

// For tables whose rows and columns are all parted by drawn lines.
class CExplicitSeparatorsTableStructuresGenerator {
public:
    // The parameters are lent.
    CExplicitSeparatorsTableStructuresGenerator(const CTableStructuresGeneratorsCommonParams& params, bool isOnlyModel);

    CTableStructures Generate() const;
};

}
