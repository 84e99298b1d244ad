#include "Charts/Bars/Finders/BarsByRasterFinder.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CBarGroups FindBarsByRaster(const CChartsArea&, const CSRect&)
{
    NotBuiltYet("BarsByRasterFinder");
    return {};
}

}
