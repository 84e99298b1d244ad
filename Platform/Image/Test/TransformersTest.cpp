/*
 * Checks the image transformers on images of a few pixels, whose results can be worked out by
 * hand. A test fills a parameter object, Transform creates the named transformer and runs it, and
 * the result is compared as a drawing, as pixel values or by size and resolution. Two tests at the
 * end go through all the transformers in one table: one compares the coordinates converter with
 * where a pixel really went, the other expects an internal error for unusable input. In drawings #
 * is black and a dot is white.
 */
#include "Platform/Image/Transformers.h"

#include "Platform/Image/Test/Drawings.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Image;
using Vtl::CPtr;
using Vtl::CRect;

namespace {

constexpr CImagePaintColor white, black{0, 0, 0, 255, 0, 0};

template<class TParams>
CPtr<TParams> CreateParams(const char16_t* name)
{
    return Vtl::CreateObject<TParams>(name);
}

// Errors of the transformer pass through to the caller, which the tests with ThrownError rely on.
// Without a converter the step records no coordinates.
CPtr<IImage> Transform(const char16_t* name, const CPtr<IImage>& source, const CPtr<Vtl::IObject>& params,
    const CPtr<ICompoundCoordinatesConverter>& converter = nullptr)
{
    CPtr<IImage> result;
    Vtl::CreateObject<IImageTransformer>(name)->Transform(result, source, params, converter);
    return result;
}

// Both resolutions stay 0, so the result keeps those of the source unless a test sets them
// afterwards.
CPtr<IStretchParams> StretchTo(Vtl::CSize size)
{
    const auto params = CreateParams<IStretchParams>(u"Image.StretchParams");
    params->Size = size;
    return params;
}

// 4 x 3 pixels without symmetry, so that a shifted, mirrored or transposed result can't look like
// the source.
const CDrawing source{
    "##.#", //
    "#..#", //
    ".##.",
};

}

TEST(CutTransformer, KeepsWhatLiesInsideRegionAndImage)
{
    const auto params = CreateParams<ICutParams>(u"Image.CutParams");
    // The bounding rectangle goes from (1, 0) to (6, 4), so the result is 5 x 4 and source pixel
    // (x, y) lands at (x - 1, y). The black pixel (3, 1) comes out at (2, 1). Columns 4 and 5 and
    // row 3 lie beyond the source and show the fill.
    params->Region = CreateRegionFromRects({{1, 0, 3, 1}, {2, 1, 6, 4}});
    for (const TImageType type : AllImageTypes) {
        SCOPED_TRACE(type);
        // The parameters are shared by all rounds, so the black fill of the previous type has to
        // be replaced first.
        params->Fill = white;
        EXPECT_EQ(Draw(Transform(u"Image.CutTransformer", CreateImage(type, source), params)),
            (CDrawing{"#....", "..#..", ".#...", "....."}));
        params->Fill = black;
        EXPECT_EQ(Draw(Transform(u"Image.CutTransformer", CreateImage(type, source), params)),
            (CDrawing{"#.###", "#.###", "##.##", "#####"}));
    }
    // A region without rectangles is no error, unlike a null one: the result has no width.
    params->Region = CreateRegion({});
    EXPECT_EQ(Transform(u"Image.CutTransformer", CreateImage(IT_Gray, source), params)->GetWidth(), 0);
}

TEST(PaintingTransformer, LaterRegionsLieOnTop)
{
    const auto params = CreateParams<IPaintingParams>(u"Image.PaintingParams");
    params->Regions = CreateParams<IPaintRegions>(u"Image.PaintRegions");
    // Both regions reach beyond the image and are clipped to it. They overlap at pixel (2, 1),
    // which comes out white because the white region is the later one.
    params->Regions->Items = {{CreateRegion({2, 1, 9, 9}), black}, {CreateRegion({-5, -5, 3, 2}), white}};
    for (const TImageType type : AllImageTypes) {
        SCOPED_TRACE(type);
        const auto image = CreateImage(type, source);
        EXPECT_EQ(Draw(Transform(u"Image.PaintingTransformer", image, params)), (CDrawing{"...#", "...#", ".###"}));
        // The transformer must paint a copy and leave its source as it was.
        EXPECT_EQ(Draw(image), source);
    }
}

