#include "PageModels/TextOnlyDocumentModelInstance.h"

#include "FoundLayout/FoundLayoutCreator.h"
#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTextOnlyDocumentModelInstance::CTextOnlyDocumentModelInstance(
    const CDocumentModelGenerator& generator, CUnconstrainedTexts texts, CTables tables, bool isEmergency)
    : CDocumentModelInstance(generator, FixedQuality),
      texts(std::move(texts)),
      tables(std::move(tables)),
      isEmergency(isEmergency)
{
}

void CTextOnlyDocumentModelInstance::CollectObjects(CDocumentModelObjects& objects) const
{
    objects.insert(objects.end(), texts.begin(), texts.end());
    NotBuiltYet("Pictures"); // these come next
    objects.insert(objects.end(), tables.begin(), tables.end());
    NotBuiltYet("Charts"); // then the screenshots
}

Vtl::CPtr<CFoundLayout> CTextOnlyDocumentModelInstance::BuildFoundLayout() const
{
    CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
    for (const auto& text : texts)
        creator.AddObject(*text, *GetRegion());
    NotBuiltYet("Pictures"); // each grown by a margin unless that touches a neighbour, followed by what lies in it
    for (const auto& table : tables)
        creator.AddObject(*table, *GetRegion());
    NotBuiltYet("Charts"); // then the screenshots
    return creator.GetFoundLayout();
}

Vtl::CPtr<const Image::IRegion> CTextOnlyDocumentModelInstance::BuildSecondaryResult() const
{
    Vtl::CArray<CSRect> rects; // united at once: one by one would take the square of their number
    for (const auto& text : texts)
        rects.AppendArray(GetRegionSRects(*text->GetRegion()));
    for (const auto& table : tables)
        rects.Add(table->GetRect());
    NotBuiltYet("Pictures"); // their regions, and the rectangles of charts and screenshots
    return CreateRegionFromSRects(rects);
}

}
