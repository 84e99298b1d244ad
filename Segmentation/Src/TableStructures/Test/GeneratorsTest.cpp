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

TEST(RowSets, ThicknessTellsRowsFromLines)
{
    using CThicknesses = std::vector<int>;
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
    for (const auto& [what, gaps, sets] : cases) {
        CSplitPoints splitPoints;
        int top = 0;
        for (const int thickness : gaps) {
            top += 50;
            splitPoints.Add(new CSplitPoint(false, {0, top, 100, top + thickness}, SPT_WhiteGap));
        }
        std::vector<CThicknesses> found;
        for (const CSplitPoints& set : CollectRowSets(splitPoints, 12)) {
            found.emplace_back();
            for (const auto& gap : set)
                found.back().push_back(gap->GetRect().Height());
        }
        EXPECT_EQ(found, sets) << what;
    }
}

TEST(ExplicitSeparatorsTableStructuresGenerator, Generate)
{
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

// A column of low quality is left out of one structure.
TEST(GeneralTableStructuresGenerator, TriesDoubtfulColumns)
{
    auto params = MakeGeneratorsParams({"AA:BB:CC", "..:..:..", "DD:EE:FF"});
    EXPECT_EQ(Describe(CGeneralTableStructuresGenerator(params).Generate()), (CDescriptions{"2x3:6"}));
    params.VertSplitPoints[1]->SetQuality(CQuality(450));
    EXPECT_EQ(Describe(CGeneralTableStructuresGenerator(params).Generate()), (CDescriptions{"2x3:6", "2x2:4"}));
    params.AllowTallCells = true;
    EXPECT_EQ(
        Describe(CGeneralTableStructuresGenerator(params).Generate()), (CDescriptions{"2x3:6", "2x3:6", "2x2:4"}));
}

TEST(SingleLineTableStructuresGenerator, Generate)
{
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
        std::erase_if(structures, [](const auto& structure) { return structure->GetHeaderModel() != THM_Empty; });
        EXPECT_EQ(Describe(structures), expected) << what;
    }
}
