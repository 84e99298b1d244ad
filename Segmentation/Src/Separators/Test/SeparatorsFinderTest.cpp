/*
 * Checks the search for separators in a region of a page, from the rules to the blocks and boxes
 * handed out. The tests cover the properties of single blocks, the move of frame sides out of the
 * list of blocks into a box, and the way back from a turned page to source coordinates. Blocks are
 * compared in the order in which the search returns them.
 */
#include "Separators/SeparatorsFinder.h"

#include "Separators/Test/RuledPage.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Test/Canvas.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;
using Corvaine::IPageObjects;

namespace {

CFoundSeparators findSeparators(const CRuledPage& page, const CSRect& searchRect)
{
    return CSeparatorsFinder(*IPageObjects::Create(page.Content)).FindSeparators(*Image::CreateRegion(searchRect));
}

CRects getBlockRects(const Vtl::CArray<Vtl::CPtr<Corvaine::ISeparatorBlock>>& blocks)
{
    CRects rects;
    for (const auto& block : blocks)
        rects.Add(GetRegionRect(*block->Region));
    return rects;
}

}

TEST(SeparatorsFinder, DescribesSeparators)
{
    const CSRect dotted(10, 5, 110, 7), vertical(200, 10, 203, 90), slanting(10, 20, 110, 25),
        shapeless(10, 60, 110, 62);
    // The second rule passes the search region by a single column, 301 against 300, and is left
    // out.
    CRuledPage page({vertical, {10, 80, 301, 82}});
    page.AddDotted(dotted)->IsInverted = true;
    page.AddBlack(slanting)->OwnRegion = CreateRegionFromSRects({{10, 20, 60, 23}, {60, 22, 110, 25}});
    // Its block must still get a region, made from the rectangle.
    page.AddBlack(shapeless)->OwnRegion = CreateEmptyRegion();
    page.AddWhite({250, 10, 260, 90});

    const auto [boxes, blocks] = findSeparators(page, {0, 0, 300, 300});
    EXPECT_TRUE(boxes.empty());
    // Black ones come before the dotted one, and among them horizontal before vertical. The white
    // one isn't reported.
    ASSERT_EQ(getBlockRects(blocks), (CRects{slanting, shapeless, vertical, dotted}));
    // Two runs of 50 by 3 pixels. The block keeps this shape, while its end points lie on the
    // middle row of the rectangle, 22 for rows 20 to 25.
    EXPECT_EQ(blocks[0]->Region->GetArea(), 300);
    EXPECT_EQ(
        std::pair(blocks[0]->StartPoint, blocks[0]->EndPoint), std::pair(Vtl::CPoint{10, 22}, Vtl::CPoint{110, 22}));
    EXPECT_EQ(
        std::pair(blocks[2]->StartPoint, blocks[2]->EndPoint), std::pair(Vtl::CPoint{201, 10}, Vtl::CPoint{201, 90}));
    EXPECT_EQ(
        std::tuple(blocks[2]->SeparatorType, blocks[2]->Thickness, blocks[2]->IsInverted), std::tuple(0, 3, false));
    EXPECT_EQ(
        std::tuple(blocks[3]->SeparatorType, blocks[3]->Thickness, blocks[3]->IsInverted), std::tuple(1, 2, true));
    EXPECT_EQ(blocks[3]->BlockMode, 0);
}

TEST(SeparatorsFinder, MovesFramesIntoBoxes)
{
    const CRects frame = Frame({100, 100, 300, 200});
    const CSRect rule(150, 150, 250, 152);
    const CRuledPage page(Together(frame, {rule}));

    const auto [boxes, blocks] = findSeparators(page, {0, 0, 300, 300});
    ASSERT_EQ(boxes.Size(), 1);
    EXPECT_EQ(
        getBlockRects(boxes[0]->Separators), (CRects{frame[S_Top], frame[S_Bottom], frame[S_Left], frame[S_Right]}));
    // The region of a box consists of its rules alone, without the space they enclose.
    EXPECT_TRUE(boxes[0]->Region->IsEqualTo(*CreateRegionFromSRects(frame)));
    EXPECT_EQ(getBlockRects(blocks), CRects{rule});

    // One column less cuts the top, bottom and right side, which all reach 300. They drop out, and
    // the left side returns to the plain blocks.
    const CFoundSeparators cut = findSeparators(page, {0, 0, 299, 300});
    EXPECT_TRUE(cut.Boxes.empty());
    EXPECT_EQ(getBlockRects(cut.Separators), (CRects{rule, frame[S_Left]}));
}

TEST(SeparatorsFinder, AnswersInSourceCoordinatesOnATurnedPage)
{
    CCanvas canvas(600, 400, 144);
    for (const CSRect& rule : Together(Frame({400, 200, 550, 300}), {{400, 350, 550, 352}}))
        canvas.Fill(rule.left, rule.top, rule.right, rule.bottom);
    // Page coordinates are twice those of the canvas: the frame from 400 to 550 lies at 800 to
    // 1100, and the rule in rows 350 to 352 has its middle at 702.
    const CRegionPtr region = Image::CreateRegion({700, 300, 1200, 800});
    const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite))
                          ->Derive(*region, Corvaine::RT_Clockwise, false, false, false);

    // The search runs on the turned page, but both the region given and the results are in the
    // coordinates before the turn.
    const auto [boxes, blocks] = CSeparatorsFinder(*page).FindSeparators(*region);
    ASSERT_EQ(boxes.Size(), 1);
    EXPECT_EQ(GetRegionRect(*boxes[0]->Region), CSRect(800, 400, 1100, 600));
    ASSERT_EQ(blocks.Size(), 1);
    EXPECT_EQ(std::pair(blocks[0]->StartPoint, blocks[0]->EndPoint),
        std::pair(Vtl::CPoint{800, 702}, Vtl::CPoint{1100, 702}));
}
