/*
 * Tests the choice of row gaps by thickness and three generators that build on drawn rules, on
 * general split points and on rows of single lines. The row set tests place gaps by hand and
 * compare thicknesses alone. The generator tests draw a table, sometimes adjust its parameters,
 * and compare the Describe texts in order, so a change in the order of the structures fails them
 * as well.
 */
#include "TableStructures/Generators/ExplicitSeparatorsTableStructuresGenerator.h"
#include "TableStructures/Generators/GeneralTableStructuresGenerator.h"
#include "TableStructures/Generators/RowSets.h"
#include "TableStructures/Generators/SingleLineTableStructuresGenerator.h"
#include "TableStructures/Test/GeneratorsParams.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

using CDrawing = std::vector<std::string>;
using CDescriptions = std::vector<std::string>;

}

using CThicknesses = std::vector<int>;

static std::vector<CThicknesses> collectRowSets(const CSplitPoints& splitPoints)
{
    std::vector<CThicknesses> sets;
    for (const CSplitPoints& set : CollectRowSets(splitPoints, /*lineHeight*/ 12)) {
        // The entry is added before it is filled, so a set without split points would show up as
        // an empty list and not vanish from the result.
        sets.emplace_back();
        for (const auto& splitPoint : set)
            sets.back().push_back(splitPoint->GetRect().Height());
    }
    return sets;
}

static CSplitPoints placeGaps(const CThicknesses& thicknesses)
{
    CSplitPoints gaps;
    int top = 0;
    for (const int thickness : thicknesses) {
        // Tops are 50 pixels apart whatever the thickness, so {2, 10} gives gaps at 50 to 52 and
        // 100 to 110. Thicknesses must stay below 50 to keep the gaps apart and in order.
        top += 50;
        gaps.Add(new CSplitPoint(false, {0, top, 100, top + thickness}, SPT_WhiteGap));
    }
    return gaps;
}

TEST(RowSets, ThicknessTellsRowsFromLines)
{
    // The first set holds all gaps, and each further one drops the thinnest cluster that is left.
    // With {2, 2, 2, 7, 12, 12, 12} first the 2s go and then the 7, which gives three sets; 2, 3,
    // 4 and 5 make one cluster and so a single set.
    const struct {
        const char* what;
        CThicknesses gaps;
        std::vector<CThicknesses> sets;
    } cases[] = {
        {"no gaps", {}, {}},
        {"all alike", {5, 5, 5}, {{5, 5, 5}}},
        {"lines and rows", {2, 10, 2, 10}, {{2, 10, 2, 10}, {10, 10}}},
        {"a lone gap between two clusters", {2, 2, 2, 7, 12, 12, 12},
            {{2, 2, 2, 7, 12, 12, 12}, {7, 12, 12, 12}, {12, 12, 12}}},
        {"clusters that lie close together are one", {2, 3, 4, 5}, {{2, 3, 4, 5}}},
    };
    for (const auto& [what, gaps, sets] : cases)
        EXPECT_EQ(collectRowSets(placeGaps(gaps)), sets) << what;
}

// The white below a rule joins it only where the limit is at most half its thickness, here with the limit 2, not 3
// or 6.
TEST(RowSets, GapsBesideRulesMustBeTwiceAsThick)
{
    CSplitPoints splitPoints = placeGaps({2, 10, 2, 10});
    // The rule is 2 pixels thick and the white right below it 5. With the limit 2 they join into
    // 7, since 2 is at most 2.5; with 3 or 6 the rule stays alone as 2. It is kept in all three
    // sets although white gaps of its thickness are dropped, and equal sets are not reduced to
    // one.
    splitPoints.Add(new CSplitPoint(false, {0, 300, 100, 302}, SPT_BlackSeparator));
    splitPoints.Add(new CSplitPoint(false, {0, 302, 100, 307}, SPT_WhiteGap));
    EXPECT_EQ(collectRowSets(splitPoints), (std::vector<CThicknesses>{{2, 10, 2, 10, 7}, {10, 10, 2}, {10, 10, 2}}));
}

TEST(ExplicitSeparatorsTableStructuresGenerator, DrawnLinesMakeTheGrid)
{
    // The last two fields differ in the generator's second argument, which matters here for white
    // gaps: without drawn lines there is no structure, or one single cell when the argument is
    // true. In the last case the short rule parts the first column alone, so the other four cells
    // span two rows: 5 + 2 + 4 = 11. The second structure does without that rule and has 2 x 5
    // cells.
    const struct {
        const char* what;
        CDrawing drawing;
        CDescriptions structures, asOnlyModel;
    } cases[] = {
        {"a grid", {"AA|BB|CC", "--+--+--", "DD|EE|FF"}, {"2x3:6"}, {"2x3:6"}},
        {"a blank form", {"+--+--+", "|  |  |", "+--+--+", "|  |  |", "+--+--+"}, {"2x2:4"}, {"2x2:4"}},
        {"a frame", {"+---+", "|AAA|", "+---+"}, {"1x1:1"}, {"1x1:1"}},
        {"white gaps", {"AA:BB", "..:..", "CC:DD"}, {}, {"1x1:1"}},
        {"a short rule parts a single column",
            {"AA|BB|CC|DD|EE", "--+--+--+--+--", "FF|GG|HH|II|JJ", "--|  |  |  |  ", "KK|  |  |  |  "},
            {"3x5:11", "2x5:10"}, {"3x5:11", "2x5:10"}},
    };
    for (const auto& [what, drawing, structures, asOnlyModel] : cases) {
        const auto params = MakeGeneratorsParams(drawing);
        EXPECT_EQ(Describe(CExplicitSeparatorsTableStructuresGenerator(params, false).Generate()), structures) << what;
        EXPECT_EQ(Describe(CExplicitSeparatorsTableStructuresGenerator(params, true).Generate()), asOnlyModel) << what;
    }
}

