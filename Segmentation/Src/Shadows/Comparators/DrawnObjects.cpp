#include "Shadows/Comparators/DrawnObjects.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

std::array<double, 8> MeasureCutCharts(const CShadowComparisonContext&, const CShadowHypothesis&)
{
    NotBuiltYet("MeasureCutCharts");
    return {};
}

std::array<double, 8> MeasureKeptHandwriting(const CShadowComparisonContext&, const CShadowHypothesis&)
{
    return {};
}

}
