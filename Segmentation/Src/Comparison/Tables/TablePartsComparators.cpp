/*
 * Finds penalties for the judged reading where tables of either reading disagree with what the
 * other one has in the same place. Tables come as found blocks, or as table structures from the
 * text columns where the header has to be known. Geometric measures are turned into qualities by
 * ramps, multiplied where several conditions must hold together, and interpolated up to a maximum.
 * Where there is nothing to compare, the result is 0.
 */
#include "Comparison/Tables/TablePartsComparators.h"

#include "Comparison/ColumnsReading.h"
#include "FoundLayout/FoundTableBlock.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Tables/TableDocumentModelObject.h"
#include "Text/Lists/NumberingColumnDocumentModelObject.h"
#include "TextColumns/ColumnObjects.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// The rectangle must not stick out of the table sideways, and no column boundary may run strictly
// inside it. For one from 100 to 140 a boundary at 120 is too much, one at 140 isn't.
bool isInOneColumn(const CSRect& rect, const CFoundTableBlock& table)
{
    return Contains(GetColumns(table.GetRect()), GetColumns(rect)) &&
           std::ranges::none_of(table.GetGrid().Vertical, [&](const CSplitPoint* boundary) {
               return rect.left < boundary->GetPosition() && boundary->GetPosition() < rect.right;
           });
}

// By the white gaps in the text that lie at boundaries of the table's columns.
int penalizeTextInTable(
    const CSRect& text, const CFoundTableBlock& table, bool isOverOtherTable, const CPageContent& page)
{
    constexpr int gapPenalty = 50;
    const int unit = PointsToPixels(8, page.GetResolution()), tolerance = PointsToPixels(4, page.GetResolution());
    // A gap starts to count at 40 points of width and counts fully at 160. Where the judged
    // reading has a table there too, the ramp is from 0 to 80 points, so that narrower gaps weigh
    // more.
    const int narrowGap = isOverOtherTable ? 0 : 5 * unit, wideGap = isOverOtherTable ? 10 * unit : 20 * unit;
    int penalty = 0;
    for (const CWhiteSeparator* gap : CollectObjectsInRect(*page.WhiteSeparators[true], text & table.GetRect())) {
        const CSInterval columns = GetColumns(gap->GetRect());
        const auto isBeside = [&](const CSplitPoint* boundary) {
            return Intersects(GetColumns(Inflated(boundary->GetRect(), tolerance, 0)), columns);
        };
        // The gap has to lie between the sides of the table and, but for 8 points, of the text,
        // and within 4 points of a column boundary. Height along the text and width are
        // multiplied, so a gap that is long but narrow, or wide but short, adds little.
        if (Contains(GetColumns(table.GetRect()), columns) && Contains(GetColumns(Inflated(text, unit, 0)), columns) &&
            std::ranges::any_of(table.GetGrid().Vertical, isBeside))
            penalty += InterpolateByQuality(0, gapPenalty,
                CalculateAscendingQuality(GetVertOverlap(gap->GetRect(), text), unit, 10 * unit) *
                    CalculateAscendingQuality(columns.Length(), narrowGap, wideGap));
    }
    return penalty;
}

// Those of its text columns, also in its parts.
Vtl::CArray<const CTableStructure*> collectStructures(const CDocumentModelInstance& instance)
{
    // The pointers lead into the tables of the instance and are good only as long as it keeps
    // them.
    Vtl::CArray<const CTableStructure*> tables;
    for (const auto* part : CollectInstancesOfClass<CDocumentModelInstance>(instance)) {
        for (const auto* column : GetColumnsReading(*part).Columns) {
            for (const auto* table : CollectObjects<CTableDocumentModelObject>(*column))
                tables.Add(table->GetTable().Structure);
        }
    }
    return tables;
}

// A rule has to part it from the body.
bool hasRuledHeader(const CTableStructure& table)
{
    const int rows = table.GetHeaderExtents().TopRows;
    if (rows == 0)
        return false;
    // The boundary below the last header row: with two header rows it is the one at index 1. Rows
    // must not be 0 here, hence the return above.
    const CSplitPoint& boundary = *table.GetGrid().GetHorizontal()[rows - 1]->SplitPoint;
    // Explicit parts have to make up more than nine tenths of the width, over 900 pixels of 1000,
    // so a rule under a few columns isn't enough.
    return CalculateSplitPointLength(boundary, SPT_Explicit) > boundary.GetRect().Width() * 9 / 10;
}

}

