#pragma once

#include "Models/DocumentModelInstance.h"
#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Velmora {

// A text with columns of notes in one or both of its margins.
class CMarginTextDocumentModelInstance final : public CDocumentModelInstance {
public:
    // Columns have their regions; either may be null.
    CMarginTextDocumentModelInstance(const CDocumentModelGenerator& generator, CQuality quality,
        Vtl::CPtr<const CTextColumnDocumentModelObject> leftColumn,
        Vtl::CPtr<const CTextColumnDocumentModelObject> rightColumn, Vtl::CPtr<CDocumentModelInstance> body);

    TDocumentModelKind GetKind() const override { return DMK_MarginTextModel; }
    void CollectObjects(CDocumentModelObjects& objects) const override;
    void CollectSubInstances(Vtl::CArray<const CDocumentModelInstance*>& instances) const override
    {
        instances.Add(body);
    }

    // The columns of notes; null where there is none.
    const CTextColumnDocumentModelObject* GetLeftMargin() const { return leftColumn; }
    const CTextColumnDocumentModelObject* GetRightMargin() const { return rightColumn; }
    const CDocumentModelInstance& GetMainInstance() const { return *body; } // the reading of the text between them

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override;
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override;

    const Vtl::CPtr<const CTextColumnDocumentModelObject> leftColumn, rightColumn;
    const Vtl::CPtr<CDocumentModelInstance> body;
};

}
