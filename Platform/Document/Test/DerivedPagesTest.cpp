#include "Platform/Document/PageObjects.h"
#include "Platform/Document/PageObjectsBuilder.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace Corvaine;
using Image::CreateRegion;
using Test::CCanvas;
using Vtl::CPtr;
using Vtl::CRect;

namespace {

// All that is black on a page, in its own coordinates.
CPtr<Image::IRegion> findInk(const IPageObjects& page)
{
    const auto services = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices");
    return services->CreateInkRegion(page.GetContent()->ExtendedImage->GetImage());
}

struct CStep {
    CRect region;
    int rotation = RT_None;
    bool isMirrored = false, isInverted = false;
};

// A page of 40 x 30 pixels at 72 dpi with a mark of 4 x 3. On a light page the mark is dark; else it is light and lies
// in a dark zone.
constexpr CRect wholePage{0, 0, 40, 30}, zone{4, 2, 24, 22}, mark{10, 5, 14, 8};

CPtr<Image::IImage> drawMark(bool isLight)
{
    CCanvas canvas(40, 30, 72);
    if (isLight)
        canvas.Fill(zone.left, zone.top, zone.right, zone.bottom);
    canvas.Fill(mark.left, mark.top, mark.right, mark.bottom, isLight ? 0 : 255);
    return canvas.GetImage(Image::IT_BlackWhite);
}

}

TEST(DerivedPages, AMarkGoesWhereItShouldAndBack)
{
    const struct {
        const char* what;
        std::vector<CStep> steps;
        CRect markOnPage;
        Vtl::CSize pageSize;
    } cases[] = {
        {"part of the page", {{zone}}, {6, 3, 10, 6}, {20, 20}},
        {"a region that reaches beyond the page", {{{-50, 4, 50, 50}}}, {10, 1, 14, 4}, {40, 26}},
        {"mirrored", {{wholePage, RT_None, true}}, {26, 5, 30, 8}, {40, 30}},
        {"turned clockwise", {{wholePage, RT_Clockwise}}, {22, 10, 25, 14}, {30, 40}},
        {"turned counter-clockwise", {{wholePage, RT_CounterClockwise}}, {5, 26, 8, 30}, {30, 40}},
        {"turned upside down", {{wholePage, RT_UpsideDown}}, {26, 22, 30, 25}, {40, 30}},
        {"inverted", {{zone, RT_None, false, true}}, {6, 3, 10, 6}, {20, 20}},
        {"inverted and turned", {{zone, RT_CounterClockwise, false, true}}, {3, 10, 6, 14}, {20, 20}},
        {"mirrored, then turned", {{wholePage, RT_None, true}, {wholePage, RT_CounterClockwise}}, {5, 10, 8, 14},
            {30, 40}},
        {"turned, then a part of it inverted", {{wholePage, RT_CounterClockwise}, {zone, RT_None, false, true}},
            {3, 10, 6, 14}, {20, 20}},
        {"a part, then a region around it", {{zone}, {wholePage, RT_None, true}}, {10, 3, 14, 6}, {20, 20}},
        {"inverted twice", {{zone, RT_None, false, true}, {zone, RT_None, false, true}}, {6, 3, 10, 6}, {20, 20}},
    };
    for (const auto& [what, steps, markOnPage, pageSize] : cases) {
        SCOPED_TRACE(what);
        const auto inversions = std::ranges::count(steps, true, &CStep::isInverted);
        CPtr<IPageObjects> page = IPageObjects::Create(drawMark(inversions == 1));
        for (const CStep& step : steps)
            page = page->Derive(*CreateRegion(step.region), step.rotation, step.isMirrored, false, step.isInverted);

        EXPECT_EQ(page->GetIntermediateRegion()->GetBoundingRect(), (CRect{0, 0, pageSize.width, pageSize.height}));
        const auto ink = findInk(*page);
        EXPECT_TRUE(ink->IsRectangle());
        EXPECT_EQ(ink->GetBoundingRect(), markOnPage);

        CRect rect = mark;
        page->ConvertToPage(rect);
        EXPECT_EQ(rect, markOnPage);
        page->ConvertToSource(rect);
        EXPECT_EQ(rect, mark);
        page->ConvertToSource(*ink);
        EXPECT_TRUE(ink->IsEqualTo(*CreateRegion(mark)));
    }
}

// Light ink in a dark zone that isn't a rectangle: what lies outside mustn't turn black.
TEST(DerivedPages, OutsideOfTheRegionIsWhite)
{
    const auto page = IPageObjects::Create(drawMark(/*isLight*/ true));
    const auto region = CreateRegion(zone);
    region->SubtractRect({15, 2, 24, 12});
    EXPECT_TRUE(findInk(*page->Derive(*region, RT_None, false, false, true))->IsEqualTo(*CreateRegion({6, 3, 10, 6})));

    const auto derived = page->Derive(*region, RT_Clockwise, false, false, false);
    EXPECT_TRUE(derived->GetAreaRegion()->IsEqualTo(*region));
    EXPECT_EQ(ThrownError([&] {
        derived->Derive(*CreateRegion({15, 2, 24, 12}), RT_None, false, false, false);
    }),
        "InternalError");
}

