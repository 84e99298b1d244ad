#include "MultiColumn/InstanceAssembly.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CPtr<CMultyColumnDocumentModelInstance> BuildInstance(
    const CDocumentModelGenerator&, const CColumnedRegion&, CColumnsStructure, CQuality)
{
    NotBuiltYet("MultiColumn");
    return nullptr;
}

}
