/*
 * Draws letters piece by piece and checks which blocks the business letter model reads from them.
 * Each case starts from the same column of text, adds its own drawings and is read twice, without
 * and with the flag that allows objects to be located. Both readings must give the same blocks.
 */
#include "BusinessPages/BusinessLetter/BusinessLetterDocumentModelGenerator.h"

#include "BusinessPages/Test/ReadBlocks.h"
#include "Pictures/Test/DrawnInk.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;

namespace {

// A page of A5 size, with nothing but text.
CCanvas drawText()
{
    CCanvas page(420, 595, 150);
    page.DrawColumn(40, 380, 200, 12, 12);
    return page;
}

// The baseline moves on before each line is drawn, so the left address stands at 84 to 120 and the
// right one at 96 to 120, in the same rows as the last three lines of the left. With the two
// pieces at 165 that makes four blocks above the text, which starts at 200.
void drawAddresses(CCanvas& page)
{
    int y = 72;
    for (const char* line : {"Harbour Trading Company", "12 Quay Street", "Port Albert", "Telephone 55 01 73"})
        page.DrawText(40, y += 12, line);
    y = 84;
    for (const char* line : {"Mrs Ellen Marsh", "Old Mill House", "Lower Barton"})
        page.DrawText(260, y += 12, line);
    page.DrawText(40, 165, "Your order of last week");
    page.DrawText(260, 165, "3 March 1998");
}

// A triangle.
void drawLogo(CCanvas& page)
{
    // Both coordinates run from 0 to 1. The triangle has its tip at the top and widens downwards:
    // at y = 0.5 it spans x from 0.25 to 0.75.
    page.Paint(40, 20, 80, 60, [](double x, double y) { return std::abs(2 * x - 1) < y ? 255 : 0; });
}

void drawSignature(CCanvas& page)
{
    ::Test::DrawHandwriting(page, 50, 360, 130, 46, 0.6);
}

void drawSeal(CCanvas& page)
{
    ::Test::DrawSeal(page, 280, 410, 40);
}

std::string read(const CCanvas& page, bool canLocateObjects)
{
    CDocumentModelContext context = ::Test::MakeContext(page);
    // Added to the flags the context already has, which stay as they are.
    if (canLocateObjects)
        context.AnalysisFlags |= AF_CanUseLocatingClassifier;
    return ::Test::ReadBlocks<CBusinessLetterDocumentModelGenerator>(context);
}

}

TEST(BusinessLetterModel, ReadsWhatStandsAroundTheText)
{
    // Four pieces above the column and the column itself give five T. A signature or a seal adds a
    // P at the end, the logo one at the front. Columns and tables without addresses must not pass
    // for a letter.
    const struct {
        const char* What;
        std::vector<void (*)(CCanvas&)> Draw;
        const char* Blocks;
    } cases[] = {
        {"text alone", {}, "none"},
        {"addresses above it", {drawAddresses}, "TTTTT"},
        {"a signature below it", {drawAddresses, drawSignature}, "TTTTTP"},
        {"a seal beside that", {drawAddresses, drawSeal, drawSignature}, "TTTTTPP"},
        {"a letterhead", {drawAddresses, drawLogo}, "PTTTTT"},
        {"a second column", {[](CCanvas& page) { page.DrawColumn(400, 415, 200, 12, 12); }}, "none"},
        {"a table above it", {[](CCanvas& page) {
             for (int row = 0; row < 4; ++row)
                 for (int column = 0; column < 4; ++column)
                     page.DrawText(40 + 90 * column, 100 + 14 * row, "12 litres");
         }},
            "none"},
        {"a table above it with a narrow column", {[](CCanvas& page) {
             for (int row = 0; row < 4; ++row) {
                 page.DrawText(40, 84 + 26 * row, "Thermal strength");
                 page.DrawText(220, 84 + 26 * row, "k");
                 page.DrawText(300, 84 + 26 * row, "Mechanical");
             }
         }},
            "none"},
    };
    for (const auto& [what, drawings, blocks] : cases) {
        SCOPED_TRACE(what);
        CCanvas page = drawText();
        for (const auto& draw : drawings)
            draw(page);
        EXPECT_EQ(read(page, /*canLocateObjects*/ false), blocks);
        EXPECT_EQ(read(page, /*canLocateObjects*/ true), blocks);
    }
}
