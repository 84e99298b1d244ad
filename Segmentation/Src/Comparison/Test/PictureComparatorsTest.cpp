/*
 * Pins down the votes of the comparators that judge pictures, charts, screenshots, drawings and
 * pages split in two. Each test makes a context from a blank or drawn page, builds two rival
 * readings on it and compares the vote with an exact number. The small helpers at the top make the
 * blocks, columns and readings, and expectVote sends each pair through GetVote, so the turned pair
 * and a reading against itself are checked too. Positive votes speak for the reading passed first,
 * so the order of the two arguments matters in each call.
 */
#include "Comparison/Pictures/PictureComparators.h"
#include "Comparison/Pictures/ChartComparator.h"
#include "Comparison/Pictures/DoublePageComparator.h"
#include "Comparison/Pictures/DoubtfulPictures.h"
#include "Comparison/Pictures/ScreenshotComparators.h"
#include "Comparison/Pictures/SourceDrawingsComparator.h"
#include "Comparison/Test/MadeInstances.h"
#include "ComplexPictures/ComplexPicturesDocumentModelInstance.h"
#include "Conflicts/Test/Rivals.h"
#include "FoundLayout/FoundTableBlock.h"
#include "PageModels/MarginText/MarginTextDocumentModelInstance.h"
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"
#include "PageModels/TwoPages/TwoPagesDocumentModelInstance.h"
#include "TextColumns/Test/MadeColumn.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/LanguageSettings.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::ContextOf;
using Test::GetVote;
using Test::MakeInstance;

namespace {

using CInstance = Vtl::CPtr<CDocumentModelInstance>;
using CColumn = Vtl::CPtr<CTextColumnDocumentModelObject>;

Vtl::CPtr<CFoundBlock> picture(const CSRect& rect, const CFoundPictureProperties& properties = {})
{
    return new CFoundPictureBlock(Image::CreateRegion(rect), properties);
}

Vtl::CPtr<CFoundBlock> text(const CSRect& rect)
{
    return new CFoundTextBlock(Image::CreateRegion(rect));
}

// The kind matters to some comparators: the same blocks get another vote when the reading is an
// empty page or an inverted one.
CInstance withBlocks(
    const CDocumentModelContext& context, const CFoundBlocks& blocks, TDocumentModelKind kind = DMK_TextOnlyModel)
{
    return MakeInstance(context, 500, {.Kind = kind, .Blocks = blocks});
}

// The column starts from a single line of text, and the objects join it. The region is set last
// because it is taken from the rectangle of the filled column.
CColumn makeColumn(const CDocumentModelContext& context, const CSRect& line, const CDocumentModelObjects& objects = {})
{
    const auto column = Test::MakeColumn(context.PageObjects, {line});
    for (const auto& object : objects)
        column->AddObject(object);
    column->Fill();
    column->SetRegion(Image::CreateRegion(column->GetRect()));
    return column;
}

// Each incut pairs a rectangle with the reading found inside it, which may report blocks at a
// place where the column has an object as well.
CInstance singleColumn(const CDocumentModelContext& context, const CColumn& column, const CAnalyzedIncuts& incuts = {})
{
    return new CSingleColumnDocumentModelInstance(
        *Test::CreateIdleGenerator(context), CQuality::BestQuality, column, incuts);
}

CInstance twoColumns(const CDocumentModelContext& context, const CColumn& left, const CColumn& right)
{
    return new CMultyColumnDocumentModelInstance(
        *Test::CreateIdleGenerator(context), CQuality::BestQuality, {left, right}, {}, nullptr, nullptr);
}

// The text goes into the failure message, as many cases of a table share one call.
void expectVote(const CInstancesComparatorBase& comparator, const char* what, const CInstance& first,
    const CInstance& second, int vote)
{
    EXPECT_EQ(GetVote(comparator, *first, *second), vote) << what;
}

}

