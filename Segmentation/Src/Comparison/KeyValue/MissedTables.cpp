/*
 * Computes penalties for key-value tables that the judged reading lost, found only in part, or
 * mixed up with the text around them. Most of the functions compare found tables of both readings
 * by cells, by the boundary between keys and values or by overlap, and return a weighted number of
 * text lines. When a precondition fails, such as equal numbers of tables or a common line height,
 * a function usually returns 0 rather than guess; PartiallyFoundKeyValueTable instead falls back
 * to a fixed line height.
 */
#include "Comparison/KeyValue/KeyValuePenalties.h"
#include "Comparison/KeyValue/KeyValueTables.h"
#include "TextColumns/ColumnObjects.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora::KeyValuePenalties {

namespace {

bool doContentsFit(const CFoundTableBlock& table, const CFoundTableBlock& frame)
{
    // Cells are paired in their order, and different numbers of cells never fit. An empty cell
    // fits anywhere, as it has no contents to misplace.
    return std::ranges::equal(table.GetCells(), frame.GetCells(), [&](const auto& cell, const auto& place) {
        return cell.TextRect.IsEmpty() || Contains(frame.GetCellRect(place), cell.TextRect);
    });
}

bool haveSameCells(const CFoundTableBlock& a, const CFoundTableBlock& b)
{
    // One direction isn't enough: small contents of one table may lie within large cells of the
    // other while the reverse fails.
    return doContentsFit(a, b) && doContentsFit(b, a);
}

bool haveBoundariesInLine(const CFoundTableBlock& a, const CFoundTableBlock& b)
{
    return Intersects(GetKeysBoundary(a).GetExtentAcross(), GetKeysBoundary(b).GetExtentAcross());
}

bool hasEmptyValue(const CFoundTableBlock& table)
{
    return std::ranges::any_of(
        table.GetCells(), [](const CFoundTableCell& cell) { return !IsKey(cell) && cell.TextRect.IsEmpty(); });
}

// The highest white gap that parts the keys from the values of both tables; all zeros: there is none.
CSRect findCommonGap(const CPageContent& content, const CFoundTableBlock& a, const CFoundTableBlock& b)
{
    CSRect highest;
    for (const CWhiteSeparator* gap :
        CollectObjectsInRect(*content.WhiteSeparators[/*isVertical*/ true], b.GetRect())) {
        const CSRect& rect = gap->GetRect();
        // The gap must meet both boundaries, otherwise a space between words or beside the table
        // could win by its height. Of equally high gaps the first one stays.
        if (rect.Height() > highest.Height() && Intersects(rect, GetKeysBoundary(a).GetRect()) &&
            Intersects(rect, GetKeysBoundary(b).GetRect()))
            highest = rect;
    }
    return highest;
}

// In the cells of the table that stand beside the gap, but not beside the found part.
int countLinesOutside(const CSRect& foundPart, const CFoundTableBlock& table, const CSRect& gap, int lineHeight)
{
    int count = 0;
    for (const CFoundTableCell& cell : table.GetCells()) {
        const CSInterval rows = GetRows(cell.TextRect);
        // Lines are rounded down, but a cell counts for at least one: with a line height of 20,
        // contents of 45 give 2 and contents of 12 give 1.
        if (Intersects(rows, GetRows(gap)) && !Intersects(rows, GetRows(foundPart)))
            count += std::max(rows.Length() / lineHeight, 1);
    }
    return count;
}

const CFoundTableBlock& findTopTable(const CFoundTables& tables)
{
    // The list must not be empty, since there would be no element to dereference.
    return **std::ranges::min_element(tables, {}, [](const auto& table) { return table->GetRect().top; });
}

// Whether the border of the table that faces the text is drawn there.
bool isDrawnBetween(const CFoundTableBlock& table, const CSRect& text)
{
    // A text that isn't above the table is taken to be below it, so texts beside the table must be
    // sorted out before the call.
    const CSplitPoint* border = table.GetGrid().Borders[text.bottom < table.GetRect().top ? S_Top : S_Bottom];
    return border != nullptr && border->CoversInterval(text.left, text.right, {3, 10}, SPT_Explicit);
}

// By the length of the words.
int countTextLines(const CSRect& text, const CPageContent& content)
{
    int length = 0;
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, text)) {
        // Words that only reach into the rectangle from outside belong to another text.
        if (Contains(text, word->GetRect()))
            length += word->GetRect().Width();
    }
    // Words with a total width of 250 in a text 100 wide make 3 lines. The test for zero also
    // protects the division, because a text without width can't contain a word that has one.
    return length == 0 ? 0 : (length + text.Width() - 1) / text.Width();
}

