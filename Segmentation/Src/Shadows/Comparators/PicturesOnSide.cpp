/*
 * Votes for keeping a picture that the other hypothesis would cut off at the side of the page. For
 * each side, findCutPictures takes the margin outside the kept rectangle, looks there for a long
 * straight edge, and rates what lies between that edge and the page border as a picture. The
 * rating multiplies cheap measures first and asks the classifier only if they come out well.
 * measure then takes the best rating among the sides where the first hypothesis keeps more than
 * the second.
 */
#include "Shadows/Comparators/PicturesOnSide.h"

#include "Pictures/PictureClassifier.h"
#include "Pictures/PictureQualityCalculator.h"
#include "Shadows/Context/ShadowMeasures.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

// A picture at the edge of the page ends inwards with a long straight edge between two tones.

namespace Velmora {

namespace {

// On a page with columns 0 to 1000, a left coordinate of 80 gives 0 to 80 and a right one of 950
// gives 950 to 1000. A coordinate on the page border gives an empty margin.
CSRect getMargin(const CSRect& page, TSide side, int coordinate)
{
    const CSInterval extent = GetExtentAcross(page, IsVerticalSide(side));
    return IsStartSide(side) ? ReplaceAcross(page, IsVerticalSide(side), extent.start, coordinate)
                             : ReplaceAcross(page, IsVerticalSide(side), coordinate, extent.end);
}

// Where in the margin most edges lie, if they are longer than that; the place that is closest to the page's inside.
std::optional<int> findStraightEdge(const CPageContent& content, const CSRect& margin, TSide side, int minLength)
{
    const bool isVertical = IsVerticalSide(side);
    const CSInterval range = GetExtentAcross(margin, isVertical);
    // Each edge adds its length at the places it covers, so an edge broken into pieces still
    // counts as one: pieces of 300 and 500 pixels in the same column make 800 there. The margin
    // must not be empty, or there would be no place to look up.
    CProfileBuilder lengths(range);
    for (const CGradientSeparator* edge : CollectObjectsInRect(*content.GradientSeparators[isVertical], margin))
        lengths.Add(GetExtentAcross(edge->GetRect(), isVertical), GetExtentAlong(edge->GetRect(), isVertical).Length());
    const Vtl::CArray<int> profile = lengths.Build();
    // Among equal maxima, the last one lies furthest inwards on a start side and the first one on
    // an end side.
    const int place = IsStartSide(side) ? HistogramFindLastMaximum(profile, 0, profile.Size())
                                        : HistogramFindMaximum(profile, 0, profile.Size());
    return profile[place] > minLength ? std::optional(range.start + place) : std::nullopt;
}

// Whether what was found there makes up most of the place.
CQuality calculateCoverQuality(const CSRect& rect, const CWords& words, const Vtl::CArray<const CInvertedZone*>& zones)
{
    static const Vtl::rational minCover(0.08388319630447764, 1e-6), goodCover(0.6152378984418952, 1e-6);
    // Areas are simply added, so where a word and an inverted zone overlap, the common part counts
    // twice.
    return CalculateAscendingQuality(
        Vtl::rational(SumRectAreas(words) + SumRectAreas(zones), GetArea(rect)), minCover, goodCover);
}

// Whether it makes up nearly all of its ink.
CQuality calculateInkQuality(const CPageContent& content, const CSRect& rect, const CWords& words,
    const Vtl::CArray<const CInvertedZone*>& zones)
{
    static const Vtl::rational goodRest(0.014741108541088354, 1e-6), maxRest(0.06868156641879687, 1e-6);
    long long ink = 0;
    // A word without raster information adds no ink of its own, which makes the rest of the ink in
    // the rectangle look larger.
    for (const CWordFragment* word : words)
        ink += word->RasterInfo ? word->RasterInfo->BlackPixels : 0;
    return CalculateOwnInkQuality(rect, content, zones, ink, goodRest, maxRest);
}

CQuality calculatePictureQuality(const CShadowComparisonContext& context, const CSRect& rect)
{
    constexpr CQuality minQuality(513); // to be looked at more closely
    const int textHeight = context.Objects.TextHeight;
    const CWords words = CollectObjectsMostlyInRect(*context.Content.WordFragments, rect, textHeight);
    const auto zones = CollectObjectsMostlyInRect(*context.Content.InvertedZones, rect, textHeight);
    const CPictureQualityCalculator calculator(*context.Page, textHeight);
    // Every factor can only lower the product, so one bad sign is enough to rule the picture out.
    // With a text height of 30, the shorter side gets nothing up to 90 pixels and the full quality
    // from 270.
    const CQuality quality =
        calculator.CalculateSizeQuality(rect) * calculator.CalculateQuality(rect, words) *
        CalculateAscendingQuality(std::min(rect.Width(), rect.Height()), 3 * textHeight, 9 * textHeight) *
        calculateCoverQuality(rect, words, zones) * calculateInkQuality(context.Content, rect, words, zones);
    if (quality < minQuality)
        return CQuality::WorstQuality;
    // The classifier's estimate is a further factor: it can lower the quality found so far but not
    // rescue a poor one.
    return quality * CPictureClassifier(*context.Page)
                         .EstimatePictureProbability(*Image::CreateRegion(rect), TPictureQuestion::IsDescriptive);
}

// How surely the hypothesis cuts off a picture, by TSide.
std::array<CQuality, 4> findCutPictures(const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis)
{
    static const Vtl::rational minEdgeLength(0.6956472840502719, 1e-6); // of the kept page

    const CSRect &page = context.Content.GetPageRect(), &kept = hypothesis.Result.KeptRect;
    std::array<CQuality, 4> qualities;
    for (const TSide side : AllSides) {
        // This stays the answer for a side with no margin, no edge that is long enough, or an edge
        // right at the page border.
        qualities[side] = CQuality::WorstQuality;
        const CSRect margin = getMargin(page, side, GetSideCoordinate(kept, side));
        if (margin.IsEmpty())
            continue;
        const int length = IsVerticalSide(side) ? kept.Width() : kept.Height();
        const auto edge = findStraightEdge(context.Content, margin, side, RoundRational(length * minEdgeLength));
        if (!edge)
            continue;
        // The picture runs from the edge outwards to the page border; what lies between the edge
        // and the kept rectangle is left out of the rating.
        const CSRect picture = getMargin(page, side, *edge);
        if (!picture.IsEmpty())
            qualities[side] = calculatePictureQuality(context, picture);
    }
    return qualities;
}

}

int CShadowHypothesesComparatorByPictureOnSide::measure(const CShadowHypothesesPair& pair) const
{
    // What speaks for the first is a picture that only the second cuts off.
    const CSRect &kept = pair.First.Result.KeptRect, &other = pair.Second.Result.KeptRect;
    CQuality quality = CQuality::WorstQuality;
    for (const TSide side : AllSides) {
        // The strip only decides whether the side counts. The picture itself is rated in the whole
        // margin that the second hypothesis cuts off, even if the first cuts off a part of it too.
        if (!GetStripBeside(other, side, GetSideCoordinate(kept, side)).IsEmpty())
            quality = std::max(quality, params.Get(findCutPictures, pair.Second)[side]);
    }
    return ToVote(quality);
}

}