TEST(PictureComparators, TextOutsideTheFrameIsNoPartOfThePicture)
{
    // Inside a TEST body the plain name Test means the gtest base class, so the namespace is
    // written ::Test there. The helpers above are free functions and can do without the colons.
    const ::Test::CPlacedPage page;
    page.AddFrame({100, 100, 300, 300});
    const auto context = ContextOf(page.Create());
    // This picture runs 90 pixels past the right side of the frame at 300 and so takes in what
    // stands beside it.
    const auto swallowing = withBlocks(context, {picture({100, 100, 390, 300})});
    // The text counts from half its width inside the large picture, which ends at 390: from 380 to
    // 400 it is 10 of 20 pixels, from 381 to 401 only 9. In the last case it overlaps the
    // reading's own picture by 10 pixels, and there is no vote.
    const struct {
        const char* what;
        CSRect text;
        int vote;
    } cases[] = {
        {"beside the frame", {300, 150, 370, 170}, 3},
        {"half in the picture", {380, 150, 400, 170}, 3},
        {"mostly outside", {381, 150, 401, 170}, 0},
        {"on the picture", {290, 150, 370, 170}, 0},
    };
    const CDocumentModelInstancesComparatorByPictures comparator(context);
    for (const auto& [what, rect, vote] : cases) {
        const auto reading = withBlocks(context, {picture({100, 100, 300, 300}), text(rect)});
        expectVote(comparator, what, reading, swallowing, vote);
    }
}

TEST(PictureComparators, APictureIsFoundOnce)
{
    const auto context = ContextOf();
    const CSRect place(100, 100, 200, 200);
    // The picture is an object of the column here. The incut made below covers the same place, so
    // a picture block in it makes the second find.
    const auto column = makeColumn(context, {100, 20, 400, 40}, {::Test::MakePicture(context.PageObjects, place)});
    const auto withIncut = [&](const CFoundBlocks& blocks) {
        return singleColumn(context, column, {{{.Rect = place}, withBlocks(context, blocks)}});
    };
    const CDocumentModelInstancesComparatorByPictures comparator(context);
    const auto other = withBlocks(context, {picture(place)});
    // The vote is negative because the double find counts against the first reading. With text in
    // the incut the picture is there once, and nothing is held against it.
    expectVote(comparator, "in the column and in an incut", withIncut({picture(place)}), other, -12);
    expectVote(comparator, "only in the column", withIncut({text(place)}), other, 0);
}

TEST(PictureComparators, BackgroundsCountOnPagesFromDocuments)
{
    // One null entry is enough: the votes of 8 and 1 below differ only in whether this list is
    // empty. The lambda lets the list be const although it has to be filled.
    const CDocumentImages images = [] {
        CDocumentImages one;
        one.Add(nullptr);
        return one;
    }();
    // The background covers 100 by 100 pixels, and the other picture covers none, 50 or 75 of its
    // columns. Half of it known leaves half of 8, but three quarters leave nothing, not the 2 that
    // a plain proportion would give.
    const struct {
        const char* what;
        int textType;
        CDocumentImages images;
        CSRect other;
        int vote;
    } cases[] = {
        {"a picture of the document", Corvaine::TT_Source, images, {500, 500, 600, 600}, 8},
        {"half of it is known to the other", Corvaine::TT_Source, images, {0, 0, 50, 100}, 4},
        {"three quarters are", Corvaine::TT_Source, images, {0, 0, 75, 100}, 0},
        {"drawn by the document", Corvaine::TT_Source, {}, {500, 500, 600, 600}, 1},
        {"a scan", Corvaine::TT_Image, images, {500, 500, 600, 600}, 0},
    };
    for (const auto& [what, textType, documentImages, other, vote] : cases) {
        // The text type belongs to the page, so each case needs a context of its own and a
        // comparator made from it.
        const auto context = ContextOf(::Test::CreateBlankPage(::Test::InLanguage("en", textType)));
        const auto background = picture({0, 0, 100, 100}, {.IsBackground = true, .DocumentImages = documentImages});
        expectVote(CDocumentModelInstancesComparatorByPictures(context), what, withBlocks(context, {background}),
            withBlocks(context, {picture(other)}), vote);
    }
}

