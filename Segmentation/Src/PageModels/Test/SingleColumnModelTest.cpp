/*
 * Tests the single-column model on drawn pages, the removal of false incuts from tables and
 * charts, and the choice of instances that the exhaustive variant accepts. The page tests draw in
 * points, read out the instances that the model offers and look into their incuts. The tests of
 * false incuts skip the page analysis: they build one table or chart object and one incut, and see
 * whether RemoveFalseIncuts empties the list in place.
 */
#include "PageModels/SingleColumn/SingleColumnDocumentModelGenerator.h"

#include "Charts/ChartDocumentModelObject.h"
#include "PageModels/SingleColumn/ExhaustiveSingleColumnDocumentModelGenerator.h"
#include "PageModels/SingleColumn/FalseIncuts.h"
#include "PageModels/Test/PrintedPage.h"
#include "TableGrid/Test/DrawnTable.h"
#include "Tables/TableDocumentModelObject.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;
using Test::CPlacedPage;
using Test::DrawTable;
using Test::MakeContext;
using Test::Read;

namespace {

// A text whose middle lines make room for a box on the right.
CCanvas drawTextWithBox()
{
    // Three runs of ten lines, 13 points apart, make one text without a break: 60 + 10 * 13 = 190
    // and 190 + 130 = 320. The middle run ends at 290, which leaves 20 points to the frame.
    CCanvas canvas(500, 500, 150);
    canvas.DrawColumn(50, 450, 60, 10, 13);
    canvas.DrawColumn(50, 290, 190, 10, 13);
    canvas.DrawFrame(310, 182, 450, 306);
    canvas.DrawColumn(320, 440, 200, 8, 13);
    canvas.DrawColumn(50, 450, 320, 10, 13);
    return canvas;
}

const CSingleColumnDocumentModelInstance& asColumn(const CDocumentModelInstance& instance)
{
    // The cast to a reference throws on an instance of another kind, so a wrong model can't pass
    // for a column.
    return dynamic_cast<const CSingleColumnDocumentModelInstance&>(instance);
}

}

TEST(SingleColumnModel, ReadsABoxInTheTextOnItsOwn)
{
    CDocumentModelContext context = MakeContext(drawTextWithBox());
    const auto instances = Read<CSingleColumnDocumentModelGenerator>(context);
    // The reading with the box need not be the first one offered, so the search goes through the
    // instances.
    const auto withBox = std::ranges::find_if(
        instances, [](const auto& instance) { return asColumn(*instance).GetIncuts().Size() == 1; });
    ASSERT_NE(withBox, instances.end());
    const CAnalyzedIncut& incut = asColumn(**withBox).GetIncuts()[0];
    EXPECT_TRUE(incut.Incut.IsRight());
    // Pixels, at 150 / 72 to a point: the frame from 310 to 450 points runs from about 646 to 937.
    EXPECT_TRUE(Contains(incut.Incut.Rect, CSRect(660, 390, 925, 625))); // the inside of the frame

    // In an incut of an incut none is sought.
    context.AnalysisFlags |= AF_ProhibitIncuts;
    for (const auto& instance : Read<CSingleColumnDocumentModelGenerator>(context))
        EXPECT_TRUE(asColumn(*instance).GetIncuts().empty());
}

TEST(SingleColumnModel, ARegionMayNotCutThroughItsText)
{
    CCanvas canvas(300, 300, 150);
    canvas.DrawColumn(50, 250, 60, 10, 13);
    // The first cutout goes through the text, which spans about 104 to 521 pixels across, and
    // leaves no instance. The second takes the bottom of the page from 500 down; the last of the
    // ten lines stands at 177 points, about 369 pixels, so nothing is cut.
    for (const auto& [cutout, count] : {std::pair(CSRect(300, 100, 400, 200), 0), {CSRect(0, 500, 300, 625), 1}}) {
        CDocumentModelContext context = MakeContext(canvas);
        const CRegionPtr region = context.GetRegion()->Clone();
        region->SubtractRect(cutout);
        context.SetRegion(region);
        EXPECT_EQ(Read<CSingleColumnDocumentModelGenerator>(context).Size(), count);
    }
}

