#pragma once

#include "Toolset/Test/Canvas.h"

namespace Test {

// An A4 page of a book with one column of plain text. With dark borders it lay askew at the corner of the scanner's
// glass, and the next page shows.
inline CCanvas DrawScannedPage(int resolution, bool hasDarkBorders)
{
    constexpr double firstLine = 82, lineSpacing = 14;
    constexpr int linesCount = 50;
    CCanvas page(595, 842, resolution);
    page.DrawColumn(72, 523, firstLine, linesCount, lineSpacing);
    page.DrawText(290, 800, "17");
    if (hasDarkBorders) {
        page.Turn(0.5);
        page.Fill(0, 0, 30, 842);
        page.Fill(0, 0, 595, 20);
        for (int i = 0; i < linesCount; ++i)
            page.DrawText(568, firstLine + i * lineSpacing, i % 2 == 0 ? "The st" : "and th");
    }
    return page;
}

}
