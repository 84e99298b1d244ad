#include "Charts/Bars/Finders/OptimalBarsFinder.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CBarGroups FindOptimalBars(const CChartsArea&, const CBarArea&)
{
    NotBuiltYet("OptimalBarsFinder");
    return {};
}

}
