/*
 * Tests the image services on small images made from pixel values, on drawn pages and on random
 * pixels. The checks cover the prevailing colour of regions, contours, inversion, thresholds, the
 * separation of ink from its ground, geometric conversion, and the way to a Leptonica Pix and
 * back. Separated ink is judged as a region, by its area or by its difference from a reference,
 * whereas the simpler operations must match pixel by pixel. In gray and black and white images a
 * pixel value is darkness, 255 being black; in colour images it is 0xRRGGBB.
 */
#include "Platform/Image/ImageServices.h"

#include "Platform/Image/Pix.h"
#include "Platform/Image/Test/Drawings.h"
#include "Platform/Vantle/Rational.h"
#include "Toolset/Test/Canvas.h"

#include <gtest/gtest.h>
#include <random>

using namespace Image;
using Test::CCanvas;
using Vtl::CPtr;

namespace {

CPtr<IImageTransformationServices> Transformations()
{
    return Vtl::CreateObject<IImageTransformationServices>(u"Image.ImageTransformationServices");
}

// Starts the pattern over until there are count pixels, and cuts the last round short: five pixels
// of {1, 2} are 1, 2, 1, 2, 1. The pattern must not be empty.
std::vector<int> Repeat(int count, std::vector<int> pattern)
{
    std::vector<int> pixels;
    for (int i = 0; i < count; ++i)
        pixels.push_back(pattern[i % pattern.size()]);
    return pixels;
}

}

TEST(ImageServices, PrevailingColor)
{
    const struct {
        const char* what;
        TImageType type;
        std::vector<int> pixels; // one row
        // The values stand in the order blue, green, red, darkness, light, colour id. A gray pixel
        // of darkness 55 gives 255 - 55 = 200 in each channel, 0xC8C8C8 as a whole.
        CImagePaintColor expected;
    } cases[] = {
        {"most frequent", IT_Color, {0x123456, 0xFF0000, 0xFF0000}, {0x00, 0x00, 0xFF, 179, 0, 0xFF0000}},
        {"noise around white, a black word", IT_Color, {0xFEFEFE, 0xFDFDFD, 0xFCFCFC, 0xFDFDFD, 0, 0, 0},
            {0xFD, 0xFD, 0xFD, 2, 1, 0xFDFDFD}},
        {"noise across a border between cells", IT_Color, {0x7F7F7F, 0x7F7F7F, 0x808080, 0x808080, 0, 0xFFFFFF, 0xFF00},
            {0x7F, 0x7F, 0x7F, 128, 0, 0x7F7F7F}},
        {"none", IT_Color, {0x000000, 0x000000, 0x00FF00, 0x00FF00, 0xFF00FF}, {0, 0, 0, 255, 0, NoColor}},
        {"equally frequent: the smaller one", IT_Color, {0x101112, 0x101011}, {0x11, 0x10, 0x10, 239, 0, 0x101011}},
        {"gray", IT_Gray, {0, 55, 55}, {200, 200, 200, 55, 1, 0xC8C8C8}},
        {"ink", IT_BlackWhite, {255, 0, 0}, {}},
    };
    const auto services = Vtl::CreateObject<IImageServices>(u"Image.ImageServices");
    const auto expectColor = [](const CImagePaintColor& color, const CImagePaintColor& expected) {
        EXPECT_EQ((std::vector<unsigned>{color.Blue, color.Green, color.Red, color.Darkness, color.ColorId}),
            (std::vector<unsigned>{expected.Blue, expected.Green, expected.Red, expected.Darkness, expected.ColorId}));
        EXPECT_EQ(color.Light, expected.Light);
    };
    for (const auto& [what, type, pixels, expected] : cases) {
        SCOPED_TRACE(what);
        const auto image = CreateImage(type, static_cast<int>(pixels.size()), pixels);
        // The region sticks out of the image on all sides, so only the part inside can count.
        expectColor(services->GetRegionStatistics(image, *CreateRegion({-5, -5, 50, 50})), expected);
    }

    const auto page = CreateImage(IT_BlackWhite, 4, {255, 255, 0, 0}), colors = CreateImage(IT_Color, 2, {0xFF0000, 0});
    const Vtl::CArray<CPtr<IRegion>> regions{CreateRegion({0, 0, 2, 1}), CreateRegion({3, 0, 9, 1})};
    // Three entries for two regions: the call must bring the array to the number of regions, not
    // just fill it.
    Vtl::CArray<CImagePaintColor> found{{}, {}, {}};
    // Without a colour image the page alone decides, so ink is black and the rest white.
    services->GetRegionColors(nullptr, page, regions, found);
    ASSERT_EQ(found.Size(), 2);
    EXPECT_EQ(found[0].ColorId, 0x000000u);
    EXPECT_EQ(found[1].ColorId, 0xFFFFFFu);
    // The first region now covers one red and one black pixel and is still expected to be black.
    // The second starts at x = 3, beyond the colour image, which is only two pixels wide.
    services->GetRegionColors(colors, page, regions, found);
    ASSERT_EQ(found.Size(), 2);
    EXPECT_EQ(found[0].ColorId, 0x000000u);
    expectColor(found[1], {0xFF, 0xFF, 0xFF, 0, 1, NoColor}); // beside the colour image
}

