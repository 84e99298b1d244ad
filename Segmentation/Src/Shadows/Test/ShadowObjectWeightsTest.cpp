#include "Shadows/ShadowObjectWeights.h"

#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// A page of 1000 x 600 pixels with one good line of text, as wide as it is high 30 times.
struct CWeighedPage : Test::CPlacedPage {
    CWeighedPage()
    {
        const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
        lines->Add(new CLineFragment(AddWord({200, 300, 800, 320})));
        Context.HorzLines = lines;
        Context.VertLines = new CLineFragments;
        Context.TextHeight = 20;
        Context.TextKernel.Rect = {200, 100, 800, 500};
    }
    CShadowObjectWeights Weigh() const { return WeighShadowContextObjects(Create(), Context); }

    CShadowContextObjects Context;
};

CHandwrittenText handwritingOver(const CSRect& rect)
{
    CWordFragment word(rect);
    word.RasterInfo = Test::CPlacedPage::SolidInk(rect);
    return {word, /*isSeed*/ true};
}

}

TEST(ShadowObjectWeights, OfTextKernelItemsFallForRulesBeyondThePageUnderHandwriting)
{
    CWeighedPage page;
    const CSRect inside(300, 200, 400, 202), outside(10, 200, 50, 202);
    page.AddRule(inside);
    page.AddRule(outside);
    const auto& rules = *page.Content->BlackSeparators[0];
    page.Context.TextKernel.Items = {page.Content->WordFragments->begin()[0], rules[0], rules[1]};
    page.Context.BorderHypotheses[S_Left].emplace(100, page.Content->GetPageRect(), CIntervals(), true);
    EXPECT_EQ(page.Weigh().TextKernelItems, (Vtl::CArray<CQuality>{CQuality(1024), CQuality(256), CQuality(229)}));

    page.Context.HandwrittenTexts = {handwritingOver(outside), handwritingOver(outside)};
    EXPECT_EQ(page.Weigh().TextKernelItems, (Vtl::CArray<CQuality>{CQuality(1024), CQuality(256), CQuality(14)}));
}

// The middle of an object tells its side, and on the line it isn't beyond.
TEST(ShadowObjectWeights, KnowWhatLiesBeyondEachBorder)
{
    const struct {
        TSide side;
        int position;
        CSRect beyond, onLine, inside;
    } cases[] = {
        {S_Left, 130, {110, 500, 140, 520}, {120, 290, 140, 310}, {130, 100, 150, 120}},
        {S_Right, 870, {860, 500, 890, 520}, {860, 290, 880, 310}, {850, 100, 870, 120}},
        {S_Top, 100, {800, 80, 820, 110}, {490, 90, 510, 110}, {100, 100, 120, 120}},
        {S_Bottom, 500, {800, 490, 820, 520}, {490, 490, 510, 510}, {100, 480, 120, 500}},
    };
    for (const auto& [side, position, beyond, onLine, inside] : cases) {
        SCOPED_TRACE(side);
        CWeighedPage page;
        page.Context.BorderHypotheses[side].emplace(
            position, page.Content->GetPageRect(), CIntervals(), IsVerticalSide(side));
        const CRectangularArea areas[] = {CRectangularArea(beyond), CRectangularArea(onLine), CRectangularArea(inside)};
        page.Context.TextKernel.Items = {&areas[0], &areas[1], &areas[2]};
        EXPECT_EQ(page.Weigh().TextKernelItems, (Vtl::CArray<CQuality>{CQuality(918), CQuality(1024), CQuality(1024)}));
    }
}

// 30 heights of good text make a full table; a frame without text is none, whatever the threshold.
TEST(ShadowObjectWeights, OfTablesNeedText)
{
    CWeighedPage page;
    const auto addTable = [&page](const CSRect& rect) {
        page.Context.TableHypotheses.Add({{rect, HS_RuledFrame}, {}});
    };
    addTable({190, 280, 810, 340});
    addTable({190, 400, 810, 460});
    addTable({190, 280, 650, 340}); // three quarters of the line: 22 heights
    addTable({190, 280, 500, 340}); // half of it: 15
    EXPECT_EQ(page.Weigh().TableHypotheses,
        (Vtl::CArray<CQuality>{CQuality(1024), CQuality(), CQuality(1024), CQuality(682)}));

    page.Add({200, 285, 520, 299}, 0); // ink that is no text, 4,480 of 37,200 pixels
    EXPECT_EQ(page.Weigh().TableHypotheses[0], CQuality(543));
}
