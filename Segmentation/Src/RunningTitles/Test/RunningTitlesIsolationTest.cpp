/*
 * Checks how much other things on the page speak against a title. For headers it is a word in the
 * same strip that belongs neither to the title nor to the body, and its area counts. For titles at
 * the side it is a column of words between the title and a rule, and the evenness of their
 * distances counts.
 */
#include "RunningTitles/RunningTitlesIsolation.h"

#include "RunningTitles/Test/ReadTitles.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPlacedPage;

namespace {

CDocumentModelContext makeContext(const CPlacedPage& page)
{
    CDocumentModelContext context;
    context.PageObjects = page.Create();
    context.SetRegion(page.Region);
    return context;
}

}

TEST(RunningTitlesIsolation, WordsBesideHeaders)
{
    const auto rate = [](const CSRect& word) {
        CPlacedPage page;
        page.AddWord(word);
        const CDocumentModelContext context = makeContext(page);
        const auto header = ::Test::MakeReadTitle(context.PageObjects, S_Top, {{100, 20, 300, 40}});
        return CalculateHeadersAndFootersIsolation(context, *Image::CreateRegion({0, 40, 1000, 600}), {header}, {});
    };
    EXPECT_EQ(rate({150, 20, 250, 40}), CQuality::BestQuality) << "part of the header";
    EXPECT_EQ(rate({150, 100, 250, 120}), CQuality::BestQuality) << "part of the body";
    EXPECT_EQ(rate({500, 20, 505, 25}), CQuality::BestQuality) << "a speck";
    // 400 pixels, between 35 and 1090 for text, and between 70 and 3270 for anything.
    EXPECT_EQ(rate({500, 20, 520, 40}), 812);
    // In the case before, the shares left are (1090 - 400) / 1055 = 0.65 and (3270 - 400) / 3200 =
    // 0.90. Their product is 0.587, and 512 + 0.587 * 512 = 812. This word has 16000 pixels,
    // beyond both ranges, so just the 512 remains.
    EXPECT_EQ(rate({500, 0, 900, 40}), 512);
}

// A title 15 pixels wide along the left side, and a rule down the page beside it.
TEST(RunningTitlesIsolation, LineNumbersAreNoTitles)
{
    // With a height of 12, tops 30 apart leave gaps of 18 pixels each, as line numbers do. The
    // tops 100, 122 and 194 leave 122 - 112 = 10 and 194 - 134 = 60.
    const struct {
        const char* What;
        Vtl::CArray<int> Tops; // of words 12 pixels high between the title and the rule
        CQuality Quality;
    } cases[] = {
        {"nothing", {}, CQuality::BestQuality},
        {"words at even distances", {100, 130, 160, 190}, CQuality::WorstQuality},
        {"words at distances of 10 and 60 pixels", {100, 122, 194}, CQuality::BestQuality},
    };
    for (const auto& [what, tops, quality] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        const CSRect titleRect(20, 100, 35, 300);
        // Made on a page of its own, so that the page under test gets the title as a vertical
        // fragment and not as a horizontal word too.
        const auto letters = CPlacedPage().AddWord(titleRect);
        letters->IsVertical = true;
        // In vertical text the kernel is measured across the line, so it runs from left to right
        // and not from top to bottom.
        letters->KernelStart = titleRect.left;
        letters->KernelEnd = titleRect.right;
        page.Content->VertWordFragments->Add(letters);
        page.AddRule({80, 50, 82, 550});
        for (const int top : tops)
            page.AddWord({45, top, 60, top + 12});

        const CDocumentModelContext context = makeContext(page);
        EXPECT_EQ(CSideTitlesIsolation(context, titleRect, S_Left).Calculate({0, 600}), quality);
    }
}
