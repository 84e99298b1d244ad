/*
 * Holds one node of the tree into which a page is cut: a rectangle less its cutouts, the words
 * that belong to it and the split points that bound it. The region and the text metrics are
 * derived from these, built when first asked for and then kept. A new rectangle discards both, so
 * that later questions are answered from the new state. Geometric questions are settled by the
 * rectangle alone where possible, and the region is built only for the rest.
 */
#include "Rxyc/RxycBlock.h"

#include "Platform/Tools/SelfRegister.h"
#include "Rxyc/RxycPage.h"
#include "Rxyc/RxycTextMetrics.h"
#include "Rxyc/RxycTools.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode blockIds;

CRxycBlock::CRxycBlock(CRxycPage& page, const CSRect& rect, const CBoundingSplitPoints& bounds)
    : Bounds(bounds),
      TextDirectionCode(page.IsHorizontalTextOnly() ? CTD_Horizontal : CTD_None),
      id(blockIds.GenerateId()),
      page(page),
      rect(rect)
{
}

// From the leaves upwards: nested destructors would need a stack as deep as the tree.
CRxycBlock::~CRxycBlock()
{
    // Goes down to a leaf, then along its siblings, emptying each on the way. At the last sibling
    // all children of the parent are childless and are deleted together, so their own destructors
    // end at once. The walk stops when this block has no children left.
    for (CRxycBlock* block = this; HasChildren();) {
        if (block->HasChildren()) {
            block = block->First();
        } else if (block->Next() != nullptr) {
            block = block->Next();
        } else {
            block = block->Parent();
            block->DeleteAll();
        }
    }
}

// The weakest split point that the children don't share with this block on the same side. A block
// without children gets the worst quality; children with no new bounds leave the best.
CQuality CRxycBlock::GetSplitQuality() const
{
    CQuality quality = HasChildren() ? CQuality::BestQuality : CQuality::WorstQuality;
    for (const CRxycBlock* child = First(); child != nullptr; child = child->Next())
        for (const TSide side : AllSides)
            if (child->Bounds[side] != nullptr && child->Bounds[side] != Bounds[side])
                quality = std::min(quality, child->Bounds[side]->GetQuality());
    return quality;
}

const CPageContent& CRxycBlock::GetContent() const
{
    return page.GetContent();
}

int CRxycBlock::GetLanguageGroup() const
{
    return page.GetLanguageGroup();
}

void CRxycBlock::SetRect(const CSRect& newRect)
{
    if (newRect == rect)
        return;
    rect = newRect;
    // Cutouts that no longer meet the rectangle are forgotten for good: enlarging it again doesn't
    // bring them back.
    std::erase_if(cutouts, [this](const CSRect& cutout) { return (cutout & rect).IsEmpty(); });
    region = nullptr;
    textMetrics = nullptr;
}

void CRxycBlock::AddCutouts(const Vtl::CArray<CSRect>& rects)
{
    for (const CSRect& cutout : rects) {
        if (!(cutout & rect).IsEmpty()) {
            // Kept whole, not clipped to the rectangle, so it still applies in full if the
            // rectangle grows later.
            cutouts.Add(cutout);
            region = nullptr;
        }
    }
}

// The reference shouldn't be kept across SetRect or AddCutouts, which let go of the region.
const Image::IRegion& CRxycBlock::GetRegion() const
{
    if (region == nullptr) {
        region = Image::CreateRegion(rect);
        if (!cutouts.empty())
            region->Subtract(*CreateRegionFromSRects(cutouts));
    }
    return *region;
}

// Most blocks are plain rectangles, and are asked about every word: they answer without their region.

bool CRxycBlock::Intersects(const CShapedObject& object) const
{
    // An object wholly inside a plain rectangle needs no look at its shape. One that is partly
    // outside does, as its shape may miss the block although the rectangles overlap.
    if (cutouts.empty() && Velmora::Contains(rect, object.GetRect()))
        return !object.GetRect().IsEmpty();
    return RegionIntersects(GetRegion(), object);
}

bool CRxycBlock::Contains(const CShapedObject& object) const
{
    return Velmora::Contains(rect, object.GetRect()) && (cutouts.empty() || RegionContains(GetRegion(), object));
}

