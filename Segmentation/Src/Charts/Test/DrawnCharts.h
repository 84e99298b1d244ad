/*
 * Draws a chart between two blocks of print, turns the picture into a page and lets the extractor
 * search the whole of it for one type of chart. Tests pass their drawing as a callback and compare
 * the result, which is in pixels, with the points at which they drew. The ruled table is a drawing
 * that must not be taken for a chart.
 */
#pragma once

#include "Charts/ChartsExtractor.h"
#include "Toolset/Test/Canvas.h"

#include <functional>
#include <gtest/gtest.h>

// Charts in their surroundings: print at 300 dpi, as scans show it.

namespace Test {

constexpr double chartPagePoint = 300 / 72.0; // pixels

// On a page with running text above 130 points and below 430, within 50 and 371.
inline Velmora::CChartObjects FindDrawnCharts(
    Velmora::TChartType type, const std::function<void(CCanvas& canvas)>& drawBetween)
{
    CCanvas canvas(420, 600, 300);
    canvas.DrawColumn(50, 371, 40, 7, 12);
    drawBetween(canvas);
    canvas.DrawColumn(50, 371, 440, 10, 12);
    const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    return Velmora::CChartsExtractor(page->GetIntermediateRegion(), page, type).Extract();
}

// The sides are given in points, and each may be off by 2 of them, about 8 pixels.
inline void ExpectChartRect(const CSRect& rect, double left, double top, double right, double bottom)
{
    EXPECT_NEAR(rect.left, left * chartPagePoint, 2 * chartPagePoint);
    EXPECT_NEAR(rect.top, top * chartPagePoint, 2 * chartPagePoint);
    EXPECT_NEAR(rect.right, right * chartPagePoint, 2 * chartPagePoint);
    EXPECT_NEAR(rect.bottom, bottom * chartPagePoint, 2 * chartPagePoint);
}

inline void DrawRuledTable(CCanvas& canvas)
{
    for (int i = 0; i <= 8; ++i)
        canvas.Fill(60, 150 + 20 * i, 341, 151 + 20 * i);
    for (int i = 0; i <= 4; ++i)
        canvas.Fill(60 + 70 * i, 150, 61 + 70 * i, 311);
    // Cell 5 is in column 1 of row 1, so 9819 goes to (136, 184).
    for (int cell = 0; cell < 32; ++cell)
        canvas.DrawText(66 + cell % 4 * 70, 164 + cell / 4 * 20, std::to_string(1234 + 1717 * cell));
}

}
