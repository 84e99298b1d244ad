/*
 * Lays out one page from fixed coordinates in points, with y growing downwards; the resolution
 * goes only to the canvas. Each column is stacked by counting lines, so a change to one block's
 * line count means moving the blocks below it. Table and picture come from constants and sines
 * alone, so every call draws the same content.
 */
#include "Toolset/Test/SamplePage.h"

#include <cmath>

namespace Test {

static constexpr double left = 57, right = 538, top = 60, columnWidth = 226, lineSpacing = 12;
static constexpr double secondColumn = right - columnWidth;

// Ruled above, below and under its head, as books do it.
static void drawTable(CCanvas& canvas, double y)
{
    static const char* const rows[][4] = {{"Year", "Bank", "Moved", "Lost gardens"}, {"1871", "east", "14 m", "3"},
        {"1884", "east", "9 m", "1"}, {"1902", "west", "31 m", "12"}, {"1919", "west", "6 m", "none"},
        {"1926", "east", "22 m", "7"}, {"1938", "west", "18 m", "5"}};
    static constexpr double columns[] = {0, 50, 100, 152};
    const auto drawRule = [&](double at, double thickness) {
        canvas.Fill(left, at, left + columnWidth, at + thickness);
    };
    drawRule(y, 1);
    double baseLine = y + 13;
    for (const auto& row : rows) {
        // Compares addresses, which works because row is a reference: a copy would never match,
        // and the head would lose its bold type and its rule.
        const bool isHead = &row == &rows[0];
        for (int i = 0; i < 4; ++i)
            canvas.DrawText(left + columns[i] + 4, baseLine, row[i], {.Size = 9, .IsBold = isHead});
        if (isHead)
            drawRule(baseLine + 5, 0.5);
        baseLine += isHead ? 18 : 14;
    }
    // The loop has already stepped 14 past the last row, so this rule lies 6 below that row's
    // baseline.
    drawRule(baseLine - 8, 1);
}

// Hills under an evening sky.
static int drawHills(double x, double y)
{
    const double far = 0.55 + 0.06 * std::sin(9 * x) + 0.03 * std::sin(23 * x + 1);
    const double near = 0.74 + 0.1 * std::sin(4 * x + 2) + 0.01 * std::sin(60 * x);
    if (y > near)
        return static_cast<int>(225 - 60 * (y - near) + 12 * std::sin(300 * x * y));
    if (y > far)
        return static_cast<int>(150 + 40 * (y - far));
    // Stretching x makes the sun 0.06 across and 0.09 down in radius, about 14 points each way on
    // a picture of 226 by 160.
    const double sun = std::hypot((x - 0.7) * 1.5, y - 0.3);
    return sun < 0.09 ? 12 : static_cast<int>(110 - 90 * y + 10 * std::sin(40 * y));
}

// With the grain of a photograph, without which a few grays would turn soft tones into steps.
static int landscape(double x, double y)
{
    const double grain = std::sin(12.9898 * x + 78.233 * y) * 43758;
    // The fraction becomes a whole number from 0 to 16, so the grain shifts a tone by -8 to 8.
    return std::clamp(drawHills(x, y) + static_cast<int>((grain - std::floor(grain)) * 17) - 8, 0, 255);
}

CCanvas DrawSamplePage(int resolution)
{
    CCanvas canvas(595, 842, resolution);
    canvas.DrawText(left, top + 22, "The river that kept moving", {.Size = 24, .IsBold = true});
    canvas.DrawText(left, top + 42, "What seven maps from a mill tell about a town and its gardens", {.Size = 12});
    canvas.Fill(left, top + 54, right, top + 55);

    const double body = top + 76;
    canvas.DrawColumn(left, left + columnWidth, body, 27, lineSpacing);
    drawTable(canvas, body + 27 * lineSpacing + 4);
    canvas.DrawColumn(left, left + columnWidth, body + 39 * lineSpacing, 16, lineSpacing);

    canvas.DrawColumn(secondColumn, right, body, 14, lineSpacing);
    const double picture = body + 14 * lineSpacing;
    canvas.Paint(secondColumn, picture, right, picture + 160, landscape);
    canvas.DrawText(secondColumn, picture + 174, "The valley in the evening, seen from the old mill.", {.Size = 8.5});
    // Starts at 508, so its 24th line falls at 784, level with the 16th line of the left column's
    // lower text, which starts at 604.
    canvas.DrawColumn(secondColumn, right, picture + 204, 24, lineSpacing);
    canvas.DrawText((left + right) / 2 - 5, 812, "17");
    return canvas;
}

}