// The gray image follows every step, too: edges between tones are found in it.
TEST(DerivedPages, GrayImage)
{
    CCanvas canvas(40, 30, 72);
    canvas.Fill(mark.left, mark.top, mark.right, mark.bottom);
    const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_Gray));
    const auto derived = page->Derive(*CreateRegion(zone), RT_CounterClockwise, true, false, false);
    // In the zone the mark lies at 6, 3, 10, 6; the mirror takes it to 10, 3, 14, 6.
    const CRect markOnPage{3, 6, 6, 10};
    EXPECT_EQ(findInk(*derived)->GetBoundingRect(), markOnPage);
    const auto services = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices");
    for (const auto& edges : derived->GetContent()->GradientImages) {
        const CRect rect = services->CreateInkRegion(edges->GetImage())->GetBoundingRect();
        CRect around = markOnPage;
        around.InflateRect(1, 1);
        EXPECT_FALSE(rect.IsEmpty());
        EXPECT_TRUE(around.Contains(rect));
    }
}

TEST(DerivedPages, Deskewed)
{
    CCanvas canvas(400, 300, 150);
    const auto whole = CreateRegion({0, 0, 833, 625});
    const auto blank = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    EXPECT_EQ(blank->Derive(*whole, RT_None, false, true, false)->GetSkewAngle().ToDouble(), 0);

    canvas.DrawColumn(60, 340, 60, 16, 12);
    canvas.Turn(2); // clockwise, so that it has to be turned back the other way
    const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    EXPECT_EQ(page->GetSkewAngle().ToDouble(), 0);
    const auto derived = page->Derive(*whole, RT_None, false, true, false);
    EXPECT_NEAR(derived->GetSkewAngle().ToDouble(), -2, 0.1);
    EXPECT_NEAR(Velmora::CPageObjectsBuilder::FindSkew(derived->GetContent()->ExtendedImage->GetImage()), 0, 0.1);

    // No pixel is lost on the way there and back.
    const auto ink = findInk(*derived);
    derived->ConvertToSource(*ink);
    EXPECT_TRUE(ink->IsEqualTo(*findInk(*page)));

    // Deskewed once more it hardly turns.
    EXPECT_NEAR(derived->Derive(*whole, RT_None, false, true, false)->GetSkewAngle().ToDouble(), 0, 0.1);

    // The edges of what is derived further slant as much.
    const auto mirrored = derived->Derive(*whole, RT_None, true, false, false);
    EXPECT_EQ(mirrored->GetSkewAngle(), derived->GetSkewAngle());
}

// 32,767 x 600 pixels, turned by a degree, are 32,772 pixels wide.
TEST(DerivedPages, DeskewedPageIsNoLongerThanImagesCanBe)
{
    constexpr int width = 32767, height = 600, textWidth = 3000;
    CCanvas canvas(width, height, 72);
    canvas.Paint(0, 0, textWidth, height, [](double x, double y) {
        const double line = (y * height - x * textWidth * std::tan(M_PI / 180)) / 30;
        return line - std::floor(line) < 0.3 ? 255 : 0;
    });
    const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    const auto derived = page->Derive(*CreateRegion({0, 0, width, height}), RT_None, false, true, false);
    EXPECT_NEAR(derived->GetSkewAngle().ToDouble(), -1, 0.1);
    const int derivedWidth = derived->GetContent()->GetPageRect().Width();
    EXPECT_LE(derivedWidth, width);
    EXPECT_GT(derivedWidth, width - 20);
}

TEST(DerivedPages, CreateRecognizer)
{
    struct CTestRecognizer : IRecognizer {
        bool IsAvailable() const override { return true; }
        CPtr<CRecognizedText> RecognizeRect(const CRect&, bool isInverted, bool, int) override
        {
            wasInverted = isInverted;
            return new CRecognizedText;
        }
        bool wasInverted = false;
    };
    const CPtr<CTestRecognizer> recognizer = new CTestRecognizer;
    const auto page = IPageObjects::Create(drawMark(/*isLight*/ true));
    EXPECT_FALSE(page->CreateRecognizer(nullptr)->IsAvailable());

    // Dark text on an inverted page is light on the source, also where the page is turned afterwards.
    const auto inverted = page->Derive(*CreateRegion(zone), RT_None, false, false, true);
    const auto turned = inverted->Derive(*CreateRegion(zone), RT_Clockwise, false, false, false);
    const auto invertedRecognizer = inverted->CreateRecognizer(page->CreateRecognizer(recognizer));
    for (const auto& each : {invertedRecognizer, turned->CreateRecognizer(invertedRecognizer)}) {
        EXPECT_TRUE(each->IsAvailable());
        each->RecognizeRect(mark, false, false, 0);
        EXPECT_TRUE(recognizer->wasInverted);
        each->RecognizeRect(mark, true, false, 0);
        EXPECT_FALSE(recognizer->wasInverted);
    }
}

TEST(DerivedPages, SkewOfLightTextOnADarkPageIsFound)
{
    CCanvas canvas(400, 300, 150);
    canvas.DrawColumn(60, 340, 60, 16, 12);
    canvas.Turn(2);
    const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    const auto dark = page->Derive(*page->GetAreaRegion(), RT_None, false, true, true);
    EXPECT_NEAR(dark->GetSkewAngle().ToDouble(), -2, 0.1);
}

TEST(DerivedPages, WideDarkBorderDoesntHideTheSkew)
{
    CCanvas canvas(595, 842, 300);
    canvas.DrawColumn(130, 465, 200, 36, 12);
    canvas.Turn(1.3);
    canvas.Fill(0, 0, 595, 150);
    canvas.Fill(0, 690, 595, 842);
    canvas.Fill(0, 0, 100, 842);
    canvas.Fill(495, 0, 595, 842);
    EXPECT_NEAR(Velmora::CPageObjectsBuilder::FindSkew(canvas.GetImage(Image::IT_BlackWhite)), -1.3, 0.1);
}
