#pragma once

#include "Charts/Bars/BarArea.h"
#include "Charts/ChartsArea.h"

namespace Velmora {

// Finds bars whose long sides are rules, or edges between two tones, and bars that were taken for thick rules.
CBarGroup FindBarsBySeparators(const CChartsArea& area, const CBarArea& barArea);

}
