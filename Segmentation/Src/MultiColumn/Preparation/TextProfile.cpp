/*
 * Sums up the heights of words, weighted by their text quality, for each column of pixels, and
 * fits the sides of a rectangle to that profile. All words must be added before the profile is
 * built, and the mass may be asked for only afterwards, since it is read straight from the built
 * array.
 */
#include "MultiColumn/Preparation/TextProfile.h"

#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

int GetMinWordSize(const CPageContent& content)
{
    return PointsToPixels(1, content.GetResolution()) + 1;
}

void CTextProfile::Add(const CWordFragment& word)
{
    const CSRect& rect = word.GetRect();
    textRect |= rect;
    builder.Add(GetColumns(rect), InterpolateByQuality(0, rect.Height(), word.TextQuality));
}

int CTextProfile::GetMass(int x) const
{
    return columns.start <= x && x < columns.end ? profile[x - columns.start] : 0;
}

CSRect CTextProfile::Refine(const CSRect& rect, const CColumnedRegion& region) const
{
    // For a text height of 20 and a rectangle 400 high, a side needs a mass of 50 or a rise of 34,
    // whichever is met further out.
    const int minMass = std::min(3 * region.TextHeight, rect.Height() / 8), minRise = 2 * minMass / 3 + 1;
    const int tolerance = region.HorizontalSpacing + region.TextHeight;
    const int size = profile.Size();
    if (size == 0)
        return rect;

    const int first = std::min(
        HistogramFindFirstNotLess(profile, 0, size, minMass), HistogramFindFirstRise(profile, 0, size, minRise));
    const int left = first + columns.start;
    if (left > rect.right - tolerance)
        return rect;
    const int last = std::max(
        HistogramFindLastNotLess(profile, first, size, minMass), HistogramFindLastRise(profile, first, size, minRise));
    const int right = last + columns.start;
    return {std::abs(left - rect.left) < tolerance ? std::min<int>(left, rect.left) : left, rect.top,
        std::abs(right - rect.right) < tolerance ? std::max<int>(right, rect.right) : right, rect.bottom};
}

}
