#pragma once

#include "PageModels/SingleColumn/SingleColumnDocumentModelInstance.h"

namespace Velmora {

// A page as columns of text side by side, with incuts among them and perhaps an upper and a lower part that runs
// across.
class CMultyColumnDocumentModelInstance final : public CDocumentModelInstance {
public:
    // The columns are filled, have regions and run from left to right. The upper and the lower part may be null.
    CMultyColumnDocumentModelInstance(const CDocumentModelGenerator& generator, CQuality quality,
        Vtl::CArray<Vtl::CPtr<const CTextColumnDocumentModelObject>> columns, CAnalyzedIncuts incuts,
        Vtl::CPtr<const CDocumentModelInstance> upperInstance, Vtl::CPtr<const CDocumentModelInstance> lowerInstance);

    const Vtl::CArray<Vtl::CPtr<const CTextColumnDocumentModelObject>>& GetColumns() const { return columns; }
    const CAnalyzedIncuts& GetIncuts() const { return incuts; }
    const CDocumentModelInstance* GetUpperInstance() const { return upperInstance; }
    const CDocumentModelInstance* GetLowerInstance() const { return lowerInstance; }

    TDocumentModelKind GetKind() const override { return DMK_MultyColumnModel; }
    // The columns, then the objects of the incuts, of the upper and of the lower part.
    void CollectObjects(CDocumentModelObjects& objects) const override;
    void CollectSubInstances(Vtl::CArray<const CDocumentModelInstance*>& instances) const override;
    // Weighted by the lines, and by the gaps, of the columns' body text.
    int GetMeanLineHeight() const override;
    int GetMeanLineGap() const override;

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override;
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override;

    const Vtl::CArray<Vtl::CPtr<const CTextColumnDocumentModelObject>> columns;
    const CAnalyzedIncuts incuts;
    const Vtl::CPtr<const CDocumentModelInstance> upperInstance, lowerInstance;
};

}
