/*
 * Checks the features by which a table structure is scored, on one small table whose expected
 * values can be counted by hand. The drawn structure and a purely white one with the same text
 * form the list of candidates, and features are calculated for the first. Values are then looked
 * up by name, so the order of features doesn't matter here, though their number does.
 */
#include "TableStructures/Scoring/TableStructuresScoringFunctionFeaturesCalculator.h"

#include "TableStructures/Test/GeneratorsParams.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

TEST(TableStructuresScoringFunctionFeaturesCalculator, CalculateFeatures)
{
    // The first row is merged, which leaves five cells.
    const std::vector<std::string> drawing = {
        "AAAAA   ", "-----+--", "BB   |  ", "     |  ", "CC   |  ", "-----+  ", "D    |EE"};
    // The rectangle merges the first row: 80 pixels wide and 15 high, down to the middle of the
    // rule below it. Of the five cells one is empty, three have one line and one has two, which
    // gives the 0.2, 0.6 and 0.2 of the line counts.
    const CDrawnTable drawn = DrawTable(drawing, TM_SingleLine, {0, 0, 80, 15});
    // Makes the first row an explicit head, which the header model features below rely on.
    drawn.Structure->SetHeader(THM_Explicit, {.TopRows = 1});
    const CDrawnTable plain =
        DrawTable({"AAAAA   ", "........", "BB      ", "        ", "CC      ", "........", "D     EE"});
    const CTableStructures structures = {drawn.Structure, plain.Structure};
    auto params = MakeGeneratorsParams(drawing);
    // Set by hand, as the drawing has no texture; it is what HasTextureRegions reports.
    params.HasTextureArea = true;
    const CObjectFeatures features =
        CTableStructuresScoringFunctionFeaturesCalculator(params, structures).CalculateFeatures(0);
    // Adding or removing a feature changes this number, so the test has to be updated along with
    // the set.
    EXPECT_EQ(features.GetFeaturesSet().Size(), 180);

    const std::pair<const char*, double> expected[] = {
        {"ByTableSimplicityPenalty(RegularStructure)", 1},
        {"ByTableSimplicityPenalty(PureExplicitTable)", 0},
        {"NormalizedRowsCount", 1},
        {"NormalizedColumnsCount", 1},
        {"HasMergedCells", 1},
        {"IsExplicitSeparatorsTable", 1},
        {"IsPurelyWhiteTable", 0},
        {"IsBoundExplicit", 0},
        {"IsSingleLineModelModel", 1},
        {"IsGeneralModelModel", 0},
        {"IsExplicitHeaderModel", 1},
        {"IsUnModeledHeaderModel", 0},
        {"RatioOfEmptyCells", 0.2},
        {"RatioOfULikeEmptyCells", 0},
        {"RatioOfPLikeEmptyCells", 0.2},
        {"LinesCountHisto[0]", 0.2},
        {"LinesCountHisto[1]", 0.6},
        {"LinesCountHisto[2]", 0.2},
        {"InterlineDistancesHisto[0]", 0.8},
        {"InterlineDistancesHisto[3]", 0.2}, // as far apart as the lines are high
        {"CellsElongationHisto[6]", 0.2},    // 80 x 15
        {"CellsElongationHisto[3]", 0.2},    // 25 x 40
        {"LinesRectsElongationHisto[4]", 0.4},
        {"TopNeighboursCountHisto[0]", 0.2},
        {"BottomNeighboursCountHisto[2]", 0.2},
        {"VertSplitsTransparentLengthHisto[1]", 1}, // 15 of 70 pixels
        {"HasCellWithLargeArea", 0},
        {"ExplicitHorzSplitsRatio", 2. / 3},
        {"ExplicitVertSplitsRatio", 1. / 2},
        {"ExplicitQueryHorzSplitsRatio", 2. / 3},
        {"HasTextureRegions", 1},
        {"IsHieroglyphic", 0},
    };
    for (const auto& [name, value] : expected) {
        const int index = features.GetFeaturesSet().Find(Vtl::FromUtf8(name));
        // A name that isn't found gives -1, which must not be used as an index below, so the test
        // ends here and prints the name.
        ASSERT_NE(index, -1) << name;
        EXPECT_DOUBLE_EQ(features.GetValues()->GetAsDouble(index), value) << name;
    }
}
