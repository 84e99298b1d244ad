#pragma once

#include "Charts/ChartsArea.h"
#include "Charts/GraphicChart.h"

namespace Velmora {

// How well the fragment is drawn with strokes that are no thicker than about half the limit, in pixels, and of which
// only a few lie above each other.
CQuality CalculateDrawnStrokesQuality(const CWordFragment& fragment, int limit);

// How well the fragment fits into the chart as a part of the drawing.
CQuality CalculateDrawingQuality(const CWordFragment& fragment, const CGraphicChart& chart, const CChartsArea& area);

// Lowers the quality by all that speaks against a graphic chart: thin strokes that span it, with axes at its borders
// and text mostly along these, and nothing large that its border cuts.
CQuality RateGraphicChart(const CGraphicChart& chart, const CChartsArea& area, CQuality quality);

}
