#include "Charts/Bars/Finders/SolidBarsFinder.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CBarGroup FindSolidBars(const CChartsArea&, const CBarArea&)
{
    NotBuiltYet("SolidBarsFinder");
    return {};
}

CBarGroup FindSolidBarsAlongBase(const CChartsArea&, const CBarArea&)
{
    NotBuiltYet("SolidBarsFinder");
    return {};
}

Vtl::CArray<CSRect> RefindSolidBars(const CChartsArea&, const CBarChart&)
{
    NotBuiltYet("SolidBarsFinder");
    return {};
}

}
