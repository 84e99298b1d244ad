/*
 * Tests CFoundLayoutConverter, which carries blocks from one page object to another that shows the
 * same image. The fixture holds the target page; a test derives a turned, mirrored, cut-out or
 * deskewed source from it, places blocks there and converts them back. The rotation and mirroring
 * in the options have to undo those of the derivation. The callback decides whether tables are
 * converted and whether lost blocks may be dropped; a refusal makes the whole result null, which
 * many tests use as their signal.
 */
#include "FoundLayout/FoundLayoutConverter.h"

#include "FoundLayout/Test/FoundTables.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/PlacedPage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Corvaine;
using namespace Velmora;
using ::Test::CreateSampleFoundTable;
using ::Test::RectsOfAll;

namespace {

using CPagePtr = Vtl::CPtr<IPageObjects>;
using CRects = std::vector<CSRect>;

// Converts tables, drops what it is asked to, and counts that.
struct CDroppingCallback : CFoundLayoutConverterCallback {
    bool CanConvertTable(const CFoundTableBlock&) override { return true; }
    bool CanDropBlock(const CFoundBlock&) override
    {
        Dropped++;
        return true;
    }
    int Dropped = 0;
};

class FoundLayoutConverter : public testing::Test {
protected:
    // 1,000 x 600 pixels at 100 dpi.
    CPagePtr page = ::Test::CPlacedPage().Create();
    // Lets tables be converted but refuses losses, so a block that cannot be kept shows up as a
    // null layout.
    CKeepAllBlocksCallback keepAll;

    // The whole page is derived, without deskewing, so places differ by the turn and the mirroring
    // alone.
    CPagePtr derive(int rotation, bool isMirrored) const
    {
        return page->Derive(*page->GetAreaRegion(), rotation, isMirrored, false, false);
    }
    // Replaces the page by one that is scanned askew.
    CPagePtr deriveDeskewed(double degrees)
    {
        ::Test::CCanvas canvas(720, 432, 100);
        // The column is drawn before the turn, so that its lines slant with the page and give the
        // skew detection something to measure.
        canvas.DrawColumn(100, 620, 80, 20, 14);
        canvas.Turn(degrees);
        // From here on convert() targets the skewed page, so a test must call this before it reads
        // anything from the page.
        page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
        const CPagePtr derived = page->Derive(*page->GetAreaRegion(), RT_None, false, true, false);
        // The measured angle has the opposite sign of the turn. The tests that follow reckon with
        // the given angle, hence the check that it was found.
        EXPECT_NEAR(derived->GetSkewAngle().ToDouble(), -degrees, 0.2);
        return derived;
    }

