/*
 * Makes larger tables from known ones by moving their sides to places where columns or rows seem
 * to go on. A rectangle tried by such a move goes through analyzeSnapped, which notes it in the
 * shared KnownRects, snaps its sides, and has it analysed and evaluated. As noted places aren't
 * tried again, the order of calls affects what is found. EvaluatedCount serves as the budget.
 * Tables of a page grow over columns and rows in turns, those of a text column first along rules
 * and then over neighbours; callers get only the new tables.
 */
#include "Tables/Extraction/NeighbourExtensions.h"

#include "Tables/Extraction/ExtensionPositions.h"
#include "Tables/Extraction/GrowInTurns.h"
#include "Tables/Extraction/SeparatorExtensions.h"
#include "Tables/Extraction/TableConflicts.h"
#include "Tables/Extraction/TableSides.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

constexpr int enoughTables = 64; // evaluated ones, after which no table is tried in more ways
// Tested before a table is extended, not during it, so the count can end up higher.
constexpr int maxTables = 256;

// Takes in the words that the left and the right side cut.
void widenToCutWords(const CTablesExtraction& extraction, CSRect& rect)
{
    // Repeats because a wider rectangle can cut further words. It ends, as the rectangle only
    // grows and accepted words lie within the region.
    for (CSRect old; old != rect;) {
        old = rect;
        for (const int x : {old.left, old.right}) {
            const CSRect side(x, old.top, x, old.bottom);
            for (const CWordFragment* word : CollectObjectsInRect(*extraction.GetContent().WordFragments, side)) {
                if (Contains(GetRows(old), GetRows(word->GetRect())) &&
                    Contains(extraction.RegionRect, word->GetRect()))
                    rect |= word->GetRect();
            }
        }
    }
}

// Whether the place was analysed as a table; what it gives may still be too poor to be added. With a text height no
// text may stand beside it.
bool analyzeSnapped(
    CTablesExtraction& extraction, CSRect rect, CAnalysedTables& tables, std::optional<int> textHeight = {})
{
    const int tolerance = extraction.ToPixels(5) / 2 + 1;
    if (extraction.IsKnownRect(rect, tolerance, tolerance))
        return false;
    // Noted before the analysis, so a place that fails is not tried again either.
    extraction.KnownRects.Add(rect);
    SnapSides(extraction, rect, {S_Top, S_Bottom, S_Left, S_Right});
    // A height of 0 still asks for this check; only a missing one skips it.
    if (textHeight && HasTextBeside(extraction, rect, *textHeight))
        return false;
    const auto structure = extraction.FindStructure(rect);
    // Snapping and analysis can change the extent, so the region is checked against the result.
    if (!structure || !extraction.Region->ContainsRect(structure->GetRect()))
        return false;
    if (const auto candidate = extraction.Evaluate(structure))
        tables.Add(*candidate);
    return true;
}

// The table with one side at each of the positions.
CAnalysedTables moveSideTo(
    CTablesExtraction& extraction, const CAnalysedTable& table, TSide side, const Vtl::CArray<int>& positions)
{
    CAnalysedTables found;
    for (const int position : positions) {
        CSRect rect = MoveSide(table.GetRect(), side, position);
        // A top or bottom side that moves outwards takes in new rows, whose words may stick out at
        // the left and right.
        if (!IsVerticalSide(side) && extraction.Options.IsInTextColumn)
            widenToCutWords(extraction, rect);
        analyzeSnapped(extraction, rect, found);
        // The farthest positions come first, so once the budget is used up the first hit ends the
        // search. Without a hit the remaining positions are still tried.
        if (!found.empty() && extraction.EvaluatedCount >= enoughTables)
            break;
    }
    return found;
}

// Moves two opposite sides to the positions found for them: each by itself, then those of the best tables together.
CAnalysedTables moveSides(CTablesExtraction& extraction, const CAnalysedTable& table, TSide start,
    const Vtl::CArray<int>& startPositions, const Vtl::CArray<int>& endPositions)
{
    const auto moveStart = [&](const CAnalysedTable& t) { return moveSideTo(extraction, t, start, startPositions); };
    const auto moveEnd = [&](const CAnalysedTable& t) {
        return moveSideTo(extraction, t, GetOppositeSide(start), endPositions);
    };
    CAnalysedTables movedStart = moveStart(table), movedEnd = moveEnd(table);
    // Done before the turns, because each table left in a list can get its other side moved too,
    // which costs evaluations.
    ResolveConflicts(extraction, movedStart);
    ResolveConflicts(extraction, movedEnd);
    GrowInTurns(movedStart, moveEnd, movedEnd, moveStart, [&] { return extraction.EvaluatedCount < enoughTables; });
    movedStart.AppendArray(movedEnd);
    return movedStart;
}

// On both sides if possible, else on one.
CAnalysedTables extendOverColumnsInTextColumn(CTablesExtraction& extraction, const CAnalysedTable& table,
    const Vtl::CArray<int>& left, const Vtl::CArray<int>& right, int textHeight)
{
    CAnalysedTables found;
    const auto tryRect = [&](const CSRect& rect) { return analyzeSnapped(extraction, rect, found, textHeight); };
    const CSRect& rect = table.GetRect();
    // Index 0 is the farthest position. If this place was analysed, the single sides are skipped,
    // even when the evaluation added no table.
    if (!left.empty() && !right.empty() && tryRect(MoveSide(MoveSide(rect, S_Left, left[0]), S_Right, right[0])))
        return found;
    // The right side gets its turn only if the left has no position, not if the attempt on the
    // left fails.
    if (!left.empty())
        tryRect(MoveSide(rect, S_Left, left[0]));
    else if (!right.empty())
        tryRect(MoveSide(rect, S_Right, right[0]));
    return found;
}