TEST(PictureComparators, SeveralPicturesMustCoverTheSingleOne)
{
    const auto context = ContextOf();
    // Twenty times its area is more than 32 bits hold.
    const CSRect whole(0, 0, 30000, 30000), left(0, 0, 15000, 30000), right(15000, 0, 30000, 30000);
    // An empty frame rectangle stands for a picture without a frame.
    const auto make = [&](const CSRect& rect, const CSRect& frame = {}) {
        return ::Test::MakePicture(context.PageObjects, rect, 1024, frame);
    };
    // The expected votes are written as sums to show their parts. Two framed halves bring 6 each.
    // One half alone leaves half of the single picture uncovered, which costs 20 / 2 and 1 more,
    // and another 13 if the single picture is framed: -11 and -24.
    const struct {
        const char* what;
        CPicturesReading several;
        CSRect singleFrame;
        int vote;
    } cases[] = {
        {"two framed halves", {{make(left, left), make(right, right)}, {}}, {}, 6 + 6},
        {"a picture beside text", {{make(left)}, {text(right)}}, whole, 5},
        {"half is lost", {{make(left)}, {}}, {}, -1 - 20 / 2},
        {"half is lost of a framed one", {{make(left)}, {}}, whole, -1 - 20 / 2 - 13},
    };
    const CInstancesComparatorByPenalty<PenalizeOnePicture> comparator(context);
    for (const auto& [what, several, singleFrame, vote] : cases) {
        const CInstance reading = new CComplexPicturesDocumentModelInstance(
            *::Test::CreateIdleGenerator(context), CQuality::BestQuality, several);
        // The single picture is given as an object and not as a block, along with the kind that
        // marks a reading as one picture.
        const auto single =
            MakeInstance(context, 500, {.Kind = DMK_OnePictureModel, .Objects = {make(whole, singleFrame)}});
        expectVote(comparator, what, reading, single, vote);
        // Neither side is of the one-picture kind here, so the comparator has nothing to judge.
        expectVote(comparator, "no single picture", reading, reading, 0);
    }
}

TEST(PictureComparators, AnEmptyPageHasNoPictures)
{
    ::Test::CCanvas canvas(200, 200, 72);
    // A black square in the middle of white paper. The first picture below matches it exactly, and
    // the second ends at y = 40, above it.
    canvas.Fill(50, 50, 150, 150);
    const auto context = ContextOf(Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite)));
    const auto empty = withBlocks(context, {}, DMK_EmptyPageModel);
    // The two kinds of evidence are separate comparators, so one picture can move only one of
    // them: each call below expects 0 from the other.
    const CDocumentModelInstancesComparatorByPictureClassifier inFavour(context, TPictureEvidence::For),
        against(context, TPictureEvidence::Against);
    const auto vote = [&](const CSRect& rect, int voteInFavour, int voteAgainst) {
        const auto reading = withBlocks(context, {picture(rect)});
        expectVote(inFavour, "in favour", reading, empty, voteInFavour);
        expectVote(against, "against", reading, empty, voteAgainst);
        // The rival has no blocks here either, but its kind is not that of an empty page. The vote
        // thus depends on the kind and not on the lack of blocks.
        expectVote(inFavour, "no empty page", reading, withBlocks(context, {}), 0);
    };
    vote({50, 50, 150, 150}, 100 / 4, 0);
    vote({0, 0, 160, 40}, 0, -80 / 4); // blank paper
}

TEST(PictureComparators, LongThinPicturesSpeakForAnEmptyPage)
{
    const auto context = ContextOf();
    const auto empty = withBlocks(context, {}, DMK_EmptyPageModel);
    const CInstancesComparatorByPenalty<PenalizeElongatedPictures> comparator(context);
    // The empty page goes first, so a positive vote speaks for it and against the pictures.
    const auto expect = [&](const char* what, const CFoundBlocks& blocks, int vote) {
        expectVote(comparator, what, empty, withBlocks(context, blocks), vote);
    };
    // The first picture is 30 times as long as wide, the second only twice. One such picture is
    // enough for the full 10, even beside a usual one. At 12.5 times half of it is left, and at 5
    // times nothing.
    expect("a line", {picture({0, 0, 10, 300}), picture({50, 0, 60, 20})}, 10);
    expect("half way", {picture({0, 0, 125, 10})}, 5);
    expect("usual", {picture({0, 0, 50, 10})}, 0);
    CFoundPictureProperties ofDocument;
    // An entry in the list marks the picture as coming from the document, and then its shape is
    // not held against it, though it is the same 10 by 300.
    ofDocument.DocumentImages.Add(nullptr);
    expect("drawn so", {picture({0, 0, 10, 300}, ofDocument)}, 0);
}

