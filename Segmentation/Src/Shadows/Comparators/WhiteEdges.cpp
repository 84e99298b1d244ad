/*
 * Judges the white around a kept page in two ways. The comparator takes the narrowest margin
 * between the kept rectangle and its region. MeasureWhiteIsolation takes, for each side, the strip
 * that the second hypothesis keeps and the first cuts off, and turns it into a profile of white
 * per line of pixels, counted outwards from the kept page. In this it looks for a white band with
 * something dark beyond, and then checks that the dark part is neither text nor print.
 */
#include "Shadows/Comparators/WhiteEdges.h"

#include "Shadows/Context/RegionObjects.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// The narrowest margin decides: 30, 12, 45 and 50 give 12. A kept page that sticks out of its
// region gets 0, not a negative width.
int getFrameWidth(const CShadowFinderResult& result)
{
    // The ampersand belongs to the first name only; region is a value of its own.
    const CSRect &kept = result.KeptRect, region = GetRegionRect(*result.KeptRegion);
    return std::max(0, std::min({kept.left - region.left, kept.top - region.top, region.right - kept.right,
                           region.bottom - kept.bottom}));
}

// Everything dark that reaches into the strip, as rectangles.
Vtl::CArray<CSRect> collectBlackRects(const CShadowComparisonContext& context, const CSRect& strip)
{
    // The rectangles may overlap and reach beyond the strip, so the caller must clip them and
    // allow for ink that is counted twice.
    const CPageContent& content = context.Content;
    Vtl::CArray<CSRect> rects;
    for (const auto& words : {content.WordFragments, content.VertWordFragments}) {
        for (const CWordFragment* word : CollectObjectsInRect(*words, strip)) {
            // A word with a shape is taken apart into its rectangles, since its bounding box would
            // also darken the white between them.
            if (word->HasShape())
                rects.AppendArray(context.Objects.ObjectsCache.GetRects(*word));
            else
                rects.Add(word->GetRect());
        }
    }
    for (const bool isVertical : {false, true}) {
        for (const CSeparatorVariant rule : CollectSeparatorVariantsInRect(content, strip, isVertical, SK_Ruled))
            rects.Add(rule.GetRect());
    }
    for (const CInvertedZone* zone : CollectObjectsInRect(*content.InvertedZones, strip))
        rects.AppendArray(GetRegionSRects(*zone->GetRegion()));
    return rects;
}

// The two sums serve different ends: Weight tells which direction of text is the likelier one,
// Area how much of the place it covers.
struct CTextArea {
    long long Weight = 0; // by quality
    long long Area = 0;   // in the place in question
};
// Words are looked up in the strip and weighed whole, but only their part in the place adds to
// Area. So the direction of the text can be judged on more words than the place alone has.
CTextArea measureText(const CShadowComparisonContext& context, const CWordFragments& words, bool isVertical,
    const CSRect& strip, const CSRect& place)
{
    CTextArea text;
    for (const CWordFragment* word : CollectObjectsInRect(words, strip)) {
        const CSRect& rect = word->GetRect();
        // Words that touch a shadow's zone are left out, as are doubtful ones and those less than
        // half as long along their line as across it. One of 20 by 50 goes, one of 25 by 50 stays.
        const bool isInShadow = std::ranges::any_of(context.Objects.ShadowInvertedZones,
            [&](const CInvertedZone* zone) { return Intersects(zone->GetRect(), rect); });
        if (word->TextQuality < CQuality(512) || isInShadow ||
            2 * GetExtentAlong(rect, isVertical).Length() < GetExtentAcross(rect, isVertical).Length())
            continue;
        text.Weight += InterpolateByQuality(0, static_cast<int>(GetArea(rect)), word->TextQuality);
        text.Area += GetArea(rect & place);
    }
    return text;
}

