/*
 * Joins the readings of several areas into one reading of the page or of a part of it. Objects,
 * layout, line height and covered region are all gathered on request from the same list of area
 * instances, which stays as the constructor got it.
 */
#include "CompoundPage/CompoundPageDocumentModelInstance.h"

#include "FoundLayout/FoundLayoutCreator.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

CCompoundPageDocumentModelInstance::CCompoundPageDocumentModelInstance(const CDocumentModelGenerator& generator,
    CQuality quality, const Vtl::CPtr<const Image::IRegion>& region, const CDocumentModelInstances& areaInstances)
    : CDocumentModelInstance(generator, quality, region), areaInstances(areaInstances)
{
    // The methods below dereference each entry without a test, so a null has to be stopped here.
    Vtl::CheckInternal(std::ranges::count(areaInstances, nullptr) == 0);
}

void CCompoundPageDocumentModelInstance::CollectObjects(CDocumentModelObjects& objects) const
{
    for (const auto& instance : areaInstances)
        instance->CollectObjects(objects);
}

void CCompoundPageDocumentModelInstance::CollectSubInstances(
    Vtl::CArray<const CDocumentModelInstance*>& instances) const
{
    for (const auto& instance : areaInstances)
        instances.Add(instance);
}

int CCompoundPageDocumentModelInstance::GetMeanLineHeight() const
{
    Vtl::CArray<CWeightedValue> heights;
    for (const auto& instance : areaInstances) {
        const int height = instance->GetMeanLineHeight();
        // An area that knows no line height answers -1; it is left out so that it can't pull the
        // median down. With 20 pixels on an area of 100 and 40 pixels on one of 300, the result is
        // 40.
        if (height != -1)
            heights.Add({height, static_cast<int>(instance->GetCoveredRegion()->GetArea())});
    }
    return heights.empty() ? -1 : GetWeightedMedian(heights);
}

Vtl::CPtr<CFoundLayout> CCompoundPageDocumentModelInstance::BuildFoundLayout() const
{
    CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
    for (const auto& instance : areaInstances)
        creator.AddFoundLayout(*instance->GetFoundLayout(), FLM_Auto);
    return creator.GetFoundLayout();
}

Vtl::CPtr<const Image::IRegion> CCompoundPageDocumentModelInstance::BuildCoveredRegion() const
{
    const CRegionPtr covered = CreateEmptyRegion();
    for (const auto& instance : areaInstances)
        covered->UniteWith(*instance->GetCoveredRegion());
    return covered;
}

}
