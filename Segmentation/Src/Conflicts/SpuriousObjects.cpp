/*
 * Tells whether a detected table or flow chart is really just text. A table is tested against the
 * paragraphs and for being like a list. A flow chart is tested by its boxes: one that frames a
 * large block of text is enough to condemn the whole chart. Other objects, including other kinds
 * of charts, are never reported.
 */
#include "Conflicts/SpuriousObjects.h"

#include "Charts/ChartDocumentModelObject.h"
#include "Charts/FlowChart.h"
#include "Tables/ListLikeTable.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// A weak one without rules, inside a good justified paragraph: its columns are gaps that happen to lie below each
// other.
bool isPartOfParagraph(const CTableDocumentModelObject& table, const CParagraphs& paragraphs)
{
    // A table with rules isn't matched here, however low its quality.
    return table.GetQuality() < 614 && table.GetTable().Structure->IsUnruled() &&
           std::ranges::any_of(paragraphs, [&](const auto& paragraph) {
               return paragraph->GetAlignment() == TA_LeftAndRight && paragraph->GetQuality() >= 922 &&
                      Contains(GetRows(paragraph->GetRect()), GetRows(table.GetRect()));
           });
}

// How surely the box is a frame around a large block of text, which has white gaps of its own.
CQuality rateTextInBox(const CConflictContext& context, const CSeparatorsBox& box, const CParagraphs& paragraphs)
{
    if (box.GetSidesCount() == 0)
        return CQuality::WorstQuality;
    Vtl::CArray<CSRect> texts;
    for (const auto& paragraph : paragraphs) {
        if (Contains(box.Rect, paragraph->GetRect()))
            texts.Add(paragraph->GetRect());
    }
    const int height = context.TextHeight;
    // Narrowed by a text height on both sides, so that the white margin between the frame and the
    // text isn't taken for a gap within the text.
    const CSRect inside = Inflated(box.GetInnerRect(), -height, 0);
    CQuality best = CQuality::WorstQuality;
    for (const CWhiteSeparator* gap : CollectObjectsInRect(*context.GetContent().WhiteSeparators[true], box.Rect)) {
        const CSRect& place = gap->GetRect();
        if (gap->IsWeak || !Contains(inside, place))
            continue;
        CSRect around;
        for (const CSRect& text : texts) {
            // The text must reach across the gap's full width and lie within its rows, give or
            // take half a text height. Paragraphs merely to the left or right of the gap don't
            // count.
            if (Contains(GetColumns(text), GetColumns(place)) &&
                Contains(GetRows(Inflated(place, 0, height / 2)), GetRows(text)))
                around |= text;
        }
        // A product, so a weak gap, a low block or a narrow one each pulls the result down. With a
        // text height of 20 the height is rated from 100 to 400 and the width from 400 to 1200.
        // The best single gap counts; gaps don't add up.
        best = std::max(best, gap->Quality * CalculateAscendingQuality(around.Height(), 5 * height, 20 * height) *
                                  CalculateAscendingQuality(around.Width(), 20 * height, 60 * height));
    }
    return best;
}

}

bool IsSpuriousObject(
    const CConflictContext& context, const CDocumentModelObject& object, const CParagraphs& paragraphs)
{
    if (const auto* const table = dynamic_cast<const CTableDocumentModelObject*>(&object))
        return isPartOfParagraph(*table, paragraphs) || IsListLikeTable(*table, context.Recognizer);
    const auto* const chart = dynamic_cast<const CChartDocumentModelObject*>(&object);
    const auto* const flowChart = chart != nullptr ? dynamic_cast<const CFlowChart*>(&chart->GetChart()) : nullptr;
    return flowChart != nullptr && std::ranges::any_of(flowChart->GetElements(), [&](const auto& element) {
        // The type is asked first, as only boxes made of separators have the box that is rated.
        return element->IsSeparatorsBox() && rateTextInBox(context, element->GetSeparatorsBox(), paragraphs) > 716;
    });
}

}