// In the place, which is part of the strip. Vertical text is expected at the sides only.
long long getTextArea(const CShadowComparisonContext& context, const CSRect& strip, TSide side, const CSRect& place)
{
    // Only one direction is used and the two are not added, as the same ink may have been taken
    // for words in both. The heavier one wins even if its area in the place is smaller, and a tie
    // goes to horizontal text.
    const CTextArea text = measureText(context, *context.Content.WordFragments, /*isVertical*/ false, strip, place);
    if (!IsVerticalSide(side))
        return text.Area;
    const CTextArea vertical =
        measureText(context, *context.Content.VertWordFragments, /*isVertical*/ true, strip, place);
    return vertical.Weight > text.Weight ? vertical.Area : text.Area;
}

// What is surely no trace of the scanner: thin rules along the side, and dark areas with straight sides.
long long getPrintedArea(const CShadowComparisonContext& context, TSide side, const CSRect& place)
{
    long long area = 0;
    for (const CSeparatorVariant rule :
        CollectSeparatorVariantsInRect(context.Content, place, IsVerticalSide(side), SK_Ruled)) {
        // Thin means at most half a text height; a dotted rule counts whatever its thickness.
        if (rule.IsDotted() || std::min(rule.GetWidth(), rule.GetHeight()) <= context.Objects.TextHeight / 2)
            area += GetArea(rule.GetRect() & place);
    }
    for (const CInvertedZone* zone : CollectInvertedZonesInRegion(context.Content, *context.Region)) {
        // A zone with a shape must fill more than 95% of its rectangle: 96 of 100 pixels will do,
        // 95 will not. A zone without one is its rectangle, and OwnRegion is not touched for it.
        const bool isSolid = !zone->HasShape() || 100 * zone->OwnRegion->GetArea() > 95 * GetArea(zone->GetRect());
        // Zones known as shadows are not subtracted, or the very thing looked for would vanish
        // from the dark area.
        if (isSolid && !context.Objects.ShadowInvertedZones.contains(zone))
            area += GetArea(zone->GetRect() & place);
    }
    return area;
}

// How surely what lies beyond the white band is no text, but something dark.
CQuality calculateOutsideQuality(const CShadowComparisonContext& context, const CSRect& strip, TSide side,
    const CSRect& outside, long long blackArea)
{
    static const Vtl::rational goodShare(0.06446303145220572, 1e-6), maxShare(0.48618642249622235, 1e-6);
    // Print is measured by whole rectangles, so the difference may drop to zero or below. Then
    // nothing dark is left to explain, and the division below must not be reached.
    const long long darkArea = blackArea - getPrintedArea(context, side, outside);
    if (darkArea <= 0)
        return CQuality::WorstQuality;
    // With 10000 dark pixels, 600 of text are a share of 0.06 and do no harm, while 5000 are 0.5
    // and leave the worst quality.
    return CalculateDescendingQuality(
        Vtl::rational(getTextArea(context, strip, side, outside), darkArea), goodShare, maxShare);
}

