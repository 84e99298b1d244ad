/*
 * Checks how a division into columns is rated, from 0 to 1024, and two judgements on tables beside
 * or below each other. The fixture makes columns from bare line rects on a blank page, joins them
 * with incuts and an upper part into a structure and reads back one number, so a case can spoil
 * one property of a good pair. The table tests draw their grids as text and compare two of them,
 * or a layout with a given table.
 */
#include "MultiColumn/Quality/ColumnsStructureQuality.h"

#include "Models/Test/ScriptedGenerator.h"
#include "MultiColumn/Quality/SplitTables.h"
#include "MultiColumn/Quality/TableContinuation.h"
#include "TableGrid/Test/DrawnTable.h"
#include "TextColumns/Test/MadeColumn.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::DrawTable;

namespace {

constexpr int lineHeight = 20;

// By default the lines start at 100, 140 and so on up to 860, so a column ends at 880; the incuts
// in the tests are placed by this.
struct CText {
    int Left, Right;
    int Top = 100, LinesCount = 20; // lines are 40 pixels apart
    TTextAlignment Alignment = TA_LeftAndRight;
};

Vtl::CPtr<CTextColumnDocumentModelObject> makeColumn(const CPagePtr& page, const CText& text)
{
    Vtl::CArray<CSRect> lines;
    for (int top = text.Top; lines.Size() < text.LinesCount; top += 2 * lineHeight)
        lines.Add({text.Left, top, text.Right, top + lineHeight});
    return ::Test::MakeColumn(page, lines, text.Alignment);
}

class ColumnsStructure : public ::testing::Test {
protected:
    const Vtl::CPtr<CScriptedGenerator> generator = StartScript({{1024, 512}});
    const CPagePtr page = ::Test::CreateBlankPage();
    CDocumentModelContext context = [this] {
        CDocumentModelContext result;
        result.PageObjects = page;
        result.SetRegion(Image::CreateRegion({0, 0, 2000, 2000}));
        // The page is made from the region just set, so the region has to come first.
        result.SetRxycPage(new CRxycPage(*result.GetRegion(), page));
        return result;
    }();

    CAnalyzedIncut makeIncut(const CSRect& rect) const { return {{.Rect = rect}, makePart(rect)}; }
    Vtl::CPtr<CDocumentModelInstance> makePart(const CSRect& rect) const
    {
        return new CScriptedInstance(*generator, 1024, Image::CreateRegion(rect));
    }

    int rate(const std::vector<CText>& texts, const CAnalyzedIncuts& incuts = {}, const CSRect& upperPart = {}) const
    {
        const CColumnedRegion region{.Context = context,
            .Coverage = context.GetRxycPage()->CreateCoverage(CQuality(768)),
            .TextHeight = lineHeight,
            .VerticalSpacing = lineHeight,
            .HorizontalSpacing = lineHeight};
        CColumnsStructure structure{.Incuts = incuts};
        for (const CText& text : texts)
            structure.Columns.Add(makeColumn(page, text));
        if (!upperPart.IsEmpty())
            structure.UpperInstance = makePart(upperPart);
        return CalculateStructureQuality(region, structure).Quality.Value();
    }
};

}

TEST_F(ColumnsStructure, IsGoodIfTheColumnsGoTogether)
{
    const CText left{100, 600}, right{640, 1140};
    EXPECT_EQ(rate({left, right}), 1024);
    EXPECT_EQ(rate({left, {590, 1090}}), 468) << "a gap of -10 lies at 16/35 between -26 and 9";

    // Half of the columns are aligned otherwise: 512 | 682.
    const CText leftAligned{640, 1140, 100, 20, TA_Left};
    // Two ratings of 682 are joined as a + b - ab / 1024: 1364 - 454 = 910, more than either
    // alone.
    EXPECT_EQ(rate({left, leftAligned, {1180, 1680}}), 682 + 682 - (682 * 682 >> 10));

    // The widths are 500, 640 and 500, and 640 is 1.28 times the median.
    EXPECT_EQ(rate({left, {640, 1280}, {1320, 1820}}), 256) << "wider than 5/4 of the median";
    EXPECT_EQ(rate({{100, 600, 100, 2}, {640, 1140, 100, 2}}), 512) << "just two lines side by side";
    EXPECT_EQ(rate({left, right}, {}, {100, 0, 1140, 80}), 1024);
    EXPECT_EQ(rate({left, right}, {}, {1150, 0, 1900, 80}), 0) << "what stands above is beside the columns";
}