    // From the source to the page; without an area, all of the source was analysed.
    Vtl::CPtr<CFoundLayout> convert(const IPageObjects& source, const CFoundBlocks& blocks,
        const CFoundLayoutConverterOptions& options, CFoundLayoutConverterCallback& callback, CRegionPtr area = nullptr)
    {
        CFoundLayout layout;
        for (const auto& block : blocks)
            layout.Root->AddBlock(block);
        // The target is the fixture's page as it is at the time of the call.
        return CFoundLayoutConverter(source, *page, options)
            .Convert(*(area != nullptr ? area : source.GetIntermediateRegion()), layout, callback);
    }
    template<class TBlock>
    Vtl::CPtr<TBlock> convertOne(
        const IPageObjects& source, const Vtl::CPtr<TBlock>& block, const CFoundLayoutConverterOptions& options = {})
    {
        // Null means that the block was lost or refused. Otherwise exactly one block is expected,
        // so this does not suit regions that fall into parts.
        const auto layout = convert(source, {block}, options, keepAll);
        if (layout == nullptr)
            return nullptr;
        EXPECT_EQ(layout->GetBlocks().Size(), 1);
        return CollectFoundBlocks<TBlock>(layout->GetBlocks())[0];
    }
};

Vtl::CPtr<CFoundTextBlock> createText(const CRegionPtr& region, int rotation = RT_None, int direction = 0)
{
    const Vtl::CPtr<ITextOrientation> orientation = new ITextOrientation;
    orientation->Rotation = rotation;
    orientation->Direction = direction;
    return new CFoundTextBlock(region, {.Orientation = orientation});
}

Vtl::CPtr<CFoundTextBlock> createText(const CSRect& rect)
{
    return createText(Image::CreateRegion(rect));
}

// The square (100, 100, 200, 200) with a bay in its top side and one in its left side.
constexpr int topBayArea = 10 * 20, leftBayArea = 10 * 30;
// The bays have different areas, 200 and 300 pixels, so the area that is missing afterwards tells
// which of them was filled.
CRegionPtr createSquareWithBays()
{
    const CRegionPtr region = Image::CreateRegion({100, 100, 200, 200});
    region->SubtractRect({150, 100, 160, 120});
    region->SubtractRect({100, 150, 130, 160});
    return region;
}

// For a block that still spans the square: 0 means no bay is left, 200 the top one, 300 the left
// one and 500 both. A block of another size would give a meaningless number.
long long getAreaOfBays(const CFoundBlock& block)
{
    return 100 * 100 - block.GetRegion().GetArea();
}

// Takes the worst of the four sides, so a limit on the result holds for each side.
int getLargestShift(const CSRect& a, const CSRect& b)
{
    int shift = 0;
    for (const TSide side : AllSides)
        shift = std::max(shift, std::abs(GetSideCoordinate(a, side) - GetSideCoordinate(b, side)));
    return shift;
}

}

TEST_F(FoundLayoutConverter, PlacesGoThroughTheSourceImageAndAreCutToBothPages)
{
    const CPagePtr mirror = derive(RT_None, true);
    const CPagePtr turnedCutOut =
        page->Derive(*Image::CreateRegion({500, 100, 900, 300}), RT_Clockwise, false, false, false);
    const CFoundLayoutConverter converter(*mirror, *turnedCutOut);

    // (450, 0, 700, 150) of the image, (0, 0, 200, 50) of the cut-out.
    const CSRect rect(300, -20, 550, 150), expected(150, 0, 200, 200);
    // The cut-out is 400 by 200 pixels, and the clockwise turn sends (x, y) to (200 - y, x). Its
    // rows 0 to 50 thus become columns 150 to 200, and its columns 0 to 200 become rows.
    EXPECT_EQ(converter.ConvertRect(rect), expected);
    EXPECT_TRUE(converter.ConvertRegion(*Image::CreateRegion(rect))->IsEqualTo(*Image::CreateRegion(expected)));
    EXPECT_TRUE(converter.ConvertRect({}).IsEmpty());
    EXPECT_TRUE(converter.ConvertRegion(*CreateEmptyRegion())->IsEmpty());
    // The first rectangle lies beside the mirrored page. The second is on it, but mirrors to x
    // from 300 to 400, left of the cut-out, which starts at 500.
    for (const CSRect& missing : {CSRect(-50, 100, 0, 200), CSRect(600, 100, 700, 200)}) {
        EXPECT_TRUE(converter.ConvertRect(missing).IsEmpty());
        EXPECT_TRUE(converter.ConvertRegion(*Image::CreateRegion(missing))->IsEmpty());
    }

    const CRegionPtr region = Image::CreateRegion(rect);
    EXPECT_EQ(GetRegionRect(*CFoundLayoutConverter::ConvertRegionBetween(*region, *mirror, *turnedCutOut)), expected);
    // Between a page and itself the region comes back unchanged; even the part above the page,
    // from -20 to 0, is not cut off.
    EXPECT_EQ(GetRegionRect(*CFoundLayoutConverter::ConvertRegionBetween(*region, *mirror, *mirror)), rect);
}

