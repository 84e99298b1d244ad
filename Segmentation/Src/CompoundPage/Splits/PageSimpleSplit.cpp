/*
 * Measures a straight cut through a gap and derives two regions and a quality from it. The objects
 * in the gap are sorted once into separators along it, separators across it and intruders that
 * narrow its white part. From these comes an effective width, and from that the quality. Contents
 * and neighbouring lines are cached at the first request and not renewed, so the area's objects
 * must stay as they are from then on. Area and content are held by reference and must outlive the
 * split.
 */
#include "CompoundPage/Splits/PageSimpleSplit.h"

#include "CompoundPage/Splits/WhiteGap.h"
#include "FoundLayout/FoundBlock.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

// The gap rectangle is found while the members are initialised, in the order of their declaration:
// it has to stay declared after the area, the gap and the direction, which findGapRect reads.
CPageSimpleSplit::CPageSimpleSplit(const CPageArea& area, const CPageContent& content, CSInterval gap, bool isVertical)
    : CPageSplit(PSK_Simple), area(area), content(content), gap(gap), isVertical(isVertical), gapRect(findGapRect())
{
    Vtl::CheckInternal(!gap.IsEmpty());
}

CSRect CPageSimpleSplit::findGapRect() const
{
    const CSRect rect = ReplaceAcross(area.GetRect(), isVertical, gap.start, gap.end);
    // Where the region is no rectangle, the cut may meet only a part of the area's height or
    // width; lengths along the cut are then measured against that part.
    return area.GetRegion()->IsRectangle() ? rect : GetRegionRect(*GetIntersection(*area.GetRegion(), rect));
}

int CPageSimpleSplit::GetDistanceToAreaBorder() const
{
    const CSInterval extent = GetExtentAcross(area.GetRect(), isVertical);
    return std::max(std::min(gap.start - extent.start, extent.end - gap.end), 0);
}

// What lies in the gap

const CPageSimpleSplit::CGapContents& CPageSimpleSplit::getContents() const
{
    if (!contents)
        contents.emplace(findContents());
    return *contents;
}

CPageSimpleSplit::CGapContents CPageSimpleSplit::findContents() const
{
    CGapContents found;
    CIntervals intruders;
    for (const CPageAreaObject* object : area.GetObjects().GetObjects(AllPageAreaObjects - PAT_TextBlock, gapRect)) {
        const CSInterval extent = GetExtentAcross(object->GetRect(), isVertical);
        const bool isAcross = Contains(extent, GetExtentAcross(gapRect, isVertical));
        CSeparatorVariant separator;
        if (object->GetType() == PAT_Separator)
            separator = object->GetSource<CSeparatorVariant>();

        if (separator.IsEmpty())
            found.HasObjectsAcross |= isAcross;
        else if (separator.IsVertical() == isVertical)
            found.SeparatorsAlong.Add(separator);
        else if (isAcross)
            found.SeparatorsAcross.Add(separator);
        // What only reaches into the gap narrows its white part, and so does a drawn separator
        // along the cut. What spans the whole gap is left out here; the branches above have
        // recorded it.
        if (!isAcross && !separator.IsWhite())
            intruders.Add(extent);
    }
    found.WhiteGap = FindWhiteGap(gap, std::move(intruders), area.GetInterlineGap());
    return found;
}

CSInterval CPageSimpleSplit::GetWhiteGap() const
{
    return getContents().WhiteGap;
}

int CPageSimpleSplit::GetWhiteGapWidth(bool shouldIgnoreObjectsAcross) const
{
    return !shouldIgnoreObjectsAcross && HasObjectsAcrossCut() ? 0 : GetWhiteGap().Length();
}

bool CPageSimpleSplit::HasObjectsAcrossCut() const
{
    return getContents().HasObjectsAcross;
}

const CSeparatorVariants& CPageSimpleSplit::GetSeparatorsAlongCut() const
{
    return getContents().SeparatorsAlong;
}

const CSeparatorVariants& CPageSimpleSplit::GetSeparatorsAcrossCut() const
{
    return getContents().SeparatorsAcross;
}

int CPageSimpleSplit::GetSeparatorsLengthAlongCut(bool shouldSkipWhite) const
{
    CIntervals covered;
    for (const CSeparatorVariant separator : GetSeparatorsAlongCut()) {
        const CSInterval thickness = GetExtentAcross(separator.GetRect(), isVertical);
        const int common = GetOverlap(thickness, gap);
        // Two thirds of the thickness in the gap are enough, or half of the gap filled: a
        // separator 9 thick passes with 6 inside, but with 5 inside only if the gap is at most 10
        // wide.
        const bool isMostlyInGap = 3 * common >= 2 * thickness.Length();
        if ((isMostlyInGap || 2 * common >= gap.Length()) && !(shouldSkipWhite && separator.IsWhite()))
            covered.Add(GetExtentAlong(separator.GetRect(), isVertical));
    }
    // Clipped and united, the stretches cannot add up to more than the cut: 0 to 60 and 40 to 100
    // count as 100, not 120.
    ClipIntervals(GetCutExtent(), covered);
    IntervalsSortAndUniteClose(covered, 0);
    return IntervalsTotalLength(covered);
}

// What lies beside it

