#pragma once

#include "Toolset/Test/Canvas.h"

#include <cmath>
#include <random>

// Pages with more things on them than any text, on which a search may take long. They are of A4 size, and each
// benchmark of searches takes them all.

namespace Test {

inline CCanvas DrawPageOfText(int resolution)
{
    CCanvas page(595, 842, resolution);
    for (const double left : {50., 310.})
        page.DrawColumn(left, left + 235, 60, 60, 12);
    return page;
}

// From edge to edge: dots on a grid of 45 lines an inch, larger where the picture is darker.
inline CCanvas DrawHalftone(int resolution)
{
    CCanvas page(595, 842, resolution);
    constexpr double pitch = 72. / 45;
    for (double y = 0; y < 842; y += pitch) {
        for (double x = 0; x < 595; x += pitch) {
            const double size = pitch * (0.6 + 0.35 * std::sin(x / 40) * std::cos(y / 60));
            page.Fill(x, y, x + size, y + size);
        }
    }
    return page;
}

// Most dots stand apart.
inline CCanvas DrawScatterPlot(int resolution, int dots)
{
    CCanvas page(595, 842, resolution);
    page.Fill(80, 100, 81, 700);
    page.Fill(80, 700, 520, 701);
    std::mt19937 random(7);
    for (int i = 0; i < dots; ++i) {
        const double x = 90 + random() % 4200 / 10., y = 110 + random() % 5800 / 10.;
        page.Fill(x, y, x + 0.7, y + 0.7);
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

struct CHeavyPage {
    std::string Name;
    CCanvas Canvas;
};

// The first is an ordinary one, to compare with.
inline std::vector<CHeavyPage> DrawHeavyPages(int resolution)
{
    return {{"text", DrawPageOfText(resolution)}, {"a halftone", DrawHalftone(resolution)},
        {"a scatter plot", DrawScatterPlot(resolution, 20000)}, {"a map", DrawMap(resolution)}};
}

}
