// Each separator in the block proposes a cut, and those that continue each other across a small gap propose one
// together. A proposal stays if it runs through most of the block and, drawn out to the block's sides, through no text.
// Of the two directions the one that divides the block better is taken, with all its cuts.

#include "Rxyc/Splitters/SplitterByExplicitSeparators.h"

#include "Rxyc/RxycBlockOperations.h"
#include "Rxyc/RxycTools.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

constexpr int lengthSlackInMaxGaps = 3;
constexpr int maxObjectColumnWidthInPoints = 12;
constexpr int minObjectsInColumn = 100;
static const Vtl::rational maxObjectStepInColumnWidths(2, 5);
constexpr CQuality qualityOfCutThroughWord(896);
constexpr int clearDistanceInThicknesses = 4;

static bool isObjectColumn(const CSplitPoint* splitPoint)
{
    return splitPoint != nullptr && splitPoint->GetTypeMask() == SPT_XYCutSeparator;
}

// Joins split points in one line that have less than maxGap between them. Those that run side by side stay apart.
static void mergeCollinear(CSplitPoints& splitPoints, bool isVertical, int maxGap)
{
    Vtl::QuickSort(splitPoints, CCompareByRectEnd{!isVertical});
    for (int i = splitPoints.Size() - 1; i >= 0; --i) {
        CSplitPoint& growing = *splitPoints[i];
        for (int j = i - 1; j >= 0 && splitPoints[j]->GetExtentAcross().end > growing.GetExtentAcross().start; --j) {
            const CSInterval along = splitPoints[j]->GetExtentAlong();
            if (!Intersects(along, growing.GetExtentAlong()) && GetGap(along, growing.GetExtentAlong()) < maxGap) {
                growing.Merge(*splitPoints[j]);
                splitPoints.DeleteAt(j);
                --i;
            }
        }
    }
}

// The specks of a column belong to neither side.
static void narrowAwayFromObjectColumns(CRxycBlock& child)
{
    CSRect rect = child.GetRect();
    const auto moveSide = [&](int16_t& side, int16_t x) {
        if (child.GetRect().left < x && x < child.GetRect().right)
            side = x;
    };
    if (isObjectColumn(child.Bounds[S_Left]))
        moveSide(rect.left, child.Bounds[S_Left]->GetRect().right);
    if (isObjectColumn(child.Bounds[S_Right]))
        moveSide(rect.right, child.Bounds[S_Right]->GetRect().left);
    child.SetRect(rect);
}

CRxycSplitRecord CRxycSplitterByExplicitSeparators::Split() const
{
    CRxycSplitRecord record = CreateChildrenBySplitPoints(block, FindSplitPoints(), options.RectsToAvoid);
    for (const auto& child : record.Children)
        narrowAwayFromObjectColumns(*child);
    DistributeWordFragments(block, record);
    return record;
}

CSplitPoints CRxycSplitterByExplicitSeparators::FindSplitPoints() const
{
    const CSplitPoints horizontal = findSplitPoints(false), vertical = findSplitPoints(true);
    if (horizontal.empty() || vertical.empty())
        return horizontal.empty() ? vertical : horizontal;
    const bool isVerticalBetter =
        CalculateDivisionQuality(block, true, vertical) > CalculateDivisionQuality(block, false, horizontal);
    return isVerticalBetter ? vertical : horizontal;
}

CSplitPoints CRxycSplitterByExplicitSeparators::findSplitPoints(bool isVertical) const
{
    CSplitPoints splitPoints = collectSeparators(isVertical);
    if (isVertical && options.ShouldUseObjectColumns)
        splitPoints.AppendArray(findObjectColumns());
    std::erase_if(splitPoints, [this](const CSplitPoint* splitPoint) { return !dividesBlock(*splitPoint); });
    RemoveSplitPointsCrossingText(block, splitPoints);
    for (const auto& splitPoint : splitPoints)
        splitPoint->SetQuality(calculateQuality(*splitPoint));
    return splitPoints;
}