// Ink stays where it has white beside it or lies on the edge of the image. Only neighbours over a
// side count: the pixel at (3, 1) touches the white corner diagonally and is removed.
TEST(ImageTransformationServices, Contour)
{
    const CDrawing image{
        "####.", //
        "#####", //
        "#####", //
        ".####",
    };
    EXPECT_EQ(Draw(Transformations()->CreateContourImage(CreateImage(IT_BlackWhite, image))),
        (CDrawing{
            "####.", //
            "#...#", //
            "#...#", //
            ".####",
        }));
}

TEST(ImageTransformationServices, Invert)
{
    for (const TImageType type : AllImageTypes)
        EXPECT_EQ(Draw(Transformations()->Invert(CreateImage(type, CDrawing{"##.", "..."}))), (CDrawing{"..#", "###"}));
    // Each channel is inverted on its own: 00 becomes FF, FF becomes 00 and 10 becomes EF.
    EXPECT_EQ(GetPixels(Transformations()->Invert(CreateImage(IT_Color, 1, {0x00FF10}))), std::vector{0xFF00EF});
}

// The threshold follows the print where there is enough to judge. Darkness 60 turns white on the
// pale page, and noise must not become ink on an empty page or holes in a black one. The image
// that is too small is split in the middle, between 127 and 128.
TEST(ImageTransformationServices, ThresholdOfAWholeImage)
{
    const struct {
        const char* what;
        int width;
        std::vector<int> darkness, expected;
    } cases[] = {
        {"pale print", 20, {60, 60, 60, 150, 155}, {0, 0, 0, 255, 255}},
        {"noise on an empty page", 20, {5, 10, 15, 60}, {0, 0, 0, 0}},
        {"noise in a black one", 20, {195, 250}, {255, 255}},
        {"too small to judge", 15, {0, 127, 128}, {0, 0, 255}},
    };
    for (const auto& [what, width, darkness, expected] : cases) {
        // The pattern runs on over the ends of the rows, so its values are about equally frequent
        // in the whole image of 20 rows.
        const auto image = CreateImage(IT_Gray, width, Repeat(width * 20, darkness));
        EXPECT_EQ(GetPixels(Transformations()->ConvertToBlackWhite(image)), Repeat(width * 20, expected)) << what;
    }
    const auto red = CreateImage(IT_Color, 2, {0xFF0000, 0xFFFF00});
    EXPECT_EQ(Draw(Transformations()->ConvertToBlackWhite(red)), CDrawing{"#."});
}

TEST(ImageTransformationServices, ThresholdOfALargePage)
{
    // Half of each row is white, the other half has all grays once for every 512 pixels.
    const auto firstRow = [](int height) {
        const auto image =
            Vtl::CreateObject<IImageServices>(u"Image.ImageServices")->CreateGrayImage(14 * 512, height, 300, 1);
        const auto writer = Vtl::CheckedCast<IGrayImageWriter>(image->GetWriter());
        for (int y = 0; y < height; ++y) {
            unsigned char* const row = writer->GetWritableRow(y);
            // Where bit 256 of x is set, the cast keeps the low eight bits: x = 256 gives 0, x =
            // 511 gives 255. The other half stays 0, which is white.
            for (int x = 0; x < 14 * 512; ++x)
                row[x] = static_cast<unsigned char>(x & 256 ? x : 0);
        }
        const auto blackWhite = Transformations()->ConvertToBlackWhite(image);
        const CSInterval* const row = Vtl::CheckedCast<IRLEImageReader>(blackWhite->GetReader())->GetRow(0);
        // Copies the runs, since the image they belong to ends with this lambda.
        return std::vector(row, FindEndOfRuns(row));
    };
    // Both heights have the same share of each gray, so the threshold must be the same, too,
    // although the large page has 7168 * 7000, about 50 million pixels.
    EXPECT_EQ(firstRow(7000), firstRow(16));
}

