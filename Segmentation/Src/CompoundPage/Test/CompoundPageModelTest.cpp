/*
 * Runs the generator for compound pages on pages painted at 150 dpi and looks at the areas, their
 * kinds and their found layout, and at how the search reports its progress. The last test needs no
 * search: it builds an instance by hand from two areas of known size. The canvas is drawn in
 * points, while regions are in pixels, so expected places are converted before they are compared.
 */
#include "CompoundPage/CompoundPageDocumentModelGenerator.h"

#include "CompoundPage/CompoundPageDocumentModelInstance.h"
#include "FoundLayout/FoundTableBlock.h"
#include "Models/DocumentModelGeneratorCache.h"
#include "Models/Test/ScriptedGenerator.h"
#include "PageModels/Test/PrintedPage.h"
#include "Toolset/Src/Numbers/Units.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CCanvas;
using ::Test::MakeContext;

namespace {

using TPageSplit = ICompoundPageSearch::TPageSplit;

// A headline, an article in three columns, a boxed table, and a second article in two columns.
CCanvas drawNewspaper()
{
    CCanvas page(500, 700, 150);
    page.DrawText(60, 60, "The harbour opens again", {.Size = 30, .IsBold = true});
    // The baselines start at 95 and are 12 points apart, so the last of the 16 lines stands at 95
    // + 15 * 12 = 275. The test below expects the first area to reach at least that far.
    for (const double left : {40, 190, 340})
        page.DrawColumn(left, left + 125, 95, 16, 12);
    page.DrawFrame(40, 305, 465, 405);
    // The last row stands at 325 + 5 * 14 = 395, still inside the frame, which ends at 405.
    for (int row = 0; row < 6; ++row) {
        page.DrawText(60, 325 + 14 * row, "Herring");
        page.DrawText(200, 325 + 14 * row, std::to_string(1204 + 321 * row));
        page.DrawText(340, 325 + 14 * row, std::to_string(88 + 13 * row));
    }
    for (const double left : {40, 265})
        page.DrawColumn(left, left + 200, 435, 18, 12);
    return page;
}

Vtl::CPtr<CCompoundPageDocumentModelGenerator> start(const CDocumentModelContext& context)
{
    const Vtl::CPtr<CCompoundPageDocumentModelGenerator> generator = new CCompoundPageDocumentModelGenerator;
    generator->Initialize(context);
    return generator;
}

}

TEST(CompoundPageModel, ReadsAPageAreaByArea)
{
    const auto instance = start(MakeContext(drawNewspaper()))->GetNextInstanceAtLeast(CQuality::WorstQuality);
    // The instance is dereferenced below, so a missing one must end the test here.
    ASSERT_NE(instance, nullptr);
    const struct {
        int Top, Bottom; // of what stands there, in points
        TDocumentModelKind Kind;
    } expected[] = {
        {40, 275, DMK_MultyColumnModel}, {305, 405, DMK_SingleColumnModel}, {430, 639, DMK_MultyColumnModel}};
    const auto& areas = dynamic_cast<const CCompoundPageDocumentModelInstance&>(*instance).GetAreaInstances();
    ASSERT_EQ(areas.Size(), 3);
    for (int i = 0; i < 3; i++) {
        const CSInterval rows = GetRows(GetRegionRect(*areas[i]->GetRegion()));
        // An area may be larger than what stands in it, so its rows need only contain the expected
        // ones. 275 points at 150 dpi are about 573 pixels.
        EXPECT_TRUE(Contains(rows, {PointsToPixels(expected[i].Top, 150), PointsToPixels(expected[i].Bottom, 150)}))
            << rows;
        EXPECT_EQ(areas[i]->GetKind(), expected[i].Kind);
    }
    // The frame and its rows must come out as one table, not as several or as plain text.
    EXPECT_EQ(CollectFoundBlocks<CFoundTableBlock>(areas[1]->GetFoundLayout()->GetBlocks()).Size(), 1);
}

TEST(CompoundPageModel, ReadsADarkAreaLightOnDark)
{
    CCanvas page(500, 700, 150);
    for (const double left : {40, 190, 340})
        page.DrawColumn(left, left + 125, 60, 12, 12);
    page.DrawFrame(40, 225, 465, 285);
    for (int row = 0; row < 3; ++row) {
        for (const double left : {60, 200, 340})
            page.DrawText(left, 245 + 14 * row, "Herring");
    }
    // The fill reaches beyond the text on all sides: the columns run from 50 to 450 and their last
    // line stands at 365 + 22 * 12 = 629. The text is drawn with darkness 0 on top of it, so the
    // fill must come first.
    page.Fill(30, 340, 475, 652);
    for (const double left : {50, 265})
        page.DrawColumn(left, left + 185, 365, 23, 12, {.Darkness = 0});
    const auto instance = start(MakeContext(page))->GetNextInstanceAtLeast(CQuality::WorstQuality);
    ASSERT_NE(instance, nullptr);
    const auto& areas = dynamic_cast<const CCompoundPageDocumentModelInstance&>(*instance).GetAreaInstances();
    // The dark area is the lowest on the page and thus the last of the areas. Both of its columns
    // must be marked as inverted.
    const auto texts = CollectFoundBlocks<CFoundTextBlock>(areas.back()->GetFoundLayout()->GetBlocks());
    ASSERT_EQ(texts.Size(), 2);
    EXPECT_TRUE(texts[0]->IsInverted && texts[1]->IsInverted);
}

