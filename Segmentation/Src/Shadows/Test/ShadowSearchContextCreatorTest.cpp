/*
 * Checks how kept and cut rectangles are derived from the weighed objects of a page, and how large
 * objects are split between them. A test fills Context with items and Weights with their qualities
 * at the same index. A creator then builds a search context from a selection of borders, from the
 * text kernel, or from the rules close to the border. What weighs enough is kept, and what lies
 * beyond a border is cut.
 */
#include "Shadows/Context/ShadowSearchContextCreator.h"

#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::RectsOfAll;

namespace {

using CRects = std::vector<CSRect>;

// A page of 1000 x 600 pixels with lines 10 pixels high, so that objects of 100 pixels are large.
struct CSearchedPage : Test::CPlacedPage {
    CSearchedPage()
    {
        Context.HorzLines = Context.VertLines = new CLineFragments;
        Context.TextHeight = 10;
    }
    // Certain content.
    void AddTextKernelItem(const CSRect& rect)
    {
        // Items and weights are matched by index, so the two lists have to grow together. The
        // rectangle grows to enclose the items.
        Context.TextKernel.Items.Add(&*AddWord(rect));
        Context.TextKernel.Rect |= rect;
        Weights.TextKernelItems.Add(CQuality::BestQuality);
    }
    // The region objects live only until this returns, so the creator is passed to a callback and
    // isn't handed out. They are collected anew on each call and thus take in rules added since
    // the last one.
    template<class TCreate>
    auto Create(TCreate create, bool useRegionBounds = false) const
    {
        const CRegionObjects objects(*Content, *Region);
        return create(CShadowSearchContextCreator(*Region, *Content, useRegionBounds, Context, objects));
    }
    CShadowSearchContext CreateHypothesisContext(const CShadowContextSelection& selection) const
    {
        // The threshold of 922 is inclusive: an item that weighs 922 is taken for content, one of
        // 921 is not.
        return Create([&](const CShadowSearchContextCreator& creator) {
            return creator.CreateHypothesisContext(Weights, CQuality(922), selection);
        });
    }

    CShadowContextObjects Context;
    CShadowObjectWeights Weights;
};

}

// Content up to column 500, shadow from column 700 on.
TEST(ShadowSearchContextCreator, CutsLargeObjectsWhereContentAndShadowBegin)
{
    // Pieces come in the order content, shadow, rest: 400 to 800 gives 400 to 500, 700 to 800 and
    // then the 200 columns between. With 5 of 155 columns in the content an object stays whole,
    // while 100 of 200 are enough for a cut. At 99 by 99 pixels the first one is just below large.
    const struct {
        const char* what;
        CSRect object;
        CRects pieces;
    } cases[] = {
        {"small enough", {450, 200, 549, 299}, {{450, 200, 549, 299}}},
        {"all in the content", {300, 200, 500, 220}, {{300, 200, 500, 220}}},
        {"hardly in the content", {495, 200, 650, 220}, {{495, 200, 650, 220}}},
        {"half in the content", {400, 200, 600, 220}, {{400, 200, 500, 220}, {500, 200, 600, 220}}},
        {"in both", {400, 200, 800, 220}, {{400, 200, 500, 220}, {700, 200, 800, 220}, {500, 200, 700, 220}}},
        {"in the shadow", {600, 200, 800, 220}, {{700, 200, 800, 220}, {600, 200, 700, 220}}},
    };
    for (const auto& [what, rect, pieces] : cases) {
        SCOPED_TRACE(what);
        CSearchedPage page;
        const Vtl::CPtr<CInvertedZone> zone = new CInvertedZone(rect);
        zone->Quality = CQuality(700);
        page.Content->InvertedZones->Add(zone);
        const Vtl::CPtr<CWordFragment> blot = page.Add(rect, 300, 200);
        blot->IsInverted = true;
        const CRectangularArea text({0, 0, 500, 600});
        page.Context.TextKernel.Items = {&text};
        page.Weights.TextKernelItems = {CQuality(922)};
        const CShadowBorderHypothesis border(700, page.Content->GetPageRect(), {}, true);
        CShadowContextSelection selection;
        selection.BorderHypotheses[S_Right] = &border;

        const CShadowSearchContext context = page.CreateHypothesisContext(selection);
        EXPECT_EQ(RectsOfAll(*context.WordFragments), pieces);
        EXPECT_EQ(RectsOfAll(*context.InvertedZones), pieces);
        for (const auto& piece : *context.WordFragments) {
            EXPECT_TRUE(piece->IsInverted);
            EXPECT_EQ(piece->TextQuality, 300);
            EXPECT_EQ(piece->PunctuationQuality, 200);
        }
        EXPECT_EQ((*context.InvertedZones)[0]->Quality, 700);
    }
}

