#include "Comparison/Scoring/TableFeatures.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Tables/IndependentCellsAgglomerate.h"
#include "Tables/ListLikeTable.h"
#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Velmora {

static int measureFrame(const CTableGridStructure& grid)
{
    int length = 0;
    for (const TSide side : AllSides)
        length += CalculateSplitPointLength(*grid.GetBorder(side)->SplitPoint, SPT_Explicit);
    return length;
}

void AddTableFeatures(
    const CDocumentModelContext& context, const CDocumentModelInstance& instance, CScoringFeatures& features)
{
    CDocumentModelObjects objects;
    instance.CollectObjects(objects);
    Vtl::CArray<Vtl::CPtr<const CTableDocumentModelObject>> tables;
    int framedCount = 0, framesLength = 0;
    for (const CDocumentModelObject* object : ExpandTextColumns(objects)) {
        const CTableStructure* structure = nullptr;
        if (const auto* table = dynamic_cast<const CTableDocumentModelObject*>(object)) {
            structure = table->GetTable().Structure;
            tables.Add(table);
        } else if (const auto* agglomerate = dynamic_cast<const CIndependentCellsAgglomerate*>(object)) {
            structure = &agglomerate->GetStructure();
        }
        if (structure != nullptr && structure->GetGrid().HasRuledBorders()) {
            ++framedCount;
            framesLength += measureFrame(structure->GetGrid());
        }
    }
    // The markers of a list may have to be read.
    features.AddOnDemand("HasListLikeTable", [tables, recognizer = context.Recognizer] {
        return std::ranges::any_of(tables, [&](const auto& table) { return IsListLikeTable(*table, recognizer); });
    });
    features.Add("ExplicitBoundTablesLength",
        static_cast<double>(framesLength) / context.PageObjects->GetContent()->GetResolution());
    features.Add("ExplicitBoundTablesCount", framedCount);
}

}
