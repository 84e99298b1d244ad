#include "TableGrid/TableLinesSplitter.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CPtr<const CLineFragments> SplitLinesBySplitPoints(
    const Vtl::CPtr<const CLineFragments>& lines, const CSRect&, int, const CSplitPoints&, const CSplitPoints&)
{
    NotBuiltYet("TableGrid");
    return lines;
}

}
