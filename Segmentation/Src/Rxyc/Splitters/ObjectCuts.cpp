#include "Rxyc/Splitters/ObjectCuts.h"

#include "Rxyc/RxycBlockOperations.h"
#include "Rxyc/RxycPage.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

const Vtl::rational minMarginGap(3, 2); // in minimal gaps

// The length in text heights up to which a cut is short; at twice that it is long.
const Vtl::rational shortCutInScans(4), shortCutInSourceText(14, 5);
// Thickness in minimal gaps. The ramp begins far below 0, so that the thinnest cut still gets four fifths.
constexpr int worstThickness = -16, bestThickness = 4;
// A short cut makes up for it when it is so many times as thick as long.
constexpr int bestThicknessInLengths = 8;

constexpr CQuality qualityOverWords(512);
constexpr int weightOfShape = 4, weightOfWords = 1;

}

CSplitPoints CObjectCutsMaker::MakeInnerCuts(const CIntervals& gaps) const
{
    CSplitPoints cuts;
    for (const CSInterval gap : gaps) {
        cuts.Add(makeCut(gapsFinder.GetCutRect(gap, isVertical)));
        avoidInk(*cuts.back());
    }
    return cuts;
}

CSplitPoints CObjectCutsMaker::MakeMarginCuts(const CIntervals& margins) const
{
    const CSInterval extent = GetExtentAcross(block.GetRect(), isVertical);
    CSplitPoints cuts;
    for (const CSInterval margin : margins) {
        CIntervals gaps = FindGapsInProfile(gapsFinder.BuildNonTextProfile(margin, isVertical), margin.start);
        TakeOuterGaps(gaps, extent, 0);
        DropNarrowGaps(gaps, RoundRational(minMarginGap * gapsFinder.GetMinGap(isVertical)));
        KeepWideGaps(gaps);
        if (gaps.empty())
            continue;
        const CSRect rect =
            gapsFinder.GetCutRect(margin.start == extent.start ? gaps.back() : gaps.front(), isVertical);
        if (!rect.IsEmpty())
            cuts.Add(makeCut(rect));
    }
    return cuts;
}

Vtl::CPtr<CSplitPoint> CObjectCutsMaker::makeCut(const CSRect& rect) const
{
    const Vtl::CPtr<CSplitPoint> cut = new CSplitPoint(isVertical, rect, SPT_WhiteGap);
    cut->SetQuality(calculateQuality(rect));
    return cut;
}

CQuality CObjectCutsMaker::calculateQuality(const CSRect& rect) const
{
    const int thickness = GetExtentAcross(rect, isVertical).Length(),
              length = GetExtentAlong(rect, isVertical).Length();
    // Measured against the gaps of the other direction, which the cut competes with.
    const int minGap = gapsFinder.GetMinGap(!isVertical);
    const int shortLength = RoundRational(
        (block.GetPage().IsSourceText() ? shortCutInSourceText : shortCutInScans) * block.GetTextHeight());

    const CQuality isThick = CalculateAscendingQuality(thickness, worstThickness * minGap, bestThickness * minGap);
    const CQuality isThickForLength = CalculateAscendingQuality(thickness, 0, bestThicknessInLengths * length);
    const CQuality isLong = CalculateAscendingQuality(length, shortLength, 2 * shortLength);
    const CQuality shape = (isLong | isThickForLength) * isThick;
    if (CalculateWordFragmentsAreaInRect(rect, block) == 0)
        return shape;
    return CQuality::CombineQualities(shape, weightOfShape, qualityOverWords, weightOfWords);
}

// Moves a cut that runs through ink to the middle of the widest free part of its gap, or to where the ink is least.
void CObjectCutsMaker::avoidInk(CSplitPoint& cut) const
{
    const CSInterval gap = cut.GetExtentAcross();
    const Vtl::CArray<int> ink = gapsFinder.BuildNonTextProfile(gap, isVertical);
    if (ink[cut.GetPosition() - gap.start] == 0)
        return;
    const CIntervals freeParts = FindGapsInProfile(ink, gap.start);
    cut.SetPosition(freeParts.empty() ? gap.start + HistogramFindMinimum(ink, 0, ink.Size())
                                      : GetCenter(std::ranges::max(freeParts, {}, &CSInterval::Length)));
}

}
