/*
 * Holds a page read as key-value tables: paragraphs and one object for each table share a single
 * list, sorted by top in the constructor, and the incuts are kept beside it. The other methods
 * only read these members, so the order set at construction is the order in which tables are
 * returned and objects reach the found layout. Collected objects, layout and covered region also
 * take in what the incuts' own instances supply.
 */
#include "BusinessPages/KeyValue/KeyValuePageInstance.h"

#include "FoundLayout/FoundLayoutCreator.h"
#include "Tables/TableDocumentModelObject.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

CKeyValuePageInstance::CKeyValuePageInstance(const CDocumentModelGenerator& generator, CQuality quality,
    const CTableStructures& tables, const CParagraphs& paragraphs, CAnalyzedIncuts incuts)
    : CDocumentModelInstance(generator, quality),
      objects(paragraphs.begin(), paragraphs.end()),
      incuts(std::move(incuts))
{
    Vtl::CheckInternal(!tables.empty());
    for (const auto& table : tables)
        objects.Add(new CTableDocumentModelObject({table, table->GetQuality()}, GetEnvironment()));
    // The tables were appended behind the paragraphs; this sort is what interleaves them.
    Vtl::QuickSort(objects, ByTop);
}

Vtl::CArray<const CTableStructure*> CKeyValuePageInstance::GetTableStructures() const
{
    Vtl::CArray<const CTableStructure*> tables;
    for (const CDocumentModelObject* object : objects) {
        if (object->GetType() == DMOT_Table)
            tables.Add(GetTableStructure(*object));
    }
    return tables;
}

void CKeyValuePageInstance::CollectObjects(CDocumentModelObjects& collected) const
{
    collected.AppendArray(objects);
    for (const CAnalyzedIncut& incut : incuts)
        incut.Instance->CollectObjects(collected);
}

int CKeyValuePageInstance::GetMeanLineHeight() const
{
    Vtl::CArray<CWeightedValue> heights;
    // Rows are the weights: one table of 20 rows with height 30 outweighs two of 5 rows with
    // height 40, so the result is 30.
    for (const CTableStructure* table : GetTableStructures())
        heights.Add({table->GetTextHeight(), table->GetRowsCount()});
    return GetWeightedMedian(heights);
}

Vtl::CPtr<CFoundLayout> CKeyValuePageInstance::BuildFoundLayout() const
{
    CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
    for (const CDocumentModelObject* object : objects)
        creator.AddObject(*object, *GetRegion());
    for (const CAnalyzedIncut& incut : incuts)
        creator.AddFoundLayout(*incut.Instance->GetFoundLayout(), FLM_Flatten);
    return creator.GetFoundLayout();
}

Vtl::CPtr<const Image::IRegion> CKeyValuePageInstance::BuildCoveredRegion() const
{
    // The hull also covers the white between the objects; the intersection at the end takes away
    // what lies outside the region.
    CSRect covered = GetBoundingRect(objects);
    for (const CAnalyzedIncut& incut : incuts)
        covered |= GetRegionRect(*incut.Instance->GetCoveredRegion());
    return GetIntersection(*GetRegion(), covered);
}

}
