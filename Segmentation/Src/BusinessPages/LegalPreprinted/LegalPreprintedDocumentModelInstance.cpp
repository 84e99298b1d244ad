/*
 * Presents the column of numbers and the three parts around it as one instance. Each query takes
 * the share of the numbers first and then that of the parts, which are used without a null check.
 */
#include "BusinessPages/LegalPreprinted/LegalPreprintedDocumentModelInstance.h"

#include "FoundLayout/FoundLayoutCreator.h"

namespace Velmora {

CLegalPreprintedDocumentModelInstance::CLegalPreprintedDocumentModelInstance(const CDocumentModelGenerator& generator,
    CQuality quality, Vtl::CPtr<const CNumberingColumnDocumentModelObject> numbers, CParts parts)
    : CDocumentModelInstance(generator, quality), numbers(std::move(numbers)), parts(std::move(parts))
{
}

void CLegalPreprintedDocumentModelInstance::CollectObjects(CDocumentModelObjects& objects) const
{
    objects.Add(numbers);
    for (const auto& part : parts)
        part->CollectObjects(objects);
}

void CLegalPreprintedDocumentModelInstance::CollectSubInstances(
    Vtl::CArray<const CDocumentModelInstance*>& instances) const
{
    // The numbers are a model object, not an instance, so they are reported by CollectObjects and
    // left out here.
    instances.insert(instances.end(), parts.begin(), parts.end());
}

Vtl::CPtr<CFoundLayout> CLegalPreprintedDocumentModelInstance::BuildFoundLayout() const
{
    CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
    creator.AddTextRegion(numbers->GetRegion(), *GetRegion(), /*isInverted*/ false, FTK_Region, /*isAdditional*/ false);
    for (const auto& part : parts)
        creator.AddFoundLayout(*part->GetFoundLayout(), FLM_Flatten);
    return creator.GetFoundLayout();
}

Vtl::CPtr<const Image::IRegion> CLegalPreprintedDocumentModelInstance::BuildCoveredRegion() const
{
    // UniteWith changes the region it is called on, so the union grows in a clone and the region
    // of the numbers stays as it was.
    const CRegionPtr covered = numbers->GetRegion().Clone();
    for (const auto& part : parts)
        covered->UniteWith(*part->GetCoveredRegion());
    return covered;
}

}
