/*
 * Turns a list of candidate tables into the final choice by adding grown versions and letting them
 * compete with the originals. SelectTables sorts the candidates, then takes one of two routes, for
 * a whole page or for a text column, which differ in how tables may grow and in what is filtered
 * on the way. Both routes leave their last additions unresolved, since the closing quality filter
 * and contest in SelectTables deal with them. Only in a text column are the winners then split.
 */
#include "Tables/Extraction/TableSelection.h"

#include "Tables/Extraction/NeighbourExtensions.h"
#include "Tables/Extraction/SeparatorExtensions.h"
#include "Tables/Extraction/TableConflicts.h"
#include "Tables/Extraction/TableSides.h"
#include "Tables/Extraction/TableVerticalSplitter.h"

namespace Velmora {

namespace {

// Drawn on all sides, and no rule leaves it sideways.
bool isClosed(const CTablesExtraction& extraction, const CAnalysedTable& table)
{
    const auto isInside = [&](const CSeparatorVariant& rule) { return Contains(table.GetRect(), rule.GetRect()); };
    // If no visible horizontal rule is found, the second condition holds by itself and the drawn
    // borders decide.
    return table.Structure->GetGrid().HasRuledBorders() &&
           std::ranges::all_of(
               CollectSeparatorsThroughTable(extraction, table.GetRect(), /*isVertical*/ false, SK_Visible), isInside);
}

// Such a table is mostly a part of one, or text in columns.
void removeTablesWithTextBeside(const CTablesExtraction& extraction, CAnalysedTables& tables)
{
    if (tables.empty())
        return;
    const int textHeight = extraction.GetLineHeight(tables);
    std::erase_if(tables, [&](const CAnalysedTable& table) {
        // Text close to the sides is tolerated: with a line height of 20 only what lies more than
        // 40 pixels away counts.
        const CSRect widened = Inflated(table.GetRect(), 2 * extraction.GetLineHeight(*table.Structure), 0);
        return !isClosed(extraction, table) && HasTextBeside(extraction, widened, textHeight);
    });
}

// Adds both halves, or nothing unless both are good tables.
bool splitInTwo(CTablesExtraction& extraction, const CAnalysedTable& table, CAnalysedTables& tables)
{
    const auto halves = CTableVerticalSplitter(*extraction.Region, extraction.Page, *table.Structure)
                            .SplitInTwo({.WidthChange = false, .UnsplitRows = false});
    if (!halves)
        return false;
    // Collected apart, so that a failure of the lower half leaves the list without the upper one.
    CAnalysedTables found;
    for (const CSRect& rect : {halves->Upper, halves->Lower}) {
        const auto structure = extraction.FindStructure(rect);
        const auto half = structure ? extraction.Evaluate(structure) : std::nullopt;
        if (!half)
            return false;
        found.Add(*half);
    }
    tables.AppendArray(found);
    return true;
}

// The halves are visited, too.
void splitTablesInTwo(CTablesExtraction& extraction, CAnalysedTables& tables)
{
    for (int i = 0; i < tables.Size();) {
        // A copy, because splitInTwo appends to the same array, which may move its elements.
        const CAnalysedTable table = tables[i];
        // After a split the index stays, since the deletion brings the next table to it. The
        // halves wait at the end: A, B becomes B, A1, A2.
        if (splitInTwo(extraction, table, tables))
            tables.DeleteAt(i);
        else
            ++i;
    }
}

void selectOnPage(CTablesExtraction& extraction, CAnalysedTables& tables)
{
    tables.AppendArray(ExtendToSeparators(extraction, tables));
    ResolveConflicts(extraction, tables);
    // Kept apart from the list so that only the newly grown tables are extended to separators
    // again; the others had their turn above.
    const CAnalysedTables extended = ExtendOverNeighbours(extraction, tables);
    tables.AppendArray(extended);
    tables.AppendArray(ExtendToSeparators(extraction, extended));
}

void selectInTextColumn(CTablesExtraction& extraction, CAnalysedTables& tables)
{
    tables.AppendArray(ExtendSideways(extraction, tables));
    removeTablesWithTextBeside(extraction, tables);
    ResolveConflicts(extraction, tables);
    RemovePoorTables(tables);
    ResolveConflicts(extraction, tables);

    CAnalysedTables extended = ExtendUpAndDown(extraction, tables);
    // Filtered before they join the list, so that a version that grew next to other text can't
    // beat the table it came from.
    removeTablesWithTextBeside(extraction, extended);
    tables.AppendArray(extended);
    ResolveConflicts(extraction, tables);
    tables.AppendArray(ExtendToWhiteSeparators(extraction, tables));
}

}

void SelectTables(CTablesExtraction& extraction, CAnalysedTables& tables)
{
    constexpr CQuality good(512);
    const bool isInTextColumn = extraction.Options.IsInTextColumn;
    // Equal tables compete in this order.
    Vtl::QuickSort(
        tables, [](const CAnalysedTable& a, const CAnalysedTable& b) { return a.GetQuality() > b.GetQuality(); });
    if (isInTextColumn)
        selectInTextColumn(extraction, tables);
    else
        selectOnPage(extraction, tables);

    // Before the last contest, so that a poor table can't push out a good one and then be dropped
    // itself.
    std::erase_if(tables, [&](const CAnalysedTable& table) { return table.GetQuality() < good; });
    ResolveConflicts(extraction, tables);
    if (isInTextColumn)
        splitTablesInTwo(extraction, tables);
}

}
