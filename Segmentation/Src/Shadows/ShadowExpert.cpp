#include "Shadows/ShadowExpert.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

std::optional<CShadowOnDocument> FindShadows(const Vtl::CPtr<const Image::IRegion>& /*region*/,
    const CPagePtr& /*page*/, const Vtl::CPtr<Corvaine::IRecognizer>& /*recognizer*/, bool /*useRegionBounds*/)
{
    NotBuiltYet("Shadows");
    return std::nullopt;
}

}
