#include "Shadows/ShadowHypothesesGenerator.h"

#include "Shadows/Test/MadeSearch.h"
#include "Toolset/Src/Geometry/Intervals.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CMadeSearch;

namespace {

// A context whose content is the text of the page.
CShadowContextObjects makeContext(CMadeSearch& page)
{
    CShadowContextObjects context;
    context.TextKernel.Rect = CMadeSearch::Text;
    for (const auto& word : *page.Content->WordFragments) {
        if (Contains(CMadeSearch::Text, word->GetRect()))
            context.TextKernel.Items.Add(word);
    }
    context.HorzLines = page.MakeContext().HorizontalLines;
    context.VertLines = new CLineFragments;
    context.TextHeight = CMadeSearch::TextHeight;
    return context;
}

Vtl::CArray<int> getKeptRights(const CShadowHypotheses& hypotheses)
{
    Vtl::CArray<int> rights;
    for (const auto& hypothesis : hypotheses)
        rights.Add(hypothesis->Result.KeptRect.right);
    return rights;
}

}

TEST(ShadowHypothesesGenerator, TriesOnlyWhatMayMakeADifference)
{
    CMadeSearch page;
    page.AddTextLine({850, 220, 900, 240}); // a note, or a bit of the next page
    const auto objects = page.Create();
    const auto generate = [&](const CShadowContextObjects& context) {
        return getKeptRights(CShadowHypothesesGenerator(*page.Region, objects, false, context).Generate());
    };

    // With the text as content, and with the text kernel alone.
    CShadowContextObjects context = makeContext(page);
    EXPECT_EQ(generate(context), (Vtl::CArray<int>{900, 800}));

    // A border outside of what was kept can't change it.
    const CSRect pageRect = page.Content->GetPageRect();
    context.BorderHypotheses[S_Right].emplace(950, pageRect, CIntervals(), true);
    EXPECT_EQ(generate(context), (Vtl::CArray<int>{900, 800}));

    // One through it is tried, but only once: the top border lies outside again.
    context.BorderHypotheses[S_Right].emplace(830, pageRect, CIntervals(), true);
    context.BorderHypotheses[S_Top].emplace(20, pageRect, CIntervals(), false);
    EXPECT_EQ(generate(context), (Vtl::CArray<int>{900, 800, 800}));

    context.TextKernel.Rect = {};
    EXPECT_EQ(generate(context), Vtl::CArray<int>());
}

TEST(ShadowHypothesesGenerator, CanKeepTheWholeRegion)
{
    CMadeSearch page;
    page.Add({0, 0, 60, 600}, 0);
    const CShadowContextObjects context = makeContext(page);
    const auto objects = page.Create();
    const auto hypothesis =
        CShadowHypothesesGenerator(*page.Region, objects, false, context).GenerateWholeRegionHypothesis();
    ASSERT_TRUE(hypothesis);
    EXPECT_EQ(hypothesis->Result.KeptRect, page.Content->GetPageRect());
}

// Beside its upper part there is a blot.
TEST(ShadowHypothesesGenerator, LooksAroundARegionThatIsNoRectangle)
{
    CMadeSearch page;
    page.Add({900, 20, 950, 80}, 0);
    page.Region = Image::CreateRegion({0, 0, 850, 600});
    page.Region->UniteWith(*Image::CreateRegion({0, 90, 1000, 600}));
    const CShadowContextObjects context = makeContext(page);
    const auto objects = page.Create();
    const auto hypothesis =
        CShadowHypothesesGenerator(*page.Region, objects, false, context).GenerateWholeRegionHypothesis();
    ASSERT_TRUE(hypothesis);
    EXPECT_EQ(hypothesis->SearchContext.WordFragments->Size(), page.Content->WordFragments->Size());
}