TEST(SingleColumnModel, PiecesOfTablesAreNoIncuts)
{
    // Merging exactly this rectangle makes it a cell of the table, and the incut stays. The rule
    // in the third case outweighs the same merge, and the incut goes.
    const CSRect incut(0, 15, 55, 50);
    const struct {
        const char* What;
        std::vector<std::string> Table;
        CSRect Merged;
        bool IsPiece;
    } cases[] = {
        {"boundaries run through it", {"AA:BB:CC", "..:..:..", "DD:EE:FF", "..:..:..", "GG:HH:II"}, {}, true},
        {"it is one cell", {"AA:BB:CC", "..:..:..", "DD:EE:FF", "..:..:..", "GG:HH:II"}, incut, false},
        {"a rule runs through it", {"AA:BB:CC", "..:..:..", "DD:EE:FF", "--------", "GG:HH:II"}, incut, true},
    };
    for (const auto& [what, rows, merged, isPiece] : cases) {
        SCOPED_TRACE(what);
        const auto table = DrawTable(rows, TM_General, merged);
        CDocumentModelObjects objects;
        objects.Add(new CTableDocumentModelObject(
            {table.Structure, CQuality::BestQuality}, Corvaine::IPageObjects::Create(table.Content)));
        CTextColumnIncuts incuts;
        incuts.Add({.Rect = incut, .Side = TIncutSide::Left});
        RemoveFalseIncuts(objects, incuts);
        EXPECT_EQ(incuts.empty(), isPiece);
    }
}

TEST(SingleColumnModel, TheFrameOfAChartIsNoIncut)
{
    const CPlacedPage page;
    const CSRect frame(300, 100, 600, 300);
    // The curve fills the frame exactly, so the label decides. At 250 to 290 it lies left of the
    // frame, the chart reaches beyond the incut, and the incut is dropped. At 310 to 350 it lies
    // inside, and the incut stays.
    for (const auto& [label, isPiece] :
        {std::pair(CSRect(250, 190, 290, 210), true), {CSRect(310, 190, 350, 210), false}}) {
        const Vtl::CPtr<CChart> chart = new CUnknownChart;
        const Vtl::CPtr<const CWordFragment> curve = new CWordFragment(frame), word = new CWordFragment(label);
        chart->AddObject(&*curve);
        chart->AddObject(&*word);
        chart->SetQuality(CQuality::BestQuality);
        chart->SetTextBlocks({});
        CDocumentModelObjects objects;
        objects.Add(CChartDocumentModelObject::CreateFromChart(chart, page.Create()));
        CTextColumnIncuts incuts;
        incuts.Add({.Rect = frame, .Side = TIncutSide::Right});
        RemoveFalseIncuts(objects, incuts);
        EXPECT_EQ(incuts.empty(), isPiece);
    }
}

TEST(ExhaustiveSingleColumnModel, GivesWayToWhatIsBeyondDoubt)
{
    const struct {
        const char* What;
        std::function<void(CCanvas&)> Draw;
        bool IsAccepted;
    } cases[] = {
        {"plain text", [](CCanvas&) {}, false},
        {"a picture without a frame",
            [](CCanvas& page) {
                // The picture starts at 250 points, well below the last text line at 60 + 11 * 13
                // = 203, so both cases have the same text.
                page.Paint(100, 250, 400, 450, [](double x, double y) { return x * y > 0.25 ? 255 : 0; });
            },
            true},
    };
    for (const auto& [what, draw, isAccepted] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(500, 500, 150);
        canvas.DrawColumn(50, 450, 60, 12, 13);
        draw(canvas);
        const CDocumentModelContext context = MakeContext(canvas);
        const auto instances = Read<CSingleColumnDocumentModelGenerator>(context);
        ASSERT_FALSE(instances.empty());
        // Both generators get the same context, as the exhaustive one judges an instance that the
        // plain one made for this page.
        const Vtl::CPtr<CDocumentModelGenerator> generator = new CExhaustiveSingleColumnDocumentModelGenerator;
        generator->Initialize(context);
        EXPECT_EQ(generator->AcceptsInstance(*instances[0]), isAccepted);
    }
}
