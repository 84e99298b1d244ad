/*
 * Keeps a column together with the results found in its incuts and presents both as one instance.
 * The column comes first and the incuts follow in their order, each through its own instance, when
 * objects and layout are put together. Both members are const, so what is built from them can't
 * differ from one call to the next through a change here.
 */
#include "PageModels/SingleColumn/SingleColumnDocumentModelInstance.h"

#include "FoundLayout/FoundLayoutCreator.h"

namespace Velmora {

CSingleColumnDocumentModelInstance::CSingleColumnDocumentModelInstance(const CDocumentModelGenerator& generator,
    CQuality quality, Vtl::CPtr<const CTextColumnDocumentModelObject> column, CAnalyzedIncuts incuts)
    : CDocumentModelInstance(generator, quality), column(std::move(column)), incuts(std::move(incuts))
{
    // The parameter of the same name has been moved from by now, so the check must go to the
    // member.
    Vtl::CheckInternal(this->column != nullptr);
}

void CSingleColumnDocumentModelInstance::CollectObjects(CDocumentModelObjects& objects) const
{
    objects.Add(column);
    for (const CAnalyzedIncut& incut : incuts)
        incut.Instance->CollectObjects(objects);
}

void CSingleColumnDocumentModelInstance::CollectSubInstances(
    Vtl::CArray<const CDocumentModelInstance*>& instances) const
{
    for (const CAnalyzedIncut& incut : incuts)
        instances.Add(incut.Instance);
}

Vtl::CPtr<CFoundLayout> CSingleColumnDocumentModelInstance::BuildFoundLayout() const
{
    CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
    creator.AddObject(*column, *column->GetRegion());
    for (const CAnalyzedIncut& incut : incuts)
        creator.AddFoundLayout(*incut.Instance->GetFoundLayout(), FLM_Auto);
    return creator.GetFoundLayout();
}

Vtl::CPtr<const Image::IRegion> CSingleColumnDocumentModelInstance::BuildCoveredRegion() const
{
    // The full rectangle of the column counts, not its region. Incuts add only what stands out of
    // it.
    const CRegionPtr covered = Image::CreateRegion(column->GetRect());
    for (const CAnalyzedIncut& incut : incuts)
        covered->UniteWith(*incut.Instance->GetCoveredRegion());
    return covered;
}

}
