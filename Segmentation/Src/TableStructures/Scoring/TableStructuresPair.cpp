#include "TableStructures/Scoring/TableStructuresPair.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTableStructuresPair::CTableStructuresPair(
    Vtl::CPtr<const CTableStructure> first, Vtl::CPtr<const CTableStructure> second)
    : first(std::move(first)), second(std::move(second))
{
}

CTableStructuresPair CTableStructuresPair::GetSwapped() const
{
    return {second, first};
}

bool CTableStructuresPair::HaveSameSplitPoints(bool) const
{
    NotBuiltYet("TableStructures");
    return false;
}

auto CTableStructuresPair::GetStrips(bool) const -> Vtl::CArray<CStrip>
{
    return {};
}

const CDifferentCells& CTableStructuresPair::GetSplitCellsOfFirst() const
{
    splitCells = std::make_shared<const CSplitCells>();
    return splitCells->OfFirst;
}

const CDifferentCells& CTableStructuresPair::GetSplitCellsOfSecond() const
{
    splitCells = std::make_shared<const CSplitCells>();
    return splitCells->OfSecond;
}

}
