#pragma once

#include "FoundLayout/FoundLayoutCreator.h"
#include "Models/DocumentModelInstance.h"
#include "PageModels/TextOnly/TextOnlyObjects.h"

namespace Velmora {

// A page as blocks of text that belong to no column. The blocks come in the order of finding, not of reading.
class CTextOnlyDocumentModelInstance final : public CDocumentModelInstance {
public:
    static constexpr CQuality FixedQuality{512};

    CTextOnlyDocumentModelInstance(const CDocumentModelGenerator& generator, CUnconstrainedTexts texts,
        TextOnly::CPageObjectsFound objects, bool isEmergency);

    TDocumentModelKind GetKind() const override { return isEmergency ? DMK_EmergencyModel : DMK_TextOnlyModel; }
    void CollectObjects(CDocumentModelObjects& objects) const override;

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override;
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override;

    void addPicture(const CPictureDocumentModelObject& picture, CFoundLayoutCreator& creator) const;
    bool touchesNeighbour(const Image::IRegion& region, const CPictureDocumentModelObject& picture) const;

    const CUnconstrainedTexts texts;
    const TextOnly::CPageObjectsFound found;
    const bool isEmergency;
};

}