TEST(PictureComparators, APictureSpansNoGapBetweenColumns)
{
    const auto context = ContextOf(); // 20 points are 27 pixels, 100 points 138
    const CSRect place(0, 0, 600, 100);
    const CInstancesComparatorByPenalty<PenalizeGapsInPictures> comparator(context);
    // The left column ends at 300, so the gap is the left side of the right column less 300. The
    // reading with columns goes first and gains when the other one's picture spans the gap.
    const auto expect = [&](const char* what, const Vtl::CPtr<CFoundBlock>& spanning, const CSRect& right, int vote) {
        const auto columns = withBlocks(context, {text({0, 0, 300, 100}), text(right)});
        expectVote(comparator, what, columns, withBlocks(context, {spanning}), vote);
    };
    // A gap of 150 pixels is beyond the 138 that give the full 25.
    expect("wide", picture(place), {450, 0, 600, 100}, 25);
    expect("less wide", picture(place), {300 + 82, 0, 600, 100}, 12); // (82 - 27) / (138 - 27) of 25
    // A gap of exactly 27 pixels is still the lower end of the scale and gives nothing.
    expect("narrow", picture(place), {327, 0, 600, 100}, 0);
    expect("framed", picture(place, {.IsFramed = true}), {450, 0, 600, 100}, 0);
    // The gap is as wide as in the first case, but the picture reaches only 10 of the 100 pixels
    // of the right column's height.
    expect("only brushed by the right column", picture(place), {450, 90, 600, 190}, 0);
}

TEST(PictureComparators, ALightPartOfAPictureIsNoLightPrint)
{
    const auto context = ContextOf();
    // The light square is 100 by 100 pixels and the whole picture 200 by 200, so the one is a
    // quarter of the other.
    const CSRect light(100, 100, 200, 200), whole(0, 100, 200, 300);
    const auto inverted = [&](const CFoundBlocks& blocks) { return withBlocks(context, blocks, DMK_InvertedModel); };
    const auto normal = withBlocks(context, {picture(whole)});
    const CInstancesComparatorByPenalty<PenalizeInvertedParts> comparator(context);
    expectVote(comparator, "a quarter", normal, inverted({picture(light)}), 6);
    // This square touches the whole picture at x = 200 but shares no area with it.
    expectVote(comparator, "beside it", normal, inverted({picture({200, 100, 300, 200})}), 0);
    // A text block makes the inverted reading more than a part of a picture, and the vote is gone
    // even though the light square is still there.
    expectVote(comparator, "with text", normal, inverted({picture(light), text({300, 100, 400, 200})}), 0);
    expectVote(comparator, "both inverted", inverted({picture(whole)}), inverted({picture(light)}), 0);
}

