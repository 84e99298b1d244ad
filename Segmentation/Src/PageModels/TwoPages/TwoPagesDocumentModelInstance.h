#pragma once

#include "Models/DocumentModelInstance.h"
#include "Platform/Document/Services.h"

namespace Velmora {

// An image as two pages, in the order in which they are read.
class CTwoPagesDocumentModelInstance final : public CDocumentModelInstance {
public:
    // The split is that of the generator's page.
    CTwoPagesDocumentModelInstance(const CDocumentModelGenerator& generator,
        const Vtl::CPtr<CDocumentModelInstance>& first, const Vtl::CPtr<CDocumentModelInstance>& second,
        const Vtl::CPtr<const CDoublePageSplit>& split);

    TDocumentModelKind GetKind() const override { return DMK_TwoPagesModel; }
    void CollectObjects(CDocumentModelObjects& objects) const override;
    void CollectSubInstances(Vtl::CArray<const CDocumentModelInstance*>& instances) const override; // both pages

    const CDoublePageSplit& GetSplit() const { return *split; }

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override;
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override;

    const Vtl::CPtr<CDocumentModelInstance> first, second;
    const Vtl::CPtr<const CDoublePageSplit> split;
};

// How little it looks as if something ran from one page over the gutter into the other. The gutter is in page columns.
CQuality CalculateSeamQuality(
    const CFoundLayout& first, const CFoundLayout& second, const CSInterval& gutter, int resolution);

}
