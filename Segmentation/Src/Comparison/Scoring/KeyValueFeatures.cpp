#include "Comparison/Scoring/KeyValueFeatures.h"

#include "BusinessPages/KeyValue/KeyValuePageInstance.h"
#include "Comparison/DocumentModelInstancesComparatorTools.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

using CTables = Vtl::CArray<const CTableStructure*>;

constexpr double none = -1; // there is nothing to measure

const CTableSplitPoint& getGap(const CTableStructure& table)
{
    Vtl::CheckInternal(table.GetColumnsCount() == 2);
    return *table.GetGrid().GetVertical()[0];
}

bool hasShortKeys(const CTableStructure* table)
{
    return std::ranges::all_of(getGap(*table).CellsBefore,
        [](const CTableCell* key) { return key->GetContentsProfile(/*useKernels*/ false).LinesCount <= 1; });
}

// Whether each value begins beside its key.
CQuality rateRows(const CTables& tables)
{
    Vtl::CArray<CQualityPerPiece> rows;
    for (const CTableStructure* table : tables) {
        const int height = table->GetTextHeight();
        for (const CTableCell* key : getGap(*table).CellsBefore) {
            const CSRect& keyRect = key->GetContentsRect();
            const int top = key->GetSingleNeighbour(S_Right).GetContentsRect().top;
            if (keyRect.IsEmpty() || key->GetSingleNeighbour(S_Right).IsEmpty())
                continue;
            rows.Add({CalculateAscendingQuality(top, keyRect.top - 2 * height, keyRect.top - height) *
                          CalculateDescendingQuality(top, GetCenterY(keyRect) + height, keyRect.bottom + 2 * height),
                1});
        }
    }
    return rows.empty() ? CQuality::WorstQuality : CQuality::CombineQualities(rows);
}

}

void AddKeyValueFeatures(const CDocumentModelInstance& instance, CScoringFeatures& features)
{
    const auto pages = CollectInstancesOfClass<CKeyValuePageInstance>(instance);
    CTables tables;
    for (const CKeyValuePageInstance* page : pages)
        tables.AppendArray(page->GetTableStructures());

    int boundariesCount = 0, drawnCount = 0, drawnGapLength = 0, tablesHeight = 0;
    Vtl::CArray<int> boundariesHeights;
    Vtl::CArray<CWeightedValue> gapWidths;
    for (const CTableStructure* table : tables) {
        const CSRect& rect = table->GetRect();
        for (const CTableSplitPoint* boundary : table->GetGrid().GetHorizontal()) {
            ++boundariesCount;
            drawnCount += boundary->SplitPoint->CoversInterval(rect.left, rect.right, {2, 3}, SPT_Explicit);
            boundariesHeights.Add(boundary->SplitPoint->GetRect().Height());
        }
        const CSplitPoint& gap = *getGap(*table).SplitPoint;
        gapWidths.Add({gap.GetRect().Width(), table->GetRowsCount()});
        drawnGapLength += CalculateSplitPointLength(gap, SPT_Explicit);
        tablesHeight += rect.Height();
    }

    const auto addRatio = [&](std::string_view name, double part, double whole, double otherwise = none) {
        features.Add(name, whole == 0 ? otherwise : part / whole);
    };
    const int resolution = instance.GetEnvironment()->GetContent()->GetResolution();
    features.Add("KeyValue.KeyValueTablesCount", tables.Size());
    addRatio("KeyValue.EmptyOrSingleLineKeyTablesRatio", std::ranges::count_if(tables, hasShortKeys), tables.Size(),
        /*otherwise*/ 0);
    addRatio("KeyValue.TablesExplicitHorzSplitsRatio", drawnCount, boundariesCount);
    features.Add("KeyValue.MedianTablesHorzSplitsHeight",
        boundariesHeights.empty() ? none : PixelsToPoints(GetMedian(boundariesHeights), resolution).ToDouble());
    features.Add("KeyValue.CorrelatedKeyAndValueRowsQuality", tables.empty() ? none : rateRows(tables).ToDouble());
    addRatio("KeyValue.VertSplitExplicitPartRatio", drawnGapLength, tablesHeight);
    addRatio("KeyValue.WithIncutsRatio",
        std::ranges::count_if(pages, [](const auto* page) { return !page->GetIncuts().empty(); }), pages.Size());
    features.Add("KeyValue.MedianVertSplitWidth",
        gapWidths.empty() ? none : PixelsToPoints(GetWeightedMedian(gapWidths), resolution).ToDouble());
}

}
