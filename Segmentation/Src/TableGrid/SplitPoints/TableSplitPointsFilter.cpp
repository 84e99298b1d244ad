#include "TableGrid/SplitPoints/TableSplitPointsFilter.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTableSplitPointsFilter::CTableSplitPointsFilter(
    const CTableStructuresComparatorCommonParams&, const CTableSplitPointsFilterOptions&)
{
}

CTableSplitPoints CTableSplitPointsFilter::Filter(const CSplitPoints&, const CSplitPoints&) const
{
    NotBuiltYet("TableGrid");
    return {};
}

CTableSplitPoints CTableSplitPointsFilter::FilterWithoutBorders(const CSplitPoints&, const CSplitPoints&) const
{
    return {};
}

CSplitPoints CTableSplitPointsFilter::FilterHorz(const CSplitPoints&, const CSplitPoints&) const
{
    return {};
}

CSplitPoints CTableSplitPointsFilter::FilterVert(const CSplitPoints&) const
{
    return {};
}

bool CTableSplitPointsFilter::IsUnreliableSplitPoint(const CSplitPoint&)
{
    return false;
}

}
