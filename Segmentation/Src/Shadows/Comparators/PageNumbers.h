#pragma once

#include "Shadows/Comparators/ShadowComparisonContext.h"

#include <array>

namespace Velmora {

// What speaks for page numbers in what the first hypothesis keeps and the second cuts off. First come the qualities of
// the lines there, by their elongation: shape, being outside vertical text, ink, being in no picture, white around, no
// rules through it, no pattern, no text of the next page. Then what was read: lines that are just a 1, digits, letters
// that look like digits, how well they could be read, and, negative, lines that couldn't be.
std::array<double, 13> MeasurePageNumbers(const CShadowComparisonContext& context, const CShadowHypothesesPair& pair);

}
