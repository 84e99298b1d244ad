/*
 * Hands the incut regions back unchanged and in their order, after calling NotBuiltYet.
 */
#include "MultiColumn/IncutRegions.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CArray<CRegionPtr> RefineIncutRegions(
    const CColumnedRegion&, const CColumnRegions&, const Vtl::CArray<CRegionPtr>& incuts)
{
    NotBuiltYet("MultiColumn");
    return incuts;
}

}