TEST(ImageTransformationServices, SeparateInk)
{
    const struct {
        const char* what;
        // Darkness of the ground at its left and right sides and of the letters. Equal values for
        // both sides make an even ground.
        int ground, groundOnTheRight, print;
        // Whether the lighter letters are expected as white on black. The result is then inverted,
        // so that the letters are ink in every case.
        bool isGroundBlack;
    } cases[] = {
        {"print", 0, 0, 255, false},
        {"pale print", 0, 0, 80, false},
        {"uneven light", 20, 110, 240, false},
        {"print on gray", 120, 120, 255, false},
        {"white print on gray", 120, 120, 0, true},
        {"white print on pale gray", 70, 70, 0, true},
        {"gray print on black", 255, 255, 150, true},
    };
    const auto getInk = [](const CCanvas& page, bool isGroundBlack) {
        auto image = Transformations()->SeparateInk(page.GetImage(IT_Gray));
        if (isGroundBlack)
            image = Transformations()->Invert(image);
        const auto ink = Vtl::CreateObject<IImageServices>(u"Image.ImageServices")->CreateInkRegion(image);
        // The painted ground begins at 10 of 72 units to the inch, which is pixel 21 at 150 pixels
        // to the inch, so its sides lie outside this rectangle.
        ink->IntersectWithRect({50, 50, 350, 150}); // the ground, without its edges
        return ink;
    };
    const auto write = [](CCanvas& page, int darkness) {
        page.DrawText(40, 45, "Good old bread", {.Darkness = darkness});
        page.DrawText(40, 60, "and some butter", {.Darkness = darkness});
    };
    // Black letters on white paper are the reference for the shapes in all cases.
    CCanvas black(200, 100, 150);
    write(black, 255);
    const auto expected = getInk(black, false);
    // Stops here if the reference has hardly any ink, as the comparisons below would then say
    // nothing about letters.
    ASSERT_GT(expected->GetArea(), 500);
    for (const auto& [what, ground, groundOnTheRight, print, isGroundBlack] : cases) {
        CCanvas page(200, 100, 150);
        // Runs evenly from ground to groundOnTheRight: from 20 to 110 gives 20 + 90 * 0.5 = 65
        // halfway. The letters must be written afterwards, on top of it.
        page.Paint(
            10, 10, 190, 90, [=](double x, double) { return Vtl::Round(ground + (groundOnTheRight - ground) * x); });
        write(page, print);
        const auto difference = getInk(page, isGroundBlack);
        // Leaves the pixels that only one of the two has, so lost ink and surplus ink both count.
        // Less than a tenth of the reference may differ.
        difference->XorWith(*expected);
        EXPECT_LT(10 * difference->GetArea(), expected->GetArea()) << what; // letters keep their shapes
    }

    // Grounds that meet leave no line between them.
    CCanvas grounds(200, 100, 150);
    // The tint covers the left half and the text runs across its border at 100, pixel 208.
    grounds.Fill(0, 0, 100, 100, 90);
    write(grounds, 255);
    const auto ink = Vtl::CreateObject<IImageServices>(u"Image.ImageServices")
                         ->CreateInkRegion(Transformations()->SeparateInk(grounds.GetImage(IT_Gray)));
    // The text ends around 60 * 150 / 72 = 125 pixels down. In this strip below it, only the
    // border between the grounds could leave ink.
    EXPECT_FALSE(ink->IntersectsRect({0, 140, 417, 208}));
}

