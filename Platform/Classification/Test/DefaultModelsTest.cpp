#include "Platform/Classification/ClassifiersManager.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <numbers>

using namespace Velmora;

namespace {

struct CCase {
    const char* what;
    std::map<Vtl::CUnicodeString, double> features; // the others are 0
    int quality;                                    // of the model's first target
};

CObjectFeatures makeFeatures(const CCase& judged, const CFeaturesSet& set)
{
    CTempObjectFeatures features;
    for (int i = 0; i < set.Size(); ++i) {
        const auto found = judged.features.find(set.GetName(i));
        features.AddFeatureValue(set.GetName(i), found != judged.features.end() ? found->second : 0);
    }
    return features.ToObjectFeatures();
}

}

TEST(DefaultModels, Classifiers)
{
    const struct {
        const char16_t* family;
        const char16_t* name;
        const char16_t* target;
        std::vector<CCase> cases;
    } models[] = {
        {u"Pictures", u"Pictures.PictureVsText", u"2",
            {{"text", {{u"TextInk", 0.95}}, 0}, {"photo", {{u"TextInk", 0.02}}, 1024},
                {"ruled table", {{u"TextInk", 0.55}}, 383}}},
        {u"Pictures", u"Pictures.PictureDescriptive", u"2",
            {{"text", {{u"TextInk", 0.95}, {u"Ink", 0.1}, {u"ShorterSide", 90}}, 0},
                {"photo", {{u"TextInk", 0.02}, {u"Ink", 0.4}, {u"ShorterSide", 90}}, 1024},
                {"ruled table", {{u"TextInk", 0.55}, {u"Ink", 0.08}, {u"ShorterSide", 90}}, 383},
                {"dark border of a scan", {{u"Ink", 0.97}, {u"ShorterSide", 90}}, 128},
                {"icon", {{u"Ink", 0.4}, {u"ShorterSide", 9}}, 256},
                {"nearly blank area", {{u"Ink", 0.004}, {u"ShorterSide", 90}}, 256}}},
        {u"Handwrite", u"HandwritingVsText", u"5",
            {{"signature", {{u"LargestPart", 0.6}, {u"StrokeToSide", 0.04}}, 1024},
                {"printed word of three letters", {{u"LargestPart", 0.57}, {u"StrokeToSide", 0.09}}, 341},
                {"line of print", {{u"LargestPart", 0.1}, {u"StrokeToSide", 0.04}}, 0}}},
        {u"Handwrite", u"HandwritingVsPicture", u"5",
            {{"signature", {{u"StrokeToSide", 0.04}, {u"Ink", 0.12}, {u"PartsCount", 4}}, 1024},
                {"halftone", {{u"StrokeToSide", 0.04}, {u"Ink", 0.45}, {u"PartsCount", 200}}, 0},
                {"hatching", {{u"StrokeToSide", 0.04}, {u"Ink", 0.12}, {u"PartsCount", 75}}, 256},
                {"thin frame", {{u"StrokeToSide", 0.004}, {u"Ink", 0.01}, {u"PartsCount", 1}}, 0}}},
    };
    for (const auto& [family, name, target, cases] : models) {
        const auto classifier = CClassifiersManager::GetObject()->GetClassifier(family, name);
        ASSERT_NE(classifier, nullptr);
        const int index = classifier->GetTargetIndexAssociatedWith(target);
        for (const CCase& judged : cases) {
            SCOPED_TRACE(Vtl::ToUtf8(name) + ": " + judged.what);
            EXPECT_EQ(classifier->EstimateProbability(makeFeatures(judged, classifier->GetFeaturesSet()), index),
                judged.quality);
        }
    }
}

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

namespace {

class CTrainedClassifier final : public IClassifier {
public:
    const CFeaturesSet& GetFeaturesSet() const override { return set; }
    int GetTargetIndexAssociatedWith(const Vtl::CUnicodeString&) const override { return 0; }
    CQuality EstimateProbability(const CObjectFeatures&, int) const override { return CQuality(700); }
    int Classify(const CObjectFeatures&) const override { return 0; }

private:
    const CFeaturesSet set;
};

}

TEST(ClassifiersManager, ATrainedModelTakesTheDefaultsPlace)
{
    const Vtl::CUnicodeString family = u"Handwrite", name = u"HandwritingVsText";
    auto& manager = *CClassifiersManager::GetObject();
    const IClassifier* const original = manager.GetClassifier(family, name);
    const Vtl::CPtr<const IModel> trained = new CTrainedClassifier;
    manager.Register(family, name, trained);
    EXPECT_EQ(manager.GetClassifier(family, name), trained);
    EXPECT_NE(manager.GetClassifier(family, u"HandwritingVsPicture"), trained);

    EXPECT_EQ(original->GetTargetIndexAssociatedWith(u"5"), 0); // still there for who holds a plain pointer
    manager.Register(family, name, original);
    EXPECT_EQ(manager.GetClassifier(family, name), original);
    EXPECT_EQ(ThrownError([&] { manager.Register(family, name, nullptr); }), "InternalError");
}

TEST(ClassifiersManager, UnknownModels)
{
    auto& manager = *CClassifiersManager::GetObject();
    const Vtl::CUnicodeString family = u"TextColumnAnalysis", name = u"TextColumnAnalysis.ChartArc";
    EXPECT_EQ(manager.GetClassifier(name, family), nullptr);
    EXPECT_EQ(manager.GetClassifier(family, name), nullptr); // it judges images
    EXPECT_EQ(manager.GetRegressor(u"Pictures", u"Pictures.PictureVsText"), nullptr);
    EXPECT_EQ(
        ThrownError([&] { manager.GetRleImageClassifier(u"Pictures", u"Pictures.PictureVsText"); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { manager.GetObjectsOnImageLocator(family, u"Locator"); }), "InternalError");
}
