#pragma once

#include "Charts/Bars/BarArea.h"
#include "Charts/ChartsArea.h"

namespace Velmora {

// Finds black bars that nothing joins, as their axis is too pale to be ink: at least three with one thickness on one line.
// Bars that are all equally long get a group for either end.
CBarGroups FindFreeStandingBars(const CChartsArea& area);

}