// The strip lies beside the kept page.
CQuality calculateIsolationQuality(const CShadowComparisonContext& context, const CSRect& strip, TSide side)
{
    static const Vtl::rational minWhite(0.9085878389100798, 1e-6); // of a white line; all three by the strip's length
    static const Vtl::rational minMeanWhite(0.49826048867550354, 1e-6), goodMeanWhite(0.765967639292453, 1e-6);
    static const Vtl::rational goodDistance(0.6943391198948295, 1e-6), maxDistance(3.1361935001109025, 1e-6);
    static const Vtl::rational minOutside(0.4231598085619679, 1e-6), goodOutside(2.1204215508131847, 1e-6);

    const bool isVertical = IsVerticalSide(side);
    const int length = GetExtentAlong(strip, isVertical).Length(), textHeight = context.Objects.TextHeight;
    const auto inLengths = [&](const Vtl::rational& share) { return RoundRational(length * share); };
    const auto inTextHeights = [&](const Vtl::rational& factor) { return RoundRational(textHeight * factor); };

    // The white of each line of pixels, from the kept page outwards.
    CProfileBuilder black(GetExtentAcross(strip, isVertical));
    // Each rectangle darkens the lines it crosses by its length along the side. It is clipped
    // first, so that nothing outside the strip is counted.
    for (const CSRect& rect : collectBlackRects(context, strip)) {
        const CSRect inside = rect & strip;
        black.Add(GetExtentAcross(inside, isVertical), GetExtentAlong(inside, isVertical).Length());
    }
    Vtl::CArray<int> white = black.Build();
    // Overlapping rectangles are counted twice: two of 70 in a strip 100 long would leave -40, so
    // the white stops at 0.
    for (int& line : white)
        line = std::max(length - line, 0);
    // On the left and at the top the kept page lies at the end of the strip. Once reversed, index
    // 0 is next to the kept page on each side, and what follows needs no further distinction of
    // direction.
    if (IsStartSide(side))
        std::ranges::reverse(white);

    const int width = white.Size(), minWhiteLength = inLengths(minWhite);
    const int firstWhite = HistogramFindFirstNotLess(white, 0, width, minWhiteLength);
    const int firstDark = HistogramFindFirstNotGreater(white, firstWhite, width, minWhiteLength - 1);
    const int shift = IsStartSide(side) ? 1 : 0; // on the left and at the top the band counts as one line further out
    const int start = firstWhite + shift, end = std::min(firstDark + shift, width);
    // Without any white line the band is empty, and the mean below would divide by zero.
    if (start >= end)
        return CQuality::WorstQuality;
    const int meanWhite = static_cast<int>(HistogramSum(white, start, end) / (end - start));
    // The band must be wide, have something beyond it and lie near the kept page. White that runs
    // on to the strip's outer edge leaves a width of 0 beyond it and divides nothing. With a text
    // height of 20, a band of 20 pixels counts for nothing and one of 180 fully.
    const CQuality bandQuality =
        CalculateAscendingQuality(meanWhite, inLengths(minMeanWhite), inLengths(goodMeanWhite)) *
        CalculateAscendingQuality(end - start, textHeight, 9 * textHeight) *
        CalculateAscendingQuality(width - end, inTextHeights(minOutside), inTextHeights(goodOutside)) *
        CalculateDescendingQuality(start, inTextHeights(goodDistance), inTextHeights(maxDistance));
    // Saves the search for text and print when the band alone has already failed.
    if (bandQuality == CQuality::WorstQuality)
        return bandQuality;

    const CSInterval across = GetExtentAcross(strip, isVertical);
    // The profile may be reversed but the rectangle is not, so the outer part lies at either end.
    // For a strip from 100 to 200 and an end of 40, it is 100 to 160 on the left and 140 to 200 on
    // the right.
    const CSRect outside = IsStartSide(side) ? ReplaceAcross(strip, isVertical, across.start, across.end - end)
                                             : ReplaceAcross(strip, isVertical, across.start + end, across.end);
    // What is not white in the profile from the band's end outwards is black, so overlaps do not
    // count twice here.
    const long long blackArea = GetArea(outside) - HistogramSum(white, end, width);
    return bandQuality * calculateOutsideQuality(context, strip, side, outside, blackArea);
}

}

// A page that touches its region on a single side has no frame at all, however wide the other
// margins are. The scale is two text heights, so the vote does not hang on the resolution.
int CShadowHypothesesComparatorByWhiteFrame::Compare(const CShadowHypothesesPair& pair) const
{
    return VoteByDifference(
        getFrameWidth(pair.First.Result) - getFrameWidth(pair.Second.Result), 2 * params.Objects.TextHeight);
}

std::array<double, 4> MeasureWhiteIsolation(const CShadowComparisonContext& context, const CShadowHypothesesPair& pair)
{
    // A side where the second hypothesis keeps no more than the first has an empty strip and stays
    // 0. The result is indexed by the side itself, so the order of AllSides does not matter.
    std::array<double, 4> isolation{};
    for (const TSide side : AllSides) {
        const CSRect strip =
            GetStripBeside(pair.First.Result.KeptRect, side, GetSideCoordinate(pair.Second.Result.KeptRect, side));
        if (!strip.IsEmpty())
            isolation[side] = calculateIsolationQuality(context, strip, side).ToDouble();
    }
    return isolation;
}

}
