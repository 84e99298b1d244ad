#pragma once

#include "Separators/SeparatorsConglomerate.h"
#include "Toolset/Src/Numbers/Units.h"

// What tables drawn with rules are measured by.

namespace Velmora {

// How far a rule reaches for others, in pixels. A row of dots does so by its own period: that many times.
int GetReach(CSeparatorVariant rule, int usual, const Vtl::rational& dotPeriods);

// Moves the ends of the rectangle to where an eighth of its rules, as counted where most run side by side, begin and
// end. Across them it becomes as wide as they lie. No rule in it: empty.
CSRect TrimToRules(const CSRect& rect, const Vtl::CArray<CSRect>& rules, bool isVertical);

}
