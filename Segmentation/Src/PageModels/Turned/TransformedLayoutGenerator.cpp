/*
 * Runs the two sides of the contest on separate copies of the context and ends it early where it
 * can. A side leaves after its first instance, and a good enough one stops the contest.
 */
#include "PageModels/Turned/TransformedLayoutGenerator.h"

#include "Models/NestedLayouts.h"

namespace Velmora {

void CTransformedLayoutGenerator::AddTransformedSide(
    const Vtl::CPtr<CTransformedPageGenerator>& side, CDocumentModelKinds leftOut)
{
    // A copy, since the second side must start from the context with its models intact.
    CDocumentModelContext sideContext = context;
    sideContext.EnabledModels -= leftOut;
    side->Initialize(sideContext);
    AddChild(side);
}

void CTransformedLayoutGenerator::AddPlainSide(TDocumentModelKind leftOut)
{
    CDocumentModelContext sideContext = context;
    sideContext.EnabledModels -= leftOut;
    AddChild(StartNestedContest(sideContext));
}

// Of equals, the one that came first wins.
CDocumentModelInstances CTransformedLayoutGenerator::OrderInstances(const CDocumentModelInstances& instances) const
{
    return COrDocumentModelGenerator::OrderInstances({instances.rbegin(), instances.rend()});
}

void CTransformedLayoutGenerator::OnInstance(CDocumentModelGenerator& side, const CDocumentModelInstance* instance)
{
    COrDocumentModelGenerator::OnInstance(side, instance);
    // A step without a result doesn't use up the side's one proposal.
    if (instance == nullptr)
        return;
    if (instance->GetCombinedQuality() >= goodQuality)
        StopChildren(side);
    StopChild(side);
}

}