// A separator of either direction may reach out of the block at its left and right, but not at its top or bottom.
CSplitPoints CRxycSplitterByExplicitSeparators::collectSeparators(bool isVertical) const
{
    CSplitPoints splitPoints;
    for (const CSeparatorKinds kind : {SK_Black, SK_Dotted}) {
        for (const auto separator :
            CollectSeparatorVariantsInRect(block.GetContent(), block.GetRect(), isVertical, kind)) {
            if (Contains(GetRows(block.GetRect()), GetRows(separator.GetRect()))) {
                splitPoints.Add(new CSplitPoint(isVertical, CreateSplitPointPiece(separator)));
                splitPoints.back()->SetQuality(separator.GetQuality());
            }
        }
        if (splitPoints.Size() > 1)
            mergeCollinear(splitPoints, isVertical, getMaxGap(isVertical));
    }
    return splitPoints;
}

// Ornamental rules fall into very many specks, in a narrow column that no other such ink touches.
CSplitPoints CRxycSplitterByExplicitSeparators::findObjectColumns() const
{
    const CSRect& rect = block.GetRect();
    auto objects = CollectObjectsInRect(*block.GetContent().NonTextComponents, rect);
    std::erase_if(objects, [this](const CRasterComponent* object) { return !block.ContainsRect(object->GetRect()); });
    std::ranges::sort(objects, ByLeft);
    const int maxWidth =
        std::min(PointsToPixels(maxObjectColumnWidthInPoints, block.GetContent().GetResolution()), getTextHeight());

    CSplitPoints columns;
    for (int next = 0; next < objects.Size();) {
        const int first = next;
        CSRect column = objects[next]->GetRect();
        for (; next < objects.Size() && objects[next]->GetRect().left <= column.right; ++next)
            column |= objects[next]->GetRect();
        const int count = next - first;
        if (rect.left < column.left && column.right < rect.right && column.Width() <= maxWidth &&
            count >= minObjectsInColumn && column.Height() <= maxObjectStepInColumnWidths * column.Width() * count)
            columns.Add(new CSplitPoint(true, column, SPT_XYCutSeparator));
    }
    return columns;
}

bool CRxycSplitterByExplicitSeparators::dividesBlock(const CSplitPoint& splitPoint) const
{
    const bool isVertical = splitPoint.IsVertical();
    const CSInterval room = GetExtentAcross(block.GetRect(), isVertical);
    if (splitPoint.GetPosition() <= room.start || splitPoint.GetPosition() >= room.end - 1 ||
        !RunsThroughBlock(splitPoint, block, lengthSlackInMaxGaps * getMaxGap(isVertical)))
        return false;
    if (isObjectColumn(&splitPoint))
        return true;
    const CSInterval length = GetHull(splitPoint.GetExtentAlong(), GetExtentAlong(block.GetRect(), isVertical));
    const int margin = RoundRational(getTextHeight() * options.MarginRatio);
    return !IntersectsReliableWordFragment(MakeRect(length, splitPoint.GetExtentAcross(), isVertical), block,
        isVertical ? margin : 0, isVertical ? 0 : margin);
}

// Good is a sure and long separator that touches no word and has no text close behind its ends.
CQuality CRxycSplitterByExplicitSeparators::calculateQuality(const CSplitPoint& splitPoint) const
{
    const CSInterval whole = GetExtentAlong(block.GetRect(), splitPoint.IsVertical());
    const int covered = GetOverlap(splitPoint.GetExtentAlong(), whole);
    const bool cutsWord = CalculateWordFragmentsAreaInRect(splitPoint.GetRect(), block) > 0;
    const int distance = CalculateDistanceToTextFragments(splitPoint.GetRect(), block, !splitPoint.IsVertical());
    const int clearDistance = clearDistanceInThicknesses * splitPoint.GetExtentAcross().Length();
    return CQuality::CombineQualities({
        {splitPoint.GetQuality(), 1},
        {CalculateAscendingQuality(covered, -whole.Length(), whole.Length()), 4},
        {qualityOfCutThroughWord, cutsWord ? 4 : 0},
        {CalculateAscendingQuality(distance, -clearDistance, clearDistance), distance != -1 ? 2 : 0},
    });
}

// 0: unknown.
int CRxycSplitterByExplicitSeparators::getTextHeight() const
{
    return std::max(block.GetTextHeight(), 0);
}

// Between two separators that make one cut.
int CRxycSplitterByExplicitSeparators::getMaxGap(bool isVertical) const
{
    if (!isVertical)
        return 5 * getTextHeight();
    return block.GetLineSpacing() != -1 ? 2 * (getTextHeight() + block.GetLineSpacing()) : 3 * getTextHeight();
}

}