TEST(ImageTransformationServices, SeparateInkKeepsPaleRulesBesideText)
{
    const struct {
        const char* what;
        // In pixels of the image, two pixels thin.
        Vtl::CRect line;
        bool isRule;
    } cases[] = {
        {"below a line of text", {80, 246, 840, 248}, true},
        {"beside it", {70, 40, 72, 700}, true},
        {"the side of a frame around a word", {80, 246, 400, 248}, false},
    };
    // The canvas measures in 72 units to the inch and the image has 300 pixels, so pixel 80 lies
    // at 80 * 0.24 = 19.2.
    constexpr double pixel = 72 / 300.;
    for (const auto& [what, line, isRule] : cases) {
        CCanvas page(220, 180, 300);
        page.Fill(pixel * line.left, pixel * line.top, pixel * line.right, pixel * line.bottom, 34);
        page.DrawText(20, 55, "Good old bread and some butter");
        const auto ink = Vtl::CreateObject<IImageServices>(u"Image.ImageServices")
                             ->CreateInkRegion(Transformations()->SeparateInk(page.GetImage(IT_Gray)));
        // Leaves the text out of the count, so that the area is that of the line alone.
        ink->IntersectWithRect(line);
        // A rule must keep more than nine tenths of its pixels: of the 760 * 2 = 1520 below the
        // text, more than 1368. The side of the frame must not reach that share.
        EXPECT_EQ(10 * ink->GetArea() > 9 * line.Width() * line.Height(), isRule) << what;
    }
}

TEST(ImageTransformationServices, SeparateInkLeavesTintedRowsWhiteBetweenWords)
{
    constexpr double pixel = 72 / 300.;
    // A tint of 5 * 95 = 475 by 42 pixels holds five figures, each 20 wide and 5 pixels away from
    // its upper and lower sides.
    constexpr int left = 50, gap = 75, figureWidth = 20, height = 42;
    // Eight places, each one pixel further down, so that the result can't depend on one lucky
    // position.
    for (int top = 100; top < 108; ++top) { // wherever the row lies
        CCanvas page(160, 60, 300);
        const auto fill = [&](Vtl::CRect rect, int darkness) {
            page.Fill(pixel * rect.left, pixel * rect.top, pixel * rect.right, pixel * rect.bottom, darkness);
        };
        fill({left, top, left + 5 * (gap + figureWidth), top + height}, 21);
        int figures = 0;
        // Each figure adds 20 * 32 = 640 pixels, 3200 in all. The ink must have exactly this area:
        // nothing of the tint may remain, and the figures may neither shrink nor grow.
        for (int i = 0; i < 5; ++i, figures += figureWidth * (height - 10))
            fill({left + i * (gap + figureWidth), top + 5, left + i * (gap + figureWidth) + figureWidth,
                     top + height - 5},
                255);
        const auto ink = Vtl::CreateObject<IImageServices>(u"Image.ImageServices")
                             ->CreateInkRegion(Transformations()->SeparateInk(page.GetImage(IT_Gray)));
        EXPECT_EQ(ink->GetArea(), figures) << top;
    }
}

// What has faded is as pale as a tint, but small.
TEST(ImageTransformationServices, SeparateInkKeepsPaleDots)
{
    constexpr double pixel = 72 / 300.;
    constexpr int side = 32;
    CCanvas page(160, 60, 300);
    // Five dots, from 60 to 460, with 68 white pixels between them. Each must survive whole, 32 *
    // 32 = 1024 pixels, although its darkness of 30 is close to the 21 of the tinted row above.
    for (int left = 60; left < 560; left += 100)
        page.Fill(pixel * left, pixel * 60, pixel * (left + side), pixel * (60 + side), 30);
    const auto ink = Vtl::CreateObject<IImageServices>(u"Image.ImageServices")
                         ->CreateInkRegion(Transformations()->SeparateInk(page.GetImage(IT_Gray)));
    EXPECT_EQ(ink->GetArea(), 5 * side * side);
}

