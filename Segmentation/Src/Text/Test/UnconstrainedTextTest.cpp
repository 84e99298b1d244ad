/*
 * Checks that a block of additional text measures its line height across the text and keeps its
 * region to itself, and that the unconstrained text built from it estimates lines and gap and
 * moves between pages. Plain rectangles become one-word lines through makeLine and a block through
 * makeBlock, which can turn the same case on its side, so one set of expected numbers serves both
 * directions.
 */
#include "Text/UnconstrainedText.h"
#include "Platform/Document/TextOrientation.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

namespace Velmora {

namespace {

struct CLine {
    CSRect Rect;
    int Quality = 1024;
};

Vtl::CPtr<const CLineFragment> makeLine(const CLine& line)
{
    const Vtl::CPtr<CWordFragment> word = new CWordFragment(line.Rect);
    word->TextQuality = CQuality(line.Quality);
    return new CLineFragment(word);
}

// Vertical: the same with x and y exchanged.
CAdditionalTextBlock makeBlock(std::vector<CLine> lines, bool isVertical = false)
{
    // The constructor takes the whole rectangle, so the bounds are gathered before any line is
    // added.
    CSRect bounds;
    for (CLine& line : lines) {
        line.Rect = isVertical ? Transposed(line.Rect) : line.Rect;
        bounds |= line.Rect;
    }
    CAdditionalTextBlock block(bounds, false, isVertical);
    for (const CLine& line : lines)
        block.AddLine(makeLine(line));
    return block;
}

Vtl::CPtr<Corvaine::IPageObjects> makePage()
{
    return Corvaine::IPageObjects::Create(Vtl::CPtr<CPageContent>(new CPageContent({0, 0, 400, 300}, 100)));
}

// Together they span 10, 10, 110, 50 but leave the part right of column 60 and below row 30 empty,
// so region and rectangle can be told apart.
const std::vector<CLine> stairs = {{{10, 10, 110, 30}}, {{10, 30, 60, 50}}};

CRegionPtr makeStairsRegion()
{
    return CreateRegionFromSRects({stairs[0].Rect, stairs[1].Rect});
}

}

TEST(AdditionalTextBlock, LongAndGoodLinesGiveTheHeight)
{
    // At full quality the 300 wide line outweighs both shorter ones and gives 40. At quality 256
    // it no longer does, and the middle height of 22 is expected.
    const struct {
        const char* what;
        std::vector<CLine> lines;
        int height;
    } cases[] = {
        {"one long line against two", {{{0, 0, 100, 20}}, {{0, 30, 100, 52}}, {{0, 60, 300, 100}}}, 40},
        {"the long one is poor", {{{0, 0, 100, 20}}, {{0, 30, 100, 52}}, {{0, 60, 300, 100}, 256}}, 22},
        {"all are worthless", {{{0, 0, 300, 40}, 0}, {{0, 50, 100, 70}, 0}}, 20},
    };
    for (const auto& [what, lines, height] : cases) {
        SCOPED_TRACE(what);
        for (const bool isVertical : {false, true})
            EXPECT_EQ(makeBlock(lines, isVertical).GetLineHeight(), height);
    }
}

TEST(AdditionalTextBlock, HeightFollowsTheLines)
{
    CAdditionalTextBlock block({0, 0, 300, 100}, false, false);
    EXPECT_EQ(ThrownError([&] { block.GetLineHeight(); }), "InternalError");
    block.AddLine(makeLine({{0, 0, 100, 20}}));
    // Asked between the two AddLine calls, so that an answer kept from here would show up as wrong
    // after the second line.
    EXPECT_EQ(block.GetLineHeight(), 20);
    block.AddLine(makeLine({{0, 60, 300, 100}}));
    EXPECT_EQ(block.GetLineHeight(), 40);
}

TEST(AdditionalTextBlock, RegionIsItsOwnAndFillsTheRectangle)
{
    CAdditionalTextBlock block = makeBlock(stairs);
    EXPECT_TRUE(block.GetRegion()->IsEqualTo(*Image::CreateRegion({10, 10, 110, 50})));
    // The upper step ends at row 30, short of the block's bottom at 50, so it is refused, and the
    // failure must leave the block without a region.
    EXPECT_EQ(ThrownError([&] { block.SetRegion(*Image::CreateRegion(stairs[0].Rect)); }), "InternalError");
    EXPECT_FALSE(block.HasRegion());

    const CRegionPtr region = makeStairsRegion();
    block.SetRegion(*region);
    // Neither a change to the region passed in nor one to a region handed out may reach the
    // block's own.
    region->Inflate(1, 1);
    block.GetRegion()->Inflate(1, 1);
    EXPECT_TRUE(block.GetRegion()->IsEqualTo(*makeStairsRegion()));
}

TEST(AdditionalTextBlock, CopyHasAllButTheSeparators)
{
    const Vtl::CPtr<const CBlackSeparator> rule = new CBlackSeparator;
    CAdditionalTextBlock block = makeBlock(stairs);
    block.SetRegion(*makeStairsRegion());
    block.AddSeparator(&*rule);

    const CAdditionalTextBlock copy(block);
    EXPECT_EQ(copy.GetLines(), block.GetLines());
    EXPECT_TRUE(copy.GetRegion()->IsEqualTo(*makeStairsRegion()));
    EXPECT_TRUE(copy.GetSeparators().empty());
}

TEST(UnconstrainedText, EstimatesLinesAndGap)
{
    // The count is covered rows over line height: 29 / 20 rounds to 1, 30 / 20 to 2. In the first
    // case 101 - 60 = 41 blank rows over two gaps round to 21. In the last, 80 / 20 makes four
    // lines, and 1 / 3 of a row is raised to a gap of 1.
    const struct {
        const char* what;
        std::vector<CLine> lines;
        int count, gap;
    } cases[] = {
        {"three lines, in any order", {{{0, 90, 100, 110}}, {{0, 10, 100, 30}}, {{0, 50, 100, 70}}}, 3, 21},
        {"side by side and a little out of step", {{{0, 0, 100, 20}}, {{110, 9, 200, 29}}}, 1, -1},
        {"half a line out of step", {{{0, 0, 100, 20}}, {{110, 10, 200, 30}}}, 2, 1},
        {"no white between them", {{{0, 0, 300, 20}}, {{0, 20, 100, 80}}}, 4, 1},
    };
    for (const auto& [what, lines, count, gap] : cases) {
        SCOPED_TRACE(what);
        for (const bool isVertical : {false, true}) {
            const auto text = CUnconstrainedText::BuildFromRegion(makeBlock(lines, isVertical), false, makePage());
            EXPECT_EQ(text->GetLinesCount(), count);
            EXPECT_EQ(text->GetLineGap(), gap);
        }
    }
}

TEST(UnconstrainedText, MovesToAnotherPageWithoutItsBlock)
{
    const auto page = makePage();
    const auto mirrored = page->Derive(*page->GetAreaRegion(), Corvaine::RT_None, true, false, false);
    const auto part = page->Derive(*Image::CreateRegion({200, 5, 400, 300}), Corvaine::RT_None, false, false, false);
    // Converted, this tells where the source page's origin lands in the part. Mirroring on the 400
    // wide page turns columns 10 to 110 into 290 to 390.
    Vtl::CRect origin{0, 0, 1, 1};
    part->ConvertToPage(origin);
    const auto moved = [&](int left, int top, int right, int bottom) {
        return CSRect(left + origin.left, top + origin.top, right + origin.left, bottom + origin.top);
    };

    CAdditionalTextBlock block = makeBlock(stairs);
    // Built before the block has a region, so this text falls back on its rectangle, while the
    // next one keeps the stairs.
    const auto plain = CUnconstrainedText::BuildFromRegion(block, false, mirrored);
    block.SetRegion(*makeStairsRegion());
    const auto shaped = CUnconstrainedText::BuildFromRegion(block, false, mirrored);
    for (const auto& text : {plain, shaped}) {
        text->ConvertCoordinates(*mirrored, *part);
        EXPECT_EQ(text->GetRect(), moved(290, 10, 390, 50));
    }
    EXPECT_TRUE(plain->GetRegion()->IsEqualTo(*Image::CreateRegion(plain->GetRect())));
    EXPECT_EQ(
        GetRegionSRects(*shaped->GetRegion()), (Vtl::CArray<CSRect>{moved(290, 10, 390, 30), moved(340, 30, 390, 50)}));
    EXPECT_TRUE(block.GetRegion()->IsEqualTo(*makeStairsRegion()));
}

}
