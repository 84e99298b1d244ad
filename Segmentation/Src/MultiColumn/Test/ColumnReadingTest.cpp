/*
 * Tests how given regions are read as columns with incuts, when a rule below a table counts as
 * crossing the columns, and how the heights of a column's tallest lines are summed. The first test
 * draws a page and measures it; the others put their pages and document objects together by hand.
 */
#include "MultiColumn/ColumnReading.h"

#include "MultiColumn/CrossingRules.h"
#include "MultiColumn/SideAreas.h"
#include "MultiColumn/Test/DrawnColumnedRegion.h"
#include "PageModels/Test/PrintedPage.h"
#include "TableGrid/Test/DrawnTable.h"
#include "Tables/TableDocumentModelObject.h"
#include "Text/Test/TextLines.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

// Two columns of text, the second one with a box in it. At 150 dpi.
TEST(ColumnReading, ReadsColumnsWithWhatIsSetIntoThem)
{
    ::Test::CCanvas canvas(600, 600, 150);
    // Coordinates are in points, and 150 dpi makes 150 / 72 pixels of each: the left column from
    // 50 to 280 lies at about 104 to 583, within the region from 90 to 610 below.
    canvas.DrawColumn(50, 280, 60, 38, 13);
    canvas.DrawColumn(310, 540, 60, 10, 13);
    // Ten lines of 13 points lead from 60 to 190 and ten more to 320, so the text beside the frame
    // continues the column without a jump.
    canvas.DrawColumn(310, 420, 190, 10, 13);
    canvas.DrawFrame(435, 182, 540, 306);
    canvas.DrawColumn(442, 533, 200, 8, 13);
    canvas.DrawColumn(310, 540, 320, 18, 13);
    const CDocumentModelContext context = ::Test::MakeContext(canvas);
    const auto region = MeasureColumnedRegion(context);
    const int height = context.GetRect().bottom;
    const CRegionPtr left = Image::CreateRegion(CSRect(90, 0, 610, height));
    const CRegionPtr right = Image::CreateRegion(CSRect(620, 0, 1150, height));
    const auto read = CreateStructureColumns(*region, {left, right}, {});
    ASSERT_TRUE(read);
    ASSERT_EQ(read->Columns.Size(), 2);
    ASSERT_EQ(read->Incuts.Size(), 1);
    EXPECT_EQ(read->Incuts[0].Column, right);
    // The frame stands at about 906, 379, 1125 and 637 pixels; the expected rectangle lies a few
    // pixels inside it.
    EXPECT_TRUE(Contains(read->Incuts[0].Incut.Rect, CSRect(910, 390, 1120, 630)));

    EXPECT_FALSE(CreateStructureColumns(*region, {left, CreateEmptyRegion()}, {}));
    // Both together are no column.
    EXPECT_FALSE(CreateStructureColumns(*region, {Image::CreateRegion(CSRect(90, 0, 1150, height))}, {}));
}

// A rule beside the columns belongs to the table that is as long and near.
TEST(CrossingRules, RulesOfTables)
{
    const auto table = ::Test::DrawTable({"AA:BB:CC", "..:..:..", "DD:EE:FF", "..:..:..", "GG:HH:II"});
    const CSRect tableRect = table.Structure->GetRect();
    // The second and third case each change one thing of the first: the distance, or the left end
    // of the rule.
    const struct {
        const char* what;
        int shift, distance;
        bool isCrossing;
    } cases[] = {{"below the table", 0, 100, true}, {"too far below", 0, 200, false}, {"not as long", 12, 100, false}};
    for (const auto& [what, shift, distance, isCrossing] : cases) {
        SCOPED_TRACE(what);
        ::Test::CPlacedPage page;
        const int y = tableRect.bottom + distance;
        page.AddRule({tableRect.left + shift, y, tableRect.right, y + 2});
        CDocumentModelContext context;
        context.PageObjects = page.Create();
        context.SetRegion(page.Region);
        context.SetRxycPage(new CRxycPage(*page.Region, context.PageObjects));
        // The measures are set by hand here, not taken from the page by MeasureColumnedRegion.
        const CColumnedRegion region{.Context = context,
            .Coverage = context.GetRxycPage()->CreateCoverage(CQuality(768)),
            .TextHeight = 8,
            .VerticalSpacing = 8,
            .HorizontalSpacing = 8};
        const auto column = CTextColumnDocumentModelObject::Create(context.PageObjects);
        column->AddObject(new CTableDocumentModelObject({table.Structure, CQuality::BestQuality}, context.PageObjects));
        column->SetRegion(Image::CreateRegion(tableRect));
        column->Fill();
        // Reaches 10 pixels to either side of the rule's top, so the table, at least 100 above,
        // stays outside.
        const CRegionPtr below = Image::CreateRegion(CSRect(0, y - 10, 1000, y + 10));
        EXPECT_EQ(IsRegionCrossingColumns(region, *below, {column}), isCrossing);
    }
}

TEST(NestedAnalyses, TallestLines)
{
    const auto page = ::Test::CreateBlankPage();
    const auto getHeight = [&](const Vtl::CArray<CSRect>& lines) {
        const auto column = CTextColumnDocumentModelObject::Create(page);
        column->AddObject(::Test::MakeParagraph(::Test::MakeLines(*page, lines), TA_Left));
        column->SetRegion(Image::CreateRegion(CSRect(0, 0, 200, 300)));
        column->Fill();
        return CalculateTallestLinesHeight(*column, 2);
    };
    EXPECT_EQ(getHeight({{0, 0, 200, 20}, {0, 30, 200, 70}, {0, 80, 200, 110}}), 40 + 30);
    // Two lines when two are asked for give the height of the column's region, not their sum of
    // 60.
    EXPECT_EQ(getHeight({{0, 0, 200, 20}, {0, 30, 200, 70}}), 300);
}
