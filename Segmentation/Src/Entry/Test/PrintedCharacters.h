#pragma once

#include "Toolset/Test/Canvas.h"

#include <random>

namespace Test {

// Square characters of 10 points, made of a few strokes each, with so many points from one to the next.
inline void DrawCharacters(CCanvas& canvas, const CSRect& area, double stepX, double stepY)
{
    std::mt19937 random(3);
    for (double x = area.left; x + 10 <= area.right; x += stepX) {
        for (double y = area.top; y + 10 <= area.bottom; y += stepY) {
            for (const double place : {1.0 + random() % 3, 6.0 + random() % 3}) {
                canvas.Fill(x, y + place, x + 10, y + place + 0.7);
                canvas.Fill(x + 9 - place, y, x + 9.7 - place, y + 10);
            }
        }
    }
}

}
