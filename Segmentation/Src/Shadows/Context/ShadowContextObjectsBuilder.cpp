#include "Shadows/Context/ShadowContextObjectsBuilder.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

std::unique_ptr<const CShadowContextObjects> BuildShadowContextObjects(
    const Vtl::CPtr<const Image::IRegion>&, const CPagePtr&, const Vtl::CPtr<Corvaine::IRecognizer>&, bool)
{
    NotBuiltYet("BuildShadowContextObjects");
    return nullptr;
}

}
