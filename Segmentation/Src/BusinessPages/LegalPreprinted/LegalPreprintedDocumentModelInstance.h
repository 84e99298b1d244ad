#pragma once

#include "Models/DocumentModelInstance.h"
#include "Text/Lists/NumberingColumnDocumentModelObject.h"

#include <array>

namespace Velmora {

// A page of legal paper: the line numbers, and what was found above, below and beside them.
class CLegalPreprintedDocumentModelInstance final : public CDocumentModelInstance {
public:
    // Header, footer and main area; none is null.
    using CParts = std::array<Vtl::CPtr<const CDocumentModelInstance>, 3>;

    CLegalPreprintedDocumentModelInstance(const CDocumentModelGenerator& generator, CQuality quality,
        Vtl::CPtr<const CNumberingColumnDocumentModelObject> numbers, CParts parts);

    TDocumentModelKind GetKind() const override { return DMK_LegalPreprintedModel; }
    void CollectObjects(CDocumentModelObjects& objects) const override;
    void CollectSubInstances(Vtl::CArray<const CDocumentModelInstance*>& instances) const override;
    const CDocumentModelInstance* GetWrappedInstance() const override { return parts.back(); }

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override;
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override;

    const Vtl::CPtr<const CNumberingColumnDocumentModelObject> numbers;
    const CParts parts;
};

}
