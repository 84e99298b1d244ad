#include "TableHeaders/Comparators/TableHeaderStructuresComparator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTableHeaderStructuresPair::CTableHeaderStructuresPair(
    Vtl::CPtr<const CTableHeaderStructure> first, Vtl::CPtr<const CTableHeaderStructure> second)
    : first(std::move(first)), second(std::move(second))
{
}

auto CTableHeaderStructuresPair::getDifference() const -> const CDifference&
{
    NotBuiltYet("TableHeaders");
    return difference.emplace();
}

int CTableHeaderStructuresComparator::Compare(const CTableHeaderStructuresPair&) const
{
    NotBuiltYet("TableHeaders");
    return 0;
}

}
