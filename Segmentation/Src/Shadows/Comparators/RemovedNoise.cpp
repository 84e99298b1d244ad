/*
 * Votes for the hypothesis that cuts off more noise. measure takes the strips that the first
 * hypothesis cuts off and the second keeps, has noise found there, and turns its area, weighted by
 * quality, into a vote. Three of the finders judge words and differ only in the rating they pass
 * to findNoiseWords, which collects the words and spares those on text frames. FindPunchNoise
 * works on punch hypotheses instead and needs several on one side of the page.
 */
#include "Shadows/Comparators/RemovedNoise.h"

#include "Shadows/Comparators/RemovedObjects.h"
#include "Shadows/Comparators/TextFrames.h"
#include "Shadows/Context/ShadowMeasures.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Units.h"

// Each kind of noise is told by a few signs, whose qualities are multiplied. The signs that cost least come first: most
// words fail one of them.

namespace Velmora {

int CShadowHypothesesComparatorByRemovedNoise::measure(const CShadowHypothesesPair& pair) const
{
    const Vtl::CArray<CSRect> strips =
        CollectStripsOutsidePageRect(pair.First.Result.KeptRect, pair.Second.Result.KeptRect);
    if (strips.empty())
        return 0;
    const CRegionPtr region = CreateRegionFromSRects(strips);
    long long area = 0;
    // Only the part of the noise inside the strips counts, in proportion to its quality, which is
    // out of 1024: 2000 pixels at 512 add 1000.
    for (const CNoise& noise : find(params, pair.First, strips))
        area += Vtl::RoundDiv(region->GetAreaInRegion(*noise.Region) * noise.Quality.Value(), 1024);
    const int textHeight = params.Objects.TextHeight;
    // With a text height of 30 the vote is full from 45000 weighted pixels on.
    return ToVote(CalculateAscendingQuality(area, 0, 50LL * textHeight * textHeight));
}

// Words

// Whether rules with text inside protect it.
static bool isOnTextFrame(const CSRect& rect, const CShadowComparisonContext& context)
{
    return std::ranges::any_of(std::array{RateBoxes, RateConglomerates}, [&](const auto& rate) {
        // A text quality of 102 is only a tenth of the full 1024, so a frame with even faint signs
        // of text protects the words it touches.
        return std::ranges::any_of(context.Get(rate),
            [&](const CTextFrame& frame) { return frame.TextQuality >= 102 && Intersects(frame.Rect, rect); });
    });
}

// The words that the hypothesis cuts off in the strips, as far as rating them gives more than the worst quality.
template<class TRate>
static Vtl::CArray<CNoise> findNoiseWords(const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis,
    const Vtl::CArray<CSRect>& strips, const TRate& rate)
{
    Vtl::CArray<CNoise> noises;
    for (const CWordFragment* word :
        CollectShadowsInStrips(*hypothesis.SearchContext.WordFragments, hypothesis, strips)) {
        const CQuality quality = rate(*word);
        // The frames are looked through only for words whose rating left something.
        if (quality != CQuality::WorstQuality && !isOnTextFrame(word->GetRect(), context))
            noises.Add({word->GetRegion(), quality});
    }
    return noises;
}

static CQuality rateDistanceFromPictures(const CSRect& rect, const CShadowContextObjects& objects)
{
    const int textHeight = objects.TextHeight;
    CQuality quality = CQuality::BestQuality;
    const auto add = [&](const CSRect& picture) {
        // Both gaps must be small for a picture to matter. With a text height of 40, a word within
        // 10 pixels in both directions loses all its quality, while one 40 pixels away in either
        // direction loses none.
        quality = quality * !(CalculateDescendingQuality(GetHorzGap(picture, rect), textHeight / 4, textHeight) *
                                CalculateDescendingQuality(GetVertGap(picture, rect), textHeight / 4, textHeight));
    };
    for (const CPictureLikeObject& picture : objects.PictureLikeObjects)
        add(picture.Rect);
    for (const auto& region : objects.TextlessPictures)
        add(GetRegionRect(*region));
    return quality;
}

// How much of the rectangle components cover that are larger than a point.
static CQuality rateComponentsCoverage(const CSRect& rect, const CPageContent& content)
{
    const int minSize = PointsToPixels(1, content.GetResolution());
    CSRect covered;
    for (const CRasterComponent* component : CollectObjectsInRect(*content.RasterComponents, rect)) {
        const CSRect& own = component->GetRect();
        // What grows here is the common box of the components, not the sum of their areas: two of
        // them at opposite corners cover the whole rectangle.
        if (std::max(own.Width(), own.Height()) >= minSize)
            covered |= own;
    }
    return CalculateAscendingQuality(GetArea(covered & rect), GetArea(rect) / 3, GetArea(rect));
}

Vtl::CArray<CNoise> FindBinarizationNoise(
    const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis, const Vtl::CArray<CSRect>& strips)
{
    if (context.Content.GradientImages[0] == nullptr) // the page came in black and white
        return {};
    const int textHeight = context.Objects.TextHeight;
    return findNoiseWords(context, hypothesis, strips, [&](const CWordFragment& word) {
        const CSRect& rect = word.GetRect();
        if (!word.RasterInfo)
            return CQuality::WorstQuality;
        // The word must be near the left or right border and not too thin: its shorter side gets
        // nothing up to half a text height and the full quality from a whole one.
        const CQuality shape =
            RateBorderCloseness(GetColumns(context.Content.GetPageRect()), GetColumns(rect), 0, 5 * textHeight) *
            CalculateAscendingQuality(std::min(rect.Width(), rect.Height()), textHeight / 2, textHeight);
        const CQuality noText = CalculateDescendingQuality(word.TextQuality.Value(), 614, 921);
        // The signs that follow go through pictures and components. They could not raise a product
        // that is already at its worst, so leaving here changes no result.
        if (shape * noText == CQuality::WorstQuality)
            return CQuality::WorstQuality;
        // Coverage is negated: a word whose larger components span its whole box is not this kind
        // of noise, while one made up of specks is.
        return shape * rateDistanceFromPictures(rect, context.Objects) * noText *
               !rateComponentsCoverage(rect, context.Content);
    });
}

// How little of the inverted zones it has.
static CQuality rateInvertedZones(const CSRect& rect, const CPageContent& content)
{
    CQuality quality = CQuality::BestQuality;
    for (const CInvertedZone* zone : CollectObjectsInRect(*content.InvertedZones, rect))
        quality =
            quality * !(zone->Quality * QualityOfRatio(GetArea(zone->GetRect() & rect), GetArea(zone->GetRect())));
    return quality;
}

Vtl::CArray<CNoise> FindMarginNoise(
    const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis, const Vtl::CArray<CSRect>& strips)
{
    const CSRect &page = context.Content.GetPageRect(), &kernel = context.Objects.TextKernel.Rect;
    const int maxDistance = 2 * context.Objects.TextHeight;
    return findNoiseWords(context, hypothesis, strips, [&](const CWordFragment& word) {
        const CSRect& rect = word.GetRect();
        const CQuality closeness = RateBorderCloseness(GetColumns(page), GetColumns(rect), 0, maxDistance) *
                                   RateBorderCloseness(GetRows(page), GetRows(rect), 0, maxDistance);
        // Only a word whose box covers more than a fifth of the text kernel can score, and it must
        // also come close to the page borders both in columns and in rows.
        const CQuality reachesOverText =
            CalculateAscendingQuality(GetArea(rect & kernel), GetArea(kernel) / 5, GetArea(kernel));
        const CQuality quality = reachesOverText * closeness;
        return quality == CQuality::WorstQuality ? quality : quality * rateInvertedZones(rect, context.Content);
    });
}

// Whether it lies in the text of the page, on a picture, or in a longer line of text.
static bool isPartOfContent(const CWordFragment& word, const CShadowComparisonContext& context)
{
    const CSRect& rect = word.GetRect();
    // The line must have more than five times the word's area, so a stroke that forms a short line
    // by itself isn't protected by that line: for a box of 600 pixels it takes more than 3000.
    return Intersects(word, context.Objects.TextKernel.Rect) ||
           std::ranges::any_of(context.Objects.Pictures,
               [&](const auto& region) {
                   // The rectangles are compared first, which spares most regions the exact test.
                   return Intersects(GetRegionRect(*region), rect) && RegionIntersects(*region, word);
               }) ||
           std::ranges::any_of(context.Objects.CollectLinesInRect(rect),
               [&](const CLineFragment* line) { return GetArea(line->GetRect()) > 5 * GetArea(rect); });
}

Vtl::CArray<CNoise> FindSmallElongatedNoise(
    const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis, const Vtl::CArray<CSRect>& strips)
{
    const int textHeight = context.Objects.TextHeight;
    return findNoiseWords(context, hypothesis, strips, [&](const CWordFragment& word) {
        const CSRect& rect = word.GetRect();
        const int width = rect.Width(), height = rect.Height();
        const auto& ink = word.RasterInfo;
        // Only a single upright piece of ink without holes goes on. The test for missing ink has
        // to stand before its fields are read.
        if (width > height || !ink || ink->HoleCount != 0 || ink->Components.Size() != 1)
            return CQuality::WorstQuality;
        // A stroke of 10 by 30 pixels is elongated enough for the full quality, one of 12 by 24
        // gets none. The lower the stroke, the better, up to three text heights, where nothing is
        // left.
        const CQuality quality =
            CalculateDescendingQuality(height, 0, 3 * textHeight) *
            RateBorderCloseness(GetColumns(context.Content.GetPageRect()), GetColumns(rect), 0, 5 * textHeight) *
            CalculateAscendingQuality(Vtl::rational(height, width), 2, 3);
        return quality == CQuality::WorstQuality || isPartOfContent(word, context) ? CQuality::WorstQuality : quality;
    });
}

// Holes

static CQuality rateText(const CLineFragment& line)
{
    return CalculateAscendingQuality(line.GetTextQuality().Value(), 614, 819);
}

// How little of it lines cover that are long or surely text.
static CQuality rateTextCoverage(const CSRect& hole, const CLines& lines)
{
    CQuality quality = CQuality::BestQuality;
    for (const CLineFragment* line : lines) {
        const CSRect& rect = line->GetRect();
        const Vtl::rational elongation(std::max(rect.Width(), rect.Height()), std::min(rect.Width(), rect.Height()));
        // Either length or text quality is enough to make a line count, and it takes away quality
        // by the share of the hole it covers: a line that is surely text over half the hole leaves
        // half.
        quality = quality * !((CalculateAscendingQuality(elongation, 5, 15) | rateText(*line)) *
                                QualityOfRatio(GetArea(rect & hole), GetArea(hole)));
    }
    return quality;
}

Vtl::CArray<CNoise> FindPunchNoise(
    const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis, const Vtl::CArray<CSRect>& strips)
{
    const CSRect &kept = hypothesis.Result.KeptRect, area = GetRegionRect(*context.Region);
    const auto collectLines = [&](const CSRect& rect) {
        CLines lines = context.Objects.CollectLinesInRect(rect);
        // The margin lines are added so that vertical text along the edge speaks against a hole as
        // well.
        lines.AppendArray(CollectObjectsInRect(context.GetMarginLines(), rect));
        return lines;
    };

    Vtl::CArray<const CShadowPunchHypothesis*> holes[2]; // on the right, on the left
    for (const CShadowPunchHypothesis& hole : context.Objects.PunchHypotheses) {
        // A hole must reach out of the kept rectangle on the left or the right; one that reaches
        // out on both sides is taken as a left one.
        const bool isLeft = hole.Rect.left < kept.left;
        if (Intersects(GetRows(hole.Rect), GetRows(kept)) && (isLeft || hole.Rect.right > kept.right) &&
            std::max(hole.Rect.Width(), hole.Rect.Height()) <= 3 * context.Objects.TextHeight)
            holes[isLeft].Add(&hole);
    }

    Vtl::CArray<CNoise> noises;
    for (const bool isLeft : {true, false}) {
        // A lone hole on a side is not taken for punching, as punched sheets have at least two
        // there.
        if (holes[isLeft].Size() < 2)
            continue;
        for (const CShadowPunchHypothesis* hole : holes[isLeft]) {
            const CSRect& rect = hole->Rect;
            // This test comes after the count, so a hole outside the strips still serves as the
            // partner of one inside.
            if (!IntersectsAnyRect(rect, strips))
                continue;
            // Between the hole and the border there is no text.
            const CSRect band = isLeft ? CSRect(area.left, area.top, rect.right, area.bottom)
                                       : CSRect(rect.left, area.top, area.right, area.bottom);
            // The band runs over the full height, so text above or below the hole lowers its
            // quality too, provided that it touches the strips.
            CQuality emptyBand = CQuality::BestQuality;
            for (const CLineFragment* line : collectLines(band)) {
                if (IntersectsAnyRect(line->GetRect(), strips))
                    emptyBand = emptyBand * !rateText(*line);
            }
            noises.Add(
                {Image::CreateRegion(rect), hole->Quality * rateTextCoverage(rect, collectLines(rect)) * emptyBand});
        }
    }
    return noises;
}

}
