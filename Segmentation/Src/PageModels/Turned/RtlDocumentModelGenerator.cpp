/*
 * Has the nested contest read a mirrored copy of the page and mirrors its layout back; the copies
 * come from a cache shared by the whole module.
 */
#include "PageModels/Turned/RtlDocumentModelGenerator.h"

#include "PageModels/DerivedPagesCache.h"

namespace Velmora {

static CDerivedPagesCache mirroredPages(Corvaine::RT_None, /*isMirrored*/ true);

void CRtlDocumentModelGenerator::CreateModuleCache()
{
    mirroredPages.Create();
}

void CRtlDocumentModelGenerator::DestroyModuleCache()
{
    mirroredPages.Destroy();
}

void CRtlDocumentModelGenerator::Prepare()
{
    const CPagePtr mirror = mirroredPages.GetDerivedPage(context.PageObjects);
    // The region must lie on the mirror too, so it is converted between the same two pages.
    StartContest(mirror, CFoundLayoutConverter(*context.PageObjects, *mirror).ConvertRegion(*context.GetRegion()),
        AF_VerticallyMirroredImage);
}

Vtl::CPtr<CFoundLayout> CRtlDocumentModelGenerator::CarryBack(const CDocumentModelInstance& reading) const
{
    CKeepAllBlocksCallback callback;
    return Convert(reading, {.IsMirrored = true}, callback);
}

}
