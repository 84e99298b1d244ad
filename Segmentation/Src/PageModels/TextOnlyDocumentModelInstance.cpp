#include "PageModels/TextOnlyDocumentModelInstance.h"

#include "FoundLayout/FoundLayoutCreator.h"
#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTextOnlyDocumentModelInstance::CTextOnlyDocumentModelInstance(
    const CDocumentModelGenerator& generator, CUnconstrainedTexts texts, bool isEmergency)
    : CDocumentModelInstance(generator, FixedQuality), texts(std::move(texts)), isEmergency(isEmergency)
{
}

void CTextOnlyDocumentModelInstance::CollectObjects(CDocumentModelObjects& objects) const
{
    objects.insert(objects.end(), texts.begin(), texts.end());
    NotBuiltYet("Pictures"); // then come its pictures, tables, charts and screenshots
}

Vtl::CPtr<CFoundLayout> CTextOnlyDocumentModelInstance::BuildFoundLayout() const
{
    CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
    for (const auto& text : texts)
        creator.AddObject(*text, *GetRegion());
    NotBuiltYet("Pictures"); // each grown by a margin unless that touches a neighbour, followed by what lies in it
    NotBuiltYet("Tables");   // the tables, then the charts and the screenshots
    return creator.GetFoundLayout();
}

Vtl::CPtr<const Image::IRegion> CTextOnlyDocumentModelInstance::BuildSecondaryResult() const
{
    Vtl::CArray<CSRect> rects; // united at once: one by one would take the square of their number
    for (const auto& text : texts)
        rects.AppendArray(GetRegionSRects(*text->GetRegion()));
    NotBuiltYet("Pictures"); // their regions, and the rectangles of tables, charts and screenshots
    return CreateRegionFromSRects(rects);
}

}
