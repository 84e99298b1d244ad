/*
 * Checks the translation of a found layout into output blocks. The fixture holds a source page, a
 * page made from it and a layout; a test fills the layout, may cut or turn the page, and then
 * translates. Found blocks use the coordinates of the page and the results those of the source
 * image, so on the cut page that starts at (100, 50) the found positions shift by that much.
 */
#include "FoundLayout/FoundLayoutTranslator.h"

#include "FoundLayout/ExportServices.h"
#include "FoundLayout/Test/DocumentImage.h"
#include "Toolset/Test/PlacedPage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

namespace Velmora {
namespace {

using Corvaine::IBlock;
using Image::CreateRegion;

// As "container{0, 0, 9, 9}[text{0, 0, 5, 5} ]".
std::string describe(IBlock& block)
{
    // GetType is the index, so the names must keep the order of the type values. Translated charts
    // read as picture too.
    const char* const types[] = {"container", "text", "table", "picture"};
    std::ostringstream text;
    text << types[block.GetType()] << block.Region->GetBoundingRect();
    // Blocks that can't hold others have no list at all, while an empty container has an empty one
    // and prints [].
    if (block.GetBlocks() != nullptr) {
        text << '[';
        for (const auto& child : *block.GetBlocks())
            text << describe(*child) << ' ';
        text << ']';
    }
    return text.str();
}

// Two columns, a head over both and two rows below it.
Vtl::CPtr<CFoundTableBlock> createTable(bool needsAnalysis = false)
{
    // The separator is 2 pixels thick around y, and the vertical one covers 49 to 51. The
    // translated lines are expected in the middle: 40, 60 and 50 before any shift.
    const auto row = [](int y) { return new CSplitPoint(false, {10, y - 1, 110, y + 1}, SPT_BlackSeparator); };
    const CFoundTableGrid grid = {
        .Horizontal = {row(40), row(60)}, .Vertical = {new CSplitPoint(true, {49, 40, 51, 80}, SPT_WhiteGap)}};
    // The second group of a cell is left, top, right and bottom in grid steps with the end
    // excluded: {0, 1, 1, 3} is the left cell across both lower rows.
    const CFoundTableCells cells = {{{}, {0, 0, 2, 1}}, {{}, {0, 1, 1, 3}}, {{}, {1, 1, 2, 2}}, {{}, {1, 2, 2, 3}}};
    return new CFoundTableBlock({10, 20, 110, 80}, grid, cells, needsAnalysis);
}

class FoundLayoutTranslator : public testing::Test {
protected:
    ::Test::CPlacedPage source; // 1000 x 600
    // Built from source, so it has to be declared after it.
    Vtl::CPtr<Corvaine::IPageObjects> page = source.Create();
    CFoundLayout layout;