bool CRxycBlock::ContainsRect(const CSRect& other) const
{
    // An empty rectangle counts as not contained, wherever it lies.
    return !other.IsEmpty() && Velmora::Contains(rect, other) && (cutouts.empty() || GetRegion().ContainsRect(other));
}

bool CRxycBlock::IntersectsRegion(const Image::IRegion& other) const
{
    return cutouts.empty() ? other.IntersectsRect(rect) : other.Intersects(GetRegion());
}

bool CRxycBlock::LiesInRegion(const Image::IRegion& other) const
{
    // If the full rectangle doesn't fit, a block with cutouts still may, as the parts that stick
    // out can be cut away.
    return other.ContainsRect(rect) || (!cutouts.empty() && other.Contains(GetRegion()));
}

// Moves each side in to the near edge of its split point, never outwards. With the block's left at
// 100, a split point over columns 90 to 120 gives 120, one over 80 to 95 leaves 100. Sides without
// a split point stay.
CSRect CRxycBlock::GetInnerRect() const
{
    CSRect inner = rect;
    if (Bounds[S_Left] != nullptr)
        inner.left = std::max(inner.left, Bounds[S_Left]->GetRect().right);
    if (Bounds[S_Top] != nullptr)
        inner.top = std::max(inner.top, Bounds[S_Top]->GetRect().bottom);
    if (Bounds[S_Right] != nullptr)
        inner.right = std::min(inner.right, Bounds[S_Right]->GetRect().left);
    if (Bounds[S_Bottom] != nullptr)
        inner.bottom = std::min(inner.bottom, Bounds[S_Bottom]->GetRect().top);
    return inner;
}

bool CRxycBlock::IsInsideBoundingSplitPoint() const
{
    return std::ranges::any_of(Bounds, [this](const CSplitPoint* bound) {
        return bound != nullptr && Velmora::Contains(bound->GetCommonRect(), rect);
    });
}

void CRxycBlock::AddWordFragment(const Vtl::CPtr<const CWordFragment>& word)
{
    words.Add(word);
    // Metrics depend on the words, so asking for them between additions builds them anew each
    // time.
    textMetrics = nullptr;
}

CSRect CRxycBlock::CalculateWordsRect() const
{
    CSRect wordsRect;
    // Words that stick out of the block are passed over; if all do, the result is empty.
    for (const auto& word : words)
        if (!SticksOut(word->GetRect(), rect))
            wordsRect |= word->GetRect();
    return wordsRect;
}

CSRect CRxycBlock::CalculateContentRect() const
{
    const CSRect wordsRect = CalculateWordsRect();
    CSRect content = wordsRect;
    // In an inverted block the other ink would be its ground.
    if (!IsInverted && !wordsRect.IsEmpty()) {
        // Ink is measured against the rectangle of the words, not the growing content, so one
        // piece can't draw in the next. Without words no ink is taken, but boxes still count.
        for (const CRasterComponent* const ink : CollectObjectsInRect(*GetContent().NonTextComponents, wordsRect))
            if (!SticksOut(ink->GetRect(), wordsRect))
                content |= ink->GetRect();
    }
    for (const TRxycBoxesSet set : {TRxycBoxesSet::Tight, TRxycBoxesSet::Loose})
        for (const CSeparatorsBox& box : page.GetSeparatorsBoxes(GetRegion(), set))
            content |= box.Rect;
    return content;
}

// Answered from the kept metrics, whereas CalculateContentRect does its work anew on each call.
CSRect CRxycBlock::GetContentRect() const
{
    return getTextMetrics().GetContentRect();
}

int CRxycBlock::GetTextHeight() const
{
    return getTextMetrics().GetTextHeight();
}

int CRxycBlock::GetLineSpacing() const
{
    return getTextMetrics().GetLineSpacing();
}

int CRxycBlock::GetWordSpacing() const
{
    return getTextMetrics().GetWordSpacing();
}

const CRxycTextMetrics& CRxycBlock::getTextMetrics() const
{
    if (textMetrics == nullptr)
        textMetrics = std::make_unique<CRxycTextMetrics>(*this);
    return *textMetrics;
}

}