TEST(PictureComparators, AChartIsKeptWhole)
{
    const auto context = ContextOf();
    const CSRect place(100, 100, 200, 200);
    // An unknown chart has no bars or axes, so these cases rest on its rectangle and quality
    // alone.
    const auto withChart = [&](const CSRect& rect, int quality = 1024) {
        const Vtl::CPtr<CChart> chart = new CUnknownChart;
        chart->SetQuality(CQuality(quality));
        return withBlocks(context, {new CFoundChartBlock(Image::CreateRegion(rect), {.Chart = chart})});
    };
    // The line sets where the column lies, so a test can let the chart fall into the column, into
    // the incut or across the border between them.
    const auto withIncut = [&](const CSRect& columnLine, const CSRect& incut) {
        return singleColumn(
            context, makeColumn(context, columnLine), {{{.Rect = incut}, withBlocks(context, {text(incut)})}});
    };
    const auto withAreas = [&](const Vtl::CArray<CSRect>& rects) {
        CDocumentModelInstances areas;
        for (const CSRect& rect : rects) {
            // The region is changed in a copy, as the shared context must keep the whole page for
            // the other readings. The areas have no blocks; only their regions matter here.
            auto areaContext = context;
            areaContext.SetRegion(Image::CreateRegion(rect));
            areas.Add(withBlocks(areaContext, {}));
        }
        return MakeInstance(context, 500, {.Kind = DMK_CompoundPageModel, .Parts = areas});
    };
    // The margin column ends at x = 150, the middle of the chart.
    const CInstance withMargin = new CMarginTextDocumentModelInstance(*::Test::CreateIdleGenerator(context),
        CQuality::BestQuality, makeColumn(context, {0, 0, 150, 900}), nullptr, withBlocks(context, {}));
    // The chart takes 100 to 200 both ways. At x = 150 a rival cuts it in half, and half a chart
    // is not yet the same one: each side then loses its own, 8 - 8. With 60 of 100 pixels in
    // common it is found. The large picture has four times the area, hence 64 / 4. Two areas that
    // each hold a piece cost 12 apiece, and half of the chart in the margin costs half of the 78
    // for a chart in no area.
    const struct {
        const char* what;
        CInstance rival;
        int vote;
    } cases[] = {
        {"nothing there", withBlocks(context, {}), 8},
        {"half a chart there", withChart({150, 100, 250, 200}), 8 - 8},
        {"more than half", withChart({140, 100, 240, 200}), 0},
        {"a poor one elsewhere", withChart({500, 500, 600, 600}, 0), 8 + 4},
        {"one large picture",
            MakeInstance(context, 500,
                {.Kind = DMK_OnePictureModel, .Objects = {::Test::MakePicture(context.PageObjects, {0, 0, 200, 200})}}),
            64 / 4},
        {"cut by an incut", withIncut({150, 100, 400, 200}, {0, 0, 150, 300}), 16},
        {"cut, but in the column", withIncut({100, 100, 400, 200}, {0, 0, 150, 300}), 0},
        {"inside an incut", withIncut({150, 100, 400, 200}, {0, 0, 200, 300}), 0},
        {"in one area", withAreas({{0, 0, 250, 250}, {0, 250, 250, 300}}), 0},
        {"cut by areas", withAreas({{0, 0, 150, 300}, {150, 0, 300, 300}}), 2 * 12},
        {"partly in an area", withAreas({{0, 0, 150, 300}}), 10},
        {"in no area", withAreas({{0, 0, 50, 50}}), 78},
        {"half in a margin", withMargin, 78 / 2},
    };
    const CInstancesComparatorByPenalty<PenalizeLostCharts> comparator(context);
    // The reading with the chart goes first, so the votes count against the rival that lost or cut
    // it.
    for (const auto& [what, rival, vote] : cases)
        expectVote(comparator, what, withChart(place), rival, vote);
}

TEST(PictureComparators, ColumnsDontShareABarChart)
{
    const auto context = ContextOf();
    // The bars stand on the line y = 200 and grow upwards, towards smaller y, so the bottom of
    // each bar must be 200.
    const auto chart = Vtl::CPtr(new CBarChart(/*isHorizontal*/ false, /*growsForward*/ false, /*baseLine*/ 200));
    const CSRect place(90, 90, 170, 200);
    chart->SetRect(place);
    chart->AddBars({{100, 100, 120, 200}, {140, 120, 160, 200}});
    chart->SetAxes(::Test::MakeAxes(place, {S_Left, S_Bottom}));
    const auto object = ::Test::MakeChart(context.PageObjects, chart);
    const auto single = singleColumn(context, makeColumn(context, {0, 0, 300, 20}, {object}));
    // Two columns that meet at x without a gap. The chart ends at 170, so a split there leaves it
    // whole in the left column, while 130 falls between the bars, which end at 120 and begin at
    // 140.
    const auto split = [&](int x) {
        return twoColumns(context, makeColumn(context, {0, 50, x, 300}), makeColumn(context, {x, 50, 300, 300}));
    };
    const CInstancesComparatorByPenalty<PenalizeLostCharts> comparator(context);
    expectVote(comparator, "between the bars", single, split(130), 10);
    expectVote(comparator, "beside them", single, split(170), 0);
}

