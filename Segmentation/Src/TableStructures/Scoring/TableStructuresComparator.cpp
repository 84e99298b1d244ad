#include "TableStructures/Scoring/TableStructuresComparator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTableStructuresComparator::CTableStructuresComparator(const CTableStructuresComparatorCommonParams& table)
    : context(table)
{
}

bool CTableStructuresComparator::IsFirstBetter(const CTableStructuresPair& pair) const
{
    NotBuiltYet("TableStructures");
    return pair.GetFirst().GetQuality() > pair.GetSecond().GetQuality();
}

Vtl::CPtr<CTableStructure> SelectBestTableStructure(
    const CTableStructuresGeneratorsCommonParams&, const CTableStructures& structures)
{
    return *std::ranges::max_element(structures, {}, [](const auto& structure) { return structure->GetQuality(); });
}

}