CAnalysedTables extendOverColumns(CTablesExtraction& extraction, const CAnalysedTable& table, int textHeight = 0)
{
    constexpr int maxRuledRowBoundaries = 4; // a ruled table with more is complete
    const CTableStructure& structure = *table.Structure;
    const bool isInTextColumn = extraction.Options.IsInTextColumn;
    // Inside a text column even a fully ruled table is extended; elsewhere one with more than 4
    // row boundaries isn't.
    if (extraction.EvaluatedCount >= maxTables ||
        (!isInTextColumn && structure.IsFullyRuled() &&
            structure.GetGrid().GetHorizontal().Size() > maxRuledRowBoundaries))
        return {};
    const Vtl::CArray<int> left = FindColumnPositions(extraction, structure, S_Left);
    const Vtl::CArray<int> right = FindColumnPositions(extraction, structure, S_Right);
    return isInTextColumn ? extendOverColumnsInTextColumn(extraction, table, left, right, textHeight)
                          : moveSides(extraction, table, S_Left, left, right);
}

bool isCompleteGrid(const CTableStructure& table)
{
    // More than 2 inner boundaries each way, so at least four rows and four columns.
    return table.IsFullyRuled() && !table.HasMergedCells() && table.GetGrid().HasRuledBorders() &&
           table.GetGrid().GetHorizontal().Size() > 2 && table.GetGrid().GetVertical().Size() > 2;
}

CAnalysedTables extendOverRows(CTablesExtraction& extraction, const CAnalysedTable& table)
{
    if (extraction.EvaluatedCount >= maxTables || isCompleteGrid(*table.Structure))
        return {};
    return moveSides(extraction, table, S_Top, FindRowPositions(extraction, *table.Structure, S_Top),
        FindRowPositions(extraction, *table.Structure, S_Bottom));
}

CAnalysedTables extendEach(const CAnalysedTables& tables, const auto& extend)
{
    CAnalysedTables found;
    for (const CAnalysedTable& table : tables)
        found.AppendArray(extend(table));
    return found;
}

}

CAnalysedTables ExtendOverNeighbours(CTablesExtraction& extraction, const CAnalysedTables& tables)
{
    if (extraction.Options.IsSeparatorsOnly)
        return {};
    const auto widen = [&](const CAnalysedTable& table) { return extendOverColumns(extraction, table); };
    const auto lengthen = [&](const CAnalysedTable& table) { return extendOverRows(extraction, table); };
    CAnalysedTables found = extendEach(tables, [&](const CAnalysedTable& table) {
        CAnalysedTables widened = widen(table), lengthened = lengthen(table);
        // GrowInTurns sorts poor tables out only from what it adds, so the starting lists are
        // filtered here.
        RemovePoorTables(widened);
        RemovePoorTables(lengthened);
        GrowInTurns(widened, lengthen, lengthened, widen, [&] { return extraction.EvaluatedCount < enoughTables; });
        widened.AppendArray(lengthened);
        return widened;
    });
    return found;
}

CAnalysedTables ExtendSideways(CTablesExtraction& extraction, const CAnalysedTables& tables)
{
    CAnalysedTables found = extendEach(
        tables, [&](const CAnalysedTable& table) { return ExtendAlongRules(extraction, table, /*isVertical*/ false); });
    extraction.RemoveOutsideRegion(found);
    RemovePoorTables(found);

    CAnalysedTables overColumns;
    // The braces copy both lists. New tables go to overColumns, so those made over columns aren't
    // extended once more.
    for (const CAnalysedTables& list : {tables, found}) {
        const int textHeight = list.empty() ? 0 : extraction.GetLineHeight(list);
        overColumns.AppendArray(extendEach(
            list, [&](const CAnalysedTable& table) { return extendOverColumns(extraction, table, textHeight); }));
    }
    RemovePoorTables(overColumns);
    found.AppendArray(overColumns);
    return found;
}

CAnalysedTables ExtendUpAndDown(CTablesExtraction& extraction, const CAnalysedTables& tables)
{
    CAnalysedTables byRules = extendEach(
        tables, [&](const CAnalysedTable& table) { return ExtendAlongRules(extraction, table, /*isVertical*/ true); });
    byRules.AppendArray(
        extendEach(tables, [&](const CAnalysedTable& table) { return ExtendToColumnRules(extraction, table); }));
    extraction.RemoveOutsideRegion(byRules);
    RemovePoorTables(byRules);
    // With the budget spent, the tables along rules are returned without being extended over rows
    // or sideways.
    if (extraction.EvaluatedCount >= maxTables)
        return byRules;

    const auto lengthen = [&](const CAnalysedTable& table) { return extendOverRows(extraction, table); };
    CAnalysedTables overRows = extendEach(tables, lengthen);
    overRows.AppendArray(extendEach(byRules, lengthen));
    RemovePoorTables(overRows);
    // Widened as two lists, since ExtendSideways takes one line height per list it is given. Its
    // answer is appended, so the narrower tables stay.
    byRules.AppendArray(ExtendSideways(extraction, byRules));
    overRows.AppendArray(ExtendSideways(extraction, overRows));
    byRules.AppendArray(overRows);
    return byRules;
}

}
