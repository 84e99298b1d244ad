/*
 * Adds blocks to the root of a layout, first gathering those made from an object or text region in
 * a container of their own, so that several stay together and a single one stands without a
 * wrapper.
 */
#include "FoundLayout/FoundLayoutCreator.h"

#include "FoundLayout/Creator/FoundContainerFiller.h"

namespace Velmora {

void CFoundLayoutCreator::AddObject(const CDocumentModelObject& object, const Image::IRegion& clipRegion)
{
    CFoundContainerFiller filler(content, clipRegion);
    filler.AddObject(object);
    layout->Root->Hoist(filler.GetContainer());
}

void CFoundLayoutCreator::AddTextRegion(const Image::IRegion& region, const Image::IRegion& clipRegion, bool isInverted,
    TFoundTextKind kind, bool isAdditional)
{
    CFoundContainerFiller filler(content, clipRegion);
    filler.AddTextRegion(region, {.Kind = kind, .IsInverted = isInverted, .IsAdditional = isAdditional});
    // Unlike an object, a text region must leave at least one block after clipping.
    Vtl::CheckInternal(!filler.GetContainer()->GetChildren().empty());
    layout->Root->Hoist(filler.GetContainer());
}

void CFoundLayoutCreator::AddFoundLayout(const CFoundLayout& other, TContainerMergeMode mode)
{
    if (mode == FLM_Auto) {
        layout->Root->Hoist(other.Root);
        return;
    }
    // In other modes the children join one by one, and their common container is dropped.
    for (const auto& block : other.Root->GetChildren())
        AddBlock(block);
}

}
