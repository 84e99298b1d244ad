/*
 * Checks both steps of finding where the paper ends within a scan. The first test paints gray
 * images, has borders searched around a given text rectangle and compares their positions side by
 * side. The second takes a ready border at the left and asks for its quality while pictures,
 * rules, text or small marks are placed near it. These lower the quality where they explain the
 * line or show that the page goes on beyond it.
 */
#include "Shadows/Borders/DocumentBorders.h"

#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

#include <functional>

using namespace Velmora;
using Test::CCanvas;
using Test::CPlacedPage;

// 300 x 400 points with 2 pixels each, and text in the middle.
TEST(DocumentBorders, EdgesOfThePaperAreFoundOnEachSide)
{
    // Drawing is in points, positions are in pixels, so an edge drawn at 25 is expected at 50. The
    // positions stand in the order left, top, right, bottom.
    const struct {
        const char* what;
        std::function<void(CCanvas&)> draw;
        std::array<int, 4> positions; // by side; -1: none
    } cases[] = {
        {"the scan ends with the paper", [](auto&) {}, {-1, -1, -1, -1}},
        {"paper on a gray ground",
            [](CCanvas& page) {
                page.Fill(0, 0, 300, 400, 100);
                page.Fill(25, 30, 265, 380, 0);
            },
            {50, 60, 530, 760}},
        {"the strongest line crosses the text",
            [](CCanvas& page) {
                // The step at 100 points runs down the whole page but lies at pixel 200, inside
                // the text that begins at 150. The step at 25 points is shorter, 350 of 400 rows,
                // and must be chosen nevertheless.
                page.Fill(0, 0, 100, 400, 100);
                page.Fill(0, 0, 25, 350, 200);
            },
            {50, -1, -1, -1}},
        {"the strongest line lies at the very edge",
            [](CCanvas& page) {
                page.Fill(0, 0, 25, 350, 100);
                // This strip ends at pixel 10 and makes the stronger step, yet the fainter one at
                // pixel 50 is wanted.
                page.Fill(0, 0, 5, 400, 200);
            },
            {50, -1, -1, -1}},
        {"only crooked edges",
            [](CCanvas& page) {
                // Stripes 2 points high end at 25 and 30 points in turn, so the edge jumps by 10
                // pixels and no straight line fits it.
                for (int y = 0; y < 400; y += 2)
                    page.Fill(0, y, y % 4 == 0 ? 25 : 30, y + 2, 100);
            },
            {-1, -1, -1, -1}},
    };
    for (const auto& [what, draw, positions] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(300, 400, 144);
        draw(canvas);
        const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray));
        const auto borders = FindDocumentBorders(*page, {150, 150, 450, 650}, 10);
        for (const TSide side : AllSides) {
            SCOPED_TRACE(side);
            // An assertion, since the position can be read only if there is a border. A failure
            // also ends the test before the remaining cases.
            ASSERT_EQ(borders[side].has_value(), positions[side] != -1);
            if (borders[side]) {
                // Two pixels of tolerance are one point of the drawing.
                EXPECT_NEAR(borders[side]->Position, positions[side], 2);
                EXPECT_EQ(borders[side]->IsVertical, IsVerticalSide(side));
            }
        }
    }
}

// A line at the columns 100 of a page of 1000 x 600 pixels, beside text of 10 pixels.
TEST(DocumentBorders, OtherThingsExplainALine)
{
    using CContext = CShadowContextObjects;
    const struct {
        const char* what;
        int length;
        std::function<void(CPlacedPage&, CContext&)> draw;
        int quality;
    } cases[] = {
        {"a long line", 600, [](auto&, auto&) {}, 1024},
        {"half long enough", 150, [](auto&, auto&) {}, 512},
        {"a picture begins at 7/10 of it", 600,
            [](auto&, CContext& context) {
                // The picture lies on the inner side of this left border and covers 420 of its 600
                // rows. In the next case it lies on the outer side and explains nothing.
                context.PictureLikeObjects.Add({{102, 0, 400, 420}, CQuality(1024)});
            },
            512},
        {"a picture ends there", 600,
            [](auto&, CContext& context) {
                context.PictureLikeObjects.Add({{0, 0, 102, 600}, CQuality(1024)});
            },
            1024},
        {"ten rules of a table reach it", 600,
            [](CPlacedPage& page, auto&) {
                for (int i = 0; i < 10; ++i)
                    page.AddRule({105, 50 * i, 500, 50 * i + 2});
            },
            512},
        {"text runs across it", 600,
            [](CPlacedPage& page, CContext& context) {
                const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
                // The line's text quality of 900 is taken from the border: 1024 - 900 leaves 124.
                lines->Add(new CLineFragment(page.Add({50, 100, 300, 110}, 900)));
                context.HorzLines = lines;
            },
            124},
        {"a page number stands beyond it", 600,
            [](CPlacedPage& page, auto&) {
                page.AddSolid({40, 100, 45, 108}, 1024, 0);
            },
            0},
        {"a speck lies beyond it", 600,
            [](CPlacedPage& page, auto&) {
                // 3 x 6 pixels beside text of 10 are too small for a character, unlike the 5 x 8
                // of the page number above.
                page.AddSolid({40, 100, 43, 106}, 1024, 0);
            },
            1024},
    };
    for (const auto& [what, length, draw, quality] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        CContext context;
        context.TextHeight = 10;
        // Both directions share one empty list. The drawing step comes afterwards and may replace
        // the horizontal one.
        context.HorzLines = context.VertLines = new CLineFragments;
        draw(page, context);
        const CShadowBorderHypothesis border(100, page.Content->GetPageRect(), {{0, length}}, /*isVertical*/ true);
        EXPECT_EQ(CalculateDocumentBorderQuality(border, S_Left, *page.Content, context), quality);
    }
}
