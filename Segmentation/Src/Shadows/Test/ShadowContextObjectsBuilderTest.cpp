/*
 * Draws whole pages, runs the recognition of their objects and checks what
 * BuildShadowContextObjects makes of them: nothing without text, and otherwise the pictures,
 * tables and groups of separators. A last test skips the drawing and places frames directly, to
 * check which of them FindContextBoxes returns.
 */
#include "Shadows/Context/ShadowContextObjectsBuilder.h"

#include "Shadows/Context/ContextBoxes.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/LanguageSettings.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;
using Test::CPlacedPage;

namespace {

constexpr int resolution = 150;

// Returns null for a page without text. No recognizer is passed, so the result rests on the page's
// objects alone.
std::unique_ptr<const CShadowContextObjects> build(const CCanvas& canvas)
{
    const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray), ::Test::InLanguage("en"));
    return BuildShadowContextObjects(
        page->GetIntermediateRegion(), page, /*recognizer*/ nullptr, /*useRegionBounds*/ false);
}

// From points.
CSRect place(int left, int top, int right, int bottom)
{
    // Multiplies before it divides, so just the final fraction is lost: 80 points become 166
    // pixels, not 166.67. The checks below therefore allow a few pixels.
    const auto toPixels = [](int points) { return points * resolution / 72; };
    return {toPixels(left), toPixels(top), toPixels(right), toPixels(bottom)};
}

int darknessOfPhoto(double x, double y)
{
    // A gradient with fine vertical stripes on it. The darkness stays between 60 and 242, so that
    // the area is neither blank nor even.
    return 60 + static_cast<int>(150 * x * y) + static_cast<int>(x * 40) % 5 * 8;
}

}

TEST(ShadowContextObjectsBuilder, NeedsTextAsItsMeasure)
{
    EXPECT_FALSE(build(CCanvas(300, 400, resolution)));
}

TEST(ShadowContextObjectsBuilder, TellsPicturesAndTablesFromText)
{
    CCanvas canvas(600, 800, resolution);
    canvas.DrawColumn(60, 540, 80, 20, 14);
    canvas.Paint(80, 400, 300, 560, darknessOfPhoto);
    const CSRect table = place(80, 600, 480, 720);
    // Seven horizontal and five vertical rules, one point thick, make 6 rows of 4 cells. Both
    // directions run one point further than the grid so that the corners close.
    for (int row = 0; row <= 6; ++row)
        canvas.Fill(80, 600 + 20 * row, 481, 601 + 20 * row);
    for (int column = 0; column <= 4; ++column) {
        canvas.Fill(80 + 100 * column, 600, 81 + 100 * column, 721);
        for (int row = 0; column < 4 && row < 6; ++row)
            canvas.DrawText(100 + 100 * column, 614 + 20 * row, "Summe");
    }
    const auto context = build(canvas);
    ASSERT_TRUE(context);

    const CSRect photo = place(80, 400, 300, 560);
    // Each side of the picture that was found may be up to 5 pixels off, inwards or outwards.
    EXPECT_TRUE(std::ranges::any_of(context->PictureLikeObjects, [&](const CPictureLikeObject& found) {
        return Contains(Inflated(photo, 5, 5), found.Rect) && Contains(found.Rect, Inflated(photo, -5, -5));
    }));
    EXPECT_TRUE(std::ranges::any_of(context->TableHypotheses, [&](const CShadowTableHypothesis& found) {
        return found.Source == HS_CrossingGroup && found.Quality > CQuality(512) &&
               Contains(Inflated(found.Rect, 3, 3), table);
    }));
    // The rules of the table cross each other, so they are one group.
    EXPECT_EQ(context->SeparatorsConglomerates.Size(), 1);
}

TEST(ContextBoxes, CoverNeitherEachOtherNorThePage)
{
    const auto find = [](const CPlacedPage& page) {
        std::vector<CSRect> rects;
        for (const CSeparatorsBox& box :
            FindContextBoxes(CRegionObjects(*page.Content, *page.Region), *page.Region, *page.Content, 10))
            rects.push_back(box.Rect);
        return rects;
    };
    CPlacedPage page;
    page.AddFrame({100, 100, 500, 500});
    // 360 x 360 of 400 x 400 pixels. A box that fills so much of another one isn't returned beside
    // it.
    page.AddFrame({120, 120, 480, 480}); // 81 percent
    page.AddFrame({700, 100, 900, 300});
    EXPECT_EQ(find(page), (std::vector<CSRect>{{100, 100, 500, 500}, {700, 100, 900, 300}}));

    CPlacedPage framedPage;
    // 980 x 580 pixels are nearly 95 percent of the page, so this frame says nothing about a part
    // of it.
    framedPage.AddFrame({10, 10, 990, 590});
    EXPECT_TRUE(find(framedPage).empty());
}
