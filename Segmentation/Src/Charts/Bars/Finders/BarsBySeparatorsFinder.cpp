#include "Charts/Bars/Finders/BarsBySeparatorsFinder.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CBarGroup FindBarsBySeparators(const CChartsArea&, const CBarArea&)
{
    NotBuiltYet("BarsBySeparatorsFinder");
    return {};
}

}
