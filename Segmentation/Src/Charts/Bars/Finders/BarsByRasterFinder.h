#pragma once

#include "Charts/Bars/BarArea.h"
#include "Charts/ChartsArea.h"

namespace Velmora {

// Finds filled bars inside a big component. Those that stand free give the thickness, by which the others, grown
// together or touched by something, are cut out. Bars that are all equally long get a group for either end.
CBarGroups FindBarsByRaster(const CChartsArea& area, const CSRect& componentRect);

}