TEST(PictureComparators, NothingIsFoundInsideAWindow)
{
    const auto context = ContextOf();
    const CSRect window(100, 100, 500, 400);
    const auto screenshot =
        ::Test::MakeScreenshot(context.PageObjects, window, {.HeaderHeight = 20, .IsStrip = true, .IsApproved = true});
    // The votes below are for a window of the best quality. If the helper made a poorer one, they
    // would fail for a reason that has nothing to do with the rivals, so the test stops here.
    ASSERT_EQ(screenshot->GetQuality(), CQuality::BestQuality);
    const auto withWindow = singleColumn(context, makeColumn(context, {100, 20, 500, 40}, {screenshot}));
    // A rival is blamed for a line or text that lies in the window, even if it starts 50 pixels to
    // the left of it. A picture over the same place is allowed, and so is text once a picture
    // covers the whole window.
    const struct {
        const char* what;
        CInstance rival;
        int vote;
    } cases[] = {
        {"a line in it", singleColumn(context, makeColumn(context, {150, 200, 400, 220})), 30},
        {"the same window", withWindow, 0},
        {"text over a part", withBlocks(context, {text({50, 200, 400, 220})}), 30},
        {"a picture over a part", withBlocks(context, {picture({50, 200, 400, 220})}), 0},
        {"a picture of it all, and text", withBlocks(context, {picture({50, 50, 550, 450}), text({50, 200, 400, 220})}),
            0},
    };
    const CInstancesComparatorByPenalty<PenalizeFindsInScreenshots> comparator(context);
    for (const auto& [what, rival, vote] : cases)
        expectVote(comparator, what, withWindow, rival, vote);
}

TEST(PictureComparators, FramedTextIsNoWindow)
{
    const auto context = ContextOf();
    const CSRect frame(100, 100, 800, 400);
    // Only the traits differ between these windows. The defaults give the window a ground of its
    // own, so a mere frame has to switch that off.
    const auto read = [&](const ::Test::CWindowTraits& traits) {
        return singleColumn(context,
            makeColumn(context, {100, 20, 500, 30}, {::Test::MakeScreenshot(context.PageObjects, frame, traits)}));
    };
    // This reading goes first, so a positive vote says that the screenshot is false.
    const auto asText = withBlocks(context, {text({120, 120, 700, 300})});
    const CInstancesComparatorByPenalty<PenalizeFalseScreenshots> comparator(context);
    // The lines are 10 pixels high: 5 of them say nothing, 200 all.
    expectVote(comparator, "a mere frame", asText, read({.HasOwnGround = false}), 33); // (700 - 50) / (2000 - 50)
    expectVote(comparator, "on a ground of its own", asText, read({}), 0);
    // The button alone makes the difference to the first case and is enough to believe in a
    // window.
    expectVote(
        comparator, "with a button", asText, read({.HasOwnGround = false, .Buttons = {{120, 120, 160, 130}}}), 0);
    // Here it is the reading as text that finds a picture inside the frame, and that also removes
    // the vote.
    expectVote(comparator, "with a picture in it",
        withBlocks(context, {text({120, 120, 700, 300}), picture({710, 120, 750, 300})}), read({.HasOwnGround = false}),
        0);
}

