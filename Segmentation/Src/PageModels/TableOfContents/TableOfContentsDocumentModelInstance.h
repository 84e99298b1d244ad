/*
 * Holds one table of contents as the sole object of an instance and takes kind-specific answers,
 * such as line height and gap, straight from it. The quality comes ready from the generator.
 */
#pragma once

#include "Models/DocumentModelInstance.h"
#include "Text/Lists/TableOfContentsDocumentModelObject.h"

namespace Velmora {

// A region as nothing but a table of contents, perhaps with captions.
class CTableOfContentsDocumentModelInstance final : public CDocumentModelInstance {
public:
    CTableOfContentsDocumentModelInstance(const CDocumentModelGenerator& generator, CQuality quality,
        Vtl::CPtr<const CTableOfContentsDocumentModelObject> table)
        : CDocumentModelInstance(generator, quality), table(std::move(table))
    {
    }

    TDocumentModelKind GetKind() const override { return DMK_TableOfContentsModel; }
    void CollectObjects(CDocumentModelObjects& objects) const override { objects.Add(table); }
    int GetMeanLineHeight() const override { return table->GetLineHeight(); }
    int GetMeanLineGap() const override { return table->GetInterlineGap(); }

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override;
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override;

    // It must not be null, since the getters above use it unchecked. The generator makes no
    // instance when it finds no table.
    const Vtl::CPtr<const CTableOfContentsDocumentModelObject> table;
};

}
