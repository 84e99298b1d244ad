#include "Charts/Bars/BarChartFrameFinder.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CBarChartFrame CBarChartFrameFinder::FindFrame(const CBarChart&) const
{
    NotBuiltYet("BarChartFrameFinder");
    return {};
}

CBarChartFrame CBarChartFrameFinder::FindFrameAroundRect(const CSRect&) const
{
    NotBuiltYet("BarChartFrameFinder");
    return {};
}

}
