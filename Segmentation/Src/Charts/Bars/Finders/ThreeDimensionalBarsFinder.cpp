#include "Charts/Bars/Finders/ThreeDimensionalBarsFinder.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CBarGroup FindThreeDimensionalBars(const CChartsArea&, const CBarChartFrame&)
{
    NotBuiltYet("ThreeDimensionalBarsFinder");
    return {};
}

}