TEST(CompoundPageModel, APageOfOneKindIsLeftToTheOthers)
{
    CCanvas page(500, 700, 150);
    page.DrawColumn(40, 460, 60, 50, 12);
    const auto search = start(MakeContext(page));
    EXPECT_EQ(search->EstimateWork(), 256);
    // Null from a single call doesn't mean that the search is over: work is still estimated
    // afterwards, though less. GetNextInstanceAtLeast then shows that nothing follows.
    EXPECT_EQ(search->GetNextInstance(CQuality::WorstQuality), nullptr);
    EXPECT_EQ(search->EstimateWork(), 129); // the others go first
    EXPECT_EQ(search->GetNextInstanceAtLeast(CQuality::WorstQuality), nullptr);
    EXPECT_FALSE(search->IsInstanceEmitted());
}

// Two generators share one context and the module cache. What the first has found out must be
// known to the second before that one is asked for an instance.
TEST(CompoundPageModel, WhoReplaysItKnowsHowFarTheSearchIs)
{
    CDocumentModelGeneratorCache::CreateModuleCache();
    const CDocumentModelContext context = MakeContext(drawNewspaper());
    const auto search = start(context), replay = start(context);
    while (search->GetPageSplit() == TPageSplit::None)
        search->GetNextInstance(CQuality::WorstQuality);
    // Kept now, because the first search goes on below, while the second is compared with this
    // state both before and after its own step.
    const TPageSplit split = search->GetPageSplit();
    EXPECT_EQ(replay->GetPageSplit(), split);
    EXPECT_NE(search->GetNextInstanceAtLeast(CQuality::WorstQuality), nullptr);
    // One step is enough here, since the first search has already come to an instance.
    EXPECT_NE(replay->GetNextInstance(CQuality::WorstQuality), nullptr);
    EXPECT_EQ(replay->GetPageSplit(), split); // its rivals have yet to be told
    EXPECT_TRUE(replay->IsInstanceEmitted());
    // The checks above are all EXPECT, which let the test go on after a failure, so the cache is
    // destroyed in any case. An ASSERT would leave it behind for other tests.
    CDocumentModelGeneratorCache::DestroyModuleCache();
}

TEST(CompoundPageInstance, GathersItsAreasInOrder)
{
    struct CAreaInstance : CTextInstance {
        CAreaInstance(const CDocumentModelGenerator& generator, const CSRect& rect, int lineHeight)
            : CTextInstance(generator, 900, Image::CreateRegion(rect)), LineHeight(lineHeight)
        {
        }
        int GetMeanLineHeight() const override { return LineHeight; }
        const int LineHeight;
    };
    // The script only supplies a generator with a context and a region; the areas themselves are
    // made by hand.
    const auto generator = StartScript({{1000}});
    const CSRect left(0, 0, 20, 10), right(20, 0, 60, 10);
    // The left area has 200 pixels and the right one 400, so the right height wins. A height of -1
    // stands for none: then the other area decides, and if both lack one, so does the page.
    const struct {
        int LeftHeight, RightHeight, Height;
    } cases[] = {{20, 40, 40}, {20, -1, 20}, {-1, -1, -1}}; // the larger area decides
    for (const auto& [leftHeight, rightHeight, height] : cases) {
        const Vtl::CPtr<CDocumentModelInstance> page =
            new CCompoundPageDocumentModelInstance(*generator, CQuality(800), generator->GetContext().GetRegion(),
                {new CAreaInstance(*generator, left, leftHeight), new CAreaInstance(*generator, right, rightHeight)});
        EXPECT_EQ(page->GetMeanLineHeight(), height);
        const CFoundBlocks blocks = page->GetFoundLayout()->GetBlocks();
        ASSERT_EQ(blocks.Size(), 2);
        EXPECT_EQ(blocks[0]->GetRect(), left);
        EXPECT_EQ(blocks[1]->GetRect(), right);
        // 200 and 400 pixels, without loss or overlap.
        EXPECT_EQ(page->GetCoveredRegion()->GetArea(), 600);
    }
}
