/*
 * Tests when a page is read as empty, when that finding keeps other models from being tried, and
 * the measures of words and ink behind it. Some tests draw a page and run the generator on it. The
 * others put words or components straight into the content of a page and ask the calculator.
 */
#include "PageModels/EmptyPage/EmptyPageFeaturesCalculator.h"
#include "PageModels/EmptyPage/EmptyPageModelGenerator.h"
#include "PageModels/Test/PrintedPage.h"
#include "Toolset/Test/PlacedPage.h"
#include "Toolset/Test/PlacedWords.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;
using Test::CPlacedPage;
using Test::MakeContext;
using Test::Read;

namespace {

// Builds new page objects on each call, so the tests call it again after they have added words.
CDocumentModelContext makeContext(const CPlacedPage& page)
{
    CDocumentModelContext context;
    context.PageObjects = page.Create();
    context.SetRegion(page.Region);
    context.SetRxycPage(new CRxycPage(*page.Region, context.PageObjects));
    return context;
}

}

TEST(EmptyPageModel, StopsOthersOnlyWhereThereAreNoMoreThanSpecks)
{
    const auto drawNothing = [](CCanvas&) {};
    const auto drawSpecks = [](CCanvas& canvas) {
        // Eight specks on the diagonal, each one point wide, which is about 2 pixels at 150 dpi.
        for (int x = 20; x < 180; x += 20)
            canvas.Fill(x, x, x + 1, x + 1);
    };
    // One by four points, or about 2 by 8 pixels. The page still counts as empty, but the other
    // models get their chance.
    const auto drawStroke = [](CCanvas& canvas) { canvas.Fill(100, 100, 101, 104); };
    const auto drawText = [](CCanvas& canvas) { canvas.DrawColumn(20, 180, 50, 5, 13); };
    const struct {
        const char* What;
        std::function<void(CCanvas&)> Draw;
        bool IsEmpty, StopsOthers;
    } cases[] = {
        {"a blank page", drawNothing, true, true},
        {"specks", drawSpecks, true, true},
        {"a pencil stroke", drawStroke, true, false},
        {"text", drawText, false, false},
    };
    for (const auto& [what, draw, isEmpty, stopsOthers] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(200, 200, 150);
        draw(canvas);
        const Vtl::CPtr<CDocumentModelGenerator> generator = new CEmptyPageModelGenerator;
        generator->Initialize(MakeContext(canvas));
        const auto instance = generator->GetNextInstanceAtLeast(CQuality::WorstQuality);
        // Text may give no instance or a poor one, and both count as not empty.
        EXPECT_EQ(instance && instance->GetQuality() >= 512, isEmpty);
        EXPECT_EQ(generator->ShouldStopOthers(), stopsOthers);
        if (instance) {
            // However sure the instance is, it competes with the worst quality, so it doesn't win
            // over a reading with content.
            EXPECT_EQ(instance->GetCompetitionQuality(), CQuality::WorstQuality);
            EXPECT_TRUE(instance->GetFoundLayout()->GetBlocks().empty());
        }
    }
}

TEST(EmptyPageModel, AnEmptyRegionIsEmpty)
{
    CPlacedPage page;
    page.AddLine(100);
    CDocumentModelContext context = makeContext(page);
    // The line remains on the page, but the region no longer includes it.
    context.SetRegion(Image::CreateRegion({}));
    EXPECT_EQ(Read<CEmptyPageModelGenerator>(context)[0]->GetQuality(), CQuality::BestQuality);
}

// At 100 dpi 5 points are 6 pixels.
TEST(EmptyPageModel, MissingWordsCountAsSmallOnes)
{
    using CCalculator = CEmptyPageFeaturesCalculator;
    CPlacedPage page;
    EXPECT_EQ(CCalculator(makeContext(page)).CalculateMeanScore(CCalculator::WS_Promise, 4), 0);

    page.AddWord({100, 100, 154, 120});
    const CDocumentModelContext oneWord = makeContext(page);
    EXPECT_EQ(CCalculator(oneWord).GetBestScore(CCalculator::WS_Total), 1);
    EXPECT_EQ(CCalculator(oneWord).CalculateMeanScore(CCalculator::WS_Promise, 4), 0.75); // 54 of 54 + 3 * 6
    // Fewer than 16 words leave empty places, and an empty place counts as the worst.
    EXPECT_EQ(CCalculator(oneWord).GetWorstPromise(), 0);

    // A seventeenth word takes the place of the worst.
    for (int i = 1; i < CCalculator::MaxWordsCount; i++)
        page.Add({200, 30 * i, 300, 30 * i + 20}, i == 7 ? 100 : 1024);
    // All 16 places are taken now, and the worst word has 100 / 1024, about 0.098.
    EXPECT_LT(CCalculator(makeContext(page)).GetWorstPromise(), 0.1);
    page.AddWord({400, 100, 500, 120});
    EXPECT_EQ(CCalculator(makeContext(page)).GetWorstPromise(), 1);
}

TEST(EmptyPageModel, CountsTheInkOfAWholeScan)
{
    const CPlacedPage page({0, 0, 10000, 10000});
    const Vtl::CPtr<CRasterComponent> drawing = new CRasterComponent({0, 0, 10000, 10000});
    // Half of the 100 million pixels. Multiplying this count by as little as 43 would overflow a
    // 32-bit integer.
    drawing->BlackPixels = 50'000'000;
    page.Content->DrawnComponents->Add(drawing);
    EXPECT_EQ(CEmptyPageFeaturesCalculator(makeContext(page)).GetDrawnInk(), 0.5);
}

TEST(EmptyPageModel, ABlankOfADocumentsTextIsNoContent)
{
    const CPlacedPage page;
    // The word has no width and the component below has no height, so neither covers a single
    // pixel.
    page.Content->TextLayerFragments[0]->Add(::Test::PlaceWord({100, 100, 100, 120}));
    page.Content->RasterComponents->Add(new CRasterComponent({100, 100, 120, 100}));
    const CDocumentModelContext context = makeContext(page);
    EXPECT_EQ(CEmptyPageFeaturesCalculator(context).CountSourceWords(), 0);
    EXPECT_EQ(CEmptyPageFeaturesCalculator(context).GetDrawnAreaLessInk(), 0);
}
