#pragma once

#include "FoundLayout/FoundBlock.h"
#include "Text/UnconstrainedText.h"

namespace Velmora {

class CFoundContainerFiller {
public:
    CFoundContainerFiller(const CPageContent& content, const Image::IRegion& clipRegion)
        : clipRegion(clipRegion), textMargin(CFoundBlock::GetTextMargin(content.GetResolution()))
    {
    }

    const Vtl::CPtr<CFoundContainerBlock>& GetContainer() const { return container; }

    void AddObject(const CDocumentModelObject& object);
    void AddTextRegion(const Image::IRegion& region, const CFoundTextProperties& properties);

private:
    const Image::IRegion& clipRegion;
    const int textMargin; // pixels
    const Vtl::CPtr<CFoundContainerBlock> container = new CFoundContainerBlock;
};

}
