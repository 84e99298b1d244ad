#include "Platform/Classification/ClassifiersManager.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/ThrownError.h"

#include <cmath>
#include <gtest/gtest.h>

#include <numbers>

using namespace Velmora;

// One sample a case: the picture and the map of its words, whose bright areas are given.
TEST(DefaultModels, ChartClassifier)
{
    const auto makeImage = [](const Vtl::CArray<Vtl::CRect>& bright) {
        const auto image =
            Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")->CreateGrayImage(50, 50, 300, 1);
        const auto writer = Vtl::CheckedCast<Image::IGrayImageWriter>(image->GetWriter());
        for (const Vtl::CRect& rect : bright) {
            for (int y = rect.top; y < rect.bottom; ++y)
                std::fill(writer->GetWritableRow(y) + rect.left, writer->GetWritableRow(y) + rect.right, 128);
        }
        return image;
    };
    const struct {
        const char* what;
        Vtl::CArray<Vtl::CRect> ink, words;
        int quality;
    } cases[] = {
        {"blank", {}, {}, 0},
        {"bars over 40 x 25 pixels and no text", {{0, 0, 10, 25}, {30, 10, 40, 25}}, {}, 1024},
        {"a quarter of the area is text", {{0, 0, 10, 25}, {30, 10, 40, 25}}, {{10, 0, 20, 25}}, 512},
        {"more than half is text", {{0, 0, 40, 25}}, {{0, 0, 40, 13}}, 0},
        {"text beside the ink belongs to the area, too", {{0, 0, 20, 25}}, {{20, 0, 40, 5}}, 819},
        {"hardly any ink in 50 x 50 pixels", {{0, 0, 49, 1}, {49, 49, 50, 50}}, {}, 1024},
        {"still less", {{0, 0, 48, 1}, {49, 49, 50, 50}}, {}, 0},
    };
    const CImageClassifier* const classifier =
        CClassifiersManager::GetObject()->GetRleImageClassifier(u"TextColumnAnalysis", u"TextColumnAnalysis.ChartArc");
    Vtl::CArray<CImageClassifier::CSample> samples;
    for (const auto& judged : cases)
        samples.Add({makeImage(judged.ink), makeImage(judged.words)});
    Vtl::CArray<CQuality> qualities{CQuality(5)};
    classifier->EstimateProbability(samples, classifier->GetTargetAssociatedWith(u"Positive"), qualities);
    ASSERT_EQ(qualities.Size(), samples.Size());
    for (int i = 0; i < samples.Size(); ++i)
        EXPECT_EQ(qualities[i], cases[i].quality) << cases[i].what;
    EXPECT_EQ(ThrownError([&] { classifier->GetTargetAssociatedWith(u"Negative"); }), "InternalError");
}

TEST(DefaultModels, ObjectsLocator)
{
    // Models outlive the memory manager of who asks first.
    const CObjectsOnImageLocator* locator;
    {
        Vtl::CStackManager memory(4096);
        const Vtl::CMemoryManagerSwitcher switcher(&memory);
        locator = CClassifiersManager::GetObject()->GetObjectsOnImageLocator(u"LocateBusinessObjects", u"Locator");
    }

    // A letter at 100 dpi; an inch is 72 points.
    ::Test::CCanvas page(612, 792, 100);
    const auto ring = [](double x, double y) { return std::abs(std::hypot(x - 0.5, y - 0.5) - 0.48) < 0.02 ? 255 : 0; };
    const auto frame = [](double x, double y) {
        return std::max(std::abs(x - 0.5), std::abs(y - 0.5)) > 0.48 ? 255 : 0;
    };
    const auto scrawl = [](double x, double y) {
        const double phase = 6 * std::numbers::pi * x;
        return std::abs(y - 0.5 - 0.46 * std::sin(phase)) < 0.025 * std::hypot(1, 2.6 * std::cos(phase)) ? 255 : 0;
    };
    page.Paint(36, 36, 252, 252, ring);   // 3 inches: too large
    page.Paint(288, 36, 396, 144, frame); // seals have no corners
    page.DrawText(72, 360, "Yours faithfully", {36});
    page.Paint(72, 396, 216, 439.2, scrawl); // 2 x 0.6 inches
    page.Paint(360, 432, 468, 540, ring);    // 1.5 inches
    const Vtl::CRect scrawlRect{100, 550, 300, 610}, ringRect{500, 600, 650, 750};

    for (const auto type : {Image::IT_BlackWhite, Image::IT_Gray}) {
        const auto image = page.GetImage(type);
        Vtl::CArray<CLocatedObject> found(3);
        locator->LocateOnRect(image, {0, 0, 850, 1100}, found);
        ASSERT_EQ(found.Size(), 2);
        EXPECT_TRUE(found[0].Target.IsAssociatedWith(Vtl::UnicodeStr(PO_Signature)));
        EXPECT_GT(CalcIOU(found[0].Rect, scrawlRect), 0.9);
        EXPECT_EQ(found[0].Confidence, 256);
        EXPECT_TRUE(found[1].Target.IsAssociatedWith(Vtl::UnicodeStr(PO_Seal)));
        EXPECT_GT(CalcIOU(found[1].Rect, ringRect), 0.9);
        EXPECT_EQ(found[1].Confidence, 400);

        // Half a seal is none.
        locator->LocateOnRect(image, {0, 0, 575, 1100}, found);
        EXPECT_EQ(found.Size(), 1);
    }
}

TEST(ObjectsLocator, CalcIOU)
{
    const Vtl::CRect rect{0, 0, 20, 10};
    EXPECT_EQ(CalcIOU(rect, rect), 1);
    EXPECT_EQ(CalcIOU(rect, {10, 0, 30, 10}), 1 / 3.);
    EXPECT_EQ(CalcIOU(rect, {20, 0, 30, 10}), 0);
    EXPECT_EQ(CalcIOU({}, {5, 5, 5, 9}), 0);
    // 32-bit areas overflow.
    EXPECT_EQ(CalcIOU({0, 0, 100000, 100000}, {0, 0, 100000, 50000}), 0.5);
}
