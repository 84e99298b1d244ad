/*
 * Paints gray pages from functions of x and y and checks which edges FindGradients reports: where
 * they lie, how strong they are and how many there are. createGray makes the image, findGradients
 * puts it into a page whose content may hold one rule, and countHorizontal leaves the vertical
 * edges out. The last test takes a black-and-white canvas instead and gives no gray image.
 */
#include "Platform/Document/Src/PageObjects/Gradients.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Document/Test/DrawnInk.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/Canvas.h"

#include <gtest/gtest.h>

using namespace Velmora;
using PageObjects::FindGradients;
using ::Test::CDrawing;
using ::Test::PrintInk;

// A gray page; getDarkness( x, y ).
template<class TDarkness>
static Vtl::CPtr<Image::IImage> createGray(int width, int height, int resolution, const TDarkness& getDarkness)
{
    const auto image =
        Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")->CreateGrayImage(width, height, resolution, 0);
    const auto writer = Vtl::CheckedCast<Image::IGrayImageWriter>(image->GetWriter());
    // Tones are cast to unsigned char, so getDarkness has to stay within 0 to 255; 256 would turn
    // into 0.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            writer->GetWritableRow(y)[x] = static_cast<unsigned char>(getDarkness(x, y));
    return image;
}

TEST(Gradients, Images)
{
    // Two steps: one between columns 2 and 3, and a weaker one of 33 above the bottom row, in the
    // left half only.
    const auto image = createGray(6, 4, 300, [](int x, int y) { return x >= 3 ? 100 : y == 3 ? 33 : 0; });
    Vtl::CPtr<const CGradientRleImage> images[2];
    IObjectsExtraction().CreateGradientImages(image, images);
    const auto print = [](const CGradientRleImage& gradient) {
        return PrintInk(PageObjects::ReadInk(*gradient.GetImage()));
    };
    // Changes from column to column. The pixels on both sides of the step are marked, in the
    // bottom row too, where the step is only 67.
    EXPECT_EQ(print(*images[0]), (CDrawing{"  ##  ", "  ##  ", "  ##  ", "  ##  "}));
    // Changes from row to row. The step of 33 marks just the row above it, and only where the tone
    // changes: the right half is 100 all the way down.
    EXPECT_EQ(print(*images[1]), (CDrawing{"      ", "      ", "###   ", "      "}));
}

static Vtl::CArray<Vtl::CPtr<CGradientSeparator>> findGradients(
    const Vtl::CPtr<Image::IImage>& gray, const Vtl::CPtr<CBlackSeparator>& rule = nullptr)
{
    // The content covers the whole page and is empty but for the rule, if there is one.
    // BlackSeparators has the horizontal rules at index 0 and the vertical ones at index 1, so
    // IsVertical picks the list.
    const CSRect rect(0, 0, gray->GetWidth(), gray->GetHeight());
    CPageContent content(rect, gray->GetInfo().HorizontalResolution);
    if (rule)
        content.BlackSeparators[rule->IsVertical]->Add(Vtl::CPtr<const CBlackSeparator>(rule));
    // The gray image takes both image places of the page, whereas the black-and-white test below
    // leaves the second one null.
    return FindGradients({gray, gray, 0, 0}, content);
}

