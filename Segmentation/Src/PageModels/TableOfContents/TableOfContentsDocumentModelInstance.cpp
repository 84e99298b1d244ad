/*
 * Turns the table into a layout as a single object placed in the instance's region, while the
 * covered region is the table's own rectangle.
 */
#include "PageModels/TableOfContents/TableOfContentsDocumentModelInstance.h"

#include "FoundLayout/FoundLayoutCreator.h"

namespace Velmora {

Vtl::CPtr<CFoundLayout> CTableOfContentsDocumentModelInstance::BuildFoundLayout() const
{
    CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
    creator.AddObject(*table, *GetRegion());
    return creator.GetFoundLayout();
}

Vtl::CPtr<const Image::IRegion> CTableOfContentsDocumentModelInstance::BuildCoveredRegion() const
{
    return Image::CreateRegion(table->GetRect());
}

}
