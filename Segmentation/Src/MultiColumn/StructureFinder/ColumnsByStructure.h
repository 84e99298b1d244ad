#pragma once

#include "MultiColumn/ColumnedRegion.h"
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"

namespace Velmora {

// Finds columns of any widths between the top and the bottom part of the page, by the white that runs between them. Of
// several readings it takes the first good one, trying many columns before few, and none that is known already. Null:
// the page has no such columns.
Vtl::CPtr<CMultyColumnDocumentModelInstance> GenerateByStructureFinder(const CDocumentModelGenerator& generator,
    const CColumnedRegion& region, const Vtl::CArray<CRegions>& knownStructures);

}
