#pragma once

#include "Models/DocumentModelInstance.h"
#include "Text/RunningTitleDocumentModelObject.h"
#include "Toolset/Src/Geometry/Sides.h"

#include <array>

namespace Velmora {

// A page with running titles, and the reading of the rest of it.
class CRunningTitlesDocumentModelInstance final : public CDocumentModelInstance {
public:
    using CTitles = std::array<CRunningTitles, 4>; // by TSide

    CRunningTitlesDocumentModelInstance(const CDocumentModelGenerator& generator, CQuality quality, CTitles titles,
        Vtl::CPtr<CDocumentModelInstance> body);

    const CTitles& GetTitles() const { return titles; }

    TDocumentModelKind GetKind() const override { return DMK_RunningTitlesModel; }
    void CollectObjects(CDocumentModelObjects& objects) const override; // headers, footers, left and right titles, body
    const CDocumentModelInstance* GetWrappedInstance() const override { return body; }

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override;
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override;

    Vtl::CPtr<CFoundLayout> buildTitlesLayout(TSide side) const;

    const CTitles titles;
    const Vtl::CPtr<CDocumentModelInstance> body;
};

}
