/*
 * Draws one black shape at a time and checks whether FindPunchHoles returns it, with its exact
 * rectangle. The rows vary the outline, the size and the place relative to the text; a second test
 * feeds in an object of extreme size.
 */
#include "Shadows/Borders/PunchHoles.h"

#include "Platform/Document/PageObjects.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace Velmora;
using Test::CCanvas;

// On a page of 300 dpi with text 40 pixels high, which fills the columns 400 to 799.
TEST(PunchHoles, OnlyDiscsOfTheRightSizeOutsideTheText)
{
    // A shape gives the darkness at a point of the unit square, 255 for ink. The square is
    // stretched to the painted rectangle, so this disc becomes an egg when width and height
    // differ.
    const auto disc = [](double x, double y) { return std::hypot(x - 0.5, y - 0.5) < 0.5 ? 255 : 0; };
    const auto square = [](double, double) { return 255; };
    const auto cross = [](double x, double y) {
        return std::min(std::abs(x - 0.5), std::abs(y - 0.5)) < 0.15 ? 255 : 0;
    };
    const auto discWithGlint = [&](double x, double y) { return std::hypot(x - 0.5, y - 0.4) < 0.1 ? 0 : disc(x, y); };
    // The bar is about 10 x 50 pixels on a disc of 72, while the glint is a spot 14 pixels across.
    const auto discWithOne = [&](double x, double y) {
        return std::abs(x - 0.5) < 0.07 && std::abs(y - 0.5) < 0.35 ? 0 : disc(x, y);
    };
    const struct {
        const char* what;
        std::function<int(double, double)> shape;
        // At 300 dpi, 72 pixels are about 6 mm, 24 are 2 mm and 210 are nearly 18 mm.
        int left, width, height; // in pixels
        bool isHole;
    } cases[] = {
        {"a hole", disc, 100, 72, 72, true},
        {"a hole through which something light shows", discWithGlint, 100, 72, 72, true},
        {"a disc with a white 1 on it", discWithOne, 100, 72, 72, false},
        {"a square", square, 100, 72, 72, false},
        {"a cross", cross, 100, 72, 72, false},
        {"an egg", disc, 100, 72, 110, false},
        {"a bullet of a list", disc, 100, 24, 24, false},
        {"a dark ball", disc, 100, 210, 210, false},
        {"a round initial in the text", disc, 500, 72, 72, false},
    };
    for (const auto& [what, shape, left, width, height, isHole] : cases) {
        SCOPED_TRACE(what);
        constexpr double point = 300. / 72;
        CCanvas canvas(240, 240, 300);
        canvas.Paint(left / point, 300 / point, (left + width) / point, (300 + height) / point, shape);
        const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
        const auto holes = FindPunchHoles(*page->GetIntermediateRegion(), *page->GetContent(), {400, 0, 800, 1000}, 40);
        // The flag counts as 0 or 1, so a hole that is found twice fails too.
        ASSERT_EQ(holes.Size(), isHole);
        for (const CShadowPunchHypothesis& hole : holes)
            EXPECT_EQ(hole.Rect, CSRect(left, 300, left + width, 300 + height));
    }
}

TEST(PunchHoles, ABlotAsLargeAsThePageOverflowsNothing)
{
    // The area is 1,073,676,289; three times as much no longer fits in a signed 32-bit number.
    const CSRect rect(0, 0, 32767, 32767);
    ::Test::CPlacedPage page(rect);
    page.AddSolid(rect);
    EXPECT_TRUE(FindPunchHoles(*page.Region, *page.Content, {}, 40).empty());
}