TEST_F(FoundLayoutConverter, BlocksComeOutFlatInOrderAndWithTheirProperties)
{
    const Vtl::CPtr<CFoundContainerBlock> container = new CFoundContainerBlock;
    container->AddBlock(new CFoundPictureBlock(Image::CreateRegion({0, 0, 50, 50}), {.IsScreenshot = true}));
    container->AddBlock(new CFoundChartBlock(Image::CreateRegion({60, 0, 90, 50})));
    const CFoundBlocks blocks = {
        new CFoundTextBlock(Image::CreateRegion({100, 100, 300, 200}), {.Kind = FTK_Caption, .IsInverted = true}),
        container, new CFoundHandwrittenMarkBlock(Image::CreateRegion({500, 300, 600, 400}))};
    const CRegionPtr area = page->GetIntermediateRegion();
    area->SubtractRect({0, 140, 1000, 160}); // cuts the text in two

    const CPagePtr mirror = derive(RT_None, true);
    const CFoundBlocks result = convert(*mirror, blocks, {.IsMirrored = true}, keepAll, area)->Root->GetChildren();
    // Mirroring sends x to 1000 - x, so the text at 100 to 300 lands at 700 to 900, in two parts
    // around the missing rows. The container is dissolved in its place, and the order is that of
    // the source blocks, not of their positions.
    ASSERT_EQ(RectsOfAll(result), CRects({{700, 100, 900, 140}, {700, 160, 900, 200}, {950, 0, 1000, 50},
                                      {910, 0, 940, 50}, {400, 300, 500, 400}}));
    // Both parts of the divided text must carry the properties of the whole.
    for (const int i : {0, 1}) {
        const auto& text = dynamic_cast<const CFoundTextBlock&>(*result[i]);
        EXPECT_TRUE(text.Kind == FTK_Caption && text.IsInverted);
    }
    EXPECT_TRUE(dynamic_cast<const CFoundPictureBlock&>(*result[2]).IsScreenshot);
    EXPECT_EQ(result[3]->GetType(), FBT_Chart);
    EXPECT_EQ(result[4]->GetType(), FBT_HandwrittenMark);
    // A layout without blocks converts to an empty one, not to null.
    EXPECT_TRUE(convert(*mirror, {}, {}, keepAll)->GetBlocks().empty());
}

TEST_F(FoundLayoutConverter, CallbackDecidesOnTablesAndLostBlocks)
{
    const CPagePtr source = derive(RT_None, false);
    const CFoundBlocks blocks = {CreateSampleFoundTable(), createText({500, 100, 600, 200})};
    // The base callback refuses everything: with the table there is no result, while the text
    // alone raises no question and passes.
    CFoundLayoutConverterCallback refuseAll;
    EXPECT_EQ(convert(*source, blocks, {}, refuseAll), nullptr);
    EXPECT_NE(convert(*source, {blocks[1]}, {}, refuseAll), nullptr);

    // The first area has nothing of the table, the second one lacks its left border, the third one its last row.
    for (const CSRect& area : {CSRect(450, 0, 1000, 600), CSRect(102, 0, 1000, 600), CSRect(0, 0, 1000, 240)}) {
        SCOPED_TRACE(area);
        EXPECT_EQ(convert(*source, blocks, {}, keepAll, Image::CreateRegion(area)), nullptr);
        CDroppingCallback dropping;
        const auto rest = convert(*source, blocks, {}, dropping, Image::CreateRegion(area));
        EXPECT_EQ(RectsOfAll(rest->GetBlocks()), CRects({{500, 100, 600, 200}}));
        // The text lies wholly within all three areas, so the table is the one block that is asked
        // about.
        EXPECT_EQ(dropping.Dropped, 1);
    }
}

