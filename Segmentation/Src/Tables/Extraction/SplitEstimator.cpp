/*
 * Rates how well a split point of a table would go on through a zone beside it. The constructor
 * builds a profile of the words' ink across the split direction, once, as running sums; Estimate
 * then looks for the best gap near the split point and lowers its quality if there is text on only
 * one side or on neither. Split points must have the direction given to the constructor. Positions
 * in the profile count from the zone's start, so page coordinates are shifted by the origin and
 * clipped before use.
 */
#include "Tables/Extraction/SplitEstimator.h"

#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

#include <numeric>

namespace Velmora {

// At or below this a gap is not called clean, and the text beside it is no longer looked at.
static constexpr CQuality poorGap(128);

CSplitEstimator::CSplitEstimator(
    const CPageContent& content, const CTableStructure& table, const CSRect& zone, const CWords& words, bool isVertical)
    : resolution(content.GetResolution()),
      textHeight(std::max(table.GetTextHeight(), 0)),
      zone(zone),
      isVertical(isVertical),
      origin(GetExtentAcross(zone, isVertical).start)
{
    Vtl::CheckInternal(!zone.IsEmpty());
    buildProfile(content, table.GetRect(), words);
}

void CSplitEstimator::buildProfile(const CPageContent& content, const CSRect& tableRect, const CWords& words)
{
    // What lies in the band of a rule is the rule itself, or touches it.
    const CSRect area = zone | tableRect;
    // Indexed by direction: the horizontal bands must come first and the vertical ones second.
    const CIntervals bands[] = {findSeparatorBands(content, area, false), findSeparatorBands(content, area, true)};
    const auto liesOnSeparator = [&](const CSRect& rect, bool isBandVertical) {
        return std::ranges::any_of(bands[isBandVertical],
            [&](CSInterval band) { return Contains(band, GetExtentAcross(rect, isBandVertical)); });
    };

    CProfileBuilder profile(GetExtentAcross(zone, isVertical));
    for (const CWordFragment* word : words) {
        const CSRect& rect = word->GetRect();
        // Left out are vertical words, specks smaller than a third of the text height, and
        // whatever covers the whole zone or looks like a drawing, since each of them would fill
        // gaps that are there for the text.
        if (word->IsVertical || !Intersects(rect, zone) || std::max(rect.Width(), rect.Height()) < textHeight / 3 ||
            Contains(rect, zone) || isLargeDrawing(*word))
            continue;
        const CSRect kernel = word->CalculateRoughKernelRect() & zone;
        // Each position across gets the length that the word covers along the split direction, so
        // a long word weighs more than a short one.
        if (!kernel.IsEmpty() && !liesOnSeparator(kernel, false) && !liesOnSeparator(kernel, true))
            profile.Add(GetExtentAcross(kernel, isVertical), GetExtentAlong(kernel, isVertical).Length());
    }
    const Vtl::CArray<int> cells = profile.Build();
    inkBefore.SetSize(cells.Size() + 1);
    // Running sums make the ink of any range a difference of two entries: cells 3, 0, 5 give 3, 3,
    // 8 after the first entry. The start value 0LL makes the addition run in long long.
    std::inclusive_scan(cells.begin(), cells.end(), inkBefore.begin() + 1, std::plus(), 0LL);
}

// Around rules that run through a good part of the area; across them.
CIntervals CSplitEstimator::findSeparatorBands(const CPageContent& content, const CSRect& area, bool isVertical) const
{
    // With a text height of 20 the band reaches 6 pixels to each side of the rule.
    const int margin = textHeight / 4 + 1;
    const CSInterval areaAlong = GetExtentAlong(area, isVertical), areaAcross = GetExtentAcross(area, isVertical);
    CIntervals bands;
    for (const CSeparatorVariant& rule : CollectSeparatorVariantsInRect(content, area, isVertical, SK_Ruled)) {
        const CSInterval along = GetExtentAlong(rule.GetRect(), isVertical);
        const CSInterval across = GetExtentAcross(rule.GetRect(), isVertical);
        // A rule of 300 in an area of 1000 needs more than 200 pixels inside; for very long rules
        // half of the area is enough.
        if (Contains(areaAcross, across) &&
            GetOverlap(along, areaAlong) > std::min(2 * along.Length() / 3, areaAlong.Length() / 2))
            bands.Add(GetIntersection(areaAcross, {across.start - margin, across.end + margin}));
    }
    IntervalsSortAndUniteClose(bands, -1);
    return bands;
}

// With a text height of 20 it must be at least 30 high and 320 wide, and have the worst quality
// both as text and as punctuation. If raster data is there, it must also be well filled and have
// at least four holes: 30 by 400 needs 6000 black pixels.
bool CSplitEstimator::isLargeDrawing(const CWordFragment& word) const
{
    const int width = word.GetRect().Width(), height = word.GetRect().Height();
    if (word.XInfo || height < 3 * textHeight / 2 || width < 16 * textHeight ||
        std::max(word.TextQuality, word.PunctuationQuality) > CQuality::WorstQuality)
        return false;
    return !word.RasterInfo || (word.RasterInfo->BlackPixels >= 1LL * height * std::max(8 * textHeight, width / 2) &&
                                   word.RasterInfo->HoleCount >= 4);
}

auto CSplitEstimator::Estimate(const CSplitPoint& splitPoint, const CSplitPoint* previous, const CSplitPoint* next,
    bool isStrict) const -> CEstimate
{
    Vtl::CheckInternal(splitPoint.IsVertical() == isVertical);
    const CGap gap = findGap(splitPoint);
    CEstimate estimate{.CutsInk = !gap.IsClean};
    CQuality quality = gap.Quality;
    if (quality > poorGap) {
        // A missing neighbour counts as no text on that side.
        const bool hasTextBefore = previous != nullptr && hasInkBetween(*previous, splitPoint);
        const bool hasTextAfter = next != nullptr && hasInkBetween(splitPoint, *next);
        if (hasTextBefore != hasTextAfter) {
            // Text on both sides leaves the quality as it is, text on one side lowers it a little,
            // and none on either side lowers it more, most of all in strict mode: an empty zone
            // says little for a split.
            quality = quality * CQuality(819);
            estimate.HasTextOnOneSide = gap.IsClean;
        } else if (!hasTextBefore) {
            quality = quality * CQuality(isStrict ? 409 : 512);
        }
    }
    estimate.Score = InterpolateByQuality(-12, 8, quality);
    return estimate;
}

auto CSplitEstimator::findGap(const CSplitPoint& splitPoint) const -> CGap
{
    // Of a drawn boundary the piece nearest to the zone tells where it would go on.
    const CSplitPointPiece* nearest = nullptr;
    int minDistance = 0;
    for (const CSplitPointPiece& piece : splitPoint.GetPieces()) {
        const int distance = GetGap(GetExtentAlong(zone, isVertical), GetExtentAlong(piece.Rect, isVertical));
        // Of pieces at the same distance the later one is taken.
        if (piece.Type.HasAny(SPT_Explicit) && (nearest == nullptr || distance <= minDistance)) {
            nearest = &piece;
            minDistance = distance;
        }
    }
    if (nearest != nullptr)
        return findGapAtPiece(*nearest);

    const auto clip = [&](CSInterval across) {
        return std::pair(std::max(across.start - origin, 0), std::min(across.end - origin, getLength()));
    };
    const auto [from, to] = clip(splitPoint.GetExtentAcross());
    // A gap may be narrower than the split point, but not below about 4 points unless the split
    // point itself is. Beyond three text heights more width brings nothing.
    const int minWidth = std::min(to - from, std::max(PointsToPixels(4, resolution), 4));
    const int maxWidth = std::max(minWidth, std::min(to - from, 3 * textHeight));
    const CGap gap = findBestGap(from, to, minWidth, maxWidth);
    if (splitPoint.GetCommonRect().IsEmpty() || (gap.Quality >= CQuality(960) && gap.IsClean))
        return gap;

    // What all its pieces have in common may go on as a narrower gap. If that is a single pixel, a gap of no width will
    // do: at the edge of the region there may be no room for any other.
    const auto [commonFrom, commonTo] = clip(GetExtentAcross(splitPoint.GetCommonRect(), isVertical));
    // A common part of one pixel gives a least width of 0, one of 10 pixels a least width of 3.
    const int length = commonTo - commonFrom, minCommonWidth = std::min(length / 2, 3);
    const int maxCommonWidth = std::max(minCommonWidth + 1, std::min(maxWidth - 1, length));
    const CGap commonGap = findBestGap(commonFrom, commonTo, minCommonWidth, maxCommonWidth);
    // If both are equally good, the gap in the common part wins.
    return gap.Quality <= commonGap.Quality ? commonGap : gap;
}

auto CSplitEstimator::findGapAtPiece(const CSplitPointPiece& piece) const -> CGap
{
    const CSInterval across = GetExtentAcross(piece.Rect, isVertical);
    const int thickness = across.Length(), minWidth = std::min(thickness / 4, textHeight / 8) + 1;
    // With a thickness of 8 and a text height of 24 the least width is 3. The margin at a black
    // line is then 4, so that such a gap also fits entirely beside the line; other pieces get one
    // pixel.
    const int margin = piece.Type.HasAny(SPT_BlackSeparator) ? minWidth + 1 : 1;
    const int from = std::max(across.start - origin - margin, 0);
    const int to = std::min(across.end - origin + margin, getLength());
    return findBestGap(from, to, minWidth, thickness);
}

// Wide gaps are better than narrow ones, and a little ink does little harm.
auto CSplitEstimator::findBestGap(int from, int to, int minWidth, int maxWidth) const -> CGap
{
    // Nothing can be cut where the zone doesn't reach, so the quality is the worst but no ink is
    // reported.
    if (from >= to)
        return {CQuality::WorstQuality, /*IsClean*/ true}; // beside the zone
    maxWidth = std::min(maxWidth, to - from);
    minWidth = std::min(minWidth, maxWidth);
    // For widths from 4 to 20 the good width is 10.
    const int goodWidth = std::min(std::max(maxWidth / 2, minWidth + 1), 3 * minWidth);
    CQuality best = CQuality::WorstQuality;
    long long bestInk = -1;
    // From wide to narrow, ending once the best gap has no ink, since less width could not improve
    // it.
    for (int width = maxWidth; width >= minWidth && bestInk != 0; --width) {
        long long ink = getInk(from, from + width);
        for (int start = from + 1; start + width <= to && ink > 0; ++start)
            ink = std::min(ink, getInk(start, start + width));

        // Reaching the good width brings at most 768; the rest has to come from the width's share
        // of the maximum.
        const CQuality byGoodWidth = std::min(CalculateAscendingQuality(width, minWidth - 1, goodWidth), CQuality(768));
        const CQuality byWidth = byGoodWidth | CalculateAscendingQuality(width, minWidth - 1, maxWidth);
        // Ink is weighed against the size of the gap: with a text height of 20 and a width of 10,
        // an ink of 100 leaves no quality.
        const CQuality quality = CalculateDescendingQuality(ink, 0, textHeight * width / 2) * byWidth;
        if (quality >= best) {
            best = quality;
            bestInk = ink;
        }
    }
    return {best, bestInk == 0 && best > poorGap};
}

// The first split point must lie before the second. If they touch or overlap, or the space between
// them is outside the zone, there is no ink.
bool CSplitEstimator::hasInkBetween(const CSplitPoint& first, const CSplitPoint& second) const
{
    const int from = std::max(first.GetExtentAcross().end - origin, 0);
    const int to = std::min(second.GetExtentAcross().start - origin, getLength());
    return from < to && getInk(from, to) > 0;
}

}
