/*
 * Finds the rectangle between two others; shared rows are tried first, so a pair that overlaps
 * both ways counts as lying side by side.
 */
#include "RunningTitles/Hypotheses/TitleMeasures.h"

namespace Velmora {

CSRect GetGapRect(const CSRect& a, const CSRect& b)
{
    // Columns 10..50 and 70..90 give 50..70; overlapping ones, 10..50 and 40..90, give a left of
    // 50 beyond a right of 40.
    const CSRect between(
        std::min(a.right, b.right), std::min(a.bottom, b.bottom), std::max(a.left, b.left), std::max(a.top, b.top));
    if (Intersects(GetRows(a), GetRows(b)))
        return {between.left, std::max(a.top, b.top), between.right, std::min(a.bottom, b.bottom)};
    if (Intersects(GetColumns(a), GetColumns(b)))
        return {std::max(a.left, b.left), between.top, std::min(a.right, b.right), between.bottom};
    return {};
}

}
