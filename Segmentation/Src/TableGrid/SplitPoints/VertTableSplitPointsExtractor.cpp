#include "TableGrid/SplitPoints/VertTableSplitPointsExtractor.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CVertTableSplitPointsExtractor::CVertTableSplitPointsExtractor(const CSRect&, const Corvaine::IPageObjects&,
    const CLineFragments&, const CSeparatorVariants&, int, int, const CTableColumns&, bool)
{
}

CSplitPoints CVertTableSplitPointsExtractor::Extract() const
{
    NotBuiltYet("TableGrid");
    return {};
}

}
