#pragma once

#include "Charts/Bars/BarArea.h"
#include "Charts/ChartsArea.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

// Whether lines close a bar at its ends, or run along its sides. Each question has a tolerance of its own, as it is
// asked of bars that are known more or less exactly.

namespace Velmora {

// Lines across the bar

// Whether a line about as long as the bar is thick closes its free end, to the point.
bool IsFreeEndClosed(const CChartsArea& area, const CBarsBase& base, const CSRect& bar);
// The same by the usual thickness of bars, to two and a half points: the bar itself is only a guess.
bool IsFreeEndClosedByUsualLine(const CChartsArea& area, const CBarsBase& base, const CSRect& bar, int barWidth);
// Whether a line as long as the bar is thick closes either end, to a quarter of the text height.
bool IsAnyEndClosed(const CChartsArea& area, const CBarsBase& base, const CSRect& bar);
// Whether something is drawn across both ends, however long, to a quarter of the text height.
bool AreBothEndsCrossed(const CChartsArea& area, const CBarsBase& base, const CSRect& bar);

// Lines along the bar

// Whether black lines run along both long sides, to the point.
bool AreBothSidesDrawn(const CChartsArea& area, const CBarsBase& base, const CSRect& bar);
// Whether the line, which has the bar's direction, touches the bar and runs beside it, to the point.
bool RunsBesideBar(const CChartsArea& area, const CBarsBase& base, const CSRect& bar, const CSRect& line);

// Lines of any direction

// Whether the line lies on one of the two sides of the bar that have its direction, however far it runs: to a quarter
// of the bar, at most half the text height. In a source document any line that meets the bar does.
bool IsOnSideOfBar(const CChartsArea& area, const CSRect& bar, CSeparatorVariant line);

}
