/*
 * Collects the extents of items along and across the text, derives common margins and a common
 * centre from them, and rates how closely the items keep to these. Adding an item makes former
 * results stale, so Calculate has to run between the last addition and the first rating. A rating
 * is a product with one factor per item and edge, taken from a fuzzy band around the margin or
 * centre.
 */
#include "Text/Paragraphs/AlignmentCalculator.h"

#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

// In thicknesses: how far from a margin an item gets the worst score. Indents are usual, sticking out is not.
constexpr int maxOverhang = 4, maxIndent = 8;
constexpr int itemsPerOutlier = 8;        // so many items bear one that sticks out without moving the margin
constexpr int pixelsAcrossPerDrift = 256; // the skew that an edge may have
// The floor of an item's factor, so that one item outside its band can't wipe out the whole
// product.
constexpr CQuality minItemQuality{512};

int getFreeTolerance(int thickness)
{
    return (thickness + 1) / 2;
}

}

CAlignmentCalculator::CAlignmentCalculator(bool isVertical, const CLineObjects& lines) : isVertical(isVertical)
{
    for (const auto& line : lines)
        AddLine(*line);
    Calculate();
}

void CAlignmentCalculator::AddLine(const CLineDocumentModelObject& line)
{
    AddRect(ReplaceAcross(line.GetRect(), isVertical, line.GetTop(), line.GetBottom()));
}

void CAlignmentCalculator::AddRect(const CSRect& rect)
{
    const CSInterval across = GetExtentAcross(rect, isVertical);
    items.Add({.Along = GetExtentAlong(rect, isVertical), .Thickness = across.Length(), .Middle = GetCenter(across)});
    isCalculated = false;
}

void CAlignmentCalculator::Calculate()
{
    // Set before the return below, so that a rating without items gives undefined quality instead
    // of an internal error.
    isCalculated = true;
    if (items.empty())
        return;

    const int count = items.Size();
    long long thicknessSum = 0;
    Vtl::CArray<int> starts, ends, doubledCenters;
    for (int i = 0; i < count; ++i) {
        const CSInterval along = items[i].Along;
        thicknessSum += items[i].Thickness;
        // The first line may be indented, the last one short.
        if (i > 0 || count == 1)
            starts.Add(along.start);
        if (i < count - 1 || count == 1)
            ends.Add(along.end);
        doubledCenters.Add(along.start + along.end);
    }
    thickness = static_cast<int>(Vtl::RoundDiv(thicknessSum, count));
    // With 16 items there are 2 outliers among 15 starts and 15 ends: the left margin is the third
    // smallest start (index 2), the right one the third largest end (index 12). With fewer than 8
    // items there are no outliers, and the outermost of these edges are the margins.
    const int outliers = count / itemsPerOutlier, lastEnd = ends.Size() - 1;
    leftMargin = GetNthSmallest(std::move(starts), outliers);
    rightMargin = GetNthSmallest(std::move(ends), lastEnd - outliers);
    doubledCenter = GetMedian(std::move(doubledCenters));
}

CQuality CAlignmentCalculator::GetAlignmentQuality(TTextAlignment alignment) const
{
    Vtl::CheckInternal(isCalculated && alignment != TA_Undefined);
    if (items.empty())
        return CQuality::UndefinedQuality;
    switch (alignment) {
    case TA_Left:
        return rateLeftEdge();
    case TA_Right:
        return rateRightEdge(items.Size());
    case TA_LeftAndRight:
        return rateLeftEdge() * rateRightEdge(items.Size() - 1);
    default:
        return rateCenter();
    }
}

CQuality CAlignmentCalculator::rateLeftEdge() const
{
    return rateEdge(1, items.Size(), maxOverhang * thickness, maxIndent * thickness,
        [this](CSInterval along) { return along.start - leftMargin; });
}

// Of the first items only.
CQuality CAlignmentCalculator::rateRightEdge(int count) const
{
    // The distance is negative for an item that ends short, so the wide tolerance comes first
    // here, while for the left edge it comes last.
    return rateEdge(0, count, maxIndent * thickness, maxOverhang * thickness,
        [this](CSInterval along) { return along.end - rightMargin; });
}

CQuality CAlignmentCalculator::rateCenter() const
{
    // Start plus end is twice a centre, so the distances are in half pixels: at a thickness of 20
    // a centre may lie 5 pixels off at no cost. Drift is not allowed for here.
    const int inner = getFreeTolerance(thickness), outer = maxOverhang * thickness;
    const CFuzzyIntervalBase<int> band(-outer, -inner, inner, outer);
    CQuality quality = CQuality::BestQuality;
    for (const CItem& item : items)
        quality =
            quality * std::max(band.GetMembership(item.Along.start + item.Along.end - doubledCenter), minItemQuality);
    return quality;
}

// Of the items from to to - 1. The further one lies from the middle one, the more it may drift.
template<class TGetDistance>
CQuality CAlignmentCalculator::rateEdge(
    int from, int to, int toleranceBefore, int toleranceBehind, TGetDistance getDistance) const
{
    CQuality quality = CQuality::BestQuality;
    for (int i = from; i < to; ++i) {
        // An item 1024 pixels across from the middle one has a drift of 4, which widens the free
        // zone by 2 and the outer limits by 4 on either side.
        const int drift = std::abs(items[(from + to) / 2].Middle - items[i].Middle) / pixelsAcrossPerDrift;
        const int inner = getFreeTolerance(thickness) + drift / 2;
        const CFuzzyIntervalBase<int> band(-toleranceBefore - drift, -inner, inner, toleranceBehind + drift);
        quality = quality * std::max(band.GetMembership(getDistance(items[i].Along)), minItemQuality);
    }
    return quality;
}

}
