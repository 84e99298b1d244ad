/*
 * Holds what the readings of all models share: the data taken from the generator's context, and
 * default answers that are passed on to a wrapped reading. The layout and the covered region come
 * from the subclass at the first request and stay in mutable members, so even const access may do
 * that work.
 */
#include "Models/DocumentModelInstance.h"

#include "Models/DocumentModelGenerator.h"
#include "Platform/Tools/SelfRegister.h"
#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode ids;

CDocumentModelInstance::CDocumentModelInstance(
    const CDocumentModelGenerator& generator, CQuality quality, Vtl::CPtr<const Image::IRegion> part)
    : id(ids.GenerateId()),
      generatorId(generator.GetId()),
      region(part ? part : generator.GetContext().GetRegion()),
      page(generator.GetContext().PageObjects),
      tableParams(generator.GetContext().TableAnalysisParams),
      quality(quality)
{
}

const Vtl::CPtr<CFoundLayout>& CDocumentModelInstance::GetFoundLayout() const
{
    // Null stands for "not built yet", so a builder must not return it.
    if (!foundLayout)
        foundLayout = BuildFoundLayout();
    Vtl::CheckInternal(foundLayout != nullptr);
    return foundLayout;
}

const Vtl::CPtr<const Image::IRegion>& CDocumentModelInstance::GetCoveredRegion() const
{
    if (!coveredRegion)
        coveredRegion = BuildCoveredRegion();
    Vtl::CheckInternal(coveredRegion != nullptr);
    return coveredRegion;
}

void CDocumentModelInstance::CollectSubInstances(Vtl::CArray<const CDocumentModelInstance*>& instances) const
{
    if (const auto* wrapped = GetWrappedInstance())
        instances.Add(wrapped);
}

int CDocumentModelInstance::GetMeanLineHeight() const
{
    // A chain of wrappers is followed inwards until an instance answers for itself; if the chain
    // ends first, the result is -1.
    const auto* wrapped = GetWrappedInstance();
    return wrapped != nullptr ? wrapped->GetMeanLineHeight() : -1;
}

int CDocumentModelInstance::GetMeanLineGap() const
{
    const auto* wrapped = GetWrappedInstance();
    return wrapped != nullptr ? wrapped->GetMeanLineGap() : -1;
}

Vtl::CPtr<const Corvaine::ITextOrientation> CDocumentModelInstance::GetTextOrientation() const
{
    const auto* wrapped = GetWrappedInstance();
    return wrapped != nullptr ? wrapped->GetTextOrientation() : CreateTextOrientation(false);
}

CDocumentModelObjects CollectInstanceObjectsOfType(
    const CDocumentModelInstance& instance, TDocumentModelObjectType type)
{
    CDocumentModelObjects objects;
    instance.CollectObjects(objects);
    // Columns are opened up so that objects inside them are found too. If columns themselves are
    // wanted, they have to stay whole for the filter below.
    if (type != DMOT_TextColumn)
        objects = ExpandTextColumns(objects);
    std::erase_if(objects, [&](const auto& object) { return object->GetType() != type; });
    return objects;
}

}
