#pragma once

#include "Toolset/Src/Separators/SeparatorVariant.h"

// How much of the gap between two rectangles, those of words or lines, is closed by the page's separators of the given
// kinds. Shares go from 0 to 1.

namespace Velmora {

// For rectangles above each other: the share of their common columns that the longest horizontal separator between them
// covers. 0 without common columns or without a gap.
double CalculateHorzSeparatorCoverage(
    const CPageContent& content, const CSRect& a, const CSRect& b, CSeparatorKinds kinds);

struct CVertSeparatorsCoverage {
    double Share = 0;                 // the separators' lengths add up, also where they run side by side
    const CSeparator* Best = nullptr; // the first of the highest quality; null: there are none
};

// For rectangles side by side: the vertical separators between them, from the higher top to the lower bottom.
CVertSeparatorsCoverage CalculateVertSeparatorsCoverage(
    const CPageContent& content, const CSRect& a, const CSRect& b, CSeparatorKinds kinds);

}