TEST(ImageTransformationServices, ConvertMovesEveryPixel)
{
    // Width and height differ, so a turn that mixes them up can't pass unnoticed.
    constexpr Vtl::CSize size{70, 40};
    const auto creator = Vtl::CreateObject<ICoordinatesConvertersCreator>(u"Image.CoordinatesConvertersCreator");
    Vtl::CArray<CPtr<ICoordinatesConverter>> converters;
    // Four turns, each plain and mirrored, make eight converters; the three angles below bring
    // them to eleven.
    for (const int code : {0, 1, 2, 3})
        for (const bool isMirrored : {false, true})
            converters.push_back(creator->CreateTurn(code, isMirrored, size));
    for (const double degrees : {-1.0, 3.0, 15.0})
        converters.push_back(creator->CreateDeskew(degrees, size));

    std::mt19937 random(3);
    for (const TImageType type : AllImageTypes) {
        std::vector<int> pixels(size.width * size.height);
        for (int& pixel : pixels)
            pixel = type == IT_BlackWhite ? random() % 2 * 255
                    : type == IT_Gray     ? random() & 0xFF
                                          : random() & 0xFFFFFF;
        const auto image = CreateImage(type, size.width, pixels);
        for (const auto& converter : converters) {
            const auto [width, height] = converter->GetTargetSize();
            // Starts out white, which is 0xFFFFFF in colour but 0 as darkness. Places that no
            // source pixel reaches, such as the corners after a deskew, must remain so.
            std::vector<int> expected(width * height, type == IT_Color ? 0xFFFFFF : 0);
            for (int i = 0; i < size.width * size.height; ++i) {
                const int x = i % size.width, y = i / size.width;
                // A pixel travels as a square of side 1, and its upper left corner after the
                // conversion is its place in the target. An index past the end makes at() throw
                // instead of writing elsewhere.
                Vtl::CRect place{x, y, x + 1, y + 1};
                converter->ConvertForward(place);
                expected.at(place.top * width + place.left) = pixels[i];
            }
            EXPECT_EQ(GetPixels(Transformations()->Convert(image, *converter)), expected);
        }
    }
}

TEST(Pix, ThereAndBack)
{
    std::vector<int> runs(70, 255); // one longer than two machine words, and a short one
    runs.insert(runs.end(), {0, 0, 0, 255, 255, 0});
    // Neither width fills its last machine word: 131 is 4 * 32 + 3 pixels of one bit, 35 is 8 * 4
    // + 3 of eight bits. The runs repeat after 76 pixels, so they start at a different bit from
    // row to row.
    const std::vector<int> ink = Repeat(131 * 80, runs), grays = Repeat(35 * 3, {0, 1, 127, 255, 9});
    const auto getBack = [](const CPtr<IImage>& image) { return GetPixels(CreateImage(CreatePix(image), 300, 300)); };
    EXPECT_EQ(getBack(CreateImage(IT_BlackWhite, 131, ink)), ink);
    EXPECT_EQ(getBack(CreateImage(IT_Gray, 35, grays)), grays);

    // A colour image comes with its gray one, which holds only as long as nobody paints on it.
    for (const bool isPainted : {false, true}) {
        CPix pix(pixCreate(2, 1, 32));
        pixSetRGBPixel(pix.get(), 0, 0, 255, 0, 0);
        // 18, 52 and 86 are 0x12, 0x34 and 0x56.
        pixSetRGBPixel(pix.get(), 1, 0, 18, 52, 86);
        // The image takes over the Pix, so pix must not be used after this.
        const auto image = CreateImage(std::move(pix), 300, 300);
        EXPECT_EQ(GetPixels(image), (std::vector{0xFF0000, 0x123456}));
        // Three bytes of 0xFF turn the first pixel from red to white. A gray image kept from
        // before would still answer 76 for it instead of 255, while the second pixel must give 46
        // either way.
        if (isPainted)
            std::fill_n(Vtl::CheckedCast<IRGBImageWriter>(image->GetWriter())->GetWritableRow(0), 3, 0xFF);
        const CPix gray = CreatePix(image);
        // A Pix holds brightness, not darkness, so white is 255 here.
        l_uint32 luminances[2];
        for (const int x : {0, 1})
            pixGetPixel(gray.get(), x, 0, &luminances[x]);
        EXPECT_EQ(luminances[0], isPainted ? 255u : 76u);
        EXPECT_EQ(luminances[1], 46u); // (9798 * 18 + 19235 * 52 + 3735 * 86) / 32768 = 45.7
    }

    // This image is made from pixel values instead of a Pix, so its gray has to be computed, with
    // the same result for red.
    const CPix red = CreatePix(CreateImage(IT_Color, 1, {0xFF0000}));
    l_uint32 luminance;
    pixGetPixel(red.get(), 0, 0, &luminance);
    EXPECT_EQ(luminance, 76u); // 9798 * 255 / 32768
    EXPECT_EQ(pixGetXRes(red.get()), 300);
}
