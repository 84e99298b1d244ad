#include "Charts/Bars/Finders/BarsBySeparatorsReFinder.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CArray<CSRect> RefindBarsBySeparators(const CChartsArea&, const CBarChart&)
{
    NotBuiltYet("BarsBySeparatorsReFinder");
    return {};
}

}