// The top bay interrupts rows of pixels, the left one interrupts columns. Horizontal lines
// therefore close the top bay and leave the left one as an indent at their start; vertical lines
// do the reverse. Column writing and a quarter turn each make the lines vertical, so together they
// cancel out.
TEST_F(FoundLayoutConverter, GapsInTextAreFilledAlongItsLines)
{
    const struct {
        const char* What;
        int Rotation, Direction;
        long long RemainingBay;
    } cases[] = {
        {"upright", RT_None, 0, leftBayArea},
        {"upside down", RT_UpsideDown, 0, leftBayArea},
        {"on its side", RT_CounterClockwise, 0, topBayArea},
        {"of unknown rotation, though not marked as vertical", RT_Unknown, 0, topBayArea},
        {"written in columns", RT_None, 1, topBayArea},
        {"written in columns and on its side", RT_Clockwise, 1, leftBayArea},
    };
    const CPagePtr upright = derive(RT_None, false), turned = derive(RT_CounterClockwise, false);
    for (const auto& [what, rotation, direction, remainingBay] : cases) {
        const auto text = createText(createSquareWithBays(), rotation, direction);
        EXPECT_EQ(getAreaOfBays(*convertOne(*upright, text)), remainingBay) << what;
        // The turn back moves the region and the text orientation together, so the same bay has to
        // remain as without a turn.
        EXPECT_EQ(getAreaOfBays(*convertOne(*turned, text, {.Rotation = RT_Clockwise})), remainingBay) << what;
    }
}

TEST_F(FoundLayoutConverter, MirrorTurnsTextTheOtherWay)
{
    const CPagePtr mirror = derive(RT_None, true);
    const auto text = createText(createSquareWithBays(), RT_Clockwise);
    EXPECT_EQ(convertOne(*mirror, text, {.IsMirrored = true})->Orientation->Rotation, RT_CounterClockwise);
    // The source block must keep its rotation, so the converter may not write to the orientation
    // object that the block holds.
    EXPECT_EQ(text->Orientation->Rotation, RT_Clockwise);
    EXPECT_EQ(convertOne(*derive(RT_None, false), text)->Orientation->Rotation, RT_Clockwise);
    // With the vertical flag set, the same mirroring leaves the rotation alone.
    text->IsVertical = true;
    EXPECT_EQ(convertOne(*mirror, text, {.IsMirrored = true})->Orientation->Rotation, RT_Clockwise);
}

TEST_F(FoundLayoutConverter, OnlyPicturesOfTheForegroundKeepTheirShape)
{
    const CPagePtr source = derive(RT_None, false);
    const auto getBays = [&](const Vtl::CPtr<CFoundBlock>& block) {
        return getAreaOfBays(*convertOne(*source, block));
    };
    // A foreground picture keeps both bays, 200 + 300 = 500 pixels.
    EXPECT_EQ(getBays(new CFoundPictureBlock(createSquareWithBays())), topBayArea + leftBayArea);

    // With only the bay in its side the square is three rectangles, and no fewer with only the other one.
    EXPECT_EQ(getBays(new CFoundPictureBlock(createSquareWithBays(), {.IsBackground = true})), leftBayArea);
    const CRegionPtr openToTheLeft = createSquareWithBays();
    // Fills the top bay, so the left one alone is left. Charts and handwritten marks lose even
    // that and become plain rectangles.
    openToTheLeft->UniteWithRect({100, 100, 200, 120});
    EXPECT_EQ(getBays(new CFoundChartBlock(openToTheLeft)), 0);
    EXPECT_EQ(getBays(new CFoundHandwrittenMarkBlock(openToTheLeft)), 0);
}

