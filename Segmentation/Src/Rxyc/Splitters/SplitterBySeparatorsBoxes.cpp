/*
 * Looks up the boxes of separators in the block's region, drops those that a word crosses, and
 * makes a child of each one left with an area to cut out. These areas are collected alongside and
 * passed on at the end, when the words are shared out between the boxes and the rest.
 */
#include "Rxyc/Splitters/SplitterBySeparatorsBoxes.h"

#include "Rxyc/RxycBlockOperations.h"
#include "Rxyc/RxycPage.h"
#include "Rxyc/Splitters/CutoutExpander.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

// A word crosses a box when more than these shares of the box's area lie inside and outside it.
constexpr int crossingPercentInside = 40;
constexpr int crossingPercentOutside = 5;

static CBoundingSplitPoints createBounds(const CSeparatorsBox& box)
{
    CBoundingSplitPoints bounds;
    for (const TSide side : AllSides) {
        CSplitPointPieces pieces;
        // The separators of one side become pieces of a single split point.
        for (const CSeparatorVariant separator : box.Sides[side].Separators)
            pieces.Add(CreateSplitPointPiece(separator));
        bounds[side] = new CSplitPoint(IsVerticalSide(side), std::move(pieces));
    }
    return bounds;
}

CRxycSplitRecord CRxycSplitterBySeparatorsBoxes::Split() const
{
    CRxycSplitRecord record;
    const CSeparatorsBoxes boxes = findBoxes();
    if (boxes.empty())
        return record;
    Vtl::CArray<CSRect> cutouts;
    for (const CSeparatorsBox& box : boxes) {
        const CSRect rect = box.Rect & block.GetRect();
        const CSRect cutout = options.ShouldExpandCutouts ? CCutoutExpander(block).ExpandRect(rect) : rect;
        // With an empty cut-out the box is passed over: it gets no child and takes nothing from
        // the rest.
        if (!cutout.IsEmpty()) {
            record.AddChild(block, rect, createBounds(box)).Box = box;
            cutouts.Add(cutout);
        }
    }
    DistributeWordFragmentsWithRest(block, record, cutouts);
    return record;
}

// A framed block is searched inside its frame.
CSeparatorsBoxes CRxycSplitterBySeparatorsBoxes::findBoxes() const
{
    Vtl::CPtr<const Image::IRegion> region = &block.GetRegion();
    if (const CSRect inner = block.GetInnerRect(); !block.Box.Rect.IsEmpty() && !inner.IsEmpty())
        region = GetIntersection(*region, inner);
    CSeparatorsBoxes boxes = block.GetPage().GetSeparatorsBoxes(*region, options.Set, TRxycBoxesChoice::InnerInView);
    std::erase_if(boxes, [this](const CSeparatorsBox& box) { return isCrossedByText(box.Rect); });
    return boxes;
}

bool CRxycSplitterBySeparatorsBoxes::isCrossedByText(const CSRect& box) const
{
    return std::ranges::any_of(CollectObjectsInRect(block.GetWordFragments(), box), [&](const CWordFragment* word) {
        const long long inside = GetArea(word->GetRect() & box), outside = GetArea(word->GetRect()) - inside;
        // Both shares are taken of the box, not of the word. With a box of 1000 pixels, a word
        // with 450 inside and 60 outside crosses it (45000 > 40000 and 6000 > 5000); with 50
        // outside it doesn't.
        return 100 * inside > crossingPercentInside * GetArea(box) &&
               100 * outside > crossingPercentOutside * GetArea(box);
    });
}

}
