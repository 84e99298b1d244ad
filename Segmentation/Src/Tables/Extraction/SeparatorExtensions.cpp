/*
 * Makes larger candidates from known tables by moving their sides to where separators end. The
 * separators are collected first, then extend tries both ends at once and, failing that, each end
 * alone; stretch computes the rectangle and AnalyzeCandidate adds the tables it finds to the
 * result. Horizontal separators move the left and right sides, vertical ones the top and bottom.
 * The public functions differ in which separators they use, which sides they may move and whether
 * they remove poor results or those outside the region.
 */
#include "Tables/Extraction/SeparatorExtensions.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Tables/Extraction/GrowInTurns.h"
#include "Tables/Extraction/TableSides.h"

namespace Velmora {

namespace {

constexpr int maxOverhang = 3; // pixels by which a thick separator may lie beside the table

bool isBetweenSides(const CSRect& separator, const CSRect& tableRect, bool isVertical)
{
    const CSInterval across = GetExtentAcross(separator, isVertical), sides = GetExtentAcross(tableRect, isVertical);
    const int overhang = std::min(maxOverhang, across.Length() / 2);
    return sides.start <= across.start + overhang && across.end - overhang <= sides.end;
}

// Where the separators end that reach beyond the side.
Vtl::CArray<int> collectEnds(
    const CTablesExtraction& extraction, const CSeparatorVariants& separators, const CSRect& tableRect, TSide side)
{
    // A separator must pass the side by more than two units; smaller differences are no reason to
    // move it.
    const int minDistance = 2 * extraction.GetUnit(), own = GetSideCoordinate(tableRect, side);
    const bool isStart = IsStartSide(side);
    Vtl::CArray<int> ends;
    for (const CSeparatorVariant& separator : separators) {
        const int end = GetSideCoordinate(separator.GetRect(), side);
        if ((isStart ? own - end : end - own) > minDistance)
            ends.Add(end);
    }
    std::ranges::sort(ends);
    return ends;
}

// The table's rectangle with these sides moved to the ends of the separators; empty unless enough of them agree.
CSRect stretch(const CTablesExtraction& extraction, const CSRect& tableRect, const CSeparatorVariants& separators,
    bool isVertical, std::initializer_list<TSide> sides)
{
    // One separator could be a stray line, so two have to reach beyond the side. Within a text
    // column a single vertical one is enough.
    const int minCount = isVertical && extraction.Options.IsInTextColumn ? 1 : 2;
    CSRect rect = tableRect;
    for (const TSide side : sides) {
        // Measured from the original rectangle, so moving the first side has no influence on the
        // ends found for the second.
        const Vtl::CArray<int> ends = collectEnds(extraction, separators, tableRect, side);
        // One side without enough ends makes the whole attempt fail, and extend then tries the
        // sides singly.
        if (ends.Size() < minCount)
            return {};
        const auto end = FindDensestCluster(ends, side, extraction.GetContent().GetResolution());
        if (!end)
            return {};
        rect = MoveSide(rect, side, *end);
        SnapSides(extraction, rect, {side});
    }
    // The sides in the other direction come last, when the rectangle already has its new length.
    if (isVertical)
        SnapSides(extraction, rect, {S_Left, S_Right});
    else
        SnapSides(extraction, rect, {S_Top, S_Bottom});
    return rect;
}

// At both ends if possible, else at each.
CAnalysedTables extend(CTablesExtraction& extraction, const CAnalysedTable& table, const CSeparatorVariants& separators,
    bool isVertical, bool canMoveStart = true, bool canMoveEnd = true)
{
    const TSide start = isVertical ? S_Top : S_Left, end = GetOppositeSide(start);
    CAnalysedTables found;
    const auto tryToMove = [&](std::initializer_list<TSide> sides) {
        const CSRect rect = stretch(extraction, table.GetRect(), separators, isVertical, sides);
        extraction.AnalyzeCandidate(rect, isVertical, found);
        // Tells whether the rectangle could be stretched, not whether a table was found in it. If
        // both ends could be moved, the single ends are not tried even when the analysis gave
        // nothing.
        return !rect.IsEmpty();
    };
    if (canMoveStart && canMoveEnd && tryToMove({start, end}))
        return found;
    if (canMoveStart)
        tryToMove({start});
    if (canMoveEnd)
        tryToMove({end});
    return found;
}

// Vertical rules that stick out of the table at its top or bottom, or stand just beyond, where its columns are parted.
CSeparatorVariants collectColumnRules(const CTablesExtraction& extraction, const CTableStructure& table)
{
    const CSRect& rect = table.GetRect();
    // The search goes 8 units past the top and bottom, so that rules which begin shortly beyond
    // the table are found too.
    const CSRect reach = Inflated(rect, 0, extraction.ToPixels(8));
    const auto boundaries = table.GetGrid().GetWithBorders(/*isVertical*/ true);
    CSeparatorVariants rules =
        CollectSeparatorVariantsInRect(extraction.GetContent(), reach, /*isVertical*/ true, SK_Ruled);
    std::erase_if(rules, [&](const CSeparatorVariant& rule) {
        const bool sticksOut = rule.GetTop() < rect.top || rule.GetBottom() > rect.bottom;
        if (!sticksOut || !isBetweenSides(rule.GetRect(), rect, /*isVertical*/ true) ||
            !extraction.Region->ContainsRect(rule.GetRect()))
            return true;
        // As a split point the rule can be compared with the table's own boundaries, borders
        // included. One that matches none of them parts no column here and is dropped.
        const CSplitPoint splitPoint(/*isVertical*/ true, CreateSplitPointPiece(rule));
        return std::ranges::none_of(boundaries, [&](const CTableSplitPoint* boundary) {
            return AreSplitPointsCoincident(splitPoint, *boundary->SplitPoint);
        });
    });
    return rules;
}

}

CSeparatorVariants CollectSeparatorsThroughTable(
    const CTablesExtraction& extraction, const CSRect& tableRect, bool isVertical, CSeparatorKinds kinds)
{
    const int minLength = extraction.ToPixels(4);
    CSeparatorVariants separators =
        CollectSeparatorVariantsInRect(extraction.GetContent(), tableRect, isVertical, kinds);
    std::erase_if(separators, [&](const CSeparatorVariant& separator) {
        const CSRect& rect = separator.GetRect();
        // More than 4 units of the separator's length must lie within the table; merely touching
        // it is not enough. A separator that leaves the region is dropped whole, not cut.
        return GetOverlap(GetExtentAlong(rect, isVertical), GetExtentAlong(tableRect, isVertical)) <= minLength ||
               !isBetweenSides(rect, tableRect, isVertical) || !extraction.Region->ContainsRect(rect);
    });
    return separators;
}

CAnalysedTables ExtendAlongRules(CTablesExtraction& extraction, const CAnalysedTable& table, bool isVertical)
{
    const auto rules = CollectSeparatorsThroughTable(extraction, table.GetRect(), isVertical, SK_Visible);
    return extend(extraction, table, rules, isVertical);
}

CAnalysedTables ExtendToSeparators(CTablesExtraction& extraction, const CAnalysedTables& tables)
{
    CAnalysedTables found;
    for (const CAnalysedTable& table : tables) {
        // Horizontal rules make the table wider and vertical ones make it longer. Each step starts
        // from the rectangle the other one produced, where it may meet rules that the first table
        // didn't reach.
        const auto widen = [&](const CAnalysedTable& narrow) { return ExtendAlongRules(extraction, narrow, false); };
        const auto lengthen = [&](const CAnalysedTable& low) { return ExtendAlongRules(extraction, low, true); };
        CAnalysedTables widened = widen(table), lengthened = lengthen(table);
        // Poor tables go before the growing starts, so that nothing is built on them.
        RemovePoorTables(widened);
        RemovePoorTables(lengthened);
        GrowInTurns(widened, lengthen, lengthened, widen, [] { return true; });
        found.AppendArray(widened);
        found.AppendArray(lengthened);
    }
    extraction.RemoveOutsideRegion(found);
    return found;
}

CAnalysedTables ExtendToWhiteSeparators(CTablesExtraction& extraction, const CAnalysedTables& tables)
{
    CAnalysedTables found;
    for (const CAnalysedTable& table : tables) {
        // Only vertical gaps are used and only one step is made, so the width changes by no more
        // than the snapping in stretch.
        const auto gaps = CollectSeparatorsThroughTable(extraction, table.GetRect(), /*isVertical*/ true, SK_White);
        found.AppendArray(extend(extraction, table, gaps, /*isVertical*/ true));
    }
    RemovePoorTables(found);
    extraction.RemoveOutsideRegion(found);
    return found;
}

CAnalysedTables ExtendToColumnRules(CTablesExtraction& extraction, const CAnalysedTable& table)
{
    // A drawn border is taken as the table's end, so only a side without one may move.
    const bool isTopOpen = !IsBorderDrawn(*table.Structure, S_Top);
    const bool isBottomOpen = !IsBorderDrawn(*table.Structure, S_Bottom);
    if (!isTopOpen && !isBottomOpen)
        return {};
    return extend(extraction, table, collectColumnRules(extraction, *table.Structure), /*isVertical*/ true, isTopOpen,
        isBottomOpen);
}

}
