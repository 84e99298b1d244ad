/*
 * Turns drawings made of strings into ink rows and back, so that a test can state both its input
 * and its expected ink as text. CInkPage paints rectangles into such a drawing and passes it
 * through DrawInk, FindRules and FindComponents in that order, since each step needs the result of
 * the one before.
 */
#pragma once

#include "Platform/Document/Src/PageObjects/Components.h"

#include <string>

// Ink for tests, drawn as text or made of rectangles.
namespace Test {

using CDrawing = std::vector<std::string>; // every character but a space is black

inline Velmora::PageObjects::CInkRows DrawInk(const CDrawing& rows)
{
    // The first row sets the width for all, so the others must not be longer. No rows give a width
    // of 0.
    Velmora::PageObjects::CInkRows ink(rows.empty() ? 0 : static_cast<int>(rows[0].size()));
    for (const std::string& row : rows) {
        for (size_t start = row.find_first_not_of(' '); start != std::string::npos;) {
            // A run that touches the end of the row has no space after it, so find returns npos
            // and min cuts that to the row's length. " ## ### #" gives the runs 1-3, 4-7 and 8-9,
            // with the ends exclusive.
            const size_t end = std::min(row.find(' ', start), row.size());
            ink.AddRun({static_cast<int>(start), static_cast<int>(end)});
            start = row.find_first_not_of(' ', end);
        }
        ink.CloseRow();
    }
    return ink;
}

inline CDrawing PrintInk(const Velmora::PageObjects::CInkRows& ink)
{
    CDrawing rows(ink.Height(), std::string(ink.Width(), ' '));
    for (int y = 0; y < ink.Height(); ++y)
        for (const CSInterval* run = ink.Row(y); !Image::IsEndOfRuns(*run); ++run)
            std::fill(rows[y].begin() + run->start, rows[y].begin() + run->end, '#');
    return rows;
}

// A page with its ink shared out. At 72 dpi a pixel is a point.
struct CInkPage {
    CInkPage(int width, int height, const std::vector<CSRect>& rects, int languageGroup = 0, int resolution = 72)
    {
        CDrawing drawing(height, std::string(width, ' '));
        // Right and bottom are exclusive. The rectangles must lie within the page, because nothing
        // clips them here.
        for (const CSRect& rect : rects)
            for (int y = rect.top; y < rect.bottom; ++y)
                std::fill(drawing[y].begin() + rect.left, drawing[y].begin() + rect.right, '#');
        const Velmora::PageObjects::CPageInk ink(DrawInk(drawing));
        Page = {CreateImage(ink.Rows, resolution), nullptr, languageGroup, 0};
        Rules = FindRules(Page, ink);
        Ink = FindComponents(ink, Rules, Vtl::CArray<bool>(ink.Pieces.Pieces.size()));
    }

    Velmora::PageObjects::CPage Page;
    Velmora::PageObjects::CFoundRules Rules;
    Velmora::PageObjects::CFoundComponents Ink;
};

}
