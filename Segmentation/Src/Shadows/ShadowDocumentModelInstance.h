#pragma once

#include "Models/DocumentModelInstance.h"

namespace Velmora {

// A page from which the shadows along its borders were cut off, and the reading of the rest.
class CShadowDocumentModelInstance final : public CDocumentModelInstance {
public:
    CShadowDocumentModelInstance(
        const CDocumentModelGenerator& generator, CQuality quality, Vtl::CPtr<CDocumentModelInstance> body);

    // New: what the page shows of the source image, in page coordinates. A deskewed page has blank corners.
    Vtl::CPtr<Image::IRegion> GetReferenceRegion() const;

    TDocumentModelKind GetKind() const override { return DMK_ShadowModel; }
    void CollectObjects(CDocumentModelObjects& objects) const override { body->CollectObjects(objects); }
    const CDocumentModelInstance* GetWrappedInstance() const override { return body; }

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override;
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override { return body->GetCoveredRegion(); }
    // Other models get a chance even if they promise much less.
    CQuality GetCompetitionQualityFactor() const override { return CQuality(563); }

    const Vtl::CPtr<CDocumentModelInstance> body;
};

}