const CTableStructure* findNearestTable(
    const Vtl::CArray<const CTableStructure*>& tables, const CSRect& heading, bool isAbove)
{
    const CTableStructure* nearest = nullptr;
    for (const CTableStructure* table : tables) {
        const CSRect& rect = table->GetRect();
        const bool isOnSide = isAbove ? rect.bottom < heading.top : rect.top > heading.bottom;
        // Above the heading the table with the lowest bottom is nearest, below it the one with the
        // highest top. A table that touches the rows of the heading is on neither side, so the
        // result may be null.
        if (isOnSide && (nearest == nullptr ||
                            (isAbove ? rect.bottom > nearest->GetRect().bottom : rect.top < nearest->GetRect().top)))
            nearest = table;
    }
    return nearest;
}

bool isInMergedCell(const CSRect& line, const CFoundTableBlock& table)
{
    return Intersects(line, table.GetRect()) && std::ranges::any_of(table.GetCells(), [&](const CFoundTableCell& cell) {
        // A cell over several columns shows that the table took in the line as a row of its own,
        // not as a key or a value.
        return cell.GetColumns().Length() > 1 && Contains(table.GetCellRect(cell), line);
    });
}

}

int LostKeyValueTables(
    const CDocumentModelContext&, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const int lineHeight = GetCommonLineHeight(judged, other);
    const CFoundTables tables = CollectTablesLikeKeyValue(other);
    if (lineHeight == -1 || tables.empty())
        return 0;
    // All found tables are candidates here, not just those like key-value tables, since
    // haveSameCells decides by itself.
    const CFoundTables found = CollectFoundBlocks<CFoundTableBlock>(judged);
    int lostLines = 0, commonCount = 0;
    for (const auto& table : tables) {
        if (std::ranges::any_of(found, [&](const auto& candidate) { return haveSameCells(*candidate, *table); }))
            ++commonCount;
        else
            lostLines += CountTextLines(*table, lineHeight);
    }
    // Losses count only if other tables were found alike, which shows that both readings see the
    // same kind of table. With 12 lost lines, no common table gives 0, one gives 12 and two give
    // 24.
    return lostLines * commonCount;
}

int PartiallyFoundKeyValueTable(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const CFoundTables parts = CollectTablesLikeKeyValue(judged);
    const CFoundTables tables = parts.empty() ? CFoundTables() : CollectTablesLikeKeyValue(other);
    const CPageContent& content = *context.PageObjects->GetContent();
    int lineHeight = GetCommonLineHeight(judged, other);
    // Unlike its neighbours, this penalty also works without a common line height and then assumes
    // one of 4 points.
    if (lineHeight == -1)
        lineHeight = PointsToPixels(4, content.GetResolution());

    int count = 0;
    for (const auto& part : parts) {
        for (const auto& table : tables) {
            // Overlap alone doesn't make the part a piece of the table; the keys must end at the
            // same place too. A table with an empty value is no reliable measure of what was
            // missed.
            if (Intersects(part->GetRect(), table->GetRect()) && haveBoundariesInLine(*part, *table) &&
                !hasEmptyValue(*table))
                count += countLinesOutside(part->GetRect(), *table, findCommonGap(content, *part, *table), lineHeight);
        }
    }
    return count;
}

