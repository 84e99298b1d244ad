#include "MultiColumn/StructureFinder/SideContours.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

bool FindSideContours(const CColumnsArea&, CColumnBounds&)
{
    NotBuiltYet("SideContours");
    return false;
}

}
