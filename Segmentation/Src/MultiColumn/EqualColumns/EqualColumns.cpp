#include "MultiColumn/EqualColumns/EqualColumns.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

std::optional<CColumnsStructure> ReadEqualColumns(CColumnedRegion&, int, Vtl::CArray<CColumnRegions>&)
{
    NotBuiltYet("MultiColumn");
    return std::nullopt;
}

}
