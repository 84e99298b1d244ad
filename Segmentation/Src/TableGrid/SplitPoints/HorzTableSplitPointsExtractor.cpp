#include "TableGrid/SplitPoints/HorzTableSplitPointsExtractor.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CHorzTableSplitPointsExtractor::CHorzTableSplitPointsExtractor(const CSRect&, const CPageContent&,
    const CLineFragments&, const CSeparatorVariants&, int, const CHorzTableSplitPointsOptions&)
{
}

CSplitPoints CHorzTableSplitPointsExtractor::Extract() const
{
    NotBuiltYet("TableGrid");
    return {};
}

}
