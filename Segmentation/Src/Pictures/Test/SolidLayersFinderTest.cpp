/*
 * Draws tinted, dark and merely framed squares on a small page and checks that the finder reports
 * one layer for a square whose ground differs from the page's, and none for a frame alone. Each
 * case is searched twice, first on the whole page and then in a region that cuts the square off.
 */
#include "Pictures/SolidLayersFinder.h"

#include "Toolset/Test/Canvas.h"

#include <gtest/gtest.h>

namespace Velmora {

// On pages of 4 pixels a point.
TEST(SolidLayersFinder, FindsAreasOfAnotherColor)
{
    const struct {
        const char* what;
        std::function<void(::Test::CCanvas&)> draw;
        int count;
    } cases[] = {
        {"a blank page", [](::Test::CCanvas&) {}, 0},
        {"a frame on the page's ground", [](::Test::CCanvas& page) { page.DrawFrame(50, 50, 150, 150); }, 0},
        {"a tinted frame: one layer, however it is found",
            [](::Test::CCanvas& page) {
                page.Fill(50, 50, 150, 150, 60);
                page.DrawFrame(50, 50, 150, 150);
            },
            1},
        {"a tinted area without a frame", [](::Test::CCanvas& page) { page.Fill(50, 50, 150, 150, 60); }, 1},
        {"light text on dark ground",
            [](::Test::CCanvas& page) {
                page.Fill(50, 50, 150, 150);
                page.DrawText(60, 80, "Summer sale", {.Size = 14, .Darkness = 0});
            },
            1},
    };
    for (const auto& [what, draw, count] : cases) {
        SCOPED_TRACE(what);
        ::Test::CCanvas canvas(200, 200, 288);
        draw(canvas);
        const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray));
        const auto blocks = FindSolidLayerBlocks(*page, *Image::CreateRegion(page->GetSourceRect()));
        ASSERT_EQ(blocks.Size(), count);
        for (const auto& block : blocks) {
            // The square of 50 to 150 points covers 200 to 600 pixels. Each side may lie up to 4
            // pixels further out or 8 further in.
            const Vtl::CRect rect = block->Region->GetBoundingRect();
            EXPECT_TRUE((Vtl::CRect{196, 196, 604, 604}).Contains(rect)) << rect;
            EXPECT_TRUE(rect.Contains({208, 208, 592, 592})) << rect;
        }
        // Those that reach out of the region searched are left out.
        EXPECT_TRUE(FindSolidLayerBlocks(*page, *Image::CreateRegion({0, 0, 400, 600})).empty());
    }
}

}
