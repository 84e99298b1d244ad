/*
 * Looks for text in the judged instance where the other one has tables of contents. Both instances
 * are broken down into areas; the tables come from the areas of the other one, the text columns
 * from the judged one's. Each table is laid over each column, and the objects it meets there add
 * to the score or take from it, by their share of the table's height.
 */
#include "Comparison/Text/TableOfContentsComparator.h"

#include "Comparison/DocumentModelInstancesComparatorTools.h"
#include "Conflicts/DocumentObjectsConflictsResolver.h"
#include "PageModels/SingleColumn/SingleColumnDocumentModelInstance.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Those of a compound page, also within other compound pages; or else the page itself.
void collectAreas(const CDocumentModelInstance& instance, CInstanceParts& areas)
{
    const auto* compoundPage = FindModelInstance(instance, DMK_CompoundPageModel);
    if (compoundPage == nullptr) {
        areas.Add(&instance);
        return;
    }
    for (const auto* part : GetParts(*compoundPage))
        collectAreas(*part, areas);
}

CDocumentModelObjects collectTablesOfContents(const CDocumentModelInstance& area)
{
    // An area that is a table of contents as a whole gives its objects directly; otherwise they
    // are picked out of the column of text.
    if (const auto* contents = FindModelInstance(area, DMK_TableOfContentsModel))
        return CollectInstanceObjectsOfType(*contents, DMOT_TableOfContents);
    CDocumentModelObjects tables;
    if (const auto* page = FindModelInstance<CSingleColumnDocumentModelInstance>(area)) {
        std::ranges::copy_if(page->GetTextColumn().GetObjects(), std::back_inserter(tables),
            [](const auto& object) { return object->GetType() == DMOT_TableOfContents; });
    }
    return tables;
}

int scoreOverColumn(const CDocumentModelObject& contents, const CTextColumnDocumentModelObject& column,
    const CDocumentObjectsConflictsResolver& resolver)
{
    constexpr int maxScore = 24, maxPenalty = 64;
    const CSRect& rect = contents.GetRect();
    int score = 0;
    for (const CDocumentModelObject* object : column.GetObjects()) {
        // Objects of other types count just if there is a conflict rule for them and tables of
        // contents; without one, the resolver is not asked.
        const bool isText = object->GetType() == DMOT_Paragraph;
        if (!Intersects(object->GetRect(), rect) ||
            (!isText && !CDocumentObjectsConflictsResolver::HasRule(DMOT_TableOfContents, object->GetType())))
            continue;
        // In a table 400 high, a paragraph that covers 100 rows adds 24 * 100 / 400 = 6, while an
        // object that wins against the table takes off 16. The least step is 1, so a slight
        // overlap is not rounded away.
        const int overlap = GetVertOverlap(object->GetRect(), rect);
        if (isText || resolver.ResolvePair(contents, *object))
            score += std::max(maxScore * overlap / rect.Height(), 1);
        else
            score -= std::max(maxPenalty * overlap / rect.Height(), 1);
    }
    return score;
}

}

int PenalizeLostTableOfContents(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    CInstanceParts areas, judgedAreas;
    collectAreas(other, areas);
    CDocumentModelObjects tables;
    for (const auto* area : areas)
        tables.AppendArray(collectTablesOfContents(*area));
    // Without a table there is nothing to compare, and the resolver need not be built.
    if (tables.empty())
        return 0;

    // Given in points, so that it means the same size on paper at any resolution.
    const CDocumentObjectsConflictsResolver resolver(*context.PageObjects, context.Recognizer,
        PointsToPixels(6, context.PageObjects->GetContent()->GetResolution()));
    collectAreas(judged, judgedAreas);
    int score = 0;
    for (const auto* area : judgedAreas) {
        // Judged areas that have no single column are passed over.
        if (const auto* page = FindModelInstance<CSingleColumnDocumentModelInstance>(*area)) {
            for (const CDocumentModelObject* table : tables)
                score += scoreOverColumn(*table, page->GetTextColumn(), resolver);
        }
    }
    return score;
}

}
