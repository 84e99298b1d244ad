#include "Platform/Classification/FeaturesCalculator.h"

#include "Platform/Classification/Test/MakeFeatures.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Corvaine::IPageObjects;

TEST(FeaturesCalculator, RegionFeatures)
{
    // A letter has 64 pixels of ink in a cell of 100, the mark 16 and the picture 400.
    const auto page = IPageObjects::Create(::Test::DrawPage({
        "AAAA.  ",
        "     ##",
        "     ##",
    }));
    const struct {
        const char* what;
        Vtl::CArray<Vtl::CRect> region;
        double textInk, ink, shorterSide; // the side in points: a pixel is 0.72
    } cases[] = {
        {"whole page", {{0, 0, 70, 30}}, 256 / 672., 672 / 2100., 21.6},
        {"all but the picture", {{0, 0, 70, 10}, {0, 10, 50, 30}}, 256 / 272., 272 / 1700., 21.6},
        {"half a letter", {{0, 0, 5, 10}}, 1, 0.64, 3.6},
        {"a mark is no text", {{40, 0, 50, 10}}, 0, 0.16, 7.2},
        {"no ink", {{0, 10, 40, 30}}, 0, 0, 14.4},
    };
    for (const auto& [what, region, textInk, ink, shorterSide] : cases) {
        SCOPED_TRACE(what);
        const auto values = ValuesOf(CFeaturesCalculator::Calculate(
            MakeSet({u"TextInk", u"Ink", u"ShorterSide"}), *Image::CreateRegionFromRects(region), *page));
        EXPECT_DOUBLE_EQ(values[0], textInk);
        EXPECT_DOUBLE_EQ(values[1], ink);
        EXPECT_DOUBLE_EQ(values[2], shorterSide);
    }
    const auto region = Image::CreateRegion({0, 0, 9, 9});
    EXPECT_EQ(
        ThrownError([&] { CFeaturesCalculator::Calculate(MakeSet({u"Textink"}), *region, *page); }), "InternalError");
    EXPECT_EQ(
        ThrownError([&] { CFeaturesCalculator::Calculate({}, *Image::CreateRegion({}), *page); }), "InternalError");
}

TEST(FeaturesCalculator, LightLettersAndTheirGroundAreNoMoreInkThanPixels)
{
    const auto content = ::Test::DrawPage({"AA"});
    const Vtl::CPtr<CRasterComponent> ground = new CRasterComponent(CSRect(0, 0, 20, 10));
    ground->BlackPixels = 190;
    content->RasterComponents->Add(ground);
    const auto page = IPageObjects::Create(content);
    EXPECT_EQ(ValuesOf(CFeaturesCalculator::Calculate(MakeSet({u"Ink"}), *Image::CreateRegion({0, 0, 20, 10}), *page)),
        Vtl::CArray<double>{1});
}

TEST(FeaturesCalculator, ShapesOfDarkBordersAreFullOfInk)
{
    ::Test::CCanvas canvas(216, 144, 100); // 300 x 200 pixels
    canvas.Fill(0, 0, 216, 36);            // 50 pixels high
    canvas.Fill(0, 0, 36, 144);            // 50 pixels wide
    const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    const auto border = Image::CreateRegionFromRects({{0, 0, 300, 50}, {0, 50, 50, 200}});
    EXPECT_EQ(ValuesOf(CFeaturesCalculator::Calculate(MakeSet({u"Ink"}), *border, *page)), Vtl::CArray<double>{1});
}

TEST(FeaturesCalculator, VerticalWordsAreText)
{
    const auto content = ::Test::DrawPage({"#", "#"});
    const Vtl::CPtr<CWordFragment> word = new CWordFragment(CSRect(0, 0, 10, 20));
    word->IsVertical = true;
    word->TextQuality = CQuality(512);
    content->VertWordFragments->Add(word);
    const auto page = IPageObjects::Create(content);
    EXPECT_EQ(
        ValuesOf(CFeaturesCalculator::Calculate(MakeSet({u"TextInk"}), *Image::CreateRegion({0, 0, 10, 20}), *page)),
        Vtl::CArray<double>{1});
}

