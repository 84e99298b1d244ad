/*
 * Measures pages drawn with two columns of text and checks how wide the region becomes, which
 * separators it keeps between the columns or pairs around them, and that a blank page or a single
 * word gives none. The pages are drawn in points, while the results are compared in pixels.
 */
#include "MultiColumn/ColumnedRegion.h"

#include "PageModels/Test/PrintedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CCanvas;

namespace {

constexpr double pixels = 150. / 72;

CDocumentModelContext print(const std::function<void(CCanvas&)>& draw)
{
    CCanvas canvas(600, 600, 150);
    draw(canvas);
    return ::Test::MakeContext(canvas);
}

void drawColumns(CCanvas& canvas)
{
    // Thirty lines of 13 points reach from 110 to 500, with white from 240 to 260 between the
    // columns.
    canvas.DrawColumn(50, 240, 110, 30, 13);
    canvas.DrawColumn(260, 450, 110, 30, 13);
}

}

TEST(ColumnedRegion, StretchesAcrossItsText)
{
    const struct {
        const char* what;
        std::function<void(CCanvas&)> draw;
        double left, right; // points
    } cases[] = {
        {"columns", [](CCanvas&) {}, 50, 450},
        {"a rule that goes on from a word", [](CCanvas& page) { page.Fill(452, 253, 540, 254); }, 50, 540},
        {"one that stands alone", [](CCanvas& page) { page.Fill(500, 253, 560, 254); }, 50, 450},
        {"part of a frame",
            [](CCanvas& page) {
                // The same rule as in the second case, but now it ends at an upright one and no
                // longer widens the region.
                page.Fill(452, 253, 540, 254);
                page.Fill(540, 200, 541, 300);
            },
            50, 450},
        {"a page number at the edge", [](CCanvas& page) { page.DrawText(570, 580, "7"); }, 50, 450},
    };
    for (const auto& [what, draw, left, right] : cases) {
        SCOPED_TRACE(what);
        const CDocumentModelContext context = print([&](CCanvas& page) {
            drawColumns(page);
            draw(page);
        });
        const auto region = MeasureColumnedRegion(context);
        ASSERT_TRUE(region);
        EXPECT_NEAR(region->WorkingRect.left, left * pixels, 3);
        EXPECT_NEAR(region->WorkingRect.right, right * pixels, 3);
    }
}

TEST(ColumnedRegion, FindsWhatPartsAndWhatFramesColumns)
{
    const CDocumentModelContext context = print([](CCanvas& page) {
        drawColumns(page);
        // Stands in the white between the columns and is the one black separator expected below.
        page.Fill(249, 100, 250, 500);
        page.Fill(50, 80, 450, 81);
        page.Fill(50, 520, 450, 521);
        // Ends at 300, not at 450 like the two above, so it joins no pair; the pair's rectangle
        // ends at 521 points.
        page.Fill(50, 540, 300, 541);
    });
    const auto region = MeasureColumnedRegion(context);
    ASSERT_TRUE(region);
    EXPECT_EQ(std::ranges::count_if(region->Separators, &CSeparatorVariant::IsBlack), 1);
    EXPECT_EQ(region->PairedSeparators.Size(), 2);
    ASSERT_EQ(region->SeparatorPairRects.Size(), 1);
    EXPECT_NEAR(region->SeparatorPairRects[0].bottom, 521 * pixels, 2);
}

TEST(ColumnedRegion, NeedsRoomForTwoColumns)
{
    EXPECT_FALSE(MeasureColumnedRegion(print([](CCanvas&) {})));
    EXPECT_FALSE(MeasureColumnedRegion(print([](CCanvas& page) { page.DrawText(50, 100, "word"); })));
}
