#include "CompoundPage/PageAreaModelInstanceVerifier.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

// The instance alone decides: null is refused before its quality is read, and 512 is enough.
bool IsInstanceAcceptable(
    const CDocumentModelContext&, const CPageAreaObjectsContainer&, int, const CDocumentModelInstance* instance)
{
    NotBuiltYet("IsInstanceAcceptable");
    return instance != nullptr && instance->GetQuality() >= 512;
}

}
