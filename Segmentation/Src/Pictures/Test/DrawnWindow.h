#pragma once

#include "Toolset/Test/Canvas.h"

namespace Test {

// A window of a program, printed on a page. It has a title bar with signs at its right end, four settings and two
// buttons. Lengths are in points.
struct CDrawnWindow {
    double Left = 120, Top = 300, Right = 470, Bottom = 530;
    int Ground = 40, TitleGround = 210; // darkness

    void Draw(CCanvas& canvas) const
    {
        drawFrame(canvas, Left, Top, Right, Bottom);
        canvas.Fill(Left + 1, Top + 1, Right - 1, Top + 17, TitleGround);
        const CTextStyle style{.Size = 9}, titleStyle{.Size = 9, .Darkness = TitleGround > 128 ? 0 : 255};
        canvas.DrawText(Left + 8, Top + 12, "Printer settings", titleStyle);
        canvas.DrawText(Right - 32, Top + 12, "o", titleStyle);
        canvas.DrawText(Right - 16, Top + 12, "x", titleStyle);
        double baseLine = Top + 45;
        for (const char* const setting : {"Paper size", "Resolution", "Draft quality", "Print both sides"}) {
            canvas.DrawText(Left + 20, baseLine, setting, style);
            baseLine += 32;
        }
        for (const double left : {Right - 150, Right - 75}) {
            drawFrame(canvas, left, Bottom - 34, left + 60, Bottom - 14);
            canvas.DrawText(left + 16, Bottom - 21, "Print", style);
        }
    }

private:
    void drawFrame(CCanvas& canvas, double left, double top, double right, double bottom) const
    {
        canvas.Fill(left, top, right, bottom);
        canvas.Fill(left + 1, top + 1, right - 1, bottom - 1, Ground);
    }
};

}
