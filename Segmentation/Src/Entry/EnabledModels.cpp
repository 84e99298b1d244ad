/*
 * Decides which models may compete for a page. ComputeEnabledModels starts from the set built from
 * the language and the parameters, takes out the shadow model where no scan can be involved, and
 * cuts the set down on a huge page.
 */
#include "Entry/EnabledModels.h"

#include "Platform/Document/Services.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Geometry/Rects.h"

#include <algorithm>

namespace Velmora {

bool IsHugeImage(const Vtl::CSize& size, int resolution)
{
    constexpr int maxSideInInches = 70;
    constexpr long long maxPixels = 250'000'000;
    // The division drops fractions: at a resolution of 300, a side of 21299 gives 70 and passes,
    // while 21300 gives 71 and is huge. The cast comes before the product, as 50000 by 50000 is
    // beyond a 32-bit int.
    return std::max(size.width, size.height) / resolution > maxSideInInches ||
           static_cast<long long>(size.width) * size.height > maxPixels;
}

bool IsHugePage(const Corvaine::IPageObjects& page)
{
    return IsHugeImage(Image::GetImageSize(*page.GetBestAvailableImage()), page.GetContent()->GetResolution());
}

// Whether a picture of the source document covers exactly the page: a scan with a text layer laid over it.
static bool hasPageSizedXPicture(const Corvaine::IPageObjects& page)
{
    const CSRect& pageRect = page.GetContent()->GetPageRect();
    const Vtl::CRect imageRect = page.GetSourceRect();
    Vtl::CArray<const CWordFragment*> fragments;
    // A fragment that covers the whole page also covers its centre, so asking at one point is
    // enough to find the candidates.
    page.GetContent()->WordFragments->GetMap().GetObjectsAtPoint(
        {GetCenterX(pageRect), GetCenterY(pageRect)}, fragments);

    Vtl::CHashTable<AuxInfo::IDocumentImage*> pictures;
    for (const CWordFragment* fragment : fragments) {
        if (fragment->GetRect() == pageRect && fragment->IsXPicture())
            fragment->AddXPicturesTo(pictures);
    }
    return std::any_of(pictures.begin(), pictures.end(),
        [&](const AuxInfo::IDocumentImage* picture) { return picture->GetRect() == imageRect; });
}

// What was rendered from a document has never been near a scanner, unless the document holds a scan.
static bool canHaveShadows(const Corvaine::IPageObjects& page)
{
    return !page.IsSourceImageSynthetic() ||
           !Vtl::CreateObject<IPageServices>(u"Velmora.PageServices")->IsSourceDocument(*page.GetContent()) ||
           hasPageSizedXPicture(page);
}

CDocumentModelKinds ComputeEnabledModels(
    const Corvaine::IPageObjects& page, const IPageAnalysisParams& pageParams, const ITableAnalysisParams& tableParams)
{
    CDocumentModelKinds models = BuildEnabledModels(*page.GetLanguageInfo(), pageParams, &tableParams);
    if (!canHaveShadows(page))
        models -= DMK_ShadowModel;
    if (IsHugePage(page)) {
        // The shadow model goes here too, whatever canHaveShadows said. The text-only model is
        // added even if it wasn't in the set before.
        models &= {DMK_CjkModel, DMK_RtlModel, DMK_TwoPagesModel};
        models |= DMK_TextOnlyModel;
    }
    return models;
}

}
