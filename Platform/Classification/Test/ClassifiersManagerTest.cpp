#include "Platform/Classification/ClassifiersManager.h"

#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;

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
