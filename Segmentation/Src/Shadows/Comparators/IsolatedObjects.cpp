#include "Shadows/Comparators/IsolatedObjects.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

int CShadowHypothesesComparatorByIsolatedObjects::measure(const CShadowHypothesesPair& /*pair*/) const
{
    NotBuiltYet("ByIsolatedObjects");
    return 0;
}

}
