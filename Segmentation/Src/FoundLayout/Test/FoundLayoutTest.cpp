/*
 * Checks the tree of found blocks: how a container gets its rectangle from its children, which
 * regions a block accepts, in what order a layout lists its blocks, and that a copied tree is
 * independent. The helpers build blocks from plain rectangles, so a test can write a whole tree as
 * one expression.
 */
#include "FoundLayout/FoundLayout.h"

#include "Toolset/Test/PlacedPage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

namespace Velmora {
namespace {

Vtl::CPtr<CFoundBlock> textAt(const CSRect& rect)
{
    return new CFoundTextBlock(Image::CreateRegion(rect));
}

Vtl::CPtr<CFoundContainerBlock> containerOf(const CFoundBlocks& blocks)
{
    const Vtl::CPtr<CFoundContainerBlock> container = new CFoundContainerBlock;
    for (const auto& block : blocks)
        container->AddBlock(block);
    return container;
}

TEST(FoundBlock, ContainerIsTheRectangleAroundItsChildren)
{
    // The empty container adds nothing to the rectangle here, but as the only child it is an
    // error. The region is the full rectangle, including the space between the texts.
    const auto container = containerOf({textAt({10, 10, 20, 20}), textAt({30, 5, 40, 15}), containerOf({})});
    EXPECT_EQ(container->GetRect(), CSRect(10, 5, 40, 20));
    EXPECT_TRUE(container->GetRegion().IsEqualTo(*Image::CreateRegion({10, 5, 40, 20})));

    EXPECT_EQ(ThrownError([] { containerOf({containerOf({})}); }), "InternalError");
}

TEST(FoundBlock, HoistKeepsAContainerOnlyForSeveralBlocks)
{
    const auto single = textAt({0, 0, 10, 10});
    const auto pair = containerOf({textAt({0, 20, 10, 30}), textAt({0, 40, 10, 50})});
    CFoundLayout layout;
    // The empty container leaves nothing, the single block goes to the root without its container,
    // and the pair keeps its own.
    for (const auto& container : {containerOf({}), containerOf({single}), pair})
        layout.Root->Hoist(container);
    EXPECT_EQ(layout.Root->GetChildren(), (CFoundBlocks{single, pair}));
}

TEST(FoundBlock, RegionMustBeOnePart)
{
    const CRegionPtr twoParts = CreateRegionFromSRects({{0, 0, 10, 10}, {20, 0, 30, 10}});
    for (const CRegionPtr& region : {twoParts, CreateEmptyRegion()}) {
        EXPECT_EQ(ThrownError([&] { CFoundTextBlock block(region); }), "InternalError");
        EXPECT_EQ(ThrownError([&] { CFoundPictureBlock block(region); }), "InternalError");
        EXPECT_EQ(ThrownError([&] { CFoundChartBlock block(region); }), "InternalError");
    }
    // An empty string means that nothing was thrown: a handwritten mark may consist of several
    // parts.
    EXPECT_EQ(ThrownError([&] { CFoundHandwrittenMarkBlock block(twoParts); }), "");
}

TEST(FoundLayout, BlocksComeDepthFirstWithoutContainers)
{
    CFoundLayout layout;
    EXPECT_TRUE(layout.GetBlocks().empty());

    const CFoundBlocks blocks = {textAt({0, 90, 10, 99}), new CFoundPictureBlock(Image::CreateRegion({0, 0, 10, 10})),
        textAt({0, 50, 10, 60}), new CFoundChartBlock(Image::CreateRegion({0, 20, 10, 30}))};
    // The first text lies lowest and still comes first, because the order is that of the tree and
    // not of the positions.
    layout.Root = containerOf({blocks[0], containerOf({blocks[1], containerOf({blocks[2]})}), blocks[3]});
    EXPECT_EQ(layout.GetBlocks(), blocks);
    EXPECT_EQ(::Test::RectsOfAll(CollectFoundBlocks<CFoundTextBlock>(blocks)),
        (std::vector<CSRect>{{0, 90, 10, 99}, {0, 50, 10, 60}}));
}

TEST(FoundLayout, CopyCanBeChangedWithoutTheOriginal)
{
    const Vtl::CPtr<CFoundTextBlock> original =
        new CFoundTextBlock(Image::CreateRegion({0, 0, 10, 10}), {.Kind = FTK_Caption, .IsInverted = true});
    CFoundLayout copy;
    copy.Root = Vtl::CheckedCast<CFoundContainerBlock>(containerOf({containerOf({original})})->Copy());

    const auto texts = CollectFoundBlocks<CFoundTextBlock>(copy.GetBlocks());
    ASSERT_EQ(texts.Size(), 1);
    EXPECT_EQ(texts[0]->Kind, FTK_Caption);
    EXPECT_EQ(copy.Root->GetRect(), original->GetRect());
    // The text sits two containers deep, so this fails if the copy shares blocks at a lower level.
    texts[0]->IsInverted = false;
    EXPECT_TRUE(original->IsInverted);
}

}
}
