#pragma once

#include "BusinessPages/Requisites/RequisitesPage.h"
#include "Models/DocumentModelInstance.h"
#include "Tables/RequisitesDocumentModelObject.h"

namespace Velmora {

// A block of requisites with the seals and signatures of the page, and what was found above and below it.
class CRequisitesDocumentModelInstance final : public CDocumentModelInstance {
public:
    // The quality is that of the block. Nothing is known of what is above or below if its instance is null.
    CRequisitesDocumentModelInstance(const CDocumentModelGenerator& generator, CQuality quality,
        Vtl::CPtr<const CRequisitesDocumentModelObject> requisites, CSealsAndSignatures seals,
        Vtl::CPtr<const CDocumentModelInstance> above, Vtl::CPtr<const CDocumentModelInstance> below);

    const CRequisitesDocumentModelObject& GetRequisites() const { return *requisites; }
    const CSealsAndSignatures& GetSealsAndSignatures() const { return seals; }
    const CDocumentModelInstance* GetInstanceAbove() const { return above; }

    TDocumentModelKind GetKind() const override { return DMK_RequisitesModel; }
    void CollectObjects(CDocumentModelObjects& objects) const override;

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override;
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override;

    const Vtl::CPtr<const CRequisitesDocumentModelObject> requisites;
    const CSealsAndSignatures seals;
    const Vtl::CPtr<const CDocumentModelInstance> above, below;
};

}
