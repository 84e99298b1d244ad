/*
 * Turns cuts through a block into child blocks, and measures how far and how well a cut divides
 * one. Children get their rectangles and bounding split points first and their words after that,
 * because words are looked up by the place of each child. The parent is only read; what is new is
 * gathered in the split record. The measures take a direction flag, so that one piece of code
 * serves columns and rows.
 */
#include "Rxyc/RxycBlockOperations.h"

#include "Platform/Vantle/Sort.h"
#include "Rxyc/RxycTools.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

CRxycSplitRecord SplitBlockBySplitPoints(
    const CRxycBlock& block, CSplitPoints splitPoints, const Vtl::CArray<CSRect>& rectsToAvoid)
{
    CRxycSplitRecord record = CreateChildrenBySplitPoints(block, std::move(splitPoints), rectsToAvoid);
    DistributeWordFragments(block, record);
    return record;
}

CRxycSplitRecord CreateChildrenBySplitPoints(
    const CRxycBlock& block, CSplitPoints splitPoints, const Vtl::CArray<CSRect>& rectsToAvoid)
{
    CRxycSplitRecord record;
    if (splitPoints.empty())
        return record;
    // The children are laid out with a running start from one end to the other, so the cuts must
    // come by position.
    Vtl::QuickSort(splitPoints, ByPosition);
    const bool isVertical = splitPoints[0]->IsVertical();
    const TSide before = isVertical ? S_Left : S_Top, behind = isVertical ? S_Right : S_Bottom;
    const CSInterval whole = GetExtentAcross(block.GetRect(), isVertical);

    int start = whole.start;
    // The two sides that no cut here touches keep the parent's bounds in every child.
    CBoundingSplitPoints bounds = block.Bounds;
    // A cut that has dodged a rectangle may lie before the one that it follows; it then joins that one.
    const auto addChildUpTo = [&](int end, const CSplitPoint* bound) {
        bounds[behind] = bound;
        // In a block from 0 to 100 with cuts at 40 and then 30, the children are 0 to 40 and 40 to
        // 100. The second cut makes no child and leaves the start at 40, but becomes the bound
        // before the next child. So there can be fewer children than split points plus one.
        if (start < end) {
            record.AddChild(
                block, MakeRect(GetExtentAlong(block.GetRect(), isVertical), {start, end}, isVertical), bounds);
            start = end;
        }
        bounds[before] = bound;
    };
    for (const auto& splitPoint : splitPoints) {
        Vtl::CheckInternal(splitPoint->IsVertical() == isVertical);
        addChildUpTo(CalculateCutCoordinate(*splitPoint, block.GetRect(), rectsToAvoid), splitPoint);
    }
    // By now the local bound behind is the last cut, so the parent's own is read from the block.
    addChildUpTo(whole.end, block.Bounds[behind]);
    record.SplitPoints = std::move(splitPoints);
    return record;
}

void DistributeWordFragments(const CRxycBlock& parent, CRxycSplitRecord& record)
{
    // The rectangle only narrows the search. The child has the last word, since a cut-out may take
    // away the place where the word stands.
    for (const auto& child : record.Children)
        for (const CWordFragment* const word : CollectObjectsInRect(parent.GetWordFragments(), child->GetRect()))
            if (child->Intersects(*word))
                child->AddWordFragment(word);
}

CRxycBlock& DistributeWordFragmentsWithRest(
    const CRxycBlock& parent, CRxycSplitRecord& record, const Vtl::CArray<CSRect>& restCutouts)
{
    DistributeWordFragments(parent, record);
    const CWordFragments& words = parent.GetWordFragments();
    std::vector<bool> isOwned(words.Size());
    // A word that straddles two children is owned by neither, and so goes to both and to the rest
    // as well. This must be settled before the rest joins the record: with the parent's rectangle
    // it would count as an owner too.
    for (const auto& child : record.Children)
        for (const int index : words.GetMapBody().FindOverlapping(child->GetRect()))
            if (child->Contains(*words[index]))
                isOwned[index] = true;

    CRxycBlock& rest = record.AddChild(parent, parent.GetRect(), parent.Bounds);
    rest.AddCutouts(restCutouts);
    for (int i = 0; i < words.Size(); ++i)
        if (!isOwned[i])
            rest.AddWordFragment(words[i]);
    return rest;
}

long long CalculateWordFragmentsAreaInRect(const CSRect& rect, const CRxycBlock& block)
{
    // A word that sticks out of the block's rectangle adds nothing, not even its part inside.
    // Where words overlap, the shared pixels count once for each.
    long long area = 0;
    for (const CWordFragment* const word : CollectObjectsInRect(block.GetWordFragments(), rect))
        if (Contains(block.GetRect(), word->GetRect()))
            area += GetArea(word->GetRect() & rect);
    return area;
}

