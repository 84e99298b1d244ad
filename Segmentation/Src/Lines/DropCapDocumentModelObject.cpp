/*
 * Creates drop caps with ids from one generator that they all share, and keeps their rectangle up
 * to date while components are still being added.
 */
#include "Lines/DropCapDocumentModelObject.h"

#include "Platform/Tools/SelfRegister.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode dropCapIds;

Vtl::CPtr<CDropCapDocumentModelObject> CDropCapDocumentModelObject::Create(const CPagePtr& source)
{
    return new CDropCapDocumentModelObject(source);
}

CDropCapDocumentModelObject::CDropCapDocumentModelObject(const CPagePtr& source)
    : CDocumentModelObject(DMOT_DropCap, dropCapIds.GenerateId(), source)
{
}

const CDropCapDocumentModelObject::CComponents& CDropCapDocumentModelObject::GetComponents() const
{
    Vtl::CheckInternal(isCalculated);
    return components;
}

void CDropCapDocumentModelObject::AddComponent(Vtl::CPtr<const CWordFragment> component)
{
    // This has to come before the move in the next line, after which the parameter must not be
    // used.
    SetRect(GetRect() | component->GetRect());
    components.Add(std::move(component));
}

}
