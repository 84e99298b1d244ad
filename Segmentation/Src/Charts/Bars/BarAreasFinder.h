#pragma once

#include "Charts/Bars/BarArea.h"
#include "Charts/ChartsArea.h"

namespace Velmora {

// Finds where bars can stand: lines on which many drawn edges begin or end together, with at least two things side by
// side. First come the areas of columns, then those of lying bars.
CBarAreas FindBarAreas(const CChartsArea& area);

}