TEST(Gradients, SidesOfAnArea)
{
    // The same area in inches at both resolutions: positions and thickness grow with the scale,
    // while strength and quality must not change.
    for (const int scale : {1, 4}) { // 75 and 300 dpi
        SCOPED_TRACE(scale);
        const auto isInside = [scale](int x, int y) {
            return 20 * scale <= x && x < 80 * scale && 15 * scale <= y && y < 55 * scale;
        };
        const auto gray =
            createGray(100 * scale, 70 * scale, 75 * scale, [&](int x, int y) { return isInside(x, y) ? 40 : 0; });
        const auto gradients = findGradients(gray);
        // The expected order is upper, lower, left, right, with horizontal sides first. A side is
        // a strip that starts at the first pixel after the step, so the lower one begins at 55,
        // just outside the area, and the upper one at 15, just inside it. It is 1 pixel thick at
        // 75 dpi and 4 at 300.
        const CSRect sides[] = {{20, 15, 80, 16}, {20, 55, 80, 56}, {20, 15, 21, 55}, {80, 15, 81, 55}};
        ASSERT_EQ(gradients.Size(), 4);
        for (int i = 0; i < 4; ++i) {
            EXPECT_EQ(gradients[i]->GetRect(),
                CSRect(sides[i].left * scale, sides[i].top * scale, sides[i].right * scale, sides[i].bottom * scale));
            EXPECT_EQ(gradients[i]->IsVertical, i >= 2);
            EXPECT_EQ(gradients[i]->Strength, 40);
            EXPECT_EQ(gradients[i]->Quality, 640);
        }

        // A rule runs along the upper side, and one across it.
        const CSRect beside(10 * scale, 14 * scale, 60 * scale, 15 * scale);
        // The rule ends where the upper side begins, at 15, and covers 40 of its 60 units, from 20
        // to 60. That side is then not reported again as a gradient, which leaves three.
        EXPECT_EQ(findGradients(gray, new CBlackSeparator(beside, false, CQuality(1024))).Size(), 3);
        // This one crosses the upper side at a right angle and shares just one unit of its length,
        // so all four sides stay.
        const CSRect across(50 * scale, 0, 51 * scale, 30 * scale);
        EXPECT_EQ(findGradients(gray, new CBlackSeparator(across, true, CQuality(1024))).Size(), 4);
    }
}

TEST(Gradients, AreaThatRunsOffThePage)
{
    // An area that reaches the border has no step there, yet a side is expected in the outermost
    // row or column of the page. It runs one pixel past the area, to 71 instead of 70, and so
    // takes in the corner where the strip of the next side lies.
    const struct {
        CSRect area, side; // where it runs off
    } cases[] = {
        {{0, 30, 40, 70}, {0, 30, 1, 71}},
        {{60, 30, 100, 70}, {99, 30, 100, 71}},
        {{30, 0, 70, 40}, {30, 0, 71, 1}},
        {{30, 60, 70, 100}, {30, 99, 71, 100}},
    };
    for (const auto& [area, side] : cases) {
        SCOPED_TRACE(area);
        // A pixel is inside if its 1 by 1 rectangle shares something with the area.
        const auto gradients = findGradients(createGray(
            100, 100, 75, [&](int x, int y) { return (area & CSRect(x, y, x + 1, y + 1)).IsEmpty() ? 0 : 40; }));
        EXPECT_EQ(gradients.Size(), 4);
        EXPECT_TRUE(std::ranges::any_of(gradients, [&](const auto& edge) { return edge->GetRect() == side; }));
    }
}

TEST(Gradients, EdgeAcrossThePage)
{
    // For each of the 30 widths the edge must be a single one and reach both borders exactly,
    // without losing a column. At 100 dpi it is two rows thick, where the sides at 75 dpi had one.
    for (int width = 230; width < 260; ++width) { // some are hard on rounding
        const auto gradients = findGradients(createGray(width, 152, 100, [](int, int y) { return y < 80 ? 0 : 90; }));
        ASSERT_EQ(gradients.Size(), 1);
        EXPECT_EQ(gradients[0]->GetRect(), CSRect(0, 80, width, 82));
    }
}

// The projection reads IsVertical, so counting false counts the horizontal gradients.
static int countHorizontal(const Vtl::CArray<Vtl::CPtr<CGradientSeparator>>& gradients)
{
    return static_cast<int>(std::ranges::count(gradients, false, [](const auto& each) { return each->IsVertical; }));
}

