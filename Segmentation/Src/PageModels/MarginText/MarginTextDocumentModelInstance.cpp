/*
 * Joins the columns of notes and the reading of the text between them into one result. Objects,
 * layout and covered region are each put together from the same three parts, of which only the
 * body must be there.
 */
#include "PageModels/MarginText/MarginTextDocumentModelInstance.h"

#include "FoundLayout/FoundLayoutCreator.h"

namespace Velmora {

CMarginTextDocumentModelInstance::CMarginTextDocumentModelInstance(const CDocumentModelGenerator& generator,
    CQuality quality, Vtl::CPtr<const CTextColumnDocumentModelObject> leftColumn,
    Vtl::CPtr<const CTextColumnDocumentModelObject> rightColumn, Vtl::CPtr<CDocumentModelInstance> body)
    : CDocumentModelInstance(generator, quality),
      leftColumn(std::move(leftColumn)),
      rightColumn(std::move(rightColumn)),
      body(std::move(body))
{
    // The parameter of the same name has been moved from by now, so the check has to look at the
    // member.
    Vtl::CheckInternal(this->body != nullptr);
}

void CMarginTextDocumentModelInstance::CollectObjects(CDocumentModelObjects& objects) const
{
    for (const auto& column : {leftColumn, rightColumn}) {
        if (column)
            objects.Add(column);
    }
    body->CollectObjects(objects);
}

Vtl::CPtr<CFoundLayout> CMarginTextDocumentModelInstance::BuildFoundLayout() const
{
    CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
    if (leftColumn)
        creator.AddObject(*leftColumn, *leftColumn->GetRegion());
    creator.AddFoundLayout(*body->GetFoundLayout(), FLM_Auto);
    if (rightColumn)
        creator.AddObject(*rightColumn, *rightColumn->GetRegion());
    return creator.GetFoundLayout();
}

Vtl::CPtr<const Image::IRegion> CMarginTextDocumentModelInstance::BuildCoveredRegion() const
{
    // Cloned, because the columns are added in place and the body's own region must stay as it is.
    const CRegionPtr covered = body->GetCoveredRegion()->Clone();
    for (const auto& column : {leftColumn, rightColumn}) {
        if (column)
            covered->UniteWithRect(column->GetRect());
    }
    return covered;
}

}
