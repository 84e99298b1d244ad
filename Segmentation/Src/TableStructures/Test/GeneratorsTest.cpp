#include "TableStructures/Generators/ExplicitSeparatorsTableStructuresGenerator.h"
#include "TableStructures/Generators/GeneralTableStructuresGenerator.h"
#include "TableStructures/Generators/RowSets.h"
#include "TableStructures/Generators/SingleLineTableStructuresGenerator.h"
#include "TableStructures/Test/DrawnTable.h"
#include "Toolset/Test/LanguageSettings.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

using CDrawing = std::vector<std::string>;

// All split points of the drawn table are candidates.
CTableStructuresGeneratorsCommonParams makeParams(const CDrawing& drawing)
{
    const CDrawnTable table = DrawTable(drawing);
    CTableStructuresGeneratorsCommonParams params;
    params.Page = Corvaine::IPageObjects::Create(table.Content);
    params.Recognizer = new Corvaine::IRecognizer;
    params.TableRect = table.Structure->GetRect();
    params.Lines = table.Structure->GetLines();
    params.AverageLineHeight = params.KernelHeight = params.Lines->IsEmpty() ? -1 : 10;
    for (const CTableSplitPoint* record : table.Structure->GetGrid().GetWithBorders(false))
        params.HorzSplitPoints.Add(record->SplitPoint);
    for (const CTableSplitPoint* record : table.Structure->GetGrid().GetWithBorders(true))
        params.VertSplitPoints.Add(record->SplitPoint);
    return params;
}

// Rows x columns, and how many cells that makes.
std::vector<std::string> describe(const CTableStructures& structures)
{
    std::vector<std::string> descriptions;
    for (const auto& structure : structures) {
        descriptions.push_back(std::to_string(structure->GetRowsCount()) + "x" +
                               std::to_string(structure->GetColumnsCount()) + ":" +
                               std::to_string(structure->GetCells().GetCellsCount()));
    }
    return descriptions;
}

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
    using CDescriptions = std::vector<std::string>;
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
        const auto params = makeParams(drawing);
        EXPECT_EQ(describe(CExplicitSeparatorsTableStructuresGenerator(params, false).Generate()), structures) << what;
        EXPECT_EQ(describe(CExplicitSeparatorsTableStructuresGenerator(params, true).Generate()), asOnlyModel) << what;
    }
}
