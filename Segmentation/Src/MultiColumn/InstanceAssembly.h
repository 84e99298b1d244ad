#pragma once

#include "MultiColumn/ColumnReading.h"
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"

namespace Velmora {

// A columned region as it was read: what every way of finding columns arrives at.
struct CColumnsStructure {
    CTextColumns Columns = {}; // from left to right; at least two
    CAnalyzedIncuts Incuts = {};
    // Of what stands above and below the columns; either may be null.
    Vtl::CPtr<const CDocumentModelInstance> UpperInstance = {}, LowerInstance = {};
};

// Null: the structure is worthless. The quality is what the way of finding it has earned.
Vtl::CPtr<CMultyColumnDocumentModelInstance> BuildInstance(const CDocumentModelGenerator& generator,
    const CColumnedRegion& region, CColumnsStructure structure, CQuality baseQuality);

}
