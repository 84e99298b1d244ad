#pragma once

#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

// What speaks against two neighbours, words or lines, standing in one block. Scores and shares go from 0 (nothing)
// to 1.

namespace Velmora {

// 0 up to low, 1 from high on.
inline double GetRisingScore(int value, int low, int high)
{
    return CalculateAscendingQuality(value, low, high).ToDouble();
}
inline double GetDifferenceScore(CQuality a, CQuality b)
{
    return CQuality(QualityDifference(a, b)).ToDouble();
}
// For rectangles side by side: a gap of four units scores 1.
inline double GetHorzGapScore(const CSRect& a, const CSRect& b, int unit)
{
    return GetRisingScore(GetHorzGap(a, b), 0, 4 * unit);
}

// How much of the gap between two rectangles is closed by the page's separators of the given kinds.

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
