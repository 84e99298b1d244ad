/*
 * Turns a splitter's record into children of a block, and keeps splitters from being tried again
 * where they are spent. The two helpers run a splitter and mark children; ApplySplit then shrinks
 * the children, drops the void ones and commits the rest only if they are progress. Until that
 * decision it touches nothing but the record, which is why a refusal leaves the block unchanged.
 */
#include "Rxyc/RxycSplitting.h"

#include "Rxyc/RxycPage.h"
#include "Rxyc/RxycTools.h"

namespace Velmora {

using CChildren = Vtl::CPointerArray<CRxycBlock>;

// Words inside a cut were overlooked when it was made: they stuck out of the block, or were a very short line of CJK
// text.
static bool isVoid(const CRxycBlock& child)
{
    return child.GetRect().IsEmpty() || child.GetRegion().IsEmpty() ||
           (child.IsInsideBoundingSplitPoint() && CollectOwnWords(child).empty());
}

static bool areDisjoint(const CChildren& children)
{
    Vtl::CArray<CSRect> rects;
    long long area = 0;
    for (const auto& child : children) {
        rects.AppendArray(GetRegionSRects(child->GetRegion()));
        area += child->GetRegion().GetArea();
    }
    // Areas add up to that of the union only without overlap: two squares of 100 pixels that share
    // 20 give 200 against 180.
    return CreateRegionFromSRects(rects)->GetArea() == area;
}

static bool hasNewBox(const CRxycBlock& child, const CRxycBlock& parent)
{
    return !child.Box.Rect.IsEmpty() &&
           (parent.Box.Rect.IsEmpty() || Contains(parent.Box.GetInnerRect(), child.Box.Rect));
}

static bool isProgress(const CChildren& children, const CRxycBlock& parent, const CRxycSplitRules& rules)
{
    if (children.Size() != 1)
        return !children.empty();
    return children[0]->GetRect() != parent.GetRect() || (rules.IsNewBoxEnough && hasNewBox(*children[0], parent));
}

bool ApplySplit(CRxycBlock& block, CRxycSplitRecord record, const CRxycSplitRules& rules)
{
    CChildren children;
    for (auto& child : record.Children) {
        // The cut-outs come first, since the region that FitRect may read depends on them.
        child->AddCutouts(block.GetCutouts());
        child->SetRect(rules.FitRect(*child));
        if (isVoid(*child))
            continue;
        if (rules.SpoilsSplit && rules.SpoilsSplit(*child))
            return false;
        children.Add(std::move(child));
    }
    if (!isProgress(children, block, rules))
        return false;
    Vtl::CheckInternal(areDisjoint(children));

    block.GetPage().AddSplitPoints(record.SplitPoints);
    for (auto& child : children) {
        Vtl::CheckInternal(Contains(block.GetRect(), child->GetRect()));
        child->IsInverted |= block.IsInverted;
        // A smaller child shows the splitters something new, so it doesn't take over the block's
        // flags.
        if (child->GetRect() == block.GetRect())
            child->SpentSplitters |= block.SpentSplitters;
        block.AddLast(std::move(child));
    }
    return true;
}

CRxycSplitRecord SplitUnlessSpent(
    const CRxycBlock& block, TRxycSplitterFlag splitter, const std::function<CRxycSplitRecord()>& split)
{
    if ((block.SpentSplitters & splitter) != 0)
        return {};
    CRxycSplitRecord record = split();
    // Sizes are compared before ApplySplit shrinks the child, so one that gets smaller there stays
    // spent.
    for (const auto& child : record.Children)
        if (child->GetRect() == block.GetRect())
            child->SpentSplitters |= splitter;
    return record;
}

CRxycSplitRecord SplitByBoxesUnlessSpent(
    const CRxycBlock& block, const CRxycSplitterBySeparatorsBoxes::COptions& options)
{
    if ((block.SpentSplitters & RSF_SeparatorsBoxes) != 0)
        return {};
    CRxycSplitRecord record = CRxycSplitterBySeparatorsBoxes(block, options).Split();
    for (const auto& child : record.Children) {
        // A framed child stays open to this splitter, because further boxes may lie inside its
        // frame.
        if (child->Box.Rect.IsEmpty())
            child->SpentSplitters |= RSF_SeparatorsBoxes;
        else
            block.GetPage().AddPendingRegion(child->GetInnerRect());
    }
    return record;
}

}
