/*
 * Hands over to NotBuiltYet; the region itself isn't looked at.
 */
#include "MultiColumn/KernelRects.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CArray<CKernelRect> FindKernelRects(const CColumnedRegion&)
{
    NotBuiltYet("MultiColumn");
    return {};
}

}