int LostValueParts(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr int alignedWeight = 7, otherWeight = 3;
    const CFoundTables foundTables = CollectTablesLikeKeyValue(judged), tables = CollectTablesLikeKeyValue(other);
    // Equal numbers let the top tables of both readings stand for the same one, and neither list
    // is empty when findTopTable gets it.
    if (tables.empty() || tables.Size() != foundTables.Size())
        return 0;
    const CFoundTableBlock &found = findTopTable(foundTables), &table = findTopTable(tables);
    // The other table may have at most one row more than the found one; with more, the difference
    // is not just a piece of a value.
    if (!haveBoundariesInLine(found, table) || table.GetGrid().GetRowsCount() > found.GetGrid().GetRowsCount() + 1)
        return 0;

    const CPageContent& content = *context.PageObjects->GetContent();
    const int maxShift = PointsToPixels(4, content.GetResolution());
    int count = 0;
    for (const CFoundTextBlock* block : CollectFoundBlocks<CFoundTextBlock>(judged)) {
        const CSRect text = GetTextRect(*block, content.GetResolution());
        const bool isBesideFound = found.GetRect().top <= text.bottom && text.top <= found.GetRect().bottom;
        // The order matters: isDrawnBetween expects a text above or below the found table, so
        // isBesideFound has to be tested before it. What remains is text in the value column of
        // the other table that no drawn border cuts off.
        if (block->IsVertical || isBesideFound || !Contains(table.GetRect(), text) ||
            text.left <= GetKeysBoundary(table).GetPosition() || isDrawnBetween(found, text))
            continue;
        const bool isAligned = std::ranges::any_of(table.GetCells(), [&](const CFoundTableCell& cell) {
            return !IsKey(cell) && std::abs(cell.TextRect.left - text.left) < maxShift;
        });
        // Text that starts within 4 points of a value's left edge is more likely to continue it:
        // two such lines give 14, two others only 6.
        count += countTextLines(text, content) * (isAligned ? alignedWeight : otherWeight);
    }
    return count;
}

int RTSplittedByKeyValue(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const CFoundTables tables = CollectTablesLikeKeyValue(judged);
    const int lineHeight = GetCommonLineHeight(judged, other);
    // Only a lone table of a single row is suspected of being a piece of running text.
    if (lineHeight == -1 || tables.Size() != 1 || tables[0]->GetGrid().GetRowsCount() != 1)
        return 0;
    const CFoundTableBlock& table = *tables[0];
    const CSRect values = GetColumnContents(table, /*ofKeys*/ false);
    const int resolution = context.PageObjects->GetContent()->GetResolution();
    const auto isCut = [&](const auto& block) {
        const CSRect text = GetTextRect(*block, resolution);
        // The text must reach into the table and also beyond it without touching the values, so
        // that it is the key which was cut out of it. Only rectangular regions count, as others
        // may run around the table.
        return Intersects(text, table.GetRect()) && !Contains(table.GetRect(), text) && !Intersects(text, values) &&
               block->GetRegion().IsRectangle();
    };
    const bool isAnyCut = std::ranges::any_of(CollectFoundBlocks<CFoundTextBlock>(other), isCut);
    return isAnyCut ? CountTextLines(table, lineHeight) : 0;
}

int TwoKeyValuesAndHeaderBetweenInsideSingleTable(
    const CDocumentModelContext&, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr int lineWeight = 4;
    const auto* page = FindModelInstance<CKeyValuePageInstance>(other);
    if (page == nullptr)
        return 0;
    CFoundTables found = CollectFoundBlocks<CFoundTableBlock>(judged);
    // A drawn left or right side speaks for a real single table, so those are dropped before the
    // comparison.
    std::erase_if(found, [](const auto& table) { return IsSideDrawn(*table, S_Left) || IsSideDrawn(*table, S_Right); });
    if (found.empty())
        return 0;

    const auto tables = page->GetTableStructures();
    int count = 0;
    for (const auto* heading : CollectObjects<CParagraphDocumentModelObject>(page->GetObjects())) {
        const CTableStructure* above = findNearestTable(tables, heading->GetRect(), /*isAbove*/ true);
        const CTableStructure* below = findNearestTable(tables, heading->GetRect(), /*isAbove*/ false);
        if (above == nullptr || below == nullptr)
            continue;
        // The same found table must reach both neighbours of the heading; two separate tables
        // would be no merger.
        const auto both = std::ranges::find_if(found, [&](const auto& table) {
            return Intersects(table->GetRect(), above->GetRect()) && Intersects(table->GetRect(), below->GetRect());
        });
        if (both != found.end())
            count += std::ranges::count_if(
                heading->GetLines(), [&](const auto& line) { return isInMergedCell(line->GetRangeRect(), **both); });
    }
    // A heading of two lines, both in merged cells, costs 8.
    return lineWeight * count;
}

}
