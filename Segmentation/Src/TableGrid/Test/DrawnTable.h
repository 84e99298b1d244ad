#pragma once

#include "TableGrid/Structure/TableStructure.h"
#include "Toolset/Test/DrawnPage.h"

#include <map>

namespace Test {

// A table with the page that it lies on.
struct CDrawnTable {
    Vtl::CPtr<Velmora::CPageContent> Content; // may be added to
    Vtl::CPtr<Velmora::CTableStructure> Structure;
};

// Draws both at once. The signs are those of DrawPage, and white boundaries:
//
//     DrawTable({"AAA|BBB CC",      | - + and : . stand in the split points. Those at the edges of the drawing are
//                "---+------",      the borders, and the table ends at their middle.
//                "DDD|EE:FFF",      Words with a single cell between them are a line. Cells hold what their text
//                "   |..:..."})     covers, and the usual text height is 10 pixels.
//
// The cells in the rectangle are merged.
inline CDrawnTable DrawTable(
    const std::vector<std::string>& rows, Velmora::TTableModel model = Velmora::TM_General, const CSRect& merged = {})
{
    using namespace Velmora;
    const int height = static_cast<int>(rows.size()), width = static_cast<int>(rows[0].size());
    std::vector<std::string> page = rows;
    std::map<int, CSplitPointPieces> pieces[2]; // by isVertical and the row or column that they stand in
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const bool isVertical = rows[y][x] == ':';
            if (!isVertical && rows[y][x] != '.')
                continue;
            pieces[isVertical][isVertical ? x : y].Add({{10 * x, 10 * y, 10 * x + 10, 10 * y + 10}, SPT_WhiteGap});
            page[y][x] = ' ';
        }
    }
    const Vtl::CPtr<CPageContent> content = DrawPage(page);

    CSRect rect(0, 0, 10 * width, 10 * height);
    CTableSplitPoints splitPoints;
    for (const bool isVertical : {false, true}) {
        for (const auto& separator : *content->BlackSeparators[isVertical]) {
            const CSRect& line = separator->GetRect();
            CSInterval along = GetExtentAlong(line, isVertical);
            const CSInterval across = GetExtentAcross(line, isVertical);
            // It ends where it meets another one.
            const auto getRest = [&](int end) {
                const int x = (isVertical ? across.start : end) / 10, y = (isVertical ? end : across.start) / 10;
                return rows[y][x] == '+' ? 4 : 0;
            };
            along = {along.start + getRest(along.start), along.end - getRest(along.end - 1)};
            pieces[isVertical][across.start / 10].Add({MakeRect(along, across, isVertical), SPT_BlackSeparator});
        }
        for (const auto& [place, ownPieces] : pieces[isVertical]) {
            const Vtl::CPtr<CSplitPoint> splitPoint = new CSplitPoint(isVertical, ownPieces);
            if (place == 0) {
                splitPoints.Borders[isVertical ? S_Left : S_Top] = splitPoint;
                (isVertical ? rect.left : rect.top) += 5;
            } else if (place == (isVertical ? width : height) - 1) {
                splitPoints.Borders[isVertical ? S_Right : S_Bottom] = splitPoint;
                (isVertical ? rect.right : rect.bottom) -= 5;
            } else {
                splitPoints.Get(isVertical).Add(splitPoint);
            }
        }
    }

    const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
    Vtl::CPtr<CLineFragment> line;
    for (const auto& word : *content->WordFragments) {
        const CSRect& last = line != nullptr ? line->GetRect() : CSRect();
        const bool isNext =
            line != nullptr && last.top == word->GetRect().top && last.right + 10 == word->GetRect().left;
        if (isNext && rows[last.top / 10][last.right / 10] == ' ') {
            line->AddWordFragment(word);
            continue;
        }
        if (line != nullptr)
            lines->Add(line);
        line = new CLineFragment(word);
    }
    if (line != nullptr)
        lines->Add(line);

    const Vtl::CPtr<CTableStructure> table = new CTableStructure(rect, model, 10, 100, lines);
    table->SetGrid(splitPoints);
    if (!merged.IsEmpty()) {
        table->GetCellsForChange().MergeCellsInRect(merged);
        table->UpdateGridFromCells();
    }
    for (CTableCell& cell : table->GetCellsForChange())
        cell.SetOccupiedRect(cell.GetContentsRect());
    return {content, table};
}

// White boundaries between columns (isVertical) or rows.
inline Velmora::CSplitPoints CreateSplitPoints(bool isVertical, const std::vector<int>& positions)
{
    Velmora::CSplitPoints splitPoints;
    for (const int position : positions) {
        const CSRect rect(position, position, position + 1, position + 1);
        splitPoints.Add(new Velmora::CSplitPoint(isVertical, rect, Velmora::SPT_WhiteGap));
    }
    return splitPoints;
}

// The boxes of a grid, row by row. Those of one cell have the same letter, and the cells are lettered in this order.
inline std::vector<std::string> GetCellsPicture(int rowsCount, int columnsCount, Vtl::CArray<Velmora::CCellRange> cells)
{
    std::vector<std::string> picture(rowsCount, std::string(columnsCount, '?'));
    std::ranges::sort(cells, {}, [](const auto& cell) { return std::pair(cell.FirstRow, cell.FirstColumn); });
    char letter = 'a';
    for (const auto& cell : cells) {
        for (int row = cell.FirstRow; row <= cell.LastRow; ++row)
            for (int column = cell.FirstColumn; column <= cell.LastColumn; ++column)
                picture[row][column] = letter;
        ++letter;
    }
    return picture;
}
inline std::vector<std::string> GetCellsPicture(const Velmora::CTableStructure& table)
{
    Vtl::CArray<Velmora::CCellRange> cells;
    for (const Velmora::CTableCell& cell : table.GetCells())
        cells.Add(table.GetCellRange(cell));
    return GetCellsPicture(table.GetRowsCount(), table.GetColumnsCount(), std::move(cells));
}

}
