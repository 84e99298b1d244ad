/*
 * Turns the vertical white separators in a block into split points and cuts the block at those
 * that remain. A separator first passes the quality and margin tests, then dividesBlock, which
 * needs the split point made from it. RemoveSplitPointsCrossingText sees the collected points
 * together before the split.
 */
#include "Rxyc/Splitters/SplitterByWhiteSeparators.h"

#include "Rxyc/RxycBlockOperations.h"
#include "Rxyc/RxycPage.h"
#include "Rxyc/RxycTools.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

constexpr int minQuality = 768;
// In line steps.
static const Vtl::rational minDistanceFromSides(1, 4);
// At a line step of 20 pixels the slack is 100, or 56 in source text.
static const Vtl::rational lengthSlack(5), lengthSlackInSourceText(14, 5);

CRxycSplitRecord CRxycSplitterByWhiteSeparators::Split() const
{
    CSplitPoints splitPoints;
    for (const auto* const separator : CollectObjectsInRect(*block.GetContent().WhiteSeparators[1], block.GetRect())) {
        if (separator->Quality < minQuality || !isInner(*separator))
            continue;
        const Vtl::CPtr<CSplitPoint> splitPoint = new CSplitPoint(true, separator->GetRect(), SPT_WhiteGap);
        splitPoint->SetQuality(separator->Quality);
        if (dividesBlock(*splitPoint))
            splitPoints.Add(splitPoint);
    }
    RemoveSplitPointsCrossingText(block, splitPoints);
    return SplitBlockBySplitPoints(block, std::move(splitPoints));
}

bool CRxycSplitterByWhiteSeparators::isInner(const CWhiteSeparator& separator) const
{
    // With a line step of 20, the separator must stay 5 pixels inside the left and right sides.
    const int margin = RoundRational(getLineStep() * minDistanceFromSides);
    return Contains(GetColumns(Inflated(block.GetRect(), -margin, 0)), GetColumns(separator.GetRect()));
}

bool CRxycSplitterByWhiteSeparators::dividesBlock(const CSplitPoint& splitPoint) const
{
    const Vtl::rational& slack = block.GetPage().IsSourceText() ? lengthSlackInSourceText : lengthSlack;
    // As wide as the gap but as high as the block, so a rule above or below the separator rejects
    // it too.
    const CSRect strip = MakeRect(GetRows(block.GetRect()), splitPoint.GetExtentAcross(), true);
    const CPageContent& content = block.GetContent();
    return RunsThroughBlock(splitPoint, block, RoundRational(getLineStep() * slack)) &&
           !IntersectsReliableWordFragment(strip, block) && !HasSeparatorsInRect(content, strip, false, SK_Ruled) &&
           !HasSeparatorsInRect(content, strip, true, SK_Ruled) && !HasObjectsInRect(*content.InvertedZones, strip);
}

// Text height and line spacing together, as far as they are known.
int CRxycSplitterByWhiteSeparators::getLineStep() const
{
    // An unknown measure is negative: a height of 10 with a spacing of -1 must give 10, not 9.
    return std::max(block.GetTextHeight(), 0) + std::max(block.GetLineSpacing(), 0);
}

}
