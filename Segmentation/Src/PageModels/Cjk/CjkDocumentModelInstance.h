#pragma once

#include "Models/DocumentModelInstance.h"

namespace Velmora {

// A page as parts of one text direction each, the horizontal ones first. It is as good as they are on average, by the
// areas that they cover. The objects of vertical parts lie on the turned page; layout and covered region lie on this
// one.
class CCjkDocumentModelInstance final : public CDocumentModelInstance {
public:
    // At least one part. The vertical ones were found on the generator's page turned to the left.
    CCjkDocumentModelInstance(const CDocumentModelGenerator& generator, CDocumentModelInstances horizontalParts,
        CDocumentModelInstances verticalParts);

    TDocumentModelKind GetKind() const override { return DMK_CjkModel; }
    void CollectObjects(CDocumentModelObjects& objects) const override;
    void CollectSubInstances(Vtl::CArray<const CDocumentModelInstance*>& instances) const override;

    // The page that the vertical parts were found on. Null if there are none.
    const Corvaine::IPageObjects* GetTurnedPage() const;

    // Medians over the parts that have one.
    int GetMeanLineHeight() const override;
    int GetMeanLineGap() const override;
    // Written in columns if the vertical parts cover more than the others.
    Vtl::CPtr<const Corvaine::ITextOrientation> GetTextOrientation() const override;

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override;
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override;

    CDocumentModelInstances getParts() const;
    Vtl::CPtr<CFoundLayout> buildVerticalLayout() const;

    const CDocumentModelInstances horizontalParts, verticalParts;
};

}