    template<class TAction>
    auto withTranslator(const TAction& action) const
    {
        const CSessionArguments session{
            page, new Corvaine::IRecognizer, new CPageAnalysisParams, new CTableAnalysisParams};
        return action(CFoundLayoutTranslator(session));
    }
    Vtl::CPtr<IBlock> translate(const Image::IRegion* region = nullptr) const
    {
        return withTranslator([&](const auto& translator) { return translator.Translate(layout, region)->GetRoot(); });
    }
    template<class TResult>
    Vtl::CPtr<TResult> translateAlone(const Vtl::CPtr<CFoundBlock>& block)
    {
        // A fresh root drops the block of an earlier call, so index 0 is the block just passed in.
        layout.Root = new CFoundContainerBlock;
        layout.Root->AddBlock(block);
        const auto root = translate();
        return Vtl::CheckedCast<TResult>(root->GetBlocks()->at(0));
    }
    // The page then starts at (100, 50) of the source image.
    void cutPage(const Vtl::CArray<CSRect>& rects = {{100, 50, 400, 250}})
    {
        page = page->Derive(*CreateRegionFromSRects(rects), Corvaine::RT_None, false, false, false);
    }
};

TEST_F(FoundLayoutTranslator, OutputRegion)
{
    cutPage();
    EXPECT_EQ(describe(*translate()), "container{100, 50, 400, 250}[]");
    layout.PageRect = {10, 20, 200, 100};
    EXPECT_EQ(describe(*translate()), "container{110, 70, 300, 150}[]");
    // A given region takes precedence over PageRect, even when it is empty. It is in source
    // coordinates and is limited to the source image, not to the cut page: below, -50 becomes 0
    // and 700 becomes 600.
    EXPECT_EQ(describe(*translate(CreateEmptyRegion())), "container{0, 0, 0, 0}[]");

    const CRegionPtr given = CreateRegion({-50, 100, 500, 700});
    EXPECT_EQ(describe(*translate(given)), "container{0, 100, 500, 600}[]");
    EXPECT_EQ(given->GetBoundingRect(), (Vtl::CRect{-50, 100, 500, 700})) << "the caller's region was cut";
}

TEST_F(FoundLayoutTranslator, TreeKeepsItsOrderInSourceCoordinates)
{
    // The turn takes a found point (x, y) to (1000 - y, x) in the source, so the picture's rows
    // 100 to 200 become columns 800 to 900. The handwritten mark gets no output block.
    page = page->Derive(*source.Region, Corvaine::RT_CounterClockwise, false, false, false);
    const Vtl::CPtr<CFoundContainerBlock> inner = new CFoundContainerBlock;
    inner->AddBlock(new CFoundPictureBlock(CreateRegion({0, 100, 10, 200})));
    inner->AddBlock(new CFoundHandwrittenMarkBlock(CreateRegion({0, 200, 10, 300})));
    inner->AddBlock(new CFoundChartBlock(CreateRegion({0, 300, 10, 400})));
    layout.Root->AddBlock(inner);
    layout.Root->AddBlock(new CFoundTextBlock(CreateRegion({10, 20, 50, 40})));

    EXPECT_EQ(describe(*translate()),
        "container{0, 0, 1000, 600}[container{600, 0, 900, 10}[picture{800, 0, 900, 10} picture{600, 0, 700, 10} ] "
        "text{960, 10, 980, 50} ]");
    EXPECT_EQ(layout.GetBlocks().back()->GetRegion().GetBoundingRect(), (Vtl::CRect{10, 20, 50, 40}));
}

TEST_F(FoundLayoutTranslator, OutsideTheOutputOnlyTextAndChartsStay)
{
    // Directly under the root, the text and the chart stay with an empty region and the picture
    // goes. The inner container disappears together with its text, which leaves three blocks.
    const CRegionPtr outside = CreateRegion({500, 0, 600, 100});
    const Vtl::CPtr<CFoundContainerBlock> inner = new CFoundContainerBlock;
    inner->AddBlock(new CFoundTextBlock(outside));
    layout.Root->AddBlock(inner);
    layout.Root->AddBlock(new CFoundPictureBlock(outside));
    layout.Root->AddBlock(new CFoundTextBlock(outside));
    layout.Root->AddBlock(new CFoundChartBlock(outside));
    layout.Root->AddBlock(new CFoundTextBlock(CreateRegion({50, 50, 150, 150})));

    EXPECT_EQ(describe(*translate(CreateRegion({0, 0, 100, 100}))),
        "container{0, 0, 100, 100}[text{0, 0, 0, 0} picture{0, 0, 0, 0} text{50, 50, 100, 100} ]");
}

TEST_F(FoundLayoutTranslator, Text)
{
    source.Language->Languages = {"de"};
    // The fixture created its page before the language was set, so it is created again.
    page = source.Create();
    const CRegionPtr region = CreateRegion({0, 0, 10, 10});

    const auto caption = translateAlone<Corvaine::ITextBlock>(new CFoundTextBlock(region, {.Kind = FTK_Caption}));
    EXPECT_EQ(std::tuple(caption->BlockMode, caption->TextKind, caption->Inverted), std::tuple(1, 0, 0));
    EXPECT_EQ(caption->LanguageInfo->Languages, source.Language->Languages);
    EXPECT_TRUE(CExportServices::IsValidBlock(*caption));

    const CFoundTextProperties properties = {
        .Kind = FTK_Region, .Orientation = CreateTextOrientation(true), .IsInverted = true, .IsAdditional = true};
    const auto other = translateAlone<Corvaine::ITextBlock>(new CFoundTextBlock(region, properties));
    EXPECT_EQ(std::tuple(other->BlockMode, other->TextKind, other->Inverted), std::tuple(2, 5, 1));
    EXPECT_EQ(other->TextOrientation->Rotation, Corvaine::RT_Unknown);
    // The output block needs an orientation of its own, so that a change here doesn't reach the
    // one in properties.
    other->TextOrientation->Rotation = Corvaine::RT_Clockwise;
    EXPECT_EQ(properties.Orientation->Rotation, Corvaine::RT_Unknown) << "found blocks share their orientations";
}

TEST_F(FoundLayoutTranslator, PicturesAndCharts)
{
    // The page is L-shaped here. It shows the upper half of the region, 100 x 50, and the left
    // part of the lower half, 50 x 50, together 7500 pixels. Pictures are cut to that, while the
    // chart keeps all 10000.
    cutPage({{100, 50, 400, 100}, {100, 100, 150, 250}});
    const std::vector<::Test::CDocumentImagePtr> images = {
        new ::Test::CDocumentImage(7), new ::Test::CDocumentImage(3)};
    const CDocumentImages set = ::Test::SetOfImages(images);
    const CRegionPtr region = CreateRegion({0, 0, 100, 100}); // the page doesn't show its last quarter
    const struct {
        const char* what;
        Vtl::CPtr<CFoundBlock> block;
        int kind, mode, area;
    } cases[] = {
        {"background", new CFoundPictureBlock(region, {.IsBackground = true, .DocumentImages = set}), 0, 0, 7500},
        {"screenshot", new CFoundPictureBlock(region, {.IsScreenshot = true, .DocumentImages = set}), 1, 1, 7500},
        {"chart", new CFoundChartBlock(region, {.DocumentImages = set}), 2, 1, 10000},
    };
    for (const auto& [what, block, kind, mode, area] : cases) {
        SCOPED_TRACE(what);
        const auto picture = translateAlone<Corvaine::IRasterPictureBlock>(block);
        EXPECT_EQ(picture->PictureKind, kind);
        EXPECT_EQ(picture->BlockMode, mode);
        EXPECT_EQ(picture->Region->GetArea(), area);
        EXPECT_EQ(picture->ImageKeys, (Vtl::CArray<unsigned long long>{7, 3}));
    }
}

TEST_F(FoundLayoutTranslator, TableGrid)
{
    cutPage();
    // The blank page has no better grid to offer to a table analysis.
    for (const bool needsAnalysis : {false, true}) {
        const auto table = withTranslator(
            [&](const auto& translator) { return translator.TranslateTable(*createTable(needsAnalysis)); });
        EXPECT_EQ(describe(*table), "table{110, 70, 210, 130}");
        EXPECT_EQ(table->HorizontalSeparators, (Vtl::CArray<int>{90, 110}));
        EXPECT_EQ(table->VerticalSeparators, (Vtl::CArray<int>{150}));
        std::vector<std::array<int, 4>> spans;
        // The ends of the found cells become counts: {0, 1, 1, 3} is now column 0 with a count of
        // 1 and row 1 with a count of 2.
        for (const Corvaine::CTableCell& cell : table->Cells)
            spans.push_back({cell.Column, cell.ColumnCount, cell.Row, cell.RowCount});
        EXPECT_EQ(spans, (decltype(spans){{0, 2, 0, 1}, {0, 1, 1, 2}, {1, 1, 1, 1}, {1, 1, 2, 1}}));
        EXPECT_NE(table->AnalysisParams, nullptr);
        EXPECT_TRUE(CExportServices::IsValidBlock(*table));
    }
}

TEST_F(FoundLayoutTranslator, CellsKeepTheirPlacesOnTurnedAndMirroredPages)
{
    const auto found = createTable();
    for (const bool isMirrored : {false, true}) {
        for (int rotation = Corvaine::RT_None; rotation <= Corvaine::RT_UpsideDown; ++rotation) {
            SCOPED_TRACE(testing::Message() << "rotation " << rotation << ", mirrored " << isMirrored);
            // Each round derives from a new source page, so the turns don't add up.
            page = source.Create()->Derive(*CreateRegion({100, 50, 400, 250}), rotation, isMirrored, false, false);
            const auto table = translateAlone<Corvaine::ITableBlock>(found);

            const Vtl::CRect rect = table->Region->GetBoundingRect();
            // With the outer edges added, index n is where column or row n starts and the one
            // before it ends, so Column + ColumnCount finds the right side. Unturned, xs is 110,
            // 150, 210 and the head cell reaches from 110 to 210.
            const auto addSides = [](int first, Vtl::CArray<int> separators, int last) {
                separators.insert(separators.begin(), first);
                separators.Add(last);
                return separators;
            };
            const Vtl::CArray<int> xs = addSides(rect.left, table->VerticalSeparators, rect.right);
            const Vtl::CArray<int> ys = addSides(rect.top, table->HorizontalSeparators, rect.bottom);
            for (int i = 0; i < found->GetCells().Size(); ++i) {
                Vtl::CRect expected = found->GetCellRect(found->GetCells()[i]);
                page->ConvertToSource(expected);
                const Corvaine::CTableCell& cell = table->Cells.at(i);
                const Vtl::CRect place = {xs.at(cell.Column), ys.at(cell.Row), xs.at(cell.Column + cell.ColumnCount),
                    ys.at(cell.Row + cell.RowCount)};
                EXPECT_EQ(place, expected);
            }
        }
    }
}

TEST_F(FoundLayoutTranslator, TableIsClippedToTheOutput)
{
    layout.Root->AddBlock(createTable());
    const CRegionPtr output = CreateRegion({0, 0, 100, 100});
    EXPECT_EQ(describe(*translate(output)), "container{0, 0, 100, 100}[table{10, 20, 100, 80} ]");
    // The removed corner overlaps the clipped table in columns 10 to 30 and rows 20 to 30, which
    // takes 20 x 10 from its 90 x 60.
    output->SubtractRect({0, 0, 30, 30});
    EXPECT_EQ((*translate(output)->GetBlocks())[0]->Region->GetArea(), 90 * 60 - 20 * 10);
}

}
}