TEST(Gradients, WhatIsAnEdge)
{
    // The cases come in pairs around a limit. A step of 8 is an edge and one of 7 is not, and the
    // same holds for a light line: 17 against 8 counts, 17 against 10 doesn't. A light line is one
    // edge although the tone changes both above and below it. The slanting edge drops 4 rows over
    // the page's 100 columns, the steep one 49. The slow change passes 200 in the end, but only by
    // 3 a row.
    const struct {
        const char* what;
        std::function<int(int, int)> darkness;
        int count;
    } cases[] = {
        {"a slight step", [](int, int y) { return y < 30 ? 0 : 8; }, 1},
        {"a slighter one", [](int, int y) { return y < 30 ? 0 : 7; }, 0},
        {"a slow change", [](int, int y) { return 3 * y; }, 0},
        {"2 columns of 10 are missing", [](int x, int y) { return y < 30 || x % 10 > 7 ? 0 : 90; }, 1},
        {"3 columns are a gap", [](int x, int y) { return y < 30 || x % 10 > 6 ? 0 : 90; }, 0},
        {"it slants", [](int x, int y) { return y < 30 + x / 20 ? 0 : 90; }, 1},
        {"it's steep", [](int x, int y) { return y < 10 + x / 2 ? 0 : 90; }, 0},
        {"a light line between tinted cells", [](int, int y) { return y == 30 ? 0 : 17; }, 1},
        {"a thinner one", [](int, int y) { return y == 30 ? 8 : 17; }, 1},
        {"one that is hardly lighter", [](int, int y) { return y == 30 ? 10 : 17; }, 0},
        {"one that falls on two rows of the small page", [](int, int y) { return y == 30 || y == 31 ? 9 : 17; }, 1},
        {"one between dark cells", [](int, int y) { return y == 30 || y == 31 ? 170 : 204; }, 1},
        {"that of a dark margin", [](int, int y) { return y < 6 ? 60 : 0; }, 1},
        {"too short", [](int x, int y) { return y < 30 || x > 25 ? 0 : 90; }, 0},
    };
    for (const auto& [what, darkness, count] : cases) {
        SCOPED_TRACE(what);
        const auto gradients = findGradients(createGray(100, 70, 75, darkness));
        // Only horizontal edges are counted, since drawings that depend on x have vertical steps
        // as well.
        EXPECT_EQ(countHorizontal(gradients), count);
    }
}

TEST(Gradients, TintedRowsOfATablePartNothing)
{
    // Six rows start at 40, and the even ones are tinted. Three tinted rows have two edges each,
    // hence 6 where edges are expected. With a darkness of 20 they are dropped at a height of 12
    // but kept at 30, and at a height of 12 they are kept with a darkness of 60, so both tone and
    // height matter.
    constexpr int top = 40, left = 10, right = 190;
    const struct {
        const char* what;
        int darkness, height, count;
        std::function<bool(int, int)> isInk = nullptr; // in the table; y: from the last tinted row's top
    } cases[] = {
        {"faint rows", 20, 12, 0},
        {"dark ones", 60, 12, 6},
        {"boxes", 20, 30, 6},
        {"rows with rules below them", 20, 12, 0, [](int, int y) { return y == 14; }},
        {"rows whose letters touch the edge", 20, 12, 0, [](int x, int y) { return x % 4 == 0 && y < 9; }},
    };
    for (const auto& [what, darkness, height, count, isInk] : cases) {
        SCOPED_TRACE(what);
        const auto getDarkness = [&](int x, int y) {
            // inRow starts again every two rows, at the top of each tinted one. With a height of
            // 12, inRow 14 is the third line of the untinted row, and 0 to 8 lie within the tinted
            // one. Above the table these values are meaningless, so the check of the borders has
            // to come before isInk.
            const int row = (y - top) / height, inRow = (y - top) % (2 * height);
            if (x < left || x >= right || y < top || row >= 6)
                return 0;
            return isInk && isInk(x, inRow) ? 255 : row % 2 == 0 ? darkness : 0;
        };
        EXPECT_EQ(countHorizontal(findGradients(createGray(200, 250, 75, getDarkness))), count);
    }
}

