#include "FoundLayout/Creator/FoundContainerFiller.h"

namespace Velmora {

void CFoundContainerFiller::AddObject(const CDocumentModelObject& object)
{
    Vtl::CheckInternal(object.GetType() == DMOT_UnconstrainedText);
    const auto& text = static_cast<const CUnconstrainedText&>(object);
    AddTextRegion(*text.GetRegion(), {.Orientation = CreateTextOrientation(text.IsVertical()),
                                         .IsInverted = text.IsInverted(),
                                         .IsAdditional = text.IsAdditional(),
                                         .IsVertical = text.IsVertical()});
}

void CFoundContainerFiller::AddTextRegion(const Image::IRegion& region, const CFoundTextProperties& properties)
{
    const CRegionPtr shape = region.Clone();
    shape->Inflate(textMargin, textMargin);
    shape->IntersectWith(clipRegion);
    AddBlocksOfParts<CFoundTextBlock>(*container, *shape, properties);
}

}
