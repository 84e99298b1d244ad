/*
 * Joins the requisites and their seals with the readings of the rows above and below, either of
 * which may be null. Objects and layouts are given out from top to bottom: the part above, the
 * requisites, the seals, the part below. Quality and covered region are likewise put together from
 * all the parts there are.
 */
#include "BusinessPages/Requisites/RequisitesDocumentModelInstance.h"

#include "FoundLayout/FoundLayoutCreator.h"

namespace Velmora {

// Each part counts by its height.
static CQuality combineQualities(CQuality quality, const CRequisitesDocumentModelObject& requisites,
    const CDocumentModelInstance* above, const CDocumentModelInstance* below)
{
    // The parts are combined with each other first. If the one below is 100 high and the one above
    // 300, they weigh 100 to 300, and their result then weighs 400 against the height of the
    // requisites.
    CQuality rest;
    int height = 0;
    for (const CDocumentModelInstance* part : {below, above}) {
        if (part == nullptr)
            continue;
        const int partHeight = GetRegionRect(*part->GetRegion()).Height();
        // The first part is taken as it is, since there is nothing yet to combine it with.
        rest = height == 0 ? part->GetQuality()
                           : CQuality::CombineGeometricQualities(rest, height, part->GetQuality(), partHeight);
        height += partHeight;
    }
    return height == 0 ? quality
                       : CQuality::CombineGeometricQualities(quality, requisites.GetRect().Height(), rest, height);
}

// The base class is initialised before the members, so the quality is worked out while the
// parameters are still whole; only then are they moved. The requisites must not be null.
CRequisitesDocumentModelInstance::CRequisitesDocumentModelInstance(const CDocumentModelGenerator& generator,
    CQuality quality, Vtl::CPtr<const CRequisitesDocumentModelObject> requisites, CSealsAndSignatures seals,
    Vtl::CPtr<const CDocumentModelInstance> above, Vtl::CPtr<const CDocumentModelInstance> below)
    : CDocumentModelInstance(generator, combineQualities(quality, *requisites, above, below)),
      requisites(std::move(requisites)),
      seals(std::move(seals)),
      above(std::move(above)),
      below(std::move(below))
{
}

void CRequisitesDocumentModelInstance::CollectObjects(CDocumentModelObjects& objects) const
{
    if (above)
        above->CollectObjects(objects);
    objects.Add(requisites);
    for (const auto& seal : seals)
        objects.Add(seal);
    if (below)
        below->CollectObjects(objects);
}

Vtl::CPtr<CFoundLayout> CRequisitesDocumentModelInstance::BuildFoundLayout() const
{
    CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
    if (above)
        creator.AddFoundLayout(*above->GetFoundLayout(), FLM_Flatten);
    // The instance's own objects are added with the region of the whole instance, while the parts
    // bring finished layouts.
    creator.AddObject(*requisites, *GetRegion());
    for (const auto& seal : seals)
        creator.AddObject(*seal, *GetRegion());
    if (below)
        creator.AddFoundLayout(*below->GetFoundLayout(), FLM_Flatten);
    return creator.GetFoundLayout();
}

Vtl::CPtr<const Image::IRegion> CRequisitesDocumentModelInstance::BuildCoveredRegion() const
{
    const CRegionPtr covered = Image::CreateRegion(requisites->GetRect());
    for (const auto& seal : seals) {
        // A seal with a region of its own covers just that shape, and another its whole rectangle.
        if (seal->Region)
            covered->UniteWith(*seal->Region);
        else
            covered->UniteWithRect(seal->GetRect());
    }
    for (const auto& part : {above, below}) {
        if (part)
            covered->UniteWith(*part->GetCoveredRegion());
    }
    return covered;
}

}
