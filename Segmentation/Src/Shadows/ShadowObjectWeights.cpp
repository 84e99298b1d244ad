#include "Shadows/ShadowObjectWeights.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CShadowObjectWeights WeighShadowContextObjects(const CPagePtr& /*page*/, const CShadowContextObjects& /*context*/)
{
    NotBuiltYet("ShadowObjectWeights");
    return {};
}

}
