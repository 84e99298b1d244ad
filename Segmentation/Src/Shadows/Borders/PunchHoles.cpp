/*
 * Picks out of the words in a region those that look like the round dark blots of a hole punch. A
 * word first has to pass by its size and its count of black pixels, then by how well the outline
 * of its ink follows one circle. The two qualities are multiplied into the quality of the
 * hypothesis, and a blot with writing in it is dropped whatever its quality.
 */
#include "Shadows/Borders/PunchHoles.h"

#include "Platform/Image/RunList.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

#include <cmath>
#include <numbers>

namespace Velmora {

namespace {

// As much ink as a disc of its size has, as wide as high, and larger than letters, but not much.
CQuality scoreSize(const CWordFragment& word, int textHeight)
{
    const int width = word.GetRect().Width(), height = word.GetRect().Height();
    const int shorter = std::min(width, height), longer = std::max(width, height);
    // The radius is the mean of half the width and half the height. A word of 40 by 40 pixels has
    // radius 20 and a disc of 1257 pixels, so ink from 1131 to 1382 scores best, and 628 or less
    // or 1885 or more scores worst. A filled square of that size, with 1600, already loses
    // quality.
    const double radius = (width + height) / 4.;
    const long long disc = Vtl::Round(radius * radius * std::numbers::pi), ink = word.RasterInfo->BlackPixels;
    return CalculateAscendingQuality(ink, disc / 2, 9 * disc / 10) *
           CalculateDescendingQuality(ink, 11 * disc / 10, 15 * disc / 10) *
           CalculateDescendingQuality(Vtl::rational(longer, shorter), {11, 10}, {15, 10}) *
           CalculateDescendingQuality(longer, 3 * textHeight, 5 * textHeight) *
           CalculateAscendingQuality(shorter, 3 * textHeight / 4, 15 * textHeight / 10);
}

// Cell i tells how many ends of the ink's rows lie about i pixels away from its centre.
Vtl::CArray<int> buildRadialProfile(const Image::IRegion& ink, int maxRadius, int tolerance)
{
    // The centre comes from the ink's own rectangle, so it doesn't matter in which coordinates the
    // ink lies.
    const CSRect rect = GetRegionRect(ink);
    CProfileBuilder builder({0, maxRadius});
    for (int y = rect.top; y < rect.bottom; ++y) {
        for (const CSInterval* run = ink.GetRow(y); !Image::IsEndOfRuns(*run); ++run) {
            for (const int x : {run->start, run->end}) {
                const int radius = Vtl::Round(std::hypot(x - GetCenterX(rect), y - GetCenterY(rect)));
                builder.Add({radius - tolerance, radius + tolerance});
            }
        }
    }
    return builder.Build();
}

CRegionPtr getInk(const CPageContent& content, const CSRect& rect)
{
    const auto image = ImageWrapper::CutImage(*content.ExtendedImage->GetImage(), rect);
    return ImageWrapper::GetImageServices()->CreateInkRegion(image);
}

// Page numbers may be printed white on a dark disc.
bool isWrittenOn(const Image::IRegion& ink)
{
    const CRegionPtr hull = ink.Clone();
    FillRowGaps(*hull);
    return 20 * (hull->GetArea() - ink.GetArea()) > hull->GetArea();
}

// How much of the outline lies on one circle. Each row of a disc has two ends there.
CQuality scoreRoundness(const CSRect& rect, const Image::IRegion& ink, int resolution)
{
    // Holes in the ink would add row ends that don't belong to the outline. They are filled in a
    // copy, because isWrittenOn still needs the gaps.
    const CRegionPtr filled = ink.Clone();
    FillHoles(*filled);
    const int tolerance = PointsToPixels(1, resolution);
    const int maxRadius = 2 * (rect.Width() + rect.Height()), radius = (rect.Width() + rect.Height() + 2) / 4;
    const Vtl::CArray<int> profile = buildRadialProfile(*filled, maxRadius, tolerance);
    // The circle must also have the radius that the rectangle suggests, give or take the
    // tolerance.
    const int best =
        HistogramFindMaximum(profile, std::max(radius - tolerance, 0), std::min(radius + tolerance, maxRadius));
    // Rows with several runs can bring more than two ends, hence the cap. With a height of 40, 60
    // ends on the circle give 60 of 80.
    return QualityOfRatio(std::min(profile[best], 2 * rect.Height()), 2 * rect.Height());
}

}

Vtl::CArray<CShadowPunchHypothesis> FindPunchHoles(
    const Image::IRegion& region, const CPageContent& content, const CSRect& textKernelRect, int textHeight)
{
    constexpr CQuality minQuality(512);
    Vtl::CArray<CShadowPunchHypothesis> holes;
    for (const CWordFragment* word : CollectObjectsInside(*content.WordFragments, GetRegionRect(region), region)) {
        if (Contains(textKernelRect, word->GetRect()) || word->IsInverted || !word->RasterInfo)
            continue;
        const CQuality sizeQuality = scoreSize(*word, textHeight);
        // Roundness can only lower the product, so a word that fails here needs no ink cut from
        // the image.
        if (sizeQuality < minQuality)
            continue;
        const CRegionPtr ink = getInk(content, word->GetRect());
        const CQuality quality = sizeQuality * scoreRoundness(word->GetRect(), *ink, content.GetResolution());
        if (quality > minQuality && !isWrittenOn(*ink))
            holes.Add({word->GetRect(), {word}, quality});
    }
    return holes;
}

}