// Whether the rows have one line of text or two: 12 or 24 high.
TEST(Gradients, TintedRowsWithLightLinesBetweenTheirColumnsPartCells)
{
    // Here the odd rows are tinted too, 16 against 40, and white lines one pixel wide at 70 and
    // 130 cut the rows into three columns.
    constexpr int top = 40, left = 10, right = 190, rows = 6;
    for (const int height : {12, 24, 30}) {
        const auto getDarkness = [&](int x, int y) {
            const int row = (y - top) / height;
            const bool isLine = x == 70 || x == 130;
            return x < left || x >= right || y < top || row >= rows || isLine ? 0 : row % 2 == 0 ? 40 : 16;
        };
        const auto gradients = findGradients(createGray(200, 250, 75, getDarkness));
        // Six rows have five borders between them. The table's own upper and lower edges may be
        // found as well, so this is a lower bound.
        EXPECT_GE(countHorizontal(gradients), rows - 1) << height;
    }
}

TEST(Gradients, EdgesGoOnAcrossTheGapBetweenTwoColumns)
{
    // Two tinted columns have four horizontal edges. Across a gap of 7 pixels the upper ones join
    // into one and so do the lower ones, which leaves 2; a gap of 12 keeps them apart.
    for (const auto& [gap, count] : {std::pair(7, 2), std::pair(12, 4)}) {
        const auto isTinted = [gap = gap](int x, int y) { return 40 <= y && y < 90 && (x < 100 || x >= 100 + gap); };
        const auto image = createGray(200, 130, 75, [&](int x, int y) { return isTinted(x, y) ? 60 : 0; });
        EXPECT_EQ(countHorizontal(findGradients(image)), count) << gap;
    }
}

TEST(Gradients, NoneLeadsAcrossTheGapBetweenPhotographs)
{
    // Within the areas the photographs darken from 90 to 189, row by row, while the tinted columns
    // are an even 60. With the same gap of 5 the columns keep their two joined edges, but the
    // photographs lose theirs. At a gap of 20 each photograph has its own two again.
    const struct {
        const char* what;
        int gap, count;
        std::function<int(int)> darkness; // by row
    } cases[] = {
        {"photographs side by side", 5, 0, [](int y) { return 60 + y; }},
        {"far apart", 20, 4, [](int y) { return 60 + y; }},
        {"tinted columns", 5, 2, [](int) { return 60; }},
    };
    for (const auto& [what, gap, count, darkness] : cases) {
        SCOPED_TRACE(what);
        const auto gradients = findGradients(createGray(240, 160, 75, [&](int x, int y) {
            const bool isInside = 20 <= x && x < 220 && 30 <= y && y < 130 && (x < 110 || x >= 110 + gap);
            return isInside ? darkness(y) : 0;
        }));
        EXPECT_EQ(countHorizontal(gradients), count);
        // Whatever happens to the horizontal edges, the left and right side of both areas must be
        // there.
        EXPECT_EQ(gradients.Size() - count, 4);
    }
}

TEST(Gradients, OnBlackAndWhitePagesSolidBlackHasSides)
{
    // Pixels in a point at 300 dpi. The canvas is drawn in points, but gradients are measured in
    // pixels.
    constexpr double point = 300 / 72.;
    ::Test::CCanvas canvas(300, 300, 300);
    canvas.DrawColumn(30, 270, 40, 6, 12);
    // The bar is 30 by 140 points, or 125 by 583 pixels. The text above it must add no gradients,
    // so the bar's four sides are all that is expected.
    canvas.Fill(60, 120, 90, 260);
    const auto image = canvas.GetImage(Image::IT_BlackWhite);
    const CPageContent content({0, 0, image->GetWidth(), image->GetHeight()}, 300);
    const auto gradients = FindGradients({image, nullptr, 0, 0}, content);
    ASSERT_EQ(gradients.Size(), 4);
    for (const auto& gradient : gradients) {
        const CSRect& rect = gradient->GetRect();
        if (gradient->IsVertical)
            EXPECT_NEAR(rect.Height(), 140 * point, 8);
        else
            EXPECT_NEAR(rect.Width(), 30 * point, 8);
    }
}