// Looks for the tallest table of the other reading that has the whole column of numbers within one
// of its own columns, and rates only that one. Without a numbered page or such a table there is no
// penalty.
int PenalizeNumbersInTables(
    const CDocumentModelContext& /*context*/, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr int maxPenalty = 100;
    const auto* numberedPage = FindNumberedPage(judged);
    if (numberedPage == nullptr)
        return 0;
    const CSRect numbers = GetMainObject<CNumberingColumnDocumentModelObject>(*numberedPage).GetRect();
    const CFoundTableBlock* tallest = nullptr;
    const CFoundTables tables = CollectFoundBlocks<CFoundTableBlock>(other);
    for (const CFoundTableBlock* table : tables) {
        if (Intersects(table->GetRect(), numbers) && isInOneColumn(numbers, *table) &&
            (tallest == nullptr || table->GetRect().Height() > tallest->GetRect().Height()))
            tallest = table;
    }
    if (tallest == nullptr)
        return 0;
    // For numbers 400 pixels high the table has to share more than 300 of their height, and the
    // full 400 for the best quality. The other ramp starts at one column, so a table with a single
    // column gives nothing and one with five or more gives the most.
    const int height = numbers.Height();
    return InterpolateByQuality(0, maxPenalty,
        CalculateAscendingQuality(GetVertOverlap(tallest->GetRect(), numbers), 3 * height / 4, height) *
            CalculateAscendingQuality(tallest->GetGrid().GetColumnsCount(), 1, 5));
}

// Takes each table of the other reading with the judged blocks that touch it, and adds up what the
// gaps in their texts give.
int PenalizeTextsInTables(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr int maxPenalty = 75;
    const CFoundBlocks blocks = judged.GetFoundLayout()->GetBlocks();
    int penalty = 0;
    for (const CFoundTableBlock* table : CollectFoundBlocks<CFoundTableBlock>(other)) {
        // Without a horizontal boundary the table has just one row, too little to speak against a
        // text.
        if (table->GetGrid().Horizontal.empty())
            continue;
        // Copied anew for each table, as the blocks that don't touch this one are erased.
        CFoundBlocks overTable = blocks;
        std::erase_if(overTable, [&](const auto& block) { return !Intersects(block->GetRect(), table->GetRect()); });
        const bool isOverOtherTable =
            std::ranges::any_of(overTable, [](const auto& block) { return block->GetType() == FBT_Table; });
        for (const CFoundTextBlock* text : CollectFoundBlocks<CFoundTextBlock>(overTable)) {
            // Tables of contents are left out: a gap between titles and page numbers is normal
            // there.
            if (text->Kind != FTK_TableOfContents)
                penalty +=
                    penalizeTextInTable(text->GetRect(), *table, isOverOtherTable, *context.PageObjects->GetContent());
        }
    }
    // Every gap may add up to 50, so two strong ones would already reach 100 and are cut to 75.
    return std::min(penalty, maxPenalty);
}

int PenalizeGapsInHeaderCells(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr int maxPenalty = 50;
    if (context.IsCjkText() || FindModelInstance(judged, DMK_KeyValueModel) != nullptr)
        return 0;
    const int resolution = context.PageObjects->GetContent()->GetResolution();
    const CFoundBlocks otherBlocks = other.GetFoundLayout()->GetBlocks();
    // Starts at the best and is multiplied by the rating of each top cell, so the penalty grows
    // with every poor one and is 0 if no cell is rated. Two cells rated at one half leave a
    // quarter, a penalty of about 37.
    CQuality quality = CQuality::BestQuality;
    for (const CFoundTableBlock* table : CollectFoundBlocks<CFoundTableBlock>(judged)) {
        // An explicit line along the top vouches for the first row, so such a table isn't rated.
        if (const CSplitPoint* top = table->GetGrid().Borders[S_Top]; top != nullptr && top->IsExplicit())
            continue;
        for (const CFoundTableCell& cell : table->GetCells()) {
            if (table->IsAtBorder(cell, S_Top))
                quality = quality * RateGapBetweenBlocks(table->GetCellRect(cell), otherBlocks, resolution);
        }
    }
    return InterpolateByQuality(0, maxPenalty, !quality);
}

int PenalizeTextsInHeaders(
    const CDocumentModelContext& /*context*/, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr int maxPenalty = 50;
    // The line height is the measure for joining texts below; -1 means there is none, and then
    // nothing can be said.
    const int lineHeight = GetCommonLineHeight(judged, other);
    if (lineHeight == -1)
        return 0;
    const auto texts = CollectFoundBlocks<CFoundTextBlock>(judged);
    int penalty = 0;
    for (const CTableStructure* table : collectStructures(other)) {
        if (!hasRuledHeader(*table))
            continue;
        CIntervals columns;
        for (const CFoundTextBlock* text : texts) {
            if (Intersects(text->GetRect(), table->GetHeaderRect()))
                columns.Add(GetColumns(text->GetRect()));
        }
        // Texts above each other or closer than two line heights count as one. With lines of 20
        // pixels, 100 to 200 and 230 to 300 become a single column.
        IntervalsSortAndUniteClose(columns, 2 * lineHeight);
        // Two columns or fewer give nothing, ten or more the full 50. The sum over several tables
        // isn't capped.
        penalty += InterpolateByQuality(0, maxPenalty, CalculateAscendingQuality(columns.Size(), 2, 10));
    }
    return penalty;
}

}
