#pragma once

#include "Models/DocumentModelInstance.h"

namespace Velmora {

// A page, or a part of it, as several areas, each with the reading that it got by itself.
class CCompoundPageDocumentModelInstance final : public CDocumentModelInstance {
public:
    // The instances are those of the areas, in reading order; none is null. The region is what the areas make up.
    CCompoundPageDocumentModelInstance(const CDocumentModelGenerator& generator, CQuality quality,
        const Vtl::CPtr<const Image::IRegion>& region, const CDocumentModelInstances& areaInstances);

    const CDocumentModelInstances& GetAreaInstances() const { return areaInstances; }

    TDocumentModelKind GetKind() const override { return DMK_CompoundPageModel; }
    void CollectObjects(CDocumentModelObjects& objects) const override;
    void CollectSubInstances(Vtl::CArray<const CDocumentModelInstance*>& instances) const override;
    int GetMeanLineHeight() const override; // that of the areas, by their size

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override;
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override;

    const CDocumentModelInstances areaInstances;
};

}
