/*
 * Draws small pages object by object and checks the rectangle and the text height that
 * ExtractTextKernel returns for them. Each row of the table gets a fresh page and searches that
 * page's own region, while the second test passes a region of its own. The expected rectangles
 * follow from the coordinates in the drawing helpers, so a change there must be carried over to
 * the table.
 */
#include "Shadows/TextKernel/TextKernelExtractor.h"

#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

#include <functional>

using namespace Velmora;
using Test::CPlacedPage;

namespace {

// Eight lines in the columns 200 to 399.
void addText(CPlacedPage& page)
{
    // The last top is 380, and the kernels expected below end at 400, the foot of that line.
    for (int top = 100; top < 420; top += 40)
        page.AddLine(top);
}

void addShortLines(CPlacedPage& page, int left)
{
    // Three words in the rows of the first three lines of addText, 60 columns wide each.
    for (int top = 100; top < 220; top += 40)
        page.AddWord({left, top, left + 60, top + 20});
}

}

TEST(TextKernelExtractor, KernelIsTheRunningText)
{
    const CSRect text(200, 100, 400, 400);
    const struct {
        const char* what;
        std::function<void(CPlacedPage&)> draw;
        CSRect kernel;
    } cases[] = {
        {"nothing on the page", [](auto&) {}, {}},
        {"text", addText, text},
        {"a rule of which 97 percent lie inside takes the kernel with it",
            [](auto& page) {
                addText(page);
                // Of its 201 columns 195 lie left of 400, and 195 / 201 is 0.97.
                page.AddRule({205, 130, 406, 132});
            },
            {200, 100, 406, 400}},
        {"a rule that lies half outside doesn't",
            [](auto& page) {
                addText(page);
                // Here only 100 of 200 columns lie within the text.
                page.AddRule({300, 130, 500, 132});
            },
            text},
        {"blots beside the text",
            [](auto& page) {
                addText(page);
                for (int top = 100; top < 420; top += 40)
                    page.AddSolid({500, top, 560, top + 30}, 0, 0);
            },
            text},
        {"a little text far off in the page",
            [](auto& page) {
                addText(page);
                // The words take the columns 20 to 79, so the kernel has to reach across 120 empty
                // columns.
                addShortLines(page, 20);
            },
            {20, 100, 400, 400}},
        {"the same at its very edge",
            [](auto& page) {
                addText(page);
                addShortLines(page, 0);
            },
            text},
        {"light text",
            [](auto& page) {
                for (int top = 100; top < 420; top += 40)
                    page.AddWord({200, top, 400, top + 20})->IsInverted = true;
            },
            text},
        {"vertical text",
            [](auto& page) {
                for (int left = 200; left < 400; left += 40) {
                    // The last column of text starts at 360 and ends at 380, which gives the right
                    // side of the kernel.
                    const CPlacedPage::CWord word = new CWordFragment(CSRect(left, 100, left + 20, 400));
                    word->IsVertical = true;
                    word->TextQuality = CQuality::BestQuality;
                    word->PunctuationQuality = CQuality::WorstQuality;
                    page.Content->VertWordFragments->Add(word);
                }
            },
            {200, 100, 380, 400}},
    };
    for (const auto& [what, draw, kernelRect] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        draw(page);
        const CTextKernel kernel = ExtractTextKernel(*page.Region, *page.Create());
        EXPECT_EQ(kernel.Rect, kernelRect);
        // Without a kernel the height is -1. For vertical text the 20 is the width of a column.
        EXPECT_EQ(kernel.TextHeight, kernelRect.IsEmpty() ? -1 : 20);
    }
}

TEST(TextKernelExtractor, RegionCutsTheKernel)
{
    CPlacedPage page;
    addText(page);
    // The last line sticks out by a quarter, and the region lies in the page.
    EXPECT_EQ(
        ExtractTextKernel(*Image::CreateRegion({150, 90, 500, 395}), *page.Create()).Rect, CSRect(200, 100, 400, 395));
}
