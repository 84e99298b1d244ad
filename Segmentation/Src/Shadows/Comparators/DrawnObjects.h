#pragma once

#include "Shadows/Comparators/ShadowComparisonContext.h"

#include <array>

// Charts that a hypothesis cuts off, and handwriting that it keeps. The first seven values tell how much of them looks
// so in one respect, the last in all; by area.

namespace Velmora {

// By the chart's quality, its size, whole dark areas, no picture over it, its rules, its shape, and uncut lines of
// text.
std::array<double, 8> MeasureCutCharts(const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis);
// By no likeness to a picture, none to print, being in no chart, on no texture, without text, in no text, and its size.
std::array<double, 8> MeasureKeptHandwriting(
    const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis);

}