// Its outline is the only thing that tells of it: two pixels on either side of the edge, but for the corners.
TEST(FeaturesCalculator, PalePicturesHaveInk)
{
    ::Test::CCanvas canvas(216, 144, 100); // 300 x 200 pixels
    canvas.DrawColumn(10, 200, 20, 2, 12);
    canvas.Fill(72, 72, 144, 108, 60); // from 100, 100 to 200, 150
    const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_Gray));
    const auto values =
        ValuesOf(CFeaturesCalculator::Calculate(MakeSet({u"Ink"}), *Image::CreateRegion({99, 99, 201, 151}), *page));
    EXPECT_EQ(values, Vtl::CArray<double>{(102 * 52 - 4 - 98 * 48) / (102. * 52)});
}

TEST(FeaturesCalculator, ShadesAreThoseOfTheGrayImage)
{
    ::Test::CCanvas canvas(216, 144, 100); // 300 x 200 pixels
    canvas.Fill(72, 0, 144, 144, 100);     // columns 100 to 199
    canvas.Fill(144, 0, 216, 144, 151);    // columns 200 to 299
    const auto getShades = [&](Image::TImageType type, const Vtl::CRect& rect) {
        const auto page = IPageObjects::Create(canvas.GetImage(type));
        return ValuesOf(CFeaturesCalculator::Calculate(MakeSet({u"Shades"}), *Image::CreateRegion(rect), *page))[0];
    };
    EXPECT_EQ(getShades(Image::IT_Gray, {100, 0, 300, 200}), 0.2);
    EXPECT_EQ(getShades(Image::IT_Gray, {200, 0, 300, 200}), 0);
    EXPECT_EQ(getShades(Image::IT_Gray, {95, 0, 200, 200}), 0); // a twentieth is white
    EXPECT_EQ(getShades(Image::IT_BlackWhite, {100, 0, 300, 200}), 0);
}

TEST(FeaturesCalculator, MarginsAreThoseOfRectangles)
{
    const auto page = IPageObjects::Create(::Test::CCanvas(216, 144, 100).GetImage(Image::IT_BlackWhite));
    const auto getMargin = [&](const Vtl::CArray<Vtl::CRect>& region) { // 300 x 200 pixels are 216 x 144 points
        return ValuesOf(
            CFeaturesCalculator::Calculate(MakeSet({u"Margin"}), *Image::CreateRegionFromRects(region), *page))[0];
    };
    EXPECT_EQ(getMargin({{100, 50, 275, 100}}), 18);
    EXPECT_EQ(getMargin({{100, 50, 300, 100}}), 0);
    EXPECT_EQ(getMargin({{100, 50, 200, 100}, {100, 100, 150, 150}}), 0) << "a dark border may have a corner";
}

// Regions come in the coordinates of the source image, whatever part of it a page shows.
TEST(FeaturesCalculator, RegionsOnDerivedPages)
{
    ::Test::CCanvas canvas(216, 144, 100); // 300 x 200 pixels
    canvas.Fill(144, 36, 180, 72);         // from 200, 50 to 250, 100
    const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    const auto rightHalf = page->Derive(*Image::CreateRegion({150, 0, 300, 200}), 0, false, false, false);
    const auto values = ValuesOf(
        CFeaturesCalculator::Calculate(MakeSet({u"Ink"}), *Image::CreateRegion({200, 50, 250, 150}), *rightHalf));
    EXPECT_EQ(values, Vtl::CArray<double>{0.5});
}

TEST(FeaturesCalculator, HandwritingFeatures)
{
    constexpr Vtl::CSize size{40, 10};
    const auto calculate = [&](const CRasterObjectInfo& strokes) {
        return ValuesOf(CFeaturesCalculator::CalculateHandwritingFeatures(
            MakeSet({u"Ink", u"PartsCount", u"LargestPart", u"StrokeToSide"}), strokes, size));
    };
    // Three letters of 10 x 10 pixels, in strokes of 2 pixels: 64 pixels in 16 rows' runs and as many of columns.
    const auto word = ::Test::DrawPage({"AAA"})->WordFragments->begin()[0];
    EXPECT_EQ(calculate(*word->RasterInfo), (Vtl::CArray<double>{0.48, 3, 0.25, 0.2}));
    EXPECT_EQ(calculate(CRasterObjectInfo()), (Vtl::CArray<double>{0, 0, 1, 1}));
    const CFeaturesSet misspelt = MakeSet({u"Strokes"});
    EXPECT_EQ(
        ThrownError([&] { CFeaturesCalculator::CalculateHandwritingFeatures(misspelt, *word->RasterInfo, size); }),
        "InternalError");
}