TEST(StretchTransformer, PixelsAreMeansOfTheAreaUnderThem)
{
    // Pixels are listed row by row, and the height follows from their number and the width. In
    // black-and-white and gray images 255 is black, in color ones 0xFFFFFF is white. In the first
    // case the left target pixel covers 255, 0, 255, 0, just half black, and becomes black; the
    // right one has a quarter and becomes white. In the second case the middle pixel covers 0.8 to
    // 1.2 of the source, again half black. For colors, red is (255 + 0) / 2 = 127.5, rounded up to
    // 0x80.
    const struct {
        const char* what;
        TImageType type;
        int width;
        std::vector<int> pixels;
        Vtl::CSize size;
        std::vector<int> expected;
    } cases[] = {
        {"black from half the area on", IT_BlackWhite, 4, {255, 0, 0, 0, 255, 0, 255, 0}, {2, 1}, {255, 0}},
        {"larger, with half a pixel", IT_BlackWhite, 2, {255, 0}, {5, 1}, {255, 255, 255, 0, 0}},
        {"parts of pixels", IT_Gray, 3, {30, 60, 90}, {2, 1}, {40, 80}}, // (30 + 60 / 2) / 1.5
        {"halves up", IT_Gray, 1, {1, 2}, {1, 1}, {2}},
        {"both ways", IT_Gray, 2, {0, 100, 200, 100}, {1, 4}, {50, 50, 150, 150}},
        {"each channel for itself", IT_Color, 2, {0xFF0010, 0x00FF20}, {1, 1}, {0x808018}},
        {"same size", IT_Color, 2, {0x112233, 0x445566}, {2, 1}, {0x112233, 0x445566}},
    };
    for (const auto& c : cases) {
        const auto image = CreateImage(c.type, c.width, c.pixels);
        EXPECT_EQ(GetPixels(Transform(u"Image.StretchTransformer", image, StretchTo(c.size))), c.expected) << c.what;
    }
}

TEST(StretchTransformer, SizeAndResolution)
{
    const auto image = CreateImage(IT_Gray, 5, std::vector<int>(500)); // 5 x 100, 300 dpi
    const auto getInfo = [&](const CPtr<IStretchParams>& params) {
        const CImageInfo info = Transform(u"Image.StretchTransformer", image, params)->GetInfo();
        return std::vector{info.Width, info.Height, info.HorizontalResolution, info.VerticalResolution};
    };
    // The width grows 200 times while the height shrinks to 1: the sides are scaled independently,
    // and the resolution doesn't follow the size.
    EXPECT_EQ(getInfo(StretchTo({1000, 1})), (std::vector{1000, 1, 300, 300}));

    // A size of (0, 0) makes the factor count.
    const auto params = StretchTo({0, 0});
    params->Factor = Vtl::rational(1, 10);
    params->VerticalResolution = 30;
    EXPECT_EQ(getInfo(params), (std::vector{1, 10, 300, 30})); // 0.5 x 10
    params->Factor = Vtl::rational(1, 1000);
    EXPECT_EQ(getInfo(params), (std::vector{1, 1, 300, 30}));

    // Nothing becomes white.
    const auto services = Vtl::CreateObject<IImageServices>(u"Image.ImageServices");
    // The factor is still 1/1000 here, and the result is a single pixel even though the source has
    // none to average.
    EXPECT_EQ(GetPixels(Transform(u"Image.StretchTransformer", services->CreateColorImage(0, 5, 300, 1), params)),
        std::vector{0xFFFFFF});
}

TEST(ColorityConversionToGrayTransformer, GivesDarkness)
{
    const auto convert = [](const CPtr<IImage>& image) {
        return Transform(u"Image.ColorityConversionToGrayTransformer", image, nullptr);
    };
    // A black-and-white image already holds darkness, so its values stay, while for colors the
    // scale is turned round: white 0xFFFFFF gives 0.
    EXPECT_EQ(GetPixels(convert(CreateImage(IT_BlackWhite, 3, {0, 255, 0}))), (std::vector{0, 255, 0}));
    // Red: 255 - (9798 * 255 + 16384) / 32768 = 255 - 76.
    EXPECT_EQ(GetPixels(convert(CreateImage(IT_Color, 3, {0xFFFFFF, 0x000000, 0xFF0000}))), (std::vector{0, 255, 179}));
    const auto gray = CreateImage(IT_Gray, 2, {3, 4});
    EXPECT_EQ(GetPixels(convert(gray)), (std::vector{3, 4}));
    // Even a gray source yields a new image, so changing the result can't change the source.
    EXPECT_NE(convert(gray), gray);
}

TEST(BWImageTransposingTransformer, ExchangesRowsAndColumns)
{
    const auto turned = Transform(u"Image.BWImageTransposingTransformer", CreateImage(IT_BlackWhite, source), nullptr);
    // Each row of the result is a column of the source read from top to bottom: the first column
    // #, #, . becomes the first row.
    EXPECT_EQ(Draw(turned), (CDrawing{"##.", "#.#", "..#", "##."}));

    // The size equals that of the source, so this stretch changes nothing but the resolutions.
    // They have to differ for the exchange to show.
    const auto fax = StretchTo({4, 3});
    fax->HorizontalResolution = 200;
    fax->VerticalResolution = 100;
    const auto image = Transform(u"Image.StretchTransformer", CreateImage(IT_BlackWhite, source), fax);
    const CImageInfo info = Transform(u"Image.BWImageTransposingTransformer", image, nullptr)->GetInfo();
    EXPECT_EQ(info.HorizontalResolution, 100);
    EXPECT_EQ(info.VerticalResolution, 200);
}

