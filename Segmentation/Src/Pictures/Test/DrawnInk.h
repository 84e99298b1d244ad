#pragma once

#include "Toolset/Test/Canvas.h"

#include <cmath>
#include <numbers>

// What people leave on printed pages. All measures are in points.

namespace Test {

// Joined loops, as wide and high as said.
inline void DrawHandwriting(CCanvas& page, double left, double top, double width, double height, double pen = 0.8)
{
    const double loops = width / height * 2.5, radius = height / 3;
    for (double t = 0; t < 1; t += 0.0005) {
        const double angle = 2 * std::numbers::pi * loops * t;
        const double x = left + radius + (width - 2 * radius - pen) * t - radius * std::sin(angle);
        const double y = top + (height - pen) / 2 * (1 - std::cos(angle));
        page.Fill(x, y, x + pen, y + pen);
    }
}

// A ring with a smaller one in it, and a word in the middle.
inline void DrawSeal(CCanvas& page, double centerX, double centerY, double radius)
{
    for (const double r : {radius - 1.5, 0.6 * radius}) {
        for (double angle = 0; angle < 2 * std::numbers::pi; angle += 0.2 / radius) {
            const double x = centerX + r * std::cos(angle), y = centerY + r * std::sin(angle);
            page.Fill(x - 0.75, y - 0.75, x + 0.75, y + 0.75);
        }
    }
    page.DrawText(centerX - 0.4 * radius, centerY + 4, "SEAL", {.Size = 0.3 * radius});
}

}
