#pragma once

#include "MultiColumn/ColumnedRegion.h"

#include <array>

// What the separators of a region say about equal columns in a rectangle that isn't empty.

namespace Velmora {

// For each number of columns, how much of the lines at which they would meet has separators along it, in 1/1000.
using CSeparatorsScores = std::array<int, MaxColumnsCount + 1>;
inline constexpr int GoodSeparatorsScore = 800;

CSeparatorsScores CalculateSeparatorsScores(const CColumnedRegion& region, const CSRect& rect);
// The numbers of columns that the separators speak for. Of two that divide each other, the one whose separators are as
// strong all over.
CColumnsCounts SelectCountsBySeparators(
    const CColumnedRegion& region, const CSRect& rect, const CSeparatorsScores& scores);

}
