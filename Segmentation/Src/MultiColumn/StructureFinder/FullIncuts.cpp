#include "MultiColumn/StructureFinder/FullIncuts.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

bool CutFullIncuts(const CColumnsArea&, CColumnBounds&)
{
    NotBuiltYet("FullIncuts");
    return false;
}

}
