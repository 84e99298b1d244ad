#pragma once

#include "Models/DocumentModelInstance.h"
#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Velmora {

// An incut with what a contest of its own has found in it.
struct CAnalyzedIncut {
    CTextColumnIncut Incut;
    Vtl::CPtr<CDocumentModelInstance> Instance; // never null
};
using CAnalyzedIncuts = Vtl::CArray<CAnalyzedIncut>;

// A region as one column of text, with the incuts that stand in it.
class CSingleColumnDocumentModelInstance final : public CDocumentModelInstance {
public:
    // The column has a region.
    CSingleColumnDocumentModelInstance(const CDocumentModelGenerator& generator, CQuality quality,
        Vtl::CPtr<const CTextColumnDocumentModelObject> column, CAnalyzedIncuts incuts);

    const CTextColumnDocumentModelObject& GetTextColumn() const { return *column; }
    const CAnalyzedIncuts& GetIncuts() const { return incuts; }

    TDocumentModelKind GetKind() const override { return DMK_SingleColumnModel; }
    void CollectObjects(CDocumentModelObjects& objects) const override;
    void CollectSubInstances(Vtl::CArray<const CDocumentModelInstance*>& instances) const override;
    int GetMeanLineHeight() const override { return column->GetMeanLineHeight(); }
    int GetMeanLineGap() const override { return column->GetMeanInterlineGap(); }

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override;
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override;

    const Vtl::CPtr<const CTextColumnDocumentModelObject> column;
    const CAnalyzedIncuts incuts;
};

}