TEST(MorphologicalFilter, DropsShortStretches)
{
    const auto params = CreateParams<IMorphologicalFilteringParams>(u"Image.MorphologicalFilteringParams");
    const CDrawing strokes{
        "###.", //
        "..#.", //
        "###.", //
        "..##",
    };
    // A stretch of exactly Length pixels goes too: the two in the last row vanish, the three in
    // rows 0 and 2 stay.
    params->Length = 2;
    params->Direction = 1;
    EXPECT_EQ(Draw(Transform(u"Image.MorphologicalFilter", CreateImage(IT_BlackWhite, strokes), params)),
        (CDrawing{"###.", "....", "###.", "...."}));
    // Now columns count. Column 2 is black over all four rows and stays; in the other columns no
    // stretch is longer than one pixel.
    params->Direction = 2;
    EXPECT_EQ(Draw(Transform(u"Image.MorphologicalFilter", CreateImage(IT_BlackWhite, strokes), params)),
        (CDrawing{"..#.", "..#.", "..#.", "..#."}));
    params->Operation = 1;
    EXPECT_EQ(
        ThrownError([&] { Transform(u"Image.MorphologicalFilter", CreateImage(IT_BlackWhite, strokes), params); }),
        "InternalError");
}

// The black pixel of the source must lie where the converter says.
TEST(Transformers, TellWhereThePixelsGo)
{
    const auto cut = CreateParams<ICutParams>(u"Image.CutParams");
    cut->Region = CreateRegion({1, 1, 4, 3});
    const auto paint = CreateParams<IPaintingParams>(u"Image.PaintingParams");
    // An empty list paints nothing and is allowed, while a null list is an error.
    paint->Regions = CreateParams<IPaintRegions>(u"Image.PaintRegions");
    const auto filter = CreateParams<IMorphologicalFilteringParams>(u"Image.MorphologicalFilteringParams");
    // With length 0 no stretch is short enough to vanish; the default of 2 would remove the single
    // pixel this test follows.
    filter->Length = 0;
    const struct {
        const char16_t* name;
        CPtr<Vtl::IObject> params;
    } cases[] = {
        {u"Image.CutTransformer", cut},
        {u"Image.PaintingTransformer", paint},
        {u"Image.StretchTransformer", StretchTo({12, 6})},
        {u"Image.ColorityConversionToGrayTransformer", nullptr},
        {u"Image.BWImageTransposingTransformer", nullptr},
        {u"Image.MorphologicalFilter", filter},
    };
    const auto image = CreateImage(IT_BlackWhite, CDrawing{"....", "..#.", "...."});
    for (const auto& [name, params] : cases) {
        // Each case needs a fresh converter, since a step adds its way to those already there.
        const auto converter = Vtl::CreateObject<ICompoundCoordinatesConverter>(u"Image.CompoundCoordinatesConverter");
        const auto result = Transform(name, image, params, converter);
        CRect pixel{2, 1, 3, 2};
        // The pixel at (2, 1) becomes (1, 0) after the cut, the block from (6, 2) to (9, 4) after
        // the stretch by 3 and 2, and (1, 2) after transposing.
        converter->ConvertForward(pixel);
        CDrawing expected(result->GetHeight(), std::string(result->GetWidth(), '.'));
        // The expected drawing is built from the converter alone. A rectangle outside the result
        // makes at() throw instead of writing past the end.
        for (int y = pixel.top; y < pixel.bottom; ++y)
            for (int x = pixel.left; x < pixel.right; ++x)
                expected.at(y).at(x) = '#';
        EXPECT_EQ(Draw(result), expected) << Vtl::ToUtf8(name);
        EXPECT_EQ(converter->GetTargetSize(), (Vtl::CSize{result->GetWidth(), result->GetHeight()}));
    }
}

TEST(Transformers, RefuseWhatTheyCannotWorkWith)
{
    const auto gray = CreateImage(IT_Gray, source);
    const auto stretchParams = StretchTo({1, 1});
    // Each case has one thing wrong and is otherwise usable, so the error can be put down to that.
    // The parameter objects for cutting and painting are as created, with their region or regions
    // still null.
    const struct {
        const char* what;
        const char16_t* name;
        CPtr<IImage> image;
        CPtr<Vtl::IObject> params;
    } cases[] = {
        {"no image", u"Image.StretchTransformer", nullptr, stretchParams},
        {"no parameters", u"Image.StretchTransformer", gray, nullptr},
        {"those of another transformer", u"Image.ColorityConversionToGrayTransformer", gray, stretchParams},
        {"no region", u"Image.CutTransformer", gray, CreateParams<ICutParams>(u"Image.CutParams")},
        {"no regions", u"Image.PaintingTransformer", gray, CreateParams<IPaintingParams>(u"Image.PaintingParams")},
        {"gray to transpose", u"Image.BWImageTransposingTransformer", gray, nullptr},
    };
    for (const auto& [what, name, image, params] : cases)
        EXPECT_EQ(ThrownError([&, name = name, image = image, params = params] { Transform(name, image, params); }),
            "InternalError")
            << what;
}
