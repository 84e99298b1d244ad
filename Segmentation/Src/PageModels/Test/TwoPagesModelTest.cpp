/*
 * Tests how a spread of two pages is told from one page with two columns, and in what order its
 * halves are read. The first two tests draw text columns around the middle of a canvas, start the
 * generator on them and ask for its claims or its instance. The last needs no drawn page: it
 * builds layouts of one block each and rates the seam between them.
 */
#include "FoundLayout/FoundLayout.h"
#include "PageModels/Test/PrintedPage.h"
#include "PageModels/TwoPages/TwoPagesDocumentModelGenerator.h"
#include "PageModels/TwoPages/TwoPagesDocumentModelInstance.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;
using Test::MakeContext;

namespace {

// Both columns keep half the gutter's width from the middle at 400 points: with 60 they cover 50
// to 370 and 430 to 750.
CDocumentModelContext drawSpread(double gutterWidth, const char* language = "en")
{
    CCanvas canvas(800, 500, 150);
    canvas.DrawColumn(50, 400 - gutterWidth / 2, 60, 30, 13);
    canvas.DrawColumn(400 + gutterWidth / 2, 750, 60, 30, 13);
    CDocumentModelContext context = MakeContext(canvas, language);
    context.EnabledModels = DMK_TextOnlyModel;
    return context;
}

Vtl::CPtr<CDocumentModelGenerator> start(const CDocumentModelContext& context)
{
    const Vtl::CPtr<CDocumentModelGenerator> generator = new CTwoPagesDocumentModelGenerator;
    generator->Initialize(context);
    return generator;
}

template<class TBlock>
Vtl::CPtr<CFoundLayout> makeLayout(const CSRect& rect)
{
    const Vtl::CPtr<CFoundLayout> layout = new CFoundLayout;
    layout->Root->AddBlock(new TBlock(Image::CreateRegion(rect)));
    return layout;
}

}

TEST(TwoPagesModel, ReadsThePagesInTheDirectionOfTheLanguage)
{
    for (const auto& [language, isLeftFirst] : {std::pair("en", true), {"ar", false}}) {
        SCOPED_TRACE(language);
        const auto generator = start(drawSpread(60, language));
        EXPECT_TRUE(generator->ShouldStopOthers());
        const auto instance = generator->GetNextInstanceAtLeast(CQuality::WorstQuality);
        ASSERT_NE(instance, nullptr);
        const CFoundBlocks blocks = instance->GetFoundLayout()->GetBlocks();
        ASSERT_EQ(blocks.Size(), 2);
        // At 150 dpi, 400 points are 833 pixels and the height of 500 points is 1042.
        const CSRect leftPage(0, 0, 833, 1042); // up to the middle, at 400 points
        EXPECT_EQ(Contains(leftPage, blocks[0]->GetRect()), isLeftFirst);
        EXPECT_EQ(Contains(leftPage, blocks[1]->GetRect()), !isLeftFirst);
        // The one instance has been taken, so not even the worst quality can be reached any more.
        EXPECT_FALSE(generator->CanReach(CQuality::WorstQuality));
    }
}

TEST(TwoPagesModel, LeavesOtherPagesToOtherModels)
{
    const auto isClaimed = [](const CDocumentModelContext& context) {
        const auto generator = start(context);
        return generator->ShouldStopOthers() || generator->CanReach(CQuality::WorstQuality);
    };
    EXPECT_FALSE(isClaimed(drawSpread(20))) << "columns of one page";

    // The region ends at pixel 800, before the middle at 833. It holds the left column, which ends
    // near 771, and nothing of the right one, which starts near 896.
    CDocumentModelContext leftHalf = drawSpread(60);
    leftHalf.SetRegion(Image::CreateRegion({0, 0, 800, 1000}));
    EXPECT_FALSE(isClaimed(leftHalf));
}

// At 72 dpi a pixel is a point. The gutter takes the columns 300 to 319.
TEST(TwoPagesModel, WhatCouldRunOverTheSeamLowersTheQuality)
{
    const CSRect text(100, 100, 310, 200);
    const auto rate = [](const Vtl::CPtr<CFoundLayout>& first, const Vtl::CPtr<CFoundLayout>& second) {
        return CalculateSeamQuality(*first, *second, {300, 320}, 72);
    };
    // The first text ends at 310, so the other's left edge sets the gap: 310 leaves none, and 318
    // leaves 8 pixels, which give 512 of 1024.
    const auto textsAt = [&](const CSRect& other) {
        return rate(makeLayout<CFoundTextBlock>(text), makeLayout<CFoundTextBlock>(other));
    };
    EXPECT_EQ(textsAt({310, 100, 500, 200}), CQuality::WorstQuality) << "one text";
    EXPECT_EQ(textsAt({318, 100, 500, 200}), 512) << "the same, half of 16 points apart";
    EXPECT_EQ(textsAt({345, 100, 500, 200}), CQuality::BestQuality) << "too far from the gutter";
    EXPECT_EQ(textsAt({310, 200, 500, 300}), CQuality::BestQuality) << "no common rows";

    const auto texts = makeLayout<CFoundTextBlock>(text), pictures = makeLayout<CFoundPictureBlock>(text);
    EXPECT_EQ(rate(texts, makeLayout<CFoundPictureBlock>({310, 100, 500, 200})), CQuality::BestQuality);
    // Half for the same rows, half for no gap.
    EXPECT_EQ(rate(pictures, makeLayout<CFoundPictureBlock>({310, 100, 500, 200})), 1024 - 256);
}
