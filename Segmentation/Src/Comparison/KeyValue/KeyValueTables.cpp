/*
 * Answers questions about two-column tables: whether a found table can be read as keys and values,
 * where the boundary between them runs, and how its contents and sides lie. The queries rest on
 * one shape, two columns without merged cells, in which the column number alone tells a key from a
 * value. CollectTablesLikeKeyValue picks out tables of that shape, so its results can go straight
 * to the other queries on found tables.
 */
#include "Comparison/KeyValue/KeyValueTables.h"

#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

bool IsLikeKeyValueTable(const CFoundTableBlock& table)
{
    return table.GetGrid().GetColumnsCount() == 2 &&
           std::ranges::all_of(table.GetCells(), [](const CFoundTableCell& cell) {
               return cell.GetColumns().Length() == 1 && cell.GetRows().Length() == 1;
           });
}

CFoundTables CollectTablesLikeKeyValue(const CDocumentModelInstance& instance)
{
    const CFoundTables tables = CollectFoundBlocks<CFoundTableBlock>(instance);
    const bool areAllAlike = std::ranges::all_of(tables, [](const auto& table) { return IsLikeKeyValueTable(*table); });
    // One unlike table discards the others too: if one of three tables has three columns, the
    // result is empty and not the remaining two.
    return areAllAlike ? tables : CFoundTables();
}

const CSplitPoint& GetKeysBoundary(const CFoundTableBlock& table)
{
    Vtl::CheckInternal(table.GetGrid().GetColumnsCount() == 2);
    return *table.GetGrid().Vertical[0];
}

const CTableSplitPoint& GetKeysBoundary(const CTableStructure& table)
{
    Vtl::CheckInternal(table.GetColumnsCount() == 2);
    return *table.GetGrid().GetVertical()[0];
}

bool IsKey(const CFoundTableCell& cell)
{
    return cell.Lines[S_Left] == 0;
}

CSRect GetColumnContents(const CFoundTableBlock& table, bool ofKeys)
{
    CSRect contents;
    for (const CFoundTableCell& cell : table.GetCells()) {
        if (IsKey(cell) == ofKeys)
            contents |= cell.TextRect;
    }
    return contents;
}

bool IsSideDrawn(const CFoundTableBlock& table, TSide side)
{
    const CSplitPoint* border = table.GetGrid().Borders[side];
    return border != nullptr && border->IsExplicit();
}

bool HasDrawnSide(const CFoundTableBlock& table)
{
    return std::ranges::any_of(AllSides, [&](TSide side) { return IsSideDrawn(table, side); });
}

int CountTextLines(const CFoundTableBlock& table, int lineHeight)
{
    int count = 0;
    // Each cell is rounded up on its own: with a line height of 10, contents of 25 and 8 give 3 +
    // 1 = 4 lines. The line height must not be zero.
    for (const CFoundTableCell& cell : table.GetCells())
        count += (cell.TextRect.Height() + lineHeight - 1) / lineHeight;
    return count;
}

bool HasSingleLineKeys(const CTableStructure& table)
{
    return std::ranges::all_of(GetKeysBoundary(table).CellsBefore,
        [](const CTableCell* key) { return key->GetContentsProfile(/*useKernels*/ false).LinesCount <= 1; });
}

CQuality RateValueStart(const CSRect& key, const CSRect& value, int textHeight)
{
    // For a key from 100 to 120 and a text height of 20, the quality rises for starts from 60 to
    // 80 and falls from 130 to 160, so a start between 80 and 130 rates best.
    return CalculateAscendingQuality(value.top, key.top - 2 * textHeight, key.top - textHeight) *
           CalculateDescendingQuality(value.top, GetCenterY(key) + textHeight, key.bottom + 2 * textHeight);
}

bool HasOtherThanText(const CFoundBlocks& blocks, const CSRect& rect)
{
    return std::ranges::any_of(
        blocks, [&](const auto& block) { return block->GetType() != FBT_Text && Intersects(block->GetRect(), rect); });
}

CSRect GetTextRect(const CFoundBlock& block, int resolution)
{
    const int margin = CFoundBlock::GetTextMargin(resolution);
    const CSRect text = Inflated(block.GetRect(), -margin, -margin);
    // A block narrower than two margins would turn inside out; it gets zero width at its left edge
    // instead, and likewise for the height.
    return {text.left, text.top, std::max(text.left, text.right), std::max(text.top, text.bottom)};
}

}