TEST(ShadowSearchContextCreator, TakesWhatIsHeavyEnoughForContent)
{
    CSearchedPage page;
    page.AddTextKernelItem({200, 100, 300, 110});
    page.AddTextKernelItem({200, 120, 300, 130});
    page.Weights.TextKernelItems[1] = CQuality(921);
    // A box counts with the rules that stick out of it.
    page.AddRule({190, 200, 410, 202});
    CSeparatorsBox box{{200, 200, 400, 300}, {}};
    // The rule reaches 10 pixels past the box on the left and on the right, which widens the kept
    // columns from 200 to 400 to 190 to 410.
    box.Sides[S_Top].Separators.Add(&*(*page.Content->BlackSeparators[0])[0]);
    page.Context.SeparatorsBoxes.Add(box);
    page.Weights.SeparatorsBoxes = {CQuality(922)};
    // Nothing speaks for this table.
    page.Context.TableHypotheses.Add({{{500, 200, 600, 300}, HS_RuledFrame}, CQuality()});
    page.Weights.TableHypotheses = {CQuality::UndefinedQuality};
    const CLineFragment line(page.AddWord({900, 100, 910, 300}));
    page.Context.VerticalTextLines = {&line};
    page.Weights.VerticalTextLines = {CQuality(1000)};

    EXPECT_EQ(page.CreateHypothesisContext({}).KeptRects,
        (Vtl::CArray<CSRect>{{200, 100, 300, 110}, {190, 200, 410, 300}, {900, 100, 910, 300}}));
}

TEST(ShadowSearchContextCreator, TakesWhatLiesBeyondABorderForShadow)
{
    const struct {
        TSide side;
        int position;
        CSRect beyond;
    } cases[] = {
        {S_Left, 100, {0, 0, 100, 600}},
        {S_Top, 100, {0, 0, 1000, 100}},
        {S_Right, 400, {400, 0, 1000, 600}},
        {S_Bottom, 400, {0, 400, 1000, 600}},
    };
    for (const auto& [side, position, beyond] : cases) {
        CSearchedPage page;
        const CShadowBorderHypothesis border(position, page.Content->GetPageRect(), {}, IsVerticalSide(side));
        CShadowContextSelection selection;
        selection.BorderHypotheses[side] = &border;
        EXPECT_EQ(page.CreateHypothesisContext(selection).CutRects, Vtl::CArray<CSRect>{beyond});
    }
}

// A rule that reaches out of the text keeps what lies along it.
TEST(ShadowSearchContextCreator, KeepsTheTextKernelWithTheRulesThatCrossItsBounds)
{
    CSearchedPage page;
    page.AddTextKernelItem({200, 100, 800, 110});
    page.AddTextKernelItem({200, 490, 800, 500});
    page.AddRule({700, 300, 900, 302});
    page.AddRule({300, 300, 400, 302});
    const CShadowSearchContext context = page.Create([&](const CShadowSearchContextCreator& creator) {
        return creator.CreateTextKernelContext(page.Weights, CQuality(922));
    });
    EXPECT_EQ(
        context.KeptRects, (Vtl::CArray<CSRect>{{200, 100, 800, 110}, {200, 490, 800, 500}, {700, 300, 900, 302}}));
    // The kept rule doesn't move the cuts: they still start at the kernel's right edge of 800, so
    // columns 800 to 900 of the rule are in both lists.
    EXPECT_EQ(context.CutRects,
        (Vtl::CArray<CSRect>{{0, 0, 1000, 100}, {0, 500, 1000, 600}, {0, 0, 200, 600}, {800, 0, 1000, 600}}));
}

TEST(ShadowSearchContextCreator, KeepsWhatRulesCloseToTheBorderSurround)
{
    const auto create = [](const CShadowSearchContextCreator& creator) {
        return creator.CreateBorderSeparatorsContext();
    };
    CSearchedPage page;
    EXPECT_FALSE(page.Create(create));

    const auto add = [&page](const CSRect& rect) {
        page.AddRule(rect);
        // Horizontal rules are at index 0 and vertical ones at index 1, with the newest last, so
        // this finds the rule just added.
        const auto& rules = *page.Content->BlackSeparators[rect.Height() > rect.Width()];
        page.Context.BorderSeparators.Add(&*rules[rules.Size() - 1]);
    };
    add({10, 0, 12, 300});
    // Together the two rules cover the left side, and the one further in sets the bound: its inner
    // edge is 16, that of the other 12.
    add({14, 300, 16, 600});
    auto context = page.Create(create);
    ASSERT_TRUE(context);
    EXPECT_EQ(context->KeptRects, (Vtl::CArray<CSRect>{{16, 0, 1000, 600}}));

    // In the middle of the page it counts as the bottom one; in that of a region, it may be another.
    add({0, 299, 1000, 301});
    EXPECT_EQ(page.Create(create)->KeptRects, (Vtl::CArray<CSRect>{{16, 0, 1000, 299}}));
    // The middle of this region is row 400, so the same rule at 300 now lies in the upper half and
    // counts as the top one: what is kept starts at its lower edge, 301.
    page.Region = Image::CreateRegion({0, 200, 1000, 600});
    EXPECT_EQ(page.Create(create, /*useRegionBounds*/ true)->KeptRects, (Vtl::CArray<CSRect>{{16, 301, 1000, 600}}));
}
