/*
 * Declares the instance that stands for a framed page as a whole. It takes over the finished
 * readings and tables when constructed and derives its objects, layout, region and text measures
 * from them on request.
 */
#pragma once

#include "Models/DocumentModelInstance.h"
#include "Tables/TableDocumentModelObject.h"

namespace Velmora {

// Ruled tables, and the readings of the parts of the page around them.
class CVendrixPageDocumentModelInstance final : public CDocumentModelInstance {
public:
    CVendrixPageDocumentModelInstance(
        const CDocumentModelGenerator& generator, CQuality quality, CDocumentModelInstances parts, CTables tables);

    TDocumentModelKind GetKind() const override { return DMK_VendrixPageModel; }
    void CollectObjects(CDocumentModelObjects& objects) const override;
    void CollectSubInstances(Vtl::CArray<const CDocumentModelInstance*>& instances) const override;
    int GetMeanLineHeight() const override;
    int GetMeanLineGap() const override;

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override;
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override;
    CQuality GetCompetitionQualityFactor() const override { return CQuality(768); }

    // Both are const, so what is derived from them can't change after construction.
    const CDocumentModelInstances parts;
    const CTables tables;
};

}
