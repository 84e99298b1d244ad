#pragma once

#include "TableGrid/TableParams.h"

namespace Velmora {

// For tables whose rows are parted by dashes or dots.
class CDashedTableStructuresGenerator {
public:
    // The parameters are lent.
    explicit CDashedTableStructuresGenerator(const CTableStructuresGeneratorsCommonParams& params);

    CTableStructures Generate() const;

    // Whether the columns hold enough short strokes for rules that are drawn with dashes.
    static bool HasDashesInColumns(
        const CSplitPoints& vertSplitPoints, const CTableStructuresGeneratorsCommonParams& params);
};

}
