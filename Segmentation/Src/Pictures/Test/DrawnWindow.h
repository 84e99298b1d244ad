#pragma once

#include "Toolset/Test/Canvas.h"

namespace Test {

// A dialog of a program on a printed page, in points: a dark title bar with its signs, a gray ground, some settings and two
// buttons.
struct CDrawnWindow {
    double Left = 120, Top = 250, Right = 470, Bottom = 480;
    int Ground = 40;        // darkness of the ground
    int TitleGround = 210;  // and of the title bar

    void Draw(CCanvas& canvas) const
    {
        canvas.Fill(Left, Top, Right, Bottom);
        canvas.Fill(Left + 1, Top + 1, Right - 1, Bottom - 1, Ground);
        canvas.Fill(Left + 1, Top + 1, Right - 1, Top + 17, TitleGround);
        const CTextStyle title{.Size = 9, .Darkness = TitleGround > 128 ? 0 : 255};
        canvas.DrawText(Left + 8, Top + 12, "Printer settings", title);
        canvas.DrawText(Right - 32, Top + 12, "o", title);
        canvas.DrawText(Right - 16, Top + 12, "x", title);
        double baseLine = Top + 45;
        for (const char* const setting : {"Paper size", "Resolution", "Draft quality", "Print both sides"}) {
            canvas.DrawText(Left + 20, baseLine, setting, {.Size = 9});
            baseLine += 32;
        }
        drawButton(canvas, Right - 150, "Cancel");
        drawButton(canvas, Right - 75, "Print");
    }

private:
    void drawButton(CCanvas& canvas, double x, const char* label) const
    {
        const double y = Bottom - 34;
        canvas.Fill(x, y, x + 60, y + 20);
        canvas.Fill(x + 1, y + 1, x + 59, y + 19, Ground);
        canvas.DrawText(x + 16, y + 13, label, {.Size = 9});
    }
};

}
