#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Rxyc/RxycSplitRecord.h"

// What splitters do with blocks: make children of them, and measure the room for a cut.

namespace Velmora {

// Making children

// Cuts the block right through at split points of one direction, and hands out its words. The children come from left
// to right or top to bottom. No split points: an empty record.
CRxycSplitRecord SplitBlockBySplitPoints(
    const CRxycBlock& block, CSplitPoints splitPoints, const Vtl::CArray<CSRect>& rectsToAvoid = {});
// The same without the words.
CRxycSplitRecord CreateChildrenBySplitPoints(
    const CRxycBlock& block, CSplitPoints splitPoints, const Vtl::CArray<CSRect>& rectsToAvoid);

// Each word of the parent goes to every child that it touches.
void DistributeWordFragments(const CRxycBlock& parent, CRxycSplitRecord& record);
// Does that, and then adds and returns a last child for what the others leave: it has the parent's rectangle and
// bounding split points, these cut-outs, and every word that lies wholly in no other child.
CRxycBlock& DistributeWordFragmentsWithRest(
    const CRxycBlock& parent, CRxycSplitRecord& record, const Vtl::CArray<CSRect>& restCutouts);

// Measures for a cut, which is vertical or horizontal. All in pixels.

// What the words inside the block cover of the rectangle.
long long CalculateWordFragmentsAreaInRect(const CSRect& rect, const CRxycBlock& block);
// How much of this column (isVertical) or row belongs to the block, within its content rectangle.
int CalculateRegionLength(const CRxycBlock& block, int position, bool isVertical);
// The height (isVertical) or width of the rectangle within the block's content rectangle, less what cut-outs in it
// take.
int CalculateFreeLength(const CRxycBlock& block, const CSRect& rect, bool isVertical);
// Whether the split point runs through three quarters of the block's text at its position, or of the block where there
// is no text, and falls short by no more than the slack.
bool RunsThroughBlock(const CSplitPoint& splitPoint, const CRxycBlock& block, int slack);
// To the nearest reliable word wholly to the left or right (isVertical), or above or below; words that touch the
// rectangle don't count. -1: none.
int CalculateDistanceToTextFragments(const CSRect& rect, const CRxycBlock& block, bool isVertical);

// How well the cuts divide the block: the thicker the better, and the fewer words and lines they run through.
CQuality CalculateDivisionQuality(
    const CRxycBlock& block, bool isVertical, const CSplitPoints& splitPoints, const CLines& lines = {});

}