TEST_F(ColumnsStructure, MayEndEarlyOnlyAboveAnIncut)
{
    // Ten lines end at 480, which is 400 above the end of the other column.
    const CText left{100, 600}, shorter{640, 1140, 100, 10};
    const int spoiled = rate({left, shorter});
    EXPECT_EQ(spoiled, 896);
    // The incut fills the place from 520 down to 880, where the other column ends, so the short
    // one loses nothing.
    EXPECT_EQ(rate({left, shorter}, {makeIncut({640, 520, 1140, 880})}), 1024);
    EXPECT_EQ(rate({left, shorter}, {makeIncut({100, 920, 600, 980})}), spoiled) << "an incut below the other column";
    // The same holds at the top: a column may start at 500 under an incut that ends at 480.
    EXPECT_EQ(rate({left, {640, 1140, 500, 10}}, {makeIncut({640, 100, 1140, 480})}), 1024);
}

TEST(SplitTables, AreThoseWhoseRowsAgreeButNotTheirColumns)
{
    const auto rate = [](const std::vector<std::string>& left, const std::vector<std::string>& right) {
        return CalculateTablePairQuality(*DrawTable(left).Structure, *DrawTable(right).Structure, 10).Value();
    };
    // Both have their lines across at the same heights, but only the second has a line down, so
    // the pair rates 0. The second beside itself agrees in its columns too and keeps 1024.
    const std::vector<std::string> oneColumn{"AAAAAAAAAA", "..........", "BBBBBBBBBB", "..........", "CCCCCCCCCC"},
        twoColumns{"AAA:BBBBBB", "..........", "CCC:DDDDDD", "..........", "EEE:FFFFFF"};
    EXPECT_EQ(rate(oneColumn, twoColumns), 0);
    EXPECT_EQ(rate(twoColumns, twoColumns), 1024) << "one table set in columns";
    // The only line across is in the third row, where the other table has text, so the rows don't
    // agree.
    const std::vector<std::string> otherRows{"AAA:BBBBBB", "AAA:BBBBBB", "..........", "CCC:DDDDDD", "CCC:DDDDDD"};
    EXPECT_EQ(rate(oneColumn, otherRows), 1024);
    EXPECT_EQ(rate(oneColumn, {"AAA:BBBBBB", "..........", "CCC:DDDDDD"}), 1024) << "it ends earlier";
}

TEST(TableContinuation, RunsOnWhereTheGridsMeet)
{
    // Seventeen characters are 170 pixels wide, so the lines between the cells are centred at 55
    // and 115, the positions used for the grids below.
    const ::Test::CDrawnTable table = DrawTable({"AAAAA:BBBBB:CCCCC", ".................", "DDDDD:EEEEE:FFFFF"});
    const CTableContinuationJudge judge({table.Structure}, 10, 100);
    EXPECT_TRUE(judge.IsNextToTable({0, 60, 170, 90}));
    EXPECT_TRUE(judge.IsNextToTable({200, 0, 370, 30}));
    EXPECT_FALSE(judge.IsNextToTable({0, 100, 170, 130})) << "3/2 of the table's height away";
    EXPECT_FALSE(judge.IsNextToTable({60, 60, 170, 90})) << "not as wide";

    const auto rate = [&](const CSRect& rect, const std::vector<int>& columnLines) {
        CFoundTableGrid grid;
        for (const int x : columnLines)
            grid.Vertical.Add(new CSplitPoint(true, {x - 5, rect.top, x + 5, rect.bottom}, SPT_WhiteGap));
        const Vtl::CPtr<CFoundLayout> layout = new CFoundLayout;
        layout->Root->AddBlock(new CFoundTableBlock(rect, grid, {}));
        return judge.CalculateContinuationQuality(*layout).Value();
    };
    EXPECT_EQ(rate({0, 30, 170, 60}, {55, 115}), 1024);
    EXPECT_EQ(rate({0, 30, 170, 60}, {55}), 960) << "a line is missing";
    EXPECT_LT(rate({0, 80, 170, 110}, {55, 115}), 512) << "far below";
    EXPECT_EQ(rate({50, 70, 170, 100}, {115}), 0) << "it starts further in";
}
