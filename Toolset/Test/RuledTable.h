#pragma once

#include "Toolset/Test/Canvas.h"

namespace Test {

// Places are in points.
struct CRuledTable {
    double Left, Top, Right, Bottom;
    int Rows, Columns;
};

// Fine rules around all cells, and a small word in each, as in the lists of parts on technical drawings.
inline void DrawRuledTable(CCanvas& page, const CRuledTable& table)
{
    const auto& [left, top, right, bottom, rows, columns] = table;
    const double height = (bottom - top) / rows, width = (right - left) / columns;
    for (int row = 0; row <= rows; ++row)
        page.Fill(left, top + row * height, right, top + row * height + 0.7);
    for (int column = 0; column <= columns; ++column)
        page.Fill(left + column * width, top, left + column * width + 0.7, bottom);
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column)
            page.DrawText(left + column * width + 4, top + (row + 1) * height - 4, "Part", {.Size = 7});
    }
}

}
