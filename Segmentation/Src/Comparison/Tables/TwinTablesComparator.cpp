/*
 * Scores each pair of twin tables in the judged reading by the tables that the other reading has
 * in its place. Twins are gathered from the reading and from the areas of a compound page, tables
 * from the text columns of the other reading and, for some kinds of models, from its parts. A
 * single table that is good and fills the place speaks against the twins, no table or several
 * speak for them, and the scores are added up.
 */
#include "Comparison/Tables/TwinTablesComparator.h"

#include "CompoundPage/CompoundPageDocumentModelInstance.h"
#include "Tables/TableDocumentModelObject.h"
#include "TextColumns/TextColumnDocumentModelObject.h"
#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

namespace {

// Their instances hold text columns of their own, and what was found in incuts, which is left out.
constexpr CDocumentModelKinds modelsWithIncuts{
    DMK_SingleColumnModel, DMK_MultyColumnModel, DMK_BusinessLetterModel, DMK_KeyValueModel};

using CTableObjects = Vtl::CArray<const CTableDocumentModelObject*>;

void collectTables(const CDocumentModelInstance& instance, CTableObjects& tables)
{
    const CInstanceParts parts = GetParts(instance);
    CDocumentModelObjects objects, partsObjects;
    instance.CollectObjects(objects);
    for (const CDocumentModelInstance* part : parts)
        part->CollectObjects(partsObjects);
    // Leaves only what the instance has by itself. Otherwise a table of a part would be listed
    // twice, here and in the call for that part, and scoreSingleTable would take it for two
    // tables. For models with incuts this is also what keeps the incuts out.
    std::erase_if(objects, [&](const auto& object) { return std::ranges::count(partsObjects, object) > 0; });

    for (const CDocumentModelObject* object : ExpandTextColumns(objects)) {
        if (const auto* table = dynamic_cast<const CTableDocumentModelObject*>(object))
            tables.Add(table);
    }
    if (!modelsWithIncuts.Has(instance.GetKind())) {
        for (const CDocumentModelInstance* part : parts)
            collectTables(*part, tables);
    }
}

void collectTwins(const CDocumentModelInstance& instance, CDocumentModelObjects& twins)
{
    if (const auto* whole = FindModelInstance(instance, DMK_TwinTablesModel))
        twins.AppendArray(CollectInstanceObjectsOfType(*whole, DMOT_TwinTables));
    if (const auto* compoundPage = FindModelInstance<CCompoundPageDocumentModelInstance>(instance)) {
        for (const CDocumentModelInstance* area : compoundPage->GetAreaInstances())
            collectTwins(*area, twins);
    }
}

// From -32 to 32.
int scoreSingleTable(const CTableObjects& tables, const CSRect& twins)
{
    const long long area = GetArea(twins);
    const CTableDocumentModelObject* single = nullptr;
    for (const CTableDocumentModelObject* table : tables) {
        // Tables that take up to an eighth of the place are only neighbours: for twins of 8000
        // pixels an overlap of 1000 is ignored, 1001 counts.
        if (GetArea(table->GetRect() & twins) <= area / 8)
            continue;
        // With a second table in the place the other reading divides it too, however good each of
        // them is.
        if (single != nullptr)
            return -32;
        single = table;
    }
    // Quality and covered share are multiplied: a perfect table over the whole place gives 32,
    // while one over half of it ends up near 0.
    return single == nullptr ? -32
                             : InterpolateByQuality(-32, 32,
                                   single->GetQuality() * QualityOfRatio(GetArea(single->GetRect() & twins), area));
}

}

int PenalizeTwinTables(
    const CDocumentModelContext& /*context*/, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    CDocumentModelObjects twins;
    collectTwins(judged, twins);
    if (twins.empty())
        return 0;
    CTableObjects tables;
    collectTables(other, tables);
    int penalty = 0;
    // Scores of both signs are added without a cap, so one pair may make up for another.
    for (const CDocumentModelObject* pair : twins)
        penalty += scoreSingleTable(tables, pair->GetRect());
    return penalty;
}

}
