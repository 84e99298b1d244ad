#include "Shadows/Borders/PunchHoles.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CArray<CShadowPunchHypothesis> FindPunchHoles(const Image::IRegion&, const CPageContent&, const CSRect&, int)
{
    NotBuiltYet("FindPunchHoles");
    return {};
}

}
