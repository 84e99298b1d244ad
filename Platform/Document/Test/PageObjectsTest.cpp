/*
 * Checks what a page offers once IPageObjects::Create has taken an image or content drawn by hand.
 * Tests that start from an image read poorer images, darkness, skew and separators back from the
 * page and its content. The test that starts from drawn objects goes the other way and expects
 * images to be made of them. Input that Create must refuse has to end in an internal error.
 */
#include "Platform/Document/PageObjects.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Corvaine;
using Image::IT_BlackWhite, Image::IT_Color, Image::IT_Gray;
using Test::CCanvas, Test::DrawPage;
using Vtl::CPtr;

static CPtr<Image::IImage> createImage(Image::TImageType type, int width, int height, int resolution)
{
    const auto services = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices");
    return type == IT_BlackWhite ? services->CreateBWImage(width, height, resolution)
           : type == IT_Gray     ? services->CreateGrayImage(width, height, resolution, 0)
                                 : services->CreateColorImage(width, height, resolution, 0);
}

// The better an image, the more of the others can be made of it.
TEST(PageObjects, Images)
{
    // The checks lean on the order of the image types: black and white, gray, color. A gray
    // source, for instance, must give the first two, and null for color.
    for (const auto source : {IT_BlackWhite, IT_Gray, IT_Color}) {
        SCOPED_TRACE(source);
        const auto image = createImage(source, 30, 20, 100);
        const auto page = IPageObjects::Create(image);
        EXPECT_EQ(page->GetBestAvailableImage(), image);
        for (const auto type : {IT_BlackWhite, IT_Gray, IT_Color}) {
            const auto available = page->GetImage(type);
            ASSERT_EQ(available != nullptr, type <= source) << type;
            EXPECT_TRUE(!available || available->GetType() == type) << type;
        }
        EXPECT_EQ(page->GetContent()->GetPageRect(), CSRect(0, 0, 30, 20));
        EXPECT_EQ(page->GetContent()->GetResolution(), 100);
        EXPECT_TRUE(page->GetLanguageInfo()->Languages.empty());
    }
}

TEST(PageObjects, GetPageDarkness)
{
    const auto image = createImage(IT_Gray, 40, 40, 72);
    const auto writer = Vtl::CheckedCast<Image::IGrayImageWriter>(image->GetWriter());
    // Ten rows of 250 and thirty of 60 have a mean of 107.5, so the expected 60 shows that
    // darkness is no plain average: the value of the larger part wins.
    for (int y = 0; y < 40; ++y)
        std::fill_n(writer->GetWritableRow(y), 40, static_cast<unsigned char>(y < 10 ? 250 : 60));
    EXPECT_EQ(IPageObjects::Create(image)->GetPageDarkness(), 60);
}

TEST(PageObjects, RefusesWhatNoLoadedImageIs)
{
    EXPECT_EQ(ThrownError([] { IPageObjects::Create(createImage(IT_Gray, 30, 20, 71)); }), "InternalError");
    // The darkness test has 72 dpi accepted, so only the width of 0 is left to refuse here, and
    // only the pair of flags in the next case.
    EXPECT_EQ(ThrownError([] { IPageObjects::Create(createImage(IT_Gray, 0, 20, 72)); }), "InternalError");
    EXPECT_EQ(ThrownError([] {
        IPageObjects::Create(createImage(IT_Gray, 30, 20, 72), {.IsPhoto = true, .IsSynthetic = true});
    }),
        "InternalError");
}

// Two lines of ten words and a grid of hairlines. Skew counts from 0.57 degrees on, in Chinese from 0.29.
TEST(PageObjects, SkewedPageIsSetUprightIfAskedTo)
{
    // The expected skew is the turn with its sign changed, or 0 where the turn doesn't count: 0.45
    // degrees lie between the two limits, which gives 0 in English and -0.45 in Chinese.
    const struct {
        const char* language;
        double turn, skew;
    } cases[] = {{"en", 0, 0}, {"en", 0.45, 0}, {"zh", 0.45, -0.45}, {"en", -0.7, 0.7}, {"en", 3, -3}};
    for (const auto& [language, turn, skew] : cases) {
        SCOPED_TRACE(testing::Message() << language << ", " << turn);
        // At 216 dpi a point is 3 pixels, hence the factor 3 in the sizes below; hairlines a third
        // of a point thick are 1 pixel.
        CCanvas canvas(500, 400, 216);
        canvas.DrawColumn(50, 450, 60, 8, 14);
        for (int i = 0; i <= 5; ++i) {
            canvas.Fill(50, 200 + 30 * i, 450 + 1 / 3., 200 + 30 * i + 1 / 3.);
            canvas.Fill(50 + 80 * i, 200, 50 + 80 * i + 1 / 3., 350 + 1 / 3.);
        }
        canvas.Turn(turn);
        const Vtl::CPtr<ILanguageInfo> languages = new ILanguageInfo;
        languages->Languages = {language};
        for (const Image::TImageType type : {Image::IT_BlackWhite, Image::IT_Gray}) {
            const auto page =
                IPageObjects::Create(canvas.GetImage(type), {.LanguageInfo = languages, .ShouldDeskew = true});
            EXPECT_NEAR(page->GetSkewAngle().ToDouble(), skew, 0.1);
            const auto& rules = page->GetContent()->BlackSeparators;
            // Index 0 holds the horizontal rules, index 1 the vertical ones. The sizes are
            // asserted because the first rule of each is read next.
            ASSERT_EQ(rules[0]->Size(), 6);
            ASSERT_EQ(rules[1]->Size(), 6);
            EXPECT_NEAR((*rules[0])[0]->GetRect().Width(), 3 * 400, 6);
            EXPECT_NEAR((*rules[1])[0]->GetRect().Height(), 3 * 150, 6);
        }
    }
}

// A drawn page has objects only: what else every page has is made from them.
TEST(PageObjects, HandMadeContent)
{
    // A character is a cell of 10 by 10 pixels: three rows of eight make a page 80 wide and 30
    // high, so the transposed image is 30 wide.
    const auto content = DrawPage({"AAA  ###", //
        "     ###",                            //
        ".    ###"});
    const auto page = IPageObjects::Create(content);
    EXPECT_EQ(page->GetContent(), content);
    EXPECT_FALSE(page->HasSourceObjects());
    EXPECT_EQ(page->GetBestAvailableImage()->GetWidth(), 80);
    EXPECT_EQ(content->TransposedImage->GetWidth(), 30);
    ASSERT_EQ(content->DrawnComponents->Size(), 2); // the picture and the dot
    EXPECT_EQ((*content->DrawnComponents)[0]->BlackPixels, 30 * 30);

    // At 100 dpi pictures begin at 23 pixels: the dot is none. Rows of 8 pixels touch the next cell of text.
    const auto probability = [&](int image, const Vtl::CRect& rect) {
        return content->ProbabilityImages[image]->CalculateMeanPixelValue(*Image::CreateRegion(rect));
    };
    // The dot's cell starts at 20, but its rectangle at 24, a multiple of 8, so that it begins
    // with a row.
    const Vtl::CRect text{0, 0, 30, 10}, picture{50, 0, 80, 30}, dot{0, 24, 10, 30};
    EXPECT_EQ(probability(0, text), 1);
    EXPECT_EQ(probability(0, picture), 0);
    EXPECT_EQ(probability(1, text), 0);
    EXPECT_EQ(probability(1, picture), 1);
    EXPECT_EQ(probability(1, dot), 0);
    EXPECT_EQ(probability(2, text), 1);
}