const CNeighbourLines& CPageSimpleSplit::getNeighbourLines() const
{
    if (!neighbourLines)
        neighbourLines.emplace(FindNeighbourLines(area, content.GetResolution(), gap, isVertical));
    return *neighbourLines;
}

const CLines& CPageSimpleSplit::GetLinesBeforeCut() const
{
    return getNeighbourLines().Before;
}

const CLines& CPageSimpleSplit::GetLinesAfterCut() const
{
    return getNeighbourLines().After;
}

// What the split is worth

// From 1 to 3. White separators help less, and only where they take more of the cut.
Vtl::rational CPageSimpleSplit::getSeparatorsFactor() const
{
    const auto getFactor = [&](bool shouldSkipWhite, const Vtl::rational& minShare, const Vtl::rational& maxFactor) {
        const Vtl::rational share(GetSeparatorsLengthAlongCut(shouldSkipWhite), GetCutExtent().Length());
        return share < minShare ? 1 : Vtl::InterpolateLinear(minShare, 1, 1, maxFactor, share);
    };
    return std::max(getFactor(false, {1, 2}, {4, 3}), getFactor(true, {7, 10}, 3));
}

// A drawn rule that stays within the cut, as in a table.
bool CPageSimpleSplit::isStrongCrossingSeparator(CSeparatorVariant separator) const
{
    constexpr CQuality minQuality(615);
    const CSInterval cut = GetCutExtent();
    // In a cut from 0 to 1000 the rule has to lie between 100 and 900; one close to either end is
    // not strong.
    const int margin = cut.Length() / 10;
    return separator.IsOneOf(SK_Ruled) && separator.GetQuality() >= minQuality &&
           Contains({cut.start + margin, cut.end - margin}, GetExtentAlong(separator.GetRect(), isVertical));
}

Vtl::rational CPageSimpleSplit::getCrossingSeparatorsFactor() const
{
    // In sixtieths, by the numbers of strong and of other separators.
    static constexpr int factors[3][4] = {{60, 48, 40, 15}, {30, 20, 15, 15}, {15, 15, 15, 15}};
    const CSeparatorVariants& separators = GetSeparatorsAcrossCut();
    const int strong = static_cast<int>(std::ranges::count_if(
        separators, [&](CSeparatorVariant separator) { return isStrongCrossingSeparator(separator); }));
    // The caps keep both indexes inside the table. One strong separator and two others give 15/60,
    // a quarter, and more of either kind change nothing.
    return {factors[std::min(strong, 2)][std::min(separators.Size() - strong, 3)], 60};
}

int CPageSimpleSplit::GetEffectiveGapWidth(bool shouldIgnoreObjectsAcross) const
{
    // The more of the gap is white, the more the rest counts.
    const Vtl::rational enoughWhite(3, 2); // line spacings
    const int whiteWidth = GetWhiteGapWidth(shouldIgnoreObjectsAcross);
    const Vtl::rational white = std::min(Vtl::rational(whiteWidth, area.GetInterlineGap()), enoughWhite);
    // For a gap of 30 and an interline gap of 20: if all is white, the weight is 1/2 and the width
    // stays 30; with 15 white it is 17/24 and the width about 19; with none it is 11/12 and only
    // 2.5 is left. The two factors come on top.
    const Vtl::rational whiteWeight = Vtl::InterpolateLinear(0, {11, 12}, enoughWhite, {1, 2}, white);
    const Vtl::rational width = (1 - whiteWeight) * gap.Length() + whiteWeight * whiteWidth;
    return RoundRational(width * getSeparatorsFactor() * getCrossingSeparatorsFactor());
}

CQuality CPageSimpleSplit::CalculateAreaQuality(bool shouldIgnoreObjectsAcross) const
{
    const Vtl::rational width(
        GetEffectiveGapWidth(shouldIgnoreObjectsAcross), std::min(area.GetTextHeight(), area.GetInterlineGap()));
    if (width > 5)
        return CQuality::BestQuality;
    // Half a unit of width gives 92.5 percent and a whole one 95, which then holds up to a width
    // of 5.
    const Vtl::rational quality = Vtl::InterpolateLinear(0, {90, 100}, 1, {95, 100}, std::min<Vtl::rational>(width, 1));
    return QualityOfRatio(quality.Numerator(), quality.Denominator());
}

CRegions CPageSimpleSplit::GetSubAreaRegions() const
{
    const CSInterval white = GetWhiteGap().IsEmpty() ? gap : GetWhiteGap();
    const int margin = CFoundBlock::GetTextMargin(content.GetResolution());
    const CSInterval extent = GetExtentAcross(area.GetRect(), isVertical);
    const auto getPart = [&](int start, int end) {
        const CRegionPtr part =
            GetIntersection(*area.GetRegion(), ReplaceAcross(area.GetRect(), isVertical, start, end));
        Vtl::CheckInternal(!part->IsEmpty());
        return part;
    };
    // With white from 100 to 140 and a margin of 10, the first part ends at 110 and the second
    // starts at 130. If the white is narrower than two margins, the parts overlap, but neither
    // reaches beyond it.
    return {getPart(extent.start, std::min(white.start + margin, int{white.end})),
        getPart(std::max(white.end - margin, int{white.start}), extent.end)};
}

}