TEST_F(FoundLayoutConverter, FormedRegionsHoldTheirBlocksAndKeepClearOfOthers)
{
    const CPagePtr deskewed = deriveDeskewed(3);
    const CFoundBlocks blocks = {
        createText({100, 100, 800, 200}), createText({100, 210, 800, 300}), createText({100, 450, 300, 500})};
    // Without forming, a rectangle of the deskewed page turns into a staircase of many small
    // rectangles on the skewed one.
    const CFoundBlocks slanting = convert(*deskewed, blocks, {}, keepAll)->GetBlocks();
    const CFoundBlocks formed = convert(*deskewed, blocks, {.ShouldFormRegions = true}, keepAll)->GetBlocks();
    ASSERT_EQ(formed.Size(), 3);
    for (int i = 0; i < 3; i++) {
        // A formed region may add area but must not lose any, and it has to be simpler than the
        // staircase.
        EXPECT_TRUE(formed[i]->GetRegion().Contains(slanting[i]->GetRegion()));
        EXPECT_LT(GetRegionSRects(formed[i]->GetRegion()).Size(), GetRegionSRects(slanting[i]->GetRegion()).Size());
    }
    // The first two texts are 10 pixels apart, but over their width of 700 pixels a skew of 3
    // degrees shifts them by about 37. Their bounding rectangles would overlap, so the formed
    // regions have to follow the slant.
    EXPECT_FALSE(formed[0]->GetRegion().Intersects(slanting[1]->GetRegion()));
    EXPECT_FALSE(formed[1]->GetRegion().Intersects(slanting[0]->GetRegion()));
    // The third text has 150 pixels of free space above it, so nothing keeps it from becoming a
    // rectangle.
    EXPECT_TRUE(formed[2]->GetRegion().IsRectangle());

    CDroppingCallback dropping;
    // The first area lacks just the last pixel row of the third text, which ends at 500, and the
    // second is empty. Either way there is no result, even though the callback would let blocks
    // go.
    for (const CSRect& tooSmall : {CSRect(100, 100, 800, 499), CSRect()})
        EXPECT_EQ(
            convert(*deskewed, blocks, {.ShouldFormRegions = true}, dropping, Image::CreateRegion(tooSmall)), nullptr);
}

// The turned page is 1000 by 600 pixels: its corners are blank triangles, 31 pixels wide and 52 high or the reverse.
TEST_F(FoundLayoutConverter, BlocksInABlankCornerAreLeftOut)
{
    const CPagePtr deskewed = deriveDeskewed(3);
    const CSRect all = deskewed->GetContent()->GetPageRect();
    const CSRect text(400, 200, 600, 300);
    CFoundBlocks blocks = {createText(text)};
    // Puts a square of 5 by 5 pixels into each of the four corners, well inside the blank
    // triangles.
    for (const int x : {0, all.right - 5})
        for (const int y : {0, all.bottom - 5})
            blocks.Add(createText({x, y, x + 5, y + 5}));
    CFoundLayoutConverterCallback refuseAll;
    // The callback would refuse any loss, so a result here shows that blocks in blank corners
    // vanish without a question.
    EXPECT_EQ(convert(*deskewed, blocks, {}, refuseAll)->GetBlocks().Size(), 1);
}

TEST_F(FoundLayoutConverter, BlocksAtTheEdgeOfADeskewedPageAreCutToThePage)
{
    // The deskewed page is the larger one: its corners show nothing of the page.
    const CPagePtr deskewed = deriveDeskewed(3);
    const CSRect all = deskewed->GetContent()->GetPageRect();
    // The halves share the edge at 300 and together cover the whole deskewed page, blank corners
    // included.
    const CFoundBlocks halves = {createText({0, 0, all.right, 300}), createText({0, 300, all.right, all.bottom})};
    for (const bool shouldFormRegions : {false, true}) {
        const CFoundBlocks blocks =
            convert(*deskewed, halves, {.ShouldFormRegions = shouldFormRegions}, keepAll)->GetBlocks();
        ASSERT_EQ(blocks.Size(), 2);
        // The union has to match the page exactly: a gap along the shared edge fails as much as a
        // part that sticks out.
        EXPECT_TRUE(
            GetUnion(blocks[0]->GetRegion(), blocks[1]->GetRegion())->IsEqualTo(*page->GetIntermediateRegion()));
    }
}

