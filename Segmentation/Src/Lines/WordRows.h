#pragma once

#include "Platform/Objects/WordFragment.h"
#include "Toolset/Src/Geometry/Intervals.h"

#include <array>
#include <optional>
#include <span>

// The words of one horizontal line, or of a stretch of it: where they leave gaps, and on which level their letters
// stand.

namespace Velmora {

// In any order; at least one.
using CWordRow = std::span<const Vtl::CPtr<const CWordFragment>>;
// Both parts keep the order of the words.
using CDividedRow = std::array<Vtl::CArray<Vtl::CPtr<const CWordFragment>>, 2>;

// The columns between the words that none of them covers, from left to right.
CIntervals FindWordGaps(CWordRow words);
// The left part, then the right one.
CDividedRow DivideAtGap(CWordRow words, CSInterval gap);

// The rows that most letters fill; all rows of the words if these would be fewer than a quarter of them.
CSInterval CalculateKernelBand(CWordRow words);

// Divides at one of the gaps if the text at one end stands clearly higher or lower than the row as a whole, as where a
// line of one column runs on into the next. That end is the second part.
std::optional<CDividedRow> DivideAtLevelStep(CWordRow words, const CIntervals& gaps, int resolution);

}
