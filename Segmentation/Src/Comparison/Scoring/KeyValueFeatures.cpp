#include "Comparison/Scoring/KeyValueFeatures.h"

#include "Comparison/KeyValue/KeyValueTables.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

using CTables = Vtl::CArray<const CTableStructure*>;

constexpr double none = -1; // there is nothing to measure

// For each key that has a value whether that begins beside it.
Vtl::CArray<CQualityPerPiece> ratePairs(const CTableStructure& table)
{
    Vtl::CArray<CQualityPerPiece> pairs;
    for (const CTableCell* key : GetKeysBoundary(table).CellsBefore) {
        const CTableCell& value = key->GetSingleNeighbour(S_Right);
        if (!key->IsEmpty() && !value.IsEmpty())
            pairs.Add({RateValueStart(key->GetContentsRect(), value.GetContentsRect(), table.GetTextHeight()), 1});
    }
    return pairs;
}

}

void AddKeyValueFeatures(const CDocumentModelInstance& instance, CScoringFeatures& features)
{
    const auto pages = CollectInstancesOfClass<CKeyValuePageInstance>(instance);
    CTables tables;
    for (const CKeyValuePageInstance* page : pages)
        tables.AppendArray(page->GetTableStructures());

    int boundariesCount = 0, drawnCount = 0, drawnGapLength = 0, tablesHeight = 0;
    int withoutPairsCount = 0;
    std::pair largest(0, 0); // the table with most pairs: their count, and the mean height of its values
    Vtl::CArray<CQualityPerPiece> allPairs;
    Vtl::CArray<int> boundariesHeights;
    Vtl::CArray<CWeightedValue> gapWidths;
    for (const CTableStructure* table : tables) {
        const CSRect& rect = table->GetRect();
        for (const CTableSplitPoint* boundary : table->GetGrid().GetHorizontal()) {
            ++boundariesCount;
            drawnCount += boundary->SplitPoint->CoversInterval(rect.left, rect.right, {2, 3}, SPT_Explicit);
            boundariesHeights.Add(boundary->SplitPoint->GetRect().Height());
        }
        const auto pairs = ratePairs(*table);
        withoutPairsCount += pairs.empty();
        allPairs.AppendArray(pairs);
        const CTableSplitPoint& keysBoundary = GetKeysBoundary(*table);
        int valuesCount = 0, valuesHeight = 0;
        for (const CTableCell* value : keysBoundary.CellsAfter) {
            valuesCount += !value->IsEmpty();
            valuesHeight += value->GetContentsRect().Height();
        }
        largest = std::max(largest, {pairs.Size(), valuesHeight / std::max(valuesCount, 1)});
        const CSplitPoint& gap = *keysBoundary.SplitPoint;
        gapWidths.Add({gap.GetRect().Width(), table->GetRowsCount()});
        drawnGapLength += CalculateSplitPointLength(gap, SPT_Explicit);
        tablesHeight += rect.Height();
    }

    const auto addRatio = [&](std::string_view name, double part, double whole, double otherwise = none) {
        features.Add(name, whole == 0 ? otherwise : part / whole);
    };
    const int resolution = instance.GetEnvironment()->GetContent()->GetResolution();
    features.Add("KeyValue.KeyValueTablesCount", tables.Size());
    addRatio("KeyValue.EmptyOrSingleLineKeyTablesRatio",
        std::ranges::count_if(tables, [](const auto* table) { return HasSingleLineKeys(*table); }), tables.Size(),
        /*otherwise*/ 0);
    addRatio("KeyValue.TablesExplicitHorzSplitsRatio", drawnCount, boundariesCount);
    features.Add("KeyValue.MedianTablesHorzSplitsHeight",
        boundariesHeights.empty() ? none : PixelsToPoints(GetMedian(boundariesHeights), resolution).ToDouble());
    const CQuality pairsQuality = allPairs.empty() ? CQuality::WorstQuality : CQuality::CombineQualities(allPairs);
    features.Add("KeyValue.CorrelatedKeyAndValueRowsQuality", tables.empty() ? none : pairsQuality.ToDouble());
    const auto [mostPairs, valueHeight] = largest;
    features.Add("KeyValue.MostPairsInTable", mostPairs);
    features.Add("KeyValue.TablesWithoutPairsCount", withoutPairsCount);
    features.Add("KeyValue.MeanValueHeight", // in the table with most pairs
        valueHeight == 0 ? none : PixelsToPoints(valueHeight, resolution).ToDouble());
    addRatio("KeyValue.VertSplitExplicitPartRatio", drawnGapLength, tablesHeight);
    addRatio("KeyValue.WithIncutsRatio",
        std::ranges::count_if(pages, [](const auto* page) { return !page->GetIncuts().empty(); }), pages.Size());
    features.Add("KeyValue.MedianVertSplitWidth",
        gapWidths.empty() ? none : PixelsToPoints(GetWeightedMedian(gapWidths), resolution).ToDouble());
}

}