TEST(PictureComparators, LinesAndTablesAcrossTheGutterMakeItOnePage)
{
    ::Test::CPlacedPage page;
    // Three lines, at 100, 140 and 180. The gutter used below, from 305 to 315, fits into their
    // gap.
    for (int top = 100; top < 200; top += 40)
        page.AddLine(top); // with a gap from 300 to 320
    const auto context = ContextOf(page.Create());
    const auto splitAt = [&](int left, int right) -> CInstance {
        const Vtl::CPtr<CDoublePageSplit> split = new CDoublePageSplit;
        split->GutterLeft = left;
        split->GutterRight = right;
        // Both pages are empty, so the votes come from the split and from the blocks of the other
        // reading.
        return new CTwoPagesDocumentModelInstance(
            *::Test::CreateIdleGenerator(context), withBlocks(context, {}), withBlocks(context, {}), split);
    };
    // The rules are 2 pixels wide and run over the full height of a table from 200 to 400. No
    // cells are given, so the rules are all that tells one table from another.
    const auto table = [](const Vtl::CArray<int>& rules) -> Vtl::CPtr<CFoundBlock> {
        CFoundTableGrid grid;
        for (const int x : rules)
            grid.Vertical.Add(new CSplitPoint(/*isVertical*/ true, {x, 100, x + 2, 200}, SPT_BlackSeparator));
        return new CFoundTableBlock({200, 100, 400, 200}, grid, {});
    };
    const auto gutter = splitAt(305, 315);
    // One block must reach across the gutter to count; two blocks that stop at 300 and start at
    // 320 do not. The table spans it in both cases, but with rules at 350 and 370 both are to its
    // right, and the vote falls from 32 to 0.
    const struct {
        const char* what;
        CFoundBlocks blocks;
        int vote;
    } cases[] = {
        {"lines", {text({200, 100, 400, 200})}, 8}, // half the height, 16 for all of it
        {"a table ruled on both sides", {table({250, 350})}, 32},
        {"on one side", {table({350, 370})}, 0},
        {"blocks on both sides", {text({200, 100, 300, 200}), text({320, 100, 400, 200})}, 0},
    };
    const CInstancesComparatorByPenalty<PenalizeSplitPage> comparator(context);
    for (const auto& [what, blocks, vote] : cases)
        expectVote(comparator, what, withBlocks(context, blocks), gutter, vote);
    // Both readings split the page, so neither can gain by it.
    expectVote(comparator, "twice two pages", gutter, gutter, 0);
}

TEST(PictureComparators, DrawingsWithTextBelongToABlock)
{
    const ::Test::CPlacedPage page; // 12 points are 16 pixels
    // Adds a drawing with a single command and, if asked, a word of 10 by 10 pixels just inside
    // its corner. The word carries object info of its own. Command 2 counts as a curve in the
    // cases below and command 1 does not.
    const auto draw = [&](const CSRect& rect, int command, bool hasText) {
        const Vtl::CPtr<CVectorDrawing> drawing = new CVectorDrawing(rect);
        drawing->Commands.Add({command, {}});
        page.Content->VectorDrawings->Add(drawing);
        if (hasText) {
            const Vtl::CPtr<CWordFragment> word =
                new CWordFragment(CSRect(rect.left + 2, rect.top + 2, rect.left + 12, rect.top + 12));
            word->XInfo = new CXObjectInfo;
            page.Content->WordFragments->Add(word);
        }
    };
    // The drawings are squares, apart from each other, so a block laid over one holds nothing of
    // the rest.
    const CSRect small(0, 0, 32, 32), large(100, 0, 180, 80), huge(200, 0, 360, 160);
    const CSRect straight(400, 0, 480, 80), withoutText(500, 0, 580, 80);
    for (const CSRect& rect : {small, large, huge})
        draw(rect, 2, true);
    draw(straight, 1, true);
    draw(withoutText, 2, false);
    // The drawings go into the page's content first, since the page objects are created from it
    // here.
    const auto context = ContextOf(page.Create());
    // A square has sides of 12 points, 16 pixels: 80 by 80 pixels are 25 of them. The vote grows
    // more slowly than the area, as 4, 25 and 100 squares give 4, 12 and 14. When each side has a
    // drawing, the greater one decides with its full vote, -12 and not 4 - 12. A third of the
    // drawing is enough for the other side to share it: 27 of 80 pixels.
    const struct {
        const char* what;
        CFoundBlocks blocks, others;
        int vote;
    } cases[] = {
        {"4 squares", {picture(small)}, {}, 4},
        {"25 squares", {picture(large)}, {}, 12},
        {"100 squares", {picture(huge)}, {}, 14},
        {"the greater area wins", {picture(small)}, {picture(large)}, -12},
        {"both have it", {picture(large)}, {text(large)}, 0},
        {"the other has a third", {picture(large)}, {text({100, 0, 127, 80})}, 0},
        {"in two blocks", {picture({100, 0, 140, 80}), picture({140, 0, 180, 80})}, {}, 0},
        {"without curves or text", {picture(straight), picture(withoutText)}, {}, 0},
    };
    const CDocumentModelInstancesComparatorByXInfo comparator(context);
    for (const auto& [what, blocks, others, vote] : cases)
        expectVote(comparator, what, withBlocks(context, blocks), withBlocks(context, others), vote);
}
