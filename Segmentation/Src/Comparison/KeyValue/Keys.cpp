/*
 * Computes penalties that follow from the keys of key-value tables: colons at their ends and first
 * keys that are empty. ColonsInKey looks at the tables of the other reading and charges the judged
 * one for having only text in their place, while the two penalties for empty keys look at the
 * tables of the judged reading itself. The first two gather evidence over all tables and turn it
 * into one number at the end; MoreThanOneEmptyKey just counts tables against a limit.
 */
#include "Comparison/KeyValue/KeyValuePenalties.h"
#include "Comparison/KeyValue/KeyValueTables.h"
#include "Text/Lists/KeyValueTools.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Punctuation/Characters.h"

namespace Velmora::KeyValuePenalties {

namespace {

// Colons

// The rightmost line of the last row.
const CLineFragment& getLastLine(const CTableCell& key)
{
    CLines lines = key.GetLineFragments();
    Vtl::QuickSort(lines, [](const auto* a, const auto* b) { return a->GetRect().bottom > b->GetRect().bottom; });
    // After the sort this is the lowest line. A key without lines has no such element, so callers
    // must ask only about keys that aren't empty.
    const CLineFragment* last = lines[0];
    for (const CLineFragment* line : lines) {
        // Lines come from the bottom up, so the first one outside the row ends the search. The
        // comparison is with the rightmost line so far, not with the lowest.
        if (line != last && !KeyValueTools::HaveMajorVertOverlap(*line, *last))
            break;
        if (line->GetRect().left > last->GetRect().right)
            last = line;
    }
    return *last;
}

bool endsInColon(const CTableCell& key, const CDocumentModelContext& context)
{
    const CLineFragment& line = getLastLine(key);
    if (!context.IsSourceText())
        return KeyValueTools::IsKeyValueLikeLine(line);
    // A colon in any word of the line is enough, so text after it, as in "Total: net", doesn't
    // matter.
    return std::ranges::any_of(line.GetWordFragments(), [&](const auto& word) {
        return GetSourceText(*word, *context.PageObjects).find(u':') != Vtl::CUnicodeString::npos;
    });
}

long long sumContentsAreas(const CTableCells& cells)
{
    long long sum = 0;
    for (const CTableCell* cell : cells)
        sum += GetArea(cell->GetContentsRect());
    return sum;
}

// Empty keys

// Whether something of the page begins above the table and reaches over its keys.
bool hasObjectOverKeys(const CKeyValuePageInstance& page, const CSRect& keys)
{
    return std::ranges::any_of(page.GetObjects(), [&](const auto& object) {
        return object->GetRect().top < keys.top && Intersects(GetColumns(object->GetRect()), GetColumns(keys));
    });
}

// The same for a found block, but for the margin of its text.
bool hasBlockOverKeys(const CFoundBlocks& blocks, const CSRect& keys, int margin)
{
    return std::ranges::any_of(blocks, [&](const auto& block) {
        const CSRect& rect = block->GetRect();
        // Block rectangles include the margin, so it is taken off before comparing. With a margin
        // of 8 and keys from 100, a block from 95 has its text at 103 and doesn't begin above
        // them.
        return rect.top + margin < keys.top && keys.left + margin < rect.right && rect.left < keys.right - margin;
    });
}

// The worst if a text above the table stands far from it.
CQuality rateTextAbove(const CFoundBlocks& blocks, const CSRect& table, int lineHeight)
{
    CQuality quality = CQuality::BestQuality;
    for (const CFoundBlock* block : blocks) {
        const CSRect& rect = block->GetRect();
        // With a line height of 10, a distance up to 10 costs nothing and one of 200 or more costs
        // everything. The factors multiply, so a single distant text is enough to spoil the
        // result.
        if (block->GetType() == FBT_Text && rect.bottom <= table.top && Intersects(GetColumns(rect), GetColumns(table)))
            quality = quality * CalculateDescendingQuality(table.top - rect.bottom, lineHeight, 20 * lineHeight);
    }
    return quality;
}

bool isFirstKeyEmpty(const CFoundTableBlock& table)
{
    return std::ranges::any_of(table.GetCells(),
        [](const CFoundTableCell& cell) { return IsKey(cell) && cell.Lines[S_Top] == 0 && cell.TextRect.IsEmpty(); });
}

}

int ColonsInKey(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    Vtl::CArray<const CTableStructure*> tables;
    for (const CKeyValuePageInstance* page : CollectInstancesOfClass<CKeyValuePageInstance>(other))
        tables.AppendArray(page->GetTableStructures());
    // If the judged reading found something other than text at any of these tables, it didn't
    // simply miss them, and colons prove nothing against it.
    if (tables.empty() || HasOtherThanText(judged, tables))
        return 0;
    int count = 0, countWithColon = 0;
    long long keysArea = 0, valuesArea = 0;
    for (const CTableStructure* table : tables) {
        const CTableSplitPoint& boundary = GetKeysBoundary(*table);
        for (const CTableCell* key : boundary.CellsBefore) {
            count += !key->IsEmpty();
            countWithColon += !key->IsEmpty() && endsInColon(*key, context);
        }
        // A table whose keys cover no area is left out of both sums, so that its values don't
        // distort the ratio.
        if (const long long area = sumContentsAreas(boundary.CellsBefore); area > 0) {
            keysArea += area;
            valuesArea += sumContentsAreas(boundary.CellsAfter);
        }
    }
    if (count == 0)
        return 0;
    // Both signs must agree because the qualities multiply. With colons in half the keys or fewer
    // the penalty is 0; the full 50 needs a colon in each key that isn't empty and values with
    // three times the area of the keys.
    return InterpolateByQuality(0, 50,
        CalculateAscendingQuality({countWithColon, count}, {1, 2}, 1) *
            CalculateAscendingQuality({valuesArea, keysArea}, 0, 3));
}

int EmptyFirstKeyInKeyValueTable(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr CQuality coveredKeysPenalty(102);
    const auto pages = CollectInstancesOfClass<CKeyValuePageInstance>(judged);
    const int lineHeight = GetCommonLineHeight(judged, other);
    if (pages.empty() || lineHeight == -1)
        return 0;
    const int margin = CFoundBlock::GetTextMargin(context.PageObjects->GetContent()->GetResolution());
    const CFoundBlocks blocks = other.GetFoundLayout()->GetBlocks();
    CQuality quality = CQuality::BestQuality;
    for (const CKeyValuePageInstance* page : pages) {
        for (const CTableStructure* table : page->GetTableStructures()) {
            const CTableSplitPoint& boundary = GetKeysBoundary(*table);
            // Only a table whose first key is empty can lower the quality; the others leave it as
            // it is.
            if (!boundary.CellsBefore[0]->GetOccupiedRect().IsEmpty())
                continue;
            CSRect keys = table->GetRect();
            keys.right = static_cast<int16_t>(boundary.GetPosition());
            // The evidence has to come from both readings: an object of the judged page and a
            // block of the other one, each starting above the keys and sharing columns with them.
            const bool areKeysCovered = hasObjectOverKeys(*page, keys) && hasBlockOverKeys(blocks, keys, margin);
            quality = quality * (rateTextAbove(blocks, table->GetRect(), lineHeight) *
                                    (areKeysCovered ? coveredKeysPenalty : CQuality::BestQuality));
        }
    }
    // The quality is inverted here, so without an empty first key it is still the best and the
    // penalty is 0.
    return InterpolateByQuality(0, 80, !quality);
}

int MoreThanOneEmptyKey(
    const CDocumentModelContext&, const CDocumentModelInstance& judged, const CDocumentModelInstance&)
{
    // A drawn side excuses a table, as does a first key with text. One remaining table is
    // tolerated; from two on the penalty is 100, however many there are.
    const auto count = std::ranges::count_if(CollectTablesLikeKeyValue(judged),
        [](const auto& table) { return !HasDrawnSide(*table) && isFirstKeyEmpty(*table); });
    return count > 1 ? 100 : 0;
}

}
