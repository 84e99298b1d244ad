#pragma once

#include "Toolset/Test/Canvas.h"

#include <cmath>

// What may stand in a column besides text, on a page of at least 600 points in width: from 60 to 541, and 121 points
// high.

namespace Test {

// Four columns and six rows of numbers.
inline void DrawTable(CCanvas& canvas, bool isRuled = true, int top = 200)
{
    for (int row = 0; row < 7; ++row) {
        if (isRuled)
            canvas.Fill(60, top + 20 * row, 541, top + 1 + 20 * row);
        for (int column = 0; column < 4 && row < 6; ++column)
            canvas.DrawText(70 + 120 * column, top + 14 + 20 * row, std::to_string(1234 * (row + 1) + column));
    }
    for (int column = 0; column < 5 && isRuled; ++column)
        canvas.Fill(60 + 120 * column, top, 61 + 120 * column, top + 121);
}

inline void DrawPhotograph(CCanvas& canvas, int top = 200)
{
    canvas.Paint(60, top, 541, top + 121,
        [](double x, double y) { return 125 + static_cast<int>(105 * std::sin(40 * x) * std::cos(30 * y)); });
}

}