TEST_F(FoundLayoutConverter, GridFollowsEveryTurnAndMirror)
{
    const auto table = CreateSampleFoundTable();
    for (const bool isMirrored : {false, true}) {
        for (const TRotationType rotation : {RT_None, RT_Clockwise, RT_CounterClockwise, RT_UpsideDown}) {
            SCOPED_TRACE(testing::Message() << "rotation " << rotation << ", mirrored " << isMirrored);
            const CPagePtr source = derive(rotation, isMirrored);
            const CFoundLayoutConverter converter(*source, *page);
            // The options hold the reverse of the derivation: a source turned clockwise has to be
            // turned counter-clockwise to get back.
            const auto converted =
                convertOne(*source, table, {.Rotation = MirrorRotation(rotation), .IsMirrored = isMirrored});
            ASSERT_NE(converted, nullptr);
            // The converter of places works from the two pages alone, without the options, and so
            // gives an independent reference.
            EXPECT_EQ(converted->GetRect(), converter.ConvertRect(table->GetRect()));
            EXPECT_FALSE(converted->NeedsTableAnalysis());

            ASSERT_EQ(converted->GetCells().Size(), table->GetCells().Size());
            for (int i = 0; i < table->GetCells().Size(); i++) {
                const CFoundTableCell &before = table->GetCells()[i], &after = converted->GetCells()[i];
                // Text rectangles have to match exactly and in the same cell order; just the cell
                // rectangles, which depend on split positions, get a tolerance.
                EXPECT_EQ(after.TextRect, converter.ConvertRect(before.TextRect));
                // A position is a pixel, and the side of a rectangle lies before that pixel.
                EXPECT_LE(
                    getLargestShift(converted->GetCellRect(after), converter.ConvertRect(table->GetCellRect(before))),
                    1);
            }
            for (const TSide side : AllSides) {
                // A side may have no border. One that exists must have moved to the side where the
                // turn puts it, run in that side's direction and end flush with the table.
                if (const CSplitPoint* border = converted->GetGrid().Borders[side]) {
                    EXPECT_EQ(border->IsVertical(), IsVerticalSide(side));
                    EXPECT_EQ(
                        GetSideCoordinate(border->GetRect(), side), GetSideCoordinate(converted->GetRect(), side));
                }
            }
        }
    }
}

TEST_F(FoundLayoutConverter, TableMayEndInTheMiddleOfARule)
{
    // The rule is 5 pixels thick with y as its middle row. For y = 99 it covers rows 97 to 101, so
    // the table's top edge at 100 runs through it.
    const auto createRule = [](int y) { return new CSplitPoint(false, {50, y - 2, 450, y + 3}, SPT_BlackSeparator); };
    for (const auto& [side, y] : {std::pair(S_Top, 99), {S_Bottom, 300}, {S_Bottom, 301}}) {
        CFoundTableGrid grid{.Horizontal = {createRule(200)}};
        grid.Borders[side] = createRule(y);
        const Vtl::CPtr<CFoundTableBlock> table = new CFoundTableBlock({100, 100, 400, 300}, grid, {});
        for (const TRotationType rotation : {RT_None, RT_Clockwise, RT_CounterClockwise, RT_UpsideDown}) {
            // It is enough that the table survives. In each case a part of the border rule lies
            // outside the table, which must not count as a loss.
            EXPECT_NE(convertOne(*derive(rotation, false), table, {.Rotation = MirrorRotation(rotation)}), nullptr)
                << "rule at " << y << ", rotation " << rotation;
        }
    }
}

