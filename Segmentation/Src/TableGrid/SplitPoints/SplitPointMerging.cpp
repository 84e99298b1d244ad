#include "TableGrid/SplitPoints/SplitPointMerging.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

void MergeSplitPoints(CSplitPoints&, int, const CLineFragments*, TSplitPointsAlike)
{
    NotBuiltYet("TableGrid");
}

}
