#pragma once

#include "TableGrid/Structure/TableStructure.h"

#include <string>
#include <vector>

namespace Test {

// A table as a test sees it: its text and its grid, drawn as text. What the drawing can't show is changed in the result.
//
//     DrawTable({"AAA|BBB CC",      A cell is 10 x 10 pixels, at 100 dpi. A run of equal letters is a word; those of a
//                "---+------",      row with a single space between them are a line.
//                "DDDDDDD:EE",      | - + are drawn, : . are white gaps; each makes the whole column, or row, that it
//                "...+....:.",      stands in a split point.
//                "FFF|GGG:HH"})
//
// Split points at the edges of the drawing are the borders, and the table ends at them. The usual text height is 10 pixels.
inline Vtl::CPtr<Velmora::CTableStructure> DrawTable(
    const std::vector<std::string>& rows, Velmora::TTableModel model = Velmora::TM_General)
{
    using namespace Velmora;
    const int height = static_cast<int>(rows.size()), width = static_cast<int>(rows[0].size());
    CSRect rect(0, 0, 10 * width, 10 * height);

    CTableSplitPoints splitPoints;
    for (const bool isVertical : {false, true}) {
        const std::string drawn = isVertical ? "|+" : "-+", white = isVertical ? ":" : ".";
        const int linesCount = isVertical ? width : height, length = isVertical ? height : width;
        for (int line = 0; line < linesCount; ++line) {
            CSplitPointPieces pieces;
            const auto isOneOf = [&](const std::string& signs, int i) {
                return 0 <= i && i < length &&
                       signs.find(isVertical ? rows[i][line] : rows[line][i]) != std::string::npos;
            };
            for (int i = 0; i < length; ++i) {
                // Lines end where they meet another one.
                const bool isCorner = isOneOf("+", i);
                const CSInterval along(isCorner && !isOneOf(drawn, i - 1) ? 10 * i + 4 : 10 * i,
                    isCorner && !isOneOf(drawn, i + 1) ? 10 * i + 6 : 10 * i + 10);
                if (isOneOf(drawn, i))
                    pieces.Add({MakeRect(along, {10 * line + 4, 10 * line + 6}, isVertical), SPT_BlackSeparator});
                else if (isOneOf(white, i))
                    pieces.Add({MakeRect(along, {10 * line, 10 * line + 10}, isVertical), SPT_WhiteGap});
            }
            if (pieces.empty())
                continue;
            const Vtl::CPtr<CSplitPoint> splitPoint = new CSplitPoint(isVertical, pieces);
            if (line == 0) {
                splitPoints.Borders[isVertical ? S_Left : S_Top] = splitPoint;
                (isVertical ? rect.left : rect.top) += 5;
            } else if (line == linesCount - 1) {
                splitPoints.Borders[isVertical ? S_Right : S_Bottom] = splitPoint;
                (isVertical ? rect.right : rect.bottom) -= 5;
            } else {
                splitPoints.Get(isVertical).Add(splitPoint);
            }
        }
    }

    const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
    for (int y = 0; y < height; ++y) {
        Vtl::CPtr<CLineFragment> line;
        int end = 0; // of the line's last word
        for (int x = 0; x < width;) {
            const int start = x;
            while (x < width && rows[y][x] == rows[y][start])
                ++x;
            if (rows[y][start] < 'A' || rows[y][start] > 'Z')
                continue;
            const Vtl::CPtr<CWordFragment> word = new CWordFragment({10 * start, 10 * y, 10 * x, 10 * y + 10});
            word->TextQuality = CQuality::BestQuality;
            word->PunctuationQuality = CQuality::WorstQuality;
            word->KernelStart = word->GetRect().top;
            word->KernelEnd = word->GetRect().bottom;
            const bool isNext = line != nullptr && (start == end || (start == end + 1 && rows[y][end] == ' '));
            if (!isNext) {
                if (line != nullptr)
                    lines->Add(line);
                line = new CLineFragment(false, false);
            }
            line->AddWordFragment(word);
            end = x;
        }
        if (line != nullptr)
            lines->Add(line);
    }

    const Vtl::CPtr<CTableStructure> table = new CTableStructure(rect, model, 10, 100, lines);
    table->SetGrid(splitPoints);
    return table;
}

// The boxes of a grid, row by row. Those of one cell have the same letter, and the cells are lettered in this order.
inline std::vector<std::string> GetCellsPicture(
    int rowsCount, int columnsCount, Vtl::CArray<Velmora::CCellRange> cells)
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