TEST_F(FoundLayoutConverter, SplitPointKeepsItsPixelTypeAndQuality)
{
    const auto table = CreateSampleFoundTable();
    table->GetGrid().Vertical[0]->SetPosition(159); // the first of its three columns

    // Column x of the turned page is row 599 - x of the page.
    const auto converted = convertOne(*derive(RT_Clockwise, false), table, {.Rotation = RT_CounterClockwise});
    // Columns turn into rows in reverse order, so the leftmost split point ends up below the other
    // one, at index 1.
    const CSplitPoint& splitPoint = *converted->GetGrid().Horizontal[1];
    EXPECT_EQ(splitPoint.GetPieces(), CSplitPointPieces({{{100, 438, 300, 441}, SPT_BlackSeparator}}));
    // 599 - 159 = 440: the first of three columns becomes the last of the rows 438 to 440. A
    // position that merely kept its offset from the start would come out as 438.
    EXPECT_EQ(splitPoint.GetPosition(), 440);
    EXPECT_EQ(splitPoint.GetQuality(), CQuality(700));
}

TEST_F(FoundLayoutConverter, SplitPointWithoutThicknessDividesNothingByZero)
{
    // Left and right are both 200, so there is no thickness by which the position could be scaled.
    const Vtl::CPtr<CSplitPoint> gap = new CSplitPoint(true, {200, 100, 200, 300}, SPT_WhiteGap);
    gap->SetPosition(200);
    CDroppingCallback dropping;
    convert(*derive(RT_None, true), {new CFoundTableBlock({100, 100, 400, 300}, {.Vertical = {gap}}, {})},
        {.IsMirrored = true}, dropping);
    // The table cannot be converted, so it is offered to the callback once instead of stopping the
    // conversion.
    EXPECT_EQ(dropping.Dropped, 1);
}

TEST_F(FoundLayoutConverter, SkewedTableSurvivesUnlessItsGridCutsContents)
{
    // At the table's ends, its rules lie 5 pixels from where the upright grid has them.
    const CPagePtr deskewed = deriveDeskewed(2);
    const CFoundLayoutConverterOptions options{.ShouldFormRegions = true};
    // The margin of 8 pixels is more than the 5 by which the rules shift, so all contents stay
    // inside their cells.
    const auto roomy = convertOne(*deskewed, CreateSampleFoundTable(/*margin*/ 8), options);
    ASSERT_NE(roomy, nullptr);
    // The intersection equals the text rectangle exactly when the cell contains all of it.
    for (const CFoundTableCell& cell : roomy->GetCells())
        EXPECT_EQ(roomy->GetCellRect(cell) & cell.TextRect, cell.TextRect);

    // With a margin of 1 pixel the shifted rules would run through the contents, so the table is
    // given up.
    EXPECT_EQ(convertOne(*deskewed, CreateSampleFoundTable(/*margin*/ 1), options), nullptr);
    // Contents that reached over their rules before are not the conversion's fault.
    EXPECT_NE(convertOne(*deskewed, CreateSampleFoundTable(/*margin*/ -4), options), nullptr);
}

TEST_F(FoundLayoutConverter, SkewedTableFailsIfItsSplitPointsChangePlaces)
{
    const CPagePtr deskewed = deriveDeskewed(2);
    const auto createTable = [](const CSRect& upperRule, const CSRect& lowerRule) -> Vtl::CPtr<CFoundTableBlock> {
        const CFoundTableGrid grid{.Horizontal = {new CSplitPoint(false, upperRule, SPT_BlackSeparator),
                                       new CSplitPoint(false, lowerRule, SPT_BlackSeparator)}};
        // The cell's text rectangle is empty, so cut contents cannot be the cause of a failure
        // here; what is tested is the order of the two rules.
        return new CFoundTableBlock({100, 100, 900, 300}, grid, {{CSRect(), {0, 0, 1, 3}}});
    };
    // On the page, what lies 700 pixels farther right lies 24 pixels lower.
    EXPECT_NE(convertOne(*deskewed, createTable({100, 200, 200, 202}, {800, 210, 900, 212})), nullptr);
    // The upper rule is now the one on the right and drops by 24 pixels against the other, to
    // about 224, below the lower rule at 210. In the first table the drop widens the distance
    // instead.
    EXPECT_EQ(convertOne(*deskewed, createTable({800, 200, 900, 202}, {100, 210, 200, 212})), nullptr);
}