int CalculateRegionLength(const CRxycBlock& block, int position, bool isVertical)
{
    const CSRect content = block.GetContentRect();
    // The strip is one pixel thick, so its area is its length: content 400 high with a cut-out
    // over 50 pixels of this column gives 350.
    const CSRect strip = content & MakeRect(GetExtentAlong(content, isVertical), {position, position + 1}, isVertical);
    return static_cast<int>(block.GetCutouts().empty() ? GetArea(strip) : block.GetRegion().GetAreaInRect(strip));
}

int CalculateFreeLength(const CRxycBlock& block, const CSRect& rect, bool isVertical)
{
    const CSRect inside = rect & block.GetContentRect();
    // Cut-outs are projected onto the direction of the cut, so one that takes just part of the
    // rectangle's thickness still blocks its full extent along it. Of 400 pixels, cut-outs at 100
    // to 150 and 140 to 200 unite to 100 to 200 and leave 300; without uniting, the overlap would
    // be taken off twice.
    CIntervals taken;
    // The region knows the cut-outs at this place; the block may have thousands elsewhere.
    if (!block.ContainsRect(inside))
        for (const CSRect& cutout : GetRectsOutsideRegion(inside, block.GetRegion()))
            taken.Add(GetExtentAlong(cutout, isVertical));
    IntervalsSortAndUniteClose(taken, 0);
    return GetExtentAlong(inside, isVertical).Length() - IntervalsTotalLength(taken);
}

bool RunsThroughBlock(const CSplitPoint& splitPoint, const CRxycBlock& block, int slack)
{
    // Both limits must hold. With a slack of 100, a whole of 1000 needs 900, where the slack
    // decides, and a whole of 200 needs 150, where the three quarters do.
    const auto isEnough = [slack](int length, int whole) { return 4 * length >= 3 * whole && length + slack >= whole; };
    const bool isVertical = splitPoint.IsVertical();
    if (const int textLength = CalculateRegionLength(block, splitPoint.GetPosition(), isVertical); textLength > 0)
        return isEnough(CalculateFreeLength(block, splitPoint.GetRect(), isVertical), textLength);
    // There is no text to compare with at this position, so the bare extent of the split point is
    // held against the block's.
    const CSInterval whole = GetExtentAlong(block.GetRect(), isVertical);
    return isEnough(GetOverlap(splitPoint.GetExtentAlong(), whole), whole.Length());
}

int CalculateDistanceToTextFragments(const CSRect& rect, const CRxycBlock& block, bool isVertical)
{
    const CSInterval extent = GetExtentAcross(rect, isVertical);
    const int languageGroup = block.GetLanguageGroup();
    int distance = -1;
    for (const auto& word : block.GetWordFragments()) {
        // Only the extents across the cut are compared, so a word far along the cut counts like
        // one right beside the rectangle.
        const int gap = GetGap(extent, GetExtentAcross(word->GetRect(), isVertical));
        if (gap > 0 && IsReliableWordFragment(languageGroup, *word))
            distance = MinIgnoringUndefined(distance, gap);
    }
    return distance;
}

CQuality CalculateDivisionQuality(
    const CRxycBlock& block, bool isVertical, const CSplitPoints& splitPoints, const CLines& lines)
{
    int thickness = 0, cutText = 0; // the latter is the sum of the lines' qualities
    long long cutArea = 0;
    for (const auto& splitPoint : splitPoints) {
        thickness += splitPoint->GetExtentAcross().Length();
        cutArea += CalculateWordFragmentsAreaInRect(splitPoint->GetRect(), block);
        // A line is counted again for each split point that cuts a word of it.
        for (const CLineFragment* const line : lines)
            if (LineFragmentCutsWord(*line, splitPoint->GetPosition(), isVertical) &&
                block.ContainsRect(line->GetRect()))
                cutText += line->GetTextQuality().Value();
    }
    // A block 800 wide and 1600 high, cut vertically, has a full thickness of 100 and a fatal area
    // of 80000. The three marks are multiplied, so a poor one isn't made up for by the others.
    const int fullThickness = GetExtentAcross(block.GetRect(), isVertical).Length() / 8;
    const long long fatalArea = GetArea(block.GetRect()) / 16;
    return CalculateDescendingQuality(cutArea, 0, fatalArea) * CalculateAscendingQuality(thickness, 0, fullThickness) *
           CalculateDescendingQuality(cutText, 0, CQuality::BestQuality.Value());
}

}
