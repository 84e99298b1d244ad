#include "Shadows/Context/ShadowSearchContextCreator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CShadowSearchContextCreator::CShadowSearchContextCreator(const Image::IRegion& region, const CPageContent& content,
    bool useRegionBounds, const CShadowContextObjects& context, const CRegionObjects& objects)
    : region(region), content(content), useRegionBounds(useRegionBounds), context(context), objects(objects)
{
}

CShadowSearchContext CShadowSearchContextCreator::CreateRegionContext() const
{
    NotBuiltYet("CreateRegionContext");
    return {};
}

CShadowSearchContext CShadowSearchContextCreator::CreateHypothesisContext(
    const CShadowObjectWeights&, CQuality, const CShadowContextSelection&) const
{
    NotBuiltYet("CreateHypothesisContext");
    return {};
}

CShadowSearchContext CShadowSearchContextCreator::CreateTextKernelContext(const CShadowObjectWeights&, CQuality) const
{
    NotBuiltYet("CreateTextKernelContext");
    return {};
}

std::optional<CShadowSearchContext> CShadowSearchContextCreator::CreateBorderSeparatorsContext() const
{
    NotBuiltYet("CreateBorderSeparatorsContext");
    return {};
}

}
