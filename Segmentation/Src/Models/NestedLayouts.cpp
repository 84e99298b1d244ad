/*
 * Keeps an unowned pointer to the one INestedLayouts object, which enters itself when constructed
 * and clears the pointer when destroyed, so nested contests can start only during its lifetime.
 */
#include "Models/NestedLayouts.h"

namespace Velmora {

static INestedLayouts* nestedLayouts = nullptr;

INestedLayouts::INestedLayouts()
{
    Vtl::CheckInternal(nestedLayouts == nullptr);
    nestedLayouts = this;
}

INestedLayouts::~INestedLayouts()
{
    nestedLayouts = nullptr;
}

INestedLayouts& INestedLayouts::Get()
{
    Vtl::CheckInternal(nestedLayouts != nullptr);
    return *nestedLayouts;
}

Vtl::CPtr<COrDocumentModelGenerator> StartNestedContest(const CDocumentModelContext& context)
{
    const auto contest = INestedLayouts::Get().CreateGenerator(context.GetRxycPage());
    contest->Initialize(context);
    return contest;
}

}
