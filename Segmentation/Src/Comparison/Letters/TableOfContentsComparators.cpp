/*
 * Weighs a table of contents in the other reading against a judged letter or margin. The
 * comparator for letters goes by the quality of the contents reading alone. The one for margins
 * takes the tables from collectContents, looks for one that a margin overlaps, and goes by the
 * width of that margin or of the numbers measured by getNumbersWidth.
 */
#include "Comparison/Letters/TableOfContentsComparators.h"

#include "PageModels/MarginText/MarginTextDocumentModelInstance.h"
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

static int getNumbersWidth(const CTableOfContentsDocumentModelObject& contents)
{
    // The union reaches from the leftmost to the rightmost of the right-hand lines, so one long
    // line widens the whole result.
    CSRect numbers;
    for (const auto& entry : contents.GetContents().Entries)
        numbers |= entry.RightLine->GetRect();
    return numbers.Width();
}

// Those in columns and incuts. What runs across the page above or below several columns leaves no room for notes.
static CDocumentModelObjects collectContents(const CDocumentModelInstance& reading)
{
    CDocumentModelObjects contents = CollectInstanceObjectsOfType(reading, DMOT_TableOfContents);
    for (const auto* columns : CollectInstancesOfClass<CMultyColumnDocumentModelInstance>(reading)) {
        for (const CDocumentModelInstance* across : {columns->GetUpperInstance(), columns->GetLowerInstance()}) {
            if (across == nullptr)
                continue;
            const CDocumentModelObjects others = CollectInstanceObjectsOfType(*across, DMOT_TableOfContents);
            // Objects are matched by identity, not by place, so a table in the columns stays even
            // if it resembles one that runs across.
            std::erase_if(contents, [&](const auto& object) { return std::ranges::count(others, object) > 0; });
        }
    }
    return contents;
}

int PenalizeContentsAsLetter(
    const CDocumentModelContext& /*context*/, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const auto* contents = FindModelInstance(other, DMK_TableOfContentsModel);
    if (FindModelInstance(judged, DMK_BusinessLetterModel) == nullptr || contents == nullptr)
        return 0;
    // Only the upper part of the range counts: 30 becomes 10, the best 40 becomes 20, and anything
    // below 20 is raised to 0.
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
    for (const CDocumentModelObject* object : collectContents(*reading)) {
        for (const CTextColumnDocumentModelObject* margin : {notes->GetLeftMargin(), notes->GetRightMargin()}) {
            if (margin == nullptr || !Intersects(margin->GetRect(), object->GetRect()))
                continue;
            const auto& contents = dynamic_cast<const CTableOfContentsDocumentModelObject&>(*object);
            const int width = std::min(margin->GetRect().Width(), getNumbersWidth(contents));
            const int height = margin->GetMeanLineHeight();
            // The first overlap decides, and later ones are not looked at. With a line height of
            // 20, a width up to 61 gives 50, and one from 161 on gives -25. The smaller width is
            // taken, so a wide margin over narrow numbers is still charged.
            return InterpolateByQuality(-25, 50, CalculateDescendingQuality(width, 3 * height + 1, 8 * height + 1));
        }
    }
    return 0;
}

}
