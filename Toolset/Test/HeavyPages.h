#pragma once

#include "Toolset/Test/Canvas.h"

#include <cmath>
#include <numbers>
#include <random>

// Pages with more things on them than any text, on which a search may take long. They are of A4 size.

namespace Test {

inline CCanvas DrawPageOfText(int resolution)
{
    CCanvas page(595, 842, resolution);
    for (const double left : {50., 310.})
        page.DrawColumn(left, left + 235, 60, 60, 12);
    return page;
}

// From edge to edge.
inline CCanvas DrawHalftone(int resolution)
{
    CCanvas page(595, 842, resolution);
    page.Paint(0, 0, 595, 842, [](double x, double y) {
        constexpr double dots = 300 * 2 * std::numbers::pi; // a side
        return std::sin(dots * x) + std::sin(dots * y) > std::sin(5 * x) * std::cos(4 * y) ? 255 : 0;
    });
    return page;
}

inline CCanvas DrawScatterPlot(int resolution, int dots)
{
    CCanvas page(595, 842, resolution);
    page.Fill(60, 60, 61, 550);
    page.Fill(60, 549, 550, 550);
    std::mt19937 random(7);
    std::normal_distribution<> place(300, 80);
    for (int i = 0; i < dots; ++i) {
        const double x = place(random), y = place(random);
        page.Fill(x, y, x + 1.5, y + 1.5);
    }
    return page;
}

// Contour lines with names between them.
inline CCanvas DrawMap(int resolution)
{
    CCanvas page(595, 842, resolution);
    page.Paint(0, 0, 595, 842, [](double x, double y) {
        const double altitude = 20 * (std::sin(7 * x + 2 * y) + std::cos(9 * y - x) + std::sin(23 * x * y));
        return altitude - std::floor(altitude) < 0.08 ? 255 : 0;
    });
    std::mt19937 random(7);
    for (int i = 0; i < 500; ++i)
        page.DrawText(random() % 550, 10 + random() % 820, "Hill", {.Size = 6});
    return page;
}

}