// Where columns hold strokes, dashed lines may be no rules. Here that leaves a single row.
TEST(ExplicitSeparatorsTableStructuresGenerator, AllRulesMayBeDashes)
{
    auto params = MakeGeneratorsParams({"AA|    |BB", "--+----+--", "CC|    |DD", "--+----+--", "EE|    |FF"});
    params.IsSingleTableMode = true;
    CBlackSeparators& separators = *params.GetContent().BlackSeparators[false];
    // Both drawn rows get a separator made of ten dashes, 5 pixels long with 5 pixels of white
    // between them, so that they look like dashed lines and not like solid rules.
    for (const auto& row : params.HorzSplitPoints) {
        const Vtl::CPtr<CBlackSeparator> line = new CBlackSeparator(row->GetRect(), false, CQuality::BestQuality);
        const Vtl::CPtr<CRasterObjectInfo> dashes = new CRasterObjectInfo;
        for (int x = 0; x < 100; x += 10)
            dashes->Add(new CRasterComponent({x, row->GetRect().top, x + 5, row->GetRect().bottom}));
        line->RasterInfo = dashes;
        separators.Add(line);
    }
    // Two short strokes in the middle column, level with the first two lines of text. They are
    // what makes the dashed rows doubtful, so the structure without them, one row of three cells,
    // is expected next to the full grid.
    for (const int top : {4, 24})
        separators.Add(new CBlackSeparator({45, top, 60, top + 2}, false, CQuality::BestQuality));
    EXPECT_EQ(Describe(CExplicitSeparatorsTableStructuresGenerator(params, false).Generate()),
        (CDescriptions{"1x3:3", "3x3:9"}));
}

// A column of low quality is left out of one structure.
TEST(GeneralTableStructuresGenerator, TriesDoubtfulColumns)
{
    auto params = MakeGeneratorsParams({"AA:BB:CC", "..:..:..", "DD:EE:FF"});
    EXPECT_EQ(Describe(CGeneralTableStructuresGenerator(params).Generate()), (CDescriptions{"2x3:6"}));
    // The quality is changed in place and stays low for the later checks. A new generator is built
    // for each of them, so it starts from the changed parameters. Leaving out this one boundary
    // turns three columns into two.
    params.VertSplitPoints[1]->SetQuality(CQuality(450));
    EXPECT_EQ(Describe(CGeneralTableStructuresGenerator(params).Generate()), (CDescriptions{"2x3:6", "2x2:4"}));
    params.IsAggressive = true;
    EXPECT_EQ(
        Describe(CGeneralTableStructuresGenerator(params).Generate()), (CDescriptions{"2x3:6", "2x3:6", "2x2:4"}));
}

TEST(SingleLineTableStructuresGenerator, EachRowHoldsOneLine)
{
    // Lines of text are 10 pixels high and so are the gaps, which puts CC and EE at 20 to 40.
    // Without a picture there, the second row would hold two lines and no structure is made; the
    // stripe {20, 40} covers both and lifts that objection. Where two of three column boundaries
    // are drawn, the structure with all four columns comes before the one with the three that the
    // rules make.
    const struct {
        const char* what;
        CDrawing drawing;
        CDescriptions structures;
        CIntervals pictureRows = {};
    } cases[] = {
        {"a line in each row", {"AA:BB", "..:..", "CC:DD"}, {"2x2:4"}},
        {"two lines in a row", {"AA:BB", "..:..", "CC:DD", "EE:  "}, {}},
        {"two lines in a picture", {"AA:BB", "..:..", "CC:DD", "EE:  "}, {"2x2:4"}, {{20, 40}}},
        {"drawn columns may be all", {"AA|BB:CC|DD", "..|..:..|..", "EE|FF:GG|HH"}, {"2x4:8", "2x3:6"}},
        {"no rows", {"AA:BB"}, {}},
    };
    for (const auto& [what, drawing, expected, pictureRows] : cases) {
        auto params = MakeGeneratorsParams(drawing);
        params.PictureStripes.Rows = pictureRows;
        CTableStructures structures = CSingleLineTableStructuresGenerator(params).Generate();
        // Those with a head don't ask for single lines.
        std::erase_if(structures, [](const auto& structure) { return structure->GetHeaderModel() != THM_Empty; });
        EXPECT_EQ(Describe(structures), expected) << what;
    }
}

TEST(SingleLineTableStructuresGenerator, ColumnsThatTheHeadHidesAreDoubtful)
{
    // AAAAA covers the first column gap of the lines below. That gap is therefore left out once,
    // giving 3 x 2 cells, and kept twice with AAAAA as a cell over two columns, giving 9 - 1 = 8.
    const auto params = MakeGeneratorsParams({"AAAAA:BB", "..:..:..", "CC:DD:EE", "..:..:..", "FF:GG:HH"});
    const CTableStructures structures = CSingleLineTableStructuresGenerator(params).Generate();
    // Stops the test when the count is wrong, because the lines below index three structures. The
    // last two have the same cells and differ in whether the first row is a head.
    ASSERT_EQ(Describe(structures), (CDescriptions{"3x2:6", "3x3:8", "3x3:8"}));
    EXPECT_EQ(structures[0]->GetHeaderExtents().TopRows, 1);
    EXPECT_EQ(structures[1]->GetHeaderExtents().TopRows, 1);
    EXPECT_EQ(structures[2]->GetHeaderExtents().TopRows, 0);
}
