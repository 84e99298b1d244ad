/*
 * Presents a finished reading of pictures and text to the rest of the program as objects, layout
 * and covered region. Everything is derived from the stored reading, which is constant.
 */
#include "ComplexPictures/ComplexPicturesDocumentModelInstance.h"

#include "FoundLayout/FoundLayoutCreator.h"

namespace Velmora {

void CComplexPicturesDocumentModelInstance::CollectObjects(CDocumentModelObjects& objects) const
{
    for (const auto& picture : reading.Pictures)
        objects.Add(picture);
    // Objects come from the nested instances, not from the blocks.
    for (const auto& instance : reading.Instances)
        instance->CollectObjects(objects);
}

void CComplexPicturesDocumentModelInstance::CollectSubInstances(
    Vtl::CArray<const CDocumentModelInstance*>& instances) const
{
    // Only the direct instances are added; they stay owned by the reading.
    for (const auto& instance : reading.Instances)
        instances.Add(instance);
}

Vtl::CPtr<CFoundLayout> CComplexPicturesDocumentModelInstance::BuildFoundLayout() const
{
    // Pictures go in before the texts and tables, which may lie on them.
    CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
    for (const auto& picture : reading.Pictures)
        creator.AddObject(*picture, *GetRegion());
    for (const auto& block : reading.Blocks)
        creator.AddBlock(block);
    return creator.GetFoundLayout();
}

Vtl::CPtr<const Image::IRegion> CComplexPicturesDocumentModelInstance::BuildCoveredRegion() const
{
    // Starts from a new region, so that uniting doesn't alter those of the pictures.
    const CRegionPtr covered = CreateEmptyRegion();
    for (const auto& picture : reading.Pictures)
        covered->UniteWith(*picture->GetRegion().Region);
    for (const auto& block : reading.Blocks)
        covered->UniteWith(block->GetRegion());
    return covered;
}

}
