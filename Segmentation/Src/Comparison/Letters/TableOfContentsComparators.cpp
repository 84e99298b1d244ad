#include "Comparison/Letters/TableOfContentsComparators.h"

#include "PageModels/MarginText/MarginTextDocumentModelInstance.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

static int getNumbersWidth(const CTableOfContentsDocumentModelObject& contents)
{
    CSRect numbers;
    for (const auto& entry : contents.GetContents().Entries)
        numbers |= entry.RightLine->GetRect();
    return numbers.Width();
}

int PenalizeContentsAsLetter(
    const CDocumentModelContext& /*context*/, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const auto* contents = FindModelInstance(other, DMK_TableOfContentsModel);
    if (FindModelInstance(judged, DMK_BusinessLetterModel) == nullptr || contents == nullptr)
        return 0;
    return std::max(InterpolateByQuality(0, 40, contents->GetQuality()) - 20, 0);
}

int PenalizeContentsAsMargin(
    const CDocumentModelContext& /*context*/, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr CDocumentModelKinds modelsWithContents{DMK_TableOfContentsModel, DMK_SingleColumnModel,
        DMK_MultyColumnModel, DMK_BusinessLetterModel, DMK_ComplexPicturesModel, DMK_CompoundPageModel};
    const auto* notes = FindModelInstance<CMarginTextDocumentModelInstance>(judged);
    const auto* reading = FindModelInstance(other, modelsWithContents);
    if (notes == nullptr || reading == nullptr)
        return 0;
    for (const CDocumentModelObject* object : CollectInstanceObjectsOfType(*reading, DMOT_TableOfContents)) {
        for (const CTextColumnDocumentModelObject* margin : {notes->GetLeftMargin(), notes->GetRightMargin()}) {
            if (margin == nullptr || !Intersects(margin->GetRect(), object->GetRect()))
                continue;
            const auto& contents = dynamic_cast<const CTableOfContentsDocumentModelObject&>(*object);
            const int width = std::min(margin->GetRect().Width(), getNumbersWidth(contents));
            const int height = margin->GetMeanLineHeight();
            return InterpolateByQuality(-25, 50, CalculateDescendingQuality(width, 3 * height + 1, 8 * height + 1));
        }
    }
    return 0;
}

}
