#pragma once

#include "Charts/Bars/BarArea.h"
#include "Charts/ChartsArea.h"

namespace Velmora {

// Finds the largest sets of bars of one thickness that the separators on the base line allow, for up to three likely
// thicknesses. A set has at least three bars.
CBarGroups FindOptimalBars(const CChartsArea& area, const CBarArea& barArea);

}
