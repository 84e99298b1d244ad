#include "MultiColumn/EqualColumns/SideAreas.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

bool IsSideAreaLowEnough(const CColumnedRegion&, const CSRect&, int)
{
    NotBuiltYet("MultiColumn");
    return false;
}

}
