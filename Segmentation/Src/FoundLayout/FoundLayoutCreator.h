#pragma once

#include "FoundLayout/FoundLayout.h"
#include "Toolset/Src/DocumentModelObject.h"

namespace Velmora {

enum TContainerMergeMode {
    FLM_Auto,   // several blocks stay together in a container
    FLM_Flatten // they join the root one by one
};

// Turns what a page model has found into blocks. They stand in the layout in the order of adding; those of one object,
// if there are several, in a container of their own. Every block is cut to the clip region.
//
//     CFoundLayoutCreator creator(*page.GetContent());
//     for (const auto& column : columns)
//         creator.AddObject(*column, region);
//     return creator.GetFoundLayout();
class CFoundLayoutCreator {
public:
    // The content is lent.
    explicit CFoundLayoutCreator(const CPageContent& content) : content(content) {}

    // Lines, drop caps and numbering columns are no blocks: internal error.
    void AddObject(const CDocumentModelObject& object, const Image::IRegion& clipRegion);
    // Horizontal text. The region must meet the clip region.
    void AddTextRegion(const Image::IRegion& region, const Image::IRegion& clipRegion, bool isInverted,
        TFoundTextKind kind, bool isAdditional);
    void AddBlock(const Vtl::CPtr<CFoundBlock>& block) { layout->Root->AddBlock(block); }
    // Both layouts then share the blocks.
    void AddFoundLayout(const CFoundLayout& other, TContainerMergeMode mode);

    const Vtl::CPtr<CFoundLayout>& GetFoundLayout() const { return layout; }

private:
    const CPageContent& content;
    const Vtl::CPtr<CFoundLayout> layout = new CFoundLayout;
};

}
