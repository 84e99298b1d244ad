/*
 * Checks which models ComputeEnabledModels picks for a page and where IsHugeImage draws its
 * limits. The parameters are default ones throughout, so only the page and its settings make the
 * difference between cases.
 */
#include "Entry/EnabledModels.h"

#include "Toolset/Test/LanguageSettings.h"
#include "Toolset/Test/SourcePicture.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

CDocumentModelKinds modelsFor(const ::Test::CPlacedPage& page, const Corvaine::CPageSettings& settings)
{
    return ComputeEnabledModels(
        *Corvaine::IPageObjects::Create(page.Content, settings), CPageAnalysisParams(), CTableAnalysisParams());
}

}

TEST(EnabledModels, IsHugeImage)
{
    // At resolution 300 a side of 21,300 is huge in either direction and one of 21,299 is not. The
    // area counts as well: 20,000 x 12,500 makes 250,000,000 and still passes, one row more does
    // not.
    EXPECT_FALSE(IsHugeImage({21'299, 100}, 300));
    EXPECT_TRUE(IsHugeImage({21'300, 100}, 300));
    EXPECT_TRUE(IsHugeImage({100, 21'300}, 300));
    EXPECT_FALSE(IsHugeImage({20'000, 12'500}, 300));
    EXPECT_TRUE(IsHugeImage({20'000, 12'501}, 300));
}

TEST(EnabledModels, AHugePageKeepsTheModelOfItsScriptAndGetsTextOnly)
{
    EXPECT_EQ(modelsFor(::Test::CPlacedPage({0, 0, 7100, 100}), ::Test::InLanguage("ar")),
        (CDocumentModelKinds{DMK_RtlModel, DMK_TextOnlyModel}));
}

TEST(EnabledModels, ARenderedDocumentHasShadowsOnlyIfItHoldsAScan)
{
    // For a synthetic page with a text layer, both the fragment and its picture must match the
    // page to keep the shadow model. A width of 999 instead of 1000 is enough to lose it, and so
    // is a picture of 1200 cropped to 1000.
    const CSRect whole{0, 0, 1000, 600}, smaller{0, 0, 999, 600};
    const struct {
        const char* What;
        bool IsSynthetic, HasTextLayer;
        CSRect Fragment, Picture;
        bool HasShadowModel;
    } cases[] = {
        {"a scan with a text layer", false, true, smaller, smaller, true},
        {"rendered, but without text", true, false, smaller, smaller, true},
        {"a document", true, true, smaller, whole, false},
        {"its picture is cropped to the page", true, true, whole, {0, 0, 1200, 600}, false},
        {"its picture is the page", true, true, whole, whole, true},
    };
    for (const auto& [what, isSynthetic, hasTextLayer, fragment, picture, hasShadowModel] : cases) {
        SCOPED_TRACE(what);
        ::Test::CPlacedPage page(whole);
        ::Test::AddSourcePicture(page, fragment, picture);
        if (hasTextLayer)
            page.Content->TextLayerFragments[0]->Add(page.AddWord({100, 100, 200, 120}));
        EXPECT_EQ(modelsFor(page, {.IsSynthetic = isSynthetic}).Has(DMK_ShadowModel), hasShadowModel);
    }
}
