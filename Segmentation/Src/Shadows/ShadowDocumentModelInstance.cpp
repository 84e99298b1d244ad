/*
 * Presents the reading of the kept part as the reading of the page. The layout comes from the
 * wrapped body and is flattened into a new one, while the reference region comes from the
 * environment's area.
 */
#include "Shadows/ShadowDocumentModelInstance.h"

#include "FoundLayout/FoundLayoutCreator.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

CShadowDocumentModelInstance::CShadowDocumentModelInstance(
    const CDocumentModelGenerator& generator, CQuality quality, Vtl::CPtr<CDocumentModelInstance> body)
    : CDocumentModelInstance(generator, quality), body(std::move(body))
{
    Vtl::CheckInternal(this->body != nullptr);
}

Vtl::CPtr<Image::IRegion> CShadowDocumentModelInstance::GetReferenceRegion() const
{
    const CRegionPtr region = GetEnvironment()->GetAreaRegion();
    GetEnvironment()->ConvertToPage(*region);
    return region;
}

Vtl::CPtr<CFoundLayout> CShadowDocumentModelInstance::BuildFoundLayout() const
{
    CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
    creator.AddFoundLayout(*body->GetFoundLayout(), FLM_Flatten);
    const Vtl::CPtr<CFoundLayout> layout = creator.GetFoundLayout();
    // The page rectangle is the one around the body's region, not around the environment's area.
    layout->PageRect = GetRegionRect(*body->GetRegion());
    return layout;
}

}
