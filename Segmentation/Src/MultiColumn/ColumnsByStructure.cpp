/*
 * Calls NotBuiltYet and then returns null, without looking at the generator, the region or the
 * columns.
 */
#include "MultiColumn/ColumnsByStructure.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CPtr<CMultyColumnDocumentModelInstance> GenerateByStructureFinder(
    const CDocumentModelGenerator&, const CColumnedRegion&, const Vtl::CArray<CColumnRegions>&)
{
    NotBuiltYet("MultiColumn");
    return nullptr;
}

}
