#pragma once

#include "TableGrid/TableParams.h"

namespace Velmora {

// For tables in which every line of text is a row.
class CSingleLineTableStructuresGenerator {
public:
    // The parameters are lent.
    explicit CSingleLineTableStructuresGenerator(const CTableStructuresGeneratorsCommonParams& params);

    CTableStructures Generate() const;
};

}
