#include "Platform/Classification/ClassifiersManager.h"
#include "Platform/Classification/Test/MakeFeatures.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// Features of components that lie above this one. Only their names count: the tests bring the values.
class CNamesRegistration {
public:
    CNamesRegistration(const char* group, const std::vector<const char*>& names)
    {
        for (const char* name : names) {
            const CFeatureRow<double, int> row[] = {{name, [](const int&) { return 0.; }}};
            registrations.emplace_back(group, row);
        }
    }

private:
    std::list<CFeaturesRegistration<double, int>> registrations;
};

using CValues = std::map<Vtl::CUnicodeString, double>;

struct CCase {
    const char* what;
    CValues features; // by their names without the group; the others are 0
    int quality;      // of the model's first target
};

void expectQualities(
    const char16_t* family, const char16_t* name, const char16_t* target, const std::vector<CCase>& cases)
{
    const auto classifier = CClassifiersManager::GetObject()->GetClassifier(family, name);
    ASSERT_NE(classifier, nullptr);
    const int index = classifier->GetTargetIndexAssociatedWith(target);
    const CFeaturesSet& set = classifier->GetFeaturesSet();
    for (const CCase& judged : cases) {
        SCOPED_TRACE(Vtl::ToUtf8(name) + ": " + judged.what);
        CTempObjectFeatures features;
        for (int i = 0; i < set.Size(); ++i) {
            const Vtl::CUnicodeString& fullName = set.GetName(i);
            const auto found = judged.features.find(fullName.substr(fullName.rfind(u':') + 1));
            features.AddFeatureValue(fullName, found != judged.features.end() ? found->second : 0);
        }
        EXPECT_EQ(classifier->EstimateProbability(features.ToObjectFeatures(), index), judged.quality);
    }
}

}

TEST(DefaultModels, TextClassifiers)
{
    const CNamesRegistration lines("TextBlockBuilderFeatures",
        {"ScoreByAbsHorzDistance", "ScoreByHorzBlackSeparatorBetween", "ScoreByHorzDottedSeparatorBetween",
            "ScoreByHorzGradientSeparatorBetween", "ScoreByIntercolumnWhiteSeparator", "ScoreByInversion",
            "ScoreByKernelHeightDifference", "ScoreByKernelVertDistance", "ScoreByKernelsYDistance",
            "ScoreByLeftAlignment", "ScoreByPinkingWhiteSeparators", "ScoreByRightAlignment",
            "ScoreByVertBlackSeparatorBetween", "ScoreByVertDottedSeparatorBetween",
            "ScoreByVertGradientSeparatorBetween", "ScoreByVertWhiteSeparatorBetween"});
    expectQualities(u"TextBlockBuilder", u"TextBlockBuilder.LineSeparationClassifier", u"NotDivisible",
        {{"next line of a paragraph",
             {{u"ScoreByLeftAlignment", 0.5}, {u"ScoreByRightAlignment", 1}, {u"ScoreByKernelHeightDifference", 0.03}},
             818},
            {"next line, reaching into this one", {{u"ScoreByKernelsYDistance", 1}}, 1024},
            {"line beside, on another level", {{u"ScoreByKernelsYDistance", 1}, {u"ScoreByAbsHorzDistance", 0.125}}, 0},
            {"fraction beside its formula",
                {{u"ScoreByKernelsYDistance", 1}, {u"ScoreByKernelHeightDifference", 0.5},
                    {u"ScoreByAbsHorzDistance", 0.0625}},
                896},
            {"paragraph that begins below the end of a heading",
                {{u"ScoreByKernelHeightDifference", 0.5}, {u"ScoreByAbsHorzDistance", 0.0625},
                    {u"ScoreByLeftAlignment", 1}, {u"ScoreByRightAlignment", 1}},
                0},
            {"line across a gutter", {{u"ScoreByAbsHorzDistance", 0.375}}, 256},
            {"heading over two columns", {{u"ScoreByRightAlignment", 1}, {u"ScoreByPinkingWhiteSeparators", 0.5}}, 409},
            {"light on dark beside dark on light", {{u"ScoreByInversion", 1}}, 0}});

    const CNamesRegistration letters(
        "Monospace", {"GoodWidthLetterDistanceDeviation", "PercentageGoodLettersDistanceAroundMedian2"});
    const auto pitch = [](double aroundMedian, double deviation) -> decltype(CCase::features) {
        return {{u"PercentageGoodLettersDistanceAroundMedian2", aroundMedian},
            {u"GoodWidthLetterDistanceDeviation", deviation}};
    };
    expectQualities(u"Monospace", u"Monospace", Vtl::UnicodeStr(true).c_str(),
        {{"typewriter", pitch(0.9, 0.08), 1024}, {"book", pitch(0.4, 0.22), 0},
            {"coarse book", pitch(0.74, 0.2), 163}});

    const CNamesRegistration words("MCDivisionGraphEdge",
        {"ScoreByAbsHorzDistance", "ScoreByBeingInsideGradientComponent", "ScoreByDivisionFromOtherSource",
            "ScoreByDivisionTextFromHorzSeparator", "ScoreByHorzBlackSeparatorBetween",
            "ScoreByHorzDottedSeparatorBetween", "ScoreByHorzGradientSeparatorBetween", "ScoreByKernelHeightDifference",
            "ScoreByKernelVertDistance", "ScoreByNearbyInvertedZone", "ScoreByNearbyPicture",
            "ScoreByPossibleIntercolumns", "ScoreByVertBlackSeparatorBetween", "ScoreByVertDottedSeparatorBetween",
            "ScoreByVertGradientSeparatorBetween", "ScoreByVertWhiteSeparatorBetween"});
    expectQualities(u"MultyColumn", u"MC.DivisionGraphEdgeClassifier", u"NotDivisible",
        {{"word space", {{u"ScoreByAbsHorzDistance", 0.15}}, 931}, {"gutter", {{u"ScoreByAbsHorzDistance", 0.67}}, 0},
            {"lines of one paragraph", {}, 1024}, {"blank line between", {{u"ScoreByKernelVertDistance", 1}}, 0},
            {"a column may begin between them", {{u"ScoreByPossibleIntercolumns", 1}}, 512}});

    const CNamesRegistration cuts("TextColumnSplitPoint",
        {"AdjacentWhiteSeparatorsWeightedCount", "AlongExplicitSeparatorsRelativeLength",
            "DoesSeparateLinesOfDifferentInversion", "InnerRulesRelativeLength", "NeighbourLinesSimilarityMeasure",
            "PinkingExplicitSeparatorsMaxQuality", "PinkingNoiseWordFragmentsRelativeLength",
            "PinkingParagraphsMaxQuality", "PinkingWhiteSeparatorsMaxQuality", "RelativeThickness",
            "ScoreByIntersectingTOCs", "StrokeThicknessesRatio", "WideCorrelatedLinesGapsCount"});
    const auto cut = [](double thickness, double similarity,
                         decltype(CCase::features) others = {}) -> decltype(CCase::features) {
        others[u"RelativeThickness"] = thickness;
        others[u"NeighbourLinesSimilarityMeasure"] = similarity;
        return others;
    };
    expectQualities(u"TextColumnAnalysis", u"TextColumnAnalysis.SplitPoint", u"Positive",
        {{"inside a paragraph", cut(0.4, 0.9, {{u"PinkingParagraphsMaxQuality", 0.9}}), 0},
            {"blank line", cut(1.6, 0.8), 392},
            {"above a table without rules", cut(1.2, 0.4, {{u"AdjacentWhiteSeparatorsWeightedCount", 16}}), 573},
            {"between its rows", cut(0.6, 0.8, {{u"PinkingWhiteSeparatorsMaxQuality", 0.8}}), 0},
            {"between ruled rows",
                cut(0.5, 0.5,
                    {{u"AlongExplicitSeparatorsRelativeLength", 1}, {u"AdjacentWhiteSeparatorsWeightedCount", 4},
                        {u"WideCorrelatedLinesGapsCount", 10}}),
                51},
            {"under a table's head",
                cut(0.9, 0.2, {{u"AlongExplicitSeparatorsRelativeLength", 1}, {u"InnerRulesRelativeLength", 1}}), 307},
            {"above a picture", cut(3, -0.4), 1024}, {"between a plot and the numbers of its axis", cut(1, 0.4), 286},
            {"between these and a paragraph", cut(1.7, -0.4), 785}});
}

TEST(DefaultModels, PairClassifiers)
{
    const CNamesRegistration columns("TextColumnsPair",
        {"DiffByIntegralFeatures_LinesWithBigWordSpace", "DiffByIntegralFeatures_ParagraphsIntersectedByHorzSeparators",
            "DiffByIntegralFeatures_ParagraphsIntersectedByVertSeparators",
            "DiffByIntegralFeatures_ParagraphsWithBadAlignment", "DiffByIntegralFeatures_TablesQuality",
            "DiffByLostParagraphs_Quality", "DiffByLostTables_Quality", "DiffByMergedTables_VertDistance",
            "DiffByMergedTables_VertSplitsInconsistency", "DiffByQuality"});
    const char16_t* const family = u"TextColumnAnalysis";
    const char16_t* const name = u"TextColumnAnalysis.ColumnsPairs";
    expectQualities(family, name, u"0",
        {{"table against text",
             {{u"DiffByQuality", 25}, {u"DiffByLostParagraphs_Quality", -27}, {u"DiffByLostTables_Quality", 66}},
             512 + 3 * (2 * 25 + 66)},
            {"two paragraphs without rules through them",
                {{u"DiffByIntegralFeatures_ParagraphsIntersectedByVertSeparators", 2}}, 512 + 3 * 10},
            {"table under a caption with a hanging indent against the same with the caption in it",
                {{u"DiffByIntegralFeatures_LinesWithBigWordSpace", -1},
                    {u"DiffByIntegralFeatures_ParagraphsWithBadAlignment", -1}, {u"DiffByLostTables_Quality", 10},
                    {u"DiffByQuality", 3}},
                512 + 3 * (10 + 2 * 3 - 10)},
            {"two tables against one with groups of rows", {{u"DiffByMergedTables_VertDistance", 20}}, 512 + 3 * 10}});
    // To hold a table or text is no merit.
    EXPECT_EQ(CClassifiersManager::GetObject()->GetClassifier(family, name)->GetFeaturesSet().Size(), 8);

    // A line of text outweighs noise that counts more by itself.
    const CNamesRegistration frames("ShadowHypothesesSorter",
        {"ScoreByAnotherPage", "ScoreByPicturesOnSide", "ScoreByExplicitPageBorder", "ScoreByVertLines",
            "ScoreByTextBoxes", "ScoreByPictureObjects", "ScoreByRemovedSmallElongatedNoise",
            "ScoreByRemovedPunchNoise", "ScoreByRemovedBinarizationArtefacts", "ScoreByRemovedMaringNoise",
            "ScoreByIsolatedObjects", "ScoreByTables", "ScoreByDividedText", "ScoreByLostRecognizedText",
            "ScoreByLostCJKText", "ScoreByLostOtherText", "ScoreByWhiteFrameWidth", "ScoreByNumericalRTByAnotherPage",
            "ScoreByNumericalRTByNoise"});
    expectQualities(u"Shadow", u"HypothesesSorter.Recognizable", u"0",
        {{"noise against text", {{u"ScoreByRemovedPunchNoise", 30}, {u"ScoreByLostOtherText", -10}}, 512 - 3 * 10},
            {"noise against a page number as wide as it is high",
                {{u"ScoreByRemovedPunchNoise", 100}, {u"ScoreByNumericalRTByAnotherPage", -1}}, 512 - 3 * 20},
            {"a white frame against notes in the margin",
                {{u"ScoreByWhiteFrameWidth", 50}, {u"ScoreByNumericalRTByNoise", -10}}, 512 - 3 * 10},
            {"a white frame against the ends of another page's lines",
                {{u"ScoreByWhiteFrameWidth", 50}, {u"ScoreByNumericalRTByNoise", -40}}, 512 + 3 * 50},
            {"text of another page", {{u"ScoreByAnotherPage", 42}, {u"ScoreByLostRecognizedText", -100}},
                512 + 3 * 20}});

    const CNamesRegistration tables(
        "TableStructuresPair", {"DiffByHeader_ParentCells", "DiffByHorzSplits", "DiffBySufficientQuality",
                                   "DiffByTextGeometry", "DiffByVertSplits_Votes"});
    expectQualities(u"Tables", u"Tables.TableStructuresPairs", u"0",
        {{"one loud vote against three quiet ones",
             {{u"DiffByHeader_ParentCells", -100}, {u"DiffByHorzSplits", 15}, {u"DiffByTextGeometry", 25},
                 {u"DiffByVertSplits_Votes", 5}},
             512 + 3 * 25},
            {"votes that nearly balance", {{u"DiffByHeader_ParentCells", -100}, {u"DiffByHorzSplits", 14}}, 512},
            {"merged rows against no table",
                {{u"DiffBySufficientQuality", 100}, {u"DiffByHorzSplits", -100}, {u"DiffByTextGeometry", -100}},
                512 + 3 * (100 - 25)}});

    const CNamesRegistration borders("CompoundPageSplitComparatorFeatures",
        {"ScoreByCrossedTablesCount", "ScoreByExplicitSeparatorsApprove", "ScoreBySeparatorsConglomerateOverlap",
            "ScoreByStraightSplitEffectiveThickness", "ScoreByUnderlineBroke"});
    expectQualities(u"Compound", u"Compound.SplitsComparator", u"0",
        {{"ruled against white and a third thicker",
             {{u"ScoreByExplicitSeparatorsApprove", 1}, {u"ScoreByStraightSplitEffectiveThickness", -0.33}}, 517},
            {"equal", {}, 512},
            {"no count decides alone",
                {{u"ScoreByStraightSplitEffectiveThickness", 100}, {u"ScoreByUnderlineBroke", -7}}, 512 - 3}});
}

TEST(DefaultModels, PageClassifiers)
{
    const CNamesRegistration borders("CompoundPageSplitFeatures",
        {"ScoreByBGImageIntersection", "ScoreByBoxesSeparation", "ScoreByChartIntersection", "ScoreByClosedColumns",
            "ScoreByEmptyKernel", "ScoreByExplicitPinkingSeparatorsCount", "ScoreByExplicitSeparatorsApprove",
            "ScoreByHorzSplitAlongInvertedZone", "ScoreByHorzSplitAlongTable",
            "ScoreByHorzSplitWidthAgainstOtherSplitsWidth", "ScoreByInterWordGap", "ScoreByKernelSize",
            "ScoreByLocalWhiteSeparatorsCount", "ScoreByMaxLinesCountFromLeftOrRightOfVertSplit",
            "ScoreByParallelHorzSeparatorsCount", "ScoreByParallelWhiteSeparatorsCount", "ScoreByPhotosSideBySide",
            "ScoreByPictureArea", "ScoreByRulesBelowTopRule", "ScoreByRulesOnBothSides",
            "ScoreBySeparatorsConglomerateIntersection", "ScoreByShiftOfTexts", "ScoreByStraightSplitWidth",
            "ScoreBySuspiciousLinesPair", "ScoreBySuspiciousLinesPairBySure", "ScoreByTOCSeparation",
            "ScoreByTableIntersection", "ScoreByTableLikeWhiteSeparatorsCount", "ScoreByTextBlockCrossing",
            "ScoreByTextBlocksCount", "ScoreByTextLinesArea", "ScoreByTextLinesAreaProportion",
            "ScoreByTextLinesCountProportion", "ScoreByTitleBelow", "ScoreByTlikeVertWhiteSeparators",
            "ScoreByUnalignedColumns", "ScoreByUnderlineBroke", "ScoreByUnlevelTexts", "ScoreByVertSplit",
            "ScoreByWhiteSeparatorsApprove"});
    const auto border = [](double approve, double gap,
                            decltype(CCase::features) others = {}) -> decltype(CCase::features) {
        others[u"ScoreByExplicitSeparatorsApprove"] = approve;
        others[u"ScoreByKernelSize"] = gap;
        return others;
    };
    const auto betweenFrames = [](decltype(CCase::features) others) {
        others[u"ScoreByTableIntersection"] = others[u"ScoreByBoxesSeparation"] = 1;
        others.emplace(u"ScoreByStraightSplitWidth", 2.5);
        return others;
    };
    const auto betweenShifted = [&](double shift, decltype(CCase::features) others = {}) {
        others[u"ScoreByShiftOfTexts"] = shift;
        others[u"ScoreByHorzSplitWidthAgainstOtherSplitsWidth"] = 2;
        return border(0, 1, others);
    };
    const auto betweenRows = [&](double height, double proportion) {
        return betweenShifted(1, {{u"ScoreByTableIntersection", 1}, {u"ScoreByStraightSplitWidth", height},
                                     {u"ScoreByTextLinesAreaProportion", proportion}});
    };
    const auto aboveTitle = [&](double rule, double height, double unalignedColumns, double letters = 1) {
        return border(rule, 1.7,
            {{u"ScoreByTitleBelow", letters}, {u"ScoreByHorzSplitWidthAgainstOtherSplitsWidth", 2},
                {u"ScoreByStraightSplitWidth", height}, {u"ScoreByLocalWhiteSeparatorsCount", 3},
                {u"ScoreByUnalignedColumns", unalignedColumns}});
    };
    const auto aboveColumns = [&](double unalignedColumns, double isTableCut, double height = 3, double gapsAcross = 0,
                                  double gapsOnBothSides = 3) {
        return border(0, 1.7,
            {{u"ScoreByTlikeVertWhiteSeparators", 2}, {u"ScoreByHorzSplitWidthAgainstOtherSplitsWidth", 2},
                {u"ScoreByStraightSplitWidth", height}, {u"ScoreByLocalWhiteSeparatorsCount", gapsOnBothSides},
                {u"ScoreByTableLikeWhiteSeparatorsCount", gapsAcross}, {u"ScoreByUnalignedColumns", unalignedColumns},
                {u"ScoreByTableIntersection", isTableCut}});
    };
    const auto aboveTopRule = [&](double rulesBelow, double gapsAcross, double heading = 0) {
        return border(1, 1,
            {{u"ScoreByRulesBelowTopRule", rulesBelow}, {u"ScoreByLocalWhiteSeparatorsCount", gapsAcross},
                {u"ScoreByTitleBelow", heading}, {u"ScoreByHorzSplitWidthAgainstOtherSplitsWidth", 2},
                {u"ScoreByStraightSplitWidth", 4}});
    };
    const auto betweenTexts = [&](double gap, double rowsCount, double blocksCount,
                                  decltype(CCase::features) others = {}) {
        others.merge(decltype(CCase::features){{u"ScoreByVertSplit", 1}, {u"ScoreByStraightSplitWidth", gap},
            {u"ScoreByMaxLinesCountFromLeftOrRightOfVertSplit", rowsCount}, {u"ScoreByTextBlocksCount", blocksCount},
            {u"ScoreByTextLinesCountProportion", 1}, {u"ScoreByTextLinesAreaProportion", 1.5},
            {u"ScoreByTableIntersection", 1}});
        return border(0, 1, others);
    };
    const auto besideText = [&](double closedColumns, decltype(CCase::features) others = {}) {
        others[u"ScoreByClosedColumns"] = closedColumns;
        others[u"ScoreByHorzSplitWidthAgainstOtherSplitsWidth"] = 2;
        others.emplace(u"ScoreByTableIntersection", 1);
        return border(0, 1, others);
    };
    const auto aboveList = [&](double gapsAbove, decltype(CCase::features) others = {}) {
        others.merge(decltype(CCase::features){{u"ScoreByTlikeVertWhiteSeparators", 1},
            {u"ScoreByHorzSplitWidthAgainstOtherSplitsWidth", 1.7}, {u"ScoreByStraightSplitWidth", 2.9},
            {u"ScoreByInterWordGap", 55}, {u"ScoreByLocalWhiteSeparatorsCount", gapsAbove}});
        return border(0, 1.2, others);
    };
    const auto besidePicture = [&](double share) {
        return border(0, 1,
            {{u"ScoreByVertSplit", 1}, {u"ScoreByTextLinesAreaProportion", 50}, {u"ScoreByTextLinesCountProportion", 9},
                {u"ScoreByTextLinesArea", 0.3}, {u"ScoreByPictureArea", share}});
    };
    expectQualities(u"Compound", u"Compound.ModelAnalysisSplitClassifier", u"NotBad",
        {{"white band", border(0, 8), 0},
            {"between the head and the table of an invoice",
                border(0, 3, {{u"ScoreByTableLikeWhiteSeparatorsCount", 2}, {u"ScoreByStraightSplitWidth", 7}}), 512},
            {"between an underlined title and an address at the left",
                betweenShifted(0.6, {{u"ScoreByUnderlineBroke", 1}}), 1024},
            {"between a title and a text half below it", betweenShifted(0.5), 0},
            {"between a title and the columns of a table", betweenShifted(1, {{u"ScoreByTlikeVertWhiteSeparators", 2}}),
                0},
            {"between shifted lines in a table", betweenShifted(1, {{u"ScoreByTableIntersection", 1}}), 0},
            {"between the head of a table and the names of its rows", betweenRows(3, 2), 0},
            {"between a note below a table and the page's number", betweenRows(3, 30), 1024},
            {"far below a note below a table", betweenRows(5, 2), 1024},
            {"between the address and the title of an invoice", aboveTitle(0, 4, 2), 1024},
            {"between rows of a table and a heading", aboveTitle(0, 4, 1), 0},
            {"between texts side by side and a table", aboveColumns(2, 0), 1024},
            {"between texts and a table in the same columns", aboveColumns(1, 0), 1024},
            {"between groups of rows in the same columns", aboveColumns(1, 0, 3, 2, 0), 0},
            {"between rows of a table", aboveColumns(2, 1), 0},
            {"between addresses and a table that has taken them in", aboveColumns(2, 1, 4), 1024},
            {"between the head of a table and its rows", aboveColumns(2, 1, 4, 3), 0},
            {"between items of a list with wide gaps", aboveTitle(0, 3, 2), 0},
            {"as close as rows", aboveTitle(0, 1.5, 2), 0}, {"above small print", aboveTitle(0, 4, 2, 0.6), 0},
            {"rule below the head of a table", aboveTitle(0.5, 4, 2), 0},
            {"between addresses and the top rule of a table", aboveTopRule(2, 3), 1024},
            {"between a head and its rule, with one at the foot", aboveTopRule(1, 3), 0},
            {"between the head of many columns and the first of the rules", aboveTopRule(2, 5), 0},
            {"between a title and the top rule of a table", aboveTopRule(2, 0), 0},
            {"between a head and the heading of the first rows", aboveTopRule(2, 3, 1), 0},
            {"between addresses that were taken for a table", betweenTexts(20, 5, 2), 1024},
            {"between columns of a table", betweenTexts(10, 5, 2), 0},
            {"between names and values", betweenTexts(20, 6, 2), 0},
            {"between texts among others", betweenTexts(20, 5, 5), 0},
            {"between an emblem and an address", betweenTexts(20, 4, 2, {{u"ScoreByTextLinesCountProportion", 4}}), 0},
            {"between a table and the text beside it",
                border(0, 1, {{u"ScoreByVertSplit", 1}, {u"ScoreByUnlevelTexts", 0.9}}), 1024},
            {"between both and a paragraph", border(0, 1, {{u"ScoreByUnlevelTexts", 0.9}}), 1024},
            {"between a paragraph and a table that has taken it in", besideText(3), 1024},
            {"and one that was found whole",
                besideText(3, {{u"ScoreByTableIntersection", 0}, {u"ScoreByHorzSplitAlongTable", 1}}), 1024},
            {"and rows that were found to be no table", besideText(3, {{u"ScoreByTableIntersection", 0}}), 0},
            {"between a heading and rows of a table", besideText(0), 0},
            {"between a text and rows in one frame", besideText(3, {{u"ScoreByExplicitPinkingSeparatorsCount", 2}}), 0},
            {"between a sentence and the items of a bill", aboveList(0), 1024},
            {"between items in two columns", aboveList(1), 0},
            {"between lines as close as the items", aboveList(0, {{u"ScoreByStraightSplitWidth", 1.5}}), 0},
            {"between charts and their labels", aboveList(0, {{u"ScoreByPictureArea", 0.1}}), 0},
            {"a gap higher than any within a text", border(0, 3, {{u"ScoreByStraightSplitWidth", 14}}), 1024},
            {"between line numbers and a text",
                border(0, 1,
                    {{u"ScoreByVertSplit", 1}, {u"ScoreByTextLinesAreaProportion", 30},
                        {u"ScoreByTextLinesCountProportion", 1},
                        {u"ScoreByMaxLinesCountFromLeftOrRightOfVertSplit", 30}, {u"ScoreByWhiteSeparatorsApprove", 1},
                        {u"ScoreByParallelWhiteSeparatorsCount", 1}}),
                1024},
            {"between a text and a drawing",
                border(0, 1,
                    {{u"ScoreByVertSplit", 1}, {u"ScoreByTextLinesAreaProportion", -1},
                        {u"ScoreByTextLinesArea", 0.3}}),
                1024},
            {"between a text and a photograph with a speck like a word", besidePicture(0.1), 1024},
            {"between a text and a word", besidePicture(0), 0},
            {"between groups of rows",
                border(0, 3, {{u"ScoreByTableLikeWhiteSeparatorsCount", 3}, {u"ScoreByStraightSplitWidth", 4}}), 0},
            {"between tables side by side",
                border(0, 1.4,
                    {{u"ScoreByVertSplit", 1}, {u"ScoreByTableIntersection", 1}, {u"ScoreByRulesOnBothSides", 2}}),
                512},
            {"between both and a paragraph",
                border(0, 1.4, {{u"ScoreByTableIntersection", 1}, {u"ScoreByRulesOnBothSides", 3}}), 1024},
            {"between rows of one table, whose rules have gaps",
                border(0, 1.4, {{u"ScoreByTableIntersection", 1}, {u"ScoreByRulesOnBothSides", 2}}), 0},
            {"between photographs side by side",
                border(0, 1, {{u"ScoreByVertSplit", 1}, {u"ScoreByPhotosSideBySide", 1}}), 1024},
            {"between framed tables that were taken for one", betweenFrames({}), 1024},
            {"also where their columns go on across a high gap",
                betweenFrames({{u"ScoreByTableLikeWhiteSeparatorsCount", 1}, {u"ScoreByStraightSplitWidth", 6}}), 1024},
            {"between rows with columns that go on", betweenFrames({{u"ScoreByTableLikeWhiteSeparatorsCount", 1}}), 0},
            {"between framed rows of one", betweenFrames({{u"ScoreByExplicitPinkingSeparatorsCount", 1}}), 0},
            {"between its tinted rows", betweenFrames({{u"ScoreByStraightSplitWidth", 1.4}}), 0},
            {"under a dark head", betweenFrames({{u"ScoreByHorzSplitAlongInvertedZone", 1}}), 0}});
    const auto betweenRowsSideBySide = [&](double gap, double proportion) {
        return border(0, 6,
            {{u"ScoreByVertSplit", 1}, {u"ScoreByStraightSplitWidth", gap}, {u"ScoreByTextLinesAreaProportion", 1.5},
                {u"ScoreByTextLinesCountProportion", proportion},
                {u"ScoreByMaxLinesCountFromLeftOrRightOfVertSplit", 6}});
    };
    expectQualities(u"Compound", u"Compound.SplitClassifier", u"NotBad",
        {{"gutter", border(0, 2.2, {{u"ScoreByVertSplit", 1}, {u"ScoreByTextLinesAreaProportion", 1.5}}), 204},
            {"between names and an address in fewer rows", betweenRowsSideBySide(30, 2), 1024},
            {"between names and values", betweenRowsSideBySide(30, 1), 0},
            {"between columns of prose", betweenRowsSideBySide(6, 1), 1024}, {"space between lines", border(0, 0.5), 0},
            {"rule", border(1, 0), 1024},
            {"between paragraphs that stand apart", border(0, 2.2, {{u"ScoreBySuspiciousLinesPairBySure", 1}}), 204},
            {"between paragraphs beside a picture",
                border(0, 2.2, {{u"ScoreBySuspiciousLinesPairBySure", 1}, {u"ScoreByPictureArea", 0.2}}), 0},
            {"between lines of a paragraph", border(0, 2.2, {{u"ScoreBySuspiciousLinesPair", 1}}), 0},
            {"rule below the head of a table", border(1, 1, {{u"ScoreBySuspiciousLinesPairBySure", 1}}), 0},
            {"through a table", border(1, 4, {{u"ScoreByTableIntersection", 1}}), 0},
            {"between rows of a table", border(0, 2.2, {{u"ScoreByTableLikeWhiteSeparatorsCount", 1}}), 0},
            {"between a text and its page numbers", border(0, 4, {{u"ScoreByTOCSeparation", 9}}), 0},
            {"between the titles and the numbers of a table",
                border(0, 4,
                    {{u"ScoreByVertSplit", 1}, {u"ScoreByTextLinesAreaProportion", 6}, {u"ScoreByEmptyKernel", 0.35}}),
                0},
            {"between two pictures", border(0, 4, {{u"ScoreByVertSplit", 1}, {u"ScoreByTextLinesAreaProportion", -1}}),
                0}});

    const CNamesRegistration pages(
        "EmptyPageFeatures", {"GradientObjectsTotalBlackCount", "ScoreByMean4TotalQuality",
                                 "ScoreForLargeWordsBlackArea", "ScoreForXTextWords", "SeparatorsBoxesTotalArea"});
    expectQualities(u"EmptyPage", u"EmptyPage", u"Empty",
        {{"specks", {{u"ScoreByMean4TotalQuality", 0.05}, {u"GradientObjectsTotalBlackCount", 0.0005}}, 921},
            {"text", {{u"ScoreByMean4TotalQuality", 0.98}}, 0},
            {"photo", {{u"GradientObjectsTotalBlackCount", 0.05}}, 0},
            {"page number", {{u"ScoreByMean4TotalQuality", 0.39}}, 225},
            {"hardly empty", {{u"SeparatorsBoxesTotalArea", 0.2499}}, 10}});
}

TEST(DefaultModels, Regressors)
{
    const auto predict = [](const char16_t* family, const char16_t* name, const CValues& values) {
        const auto regressor = CClassifiersManager::GetObject()->GetRegressor(family, name);
        return regressor->Predict(MakeFeatures({values.begin(), values.end()}));
    };
    const auto change = [](const CValues& values, CValues changes) {
        changes.merge(CValues(values));
        return changes;
    };
    // All that the rankings ask for, of a page of text that is sure but for a penalty of 5.
    const CValues text{
        {u"ByTablesPenalty", 5},
        {u"ByBrokenTablesPenalty", 0},
        {u"ByColonsInKeyPenalty", 0},
        {u"ByEmptyFirstKeyInKeyValueTablePenalty", 0},
        {u"ByKeyValueColumnsWidthPenalty", 0},
        {u"PagesCount", 9},
        {u"Quality", 1},
        {u"IsCompoundPageModel", 0},
        {u"IsKeyValueModel", 0},
        {u"IsShadowModel", 0},
        {u"KeyValue.CorrelatedKeyAndValueRowsQuality", -1},
        {u"KeyValue.EmptyOrSingleLineKeyTablesRatio", 0},
        {u"KeyValue.MeanValueHeight", -1},
        {u"KeyValue.MostPairsInTable", 0},
        {u"KeyValue.TablesWithoutPairsCount", 0},
        {u"HasTable", 0},
        {u"HasListLikeTable", 0},
        {u"KeptRows", 0},
        {u"LinesCutOffTables", 0},
        {u"TornRows", 0},
        {u"HasText", 1},
        {u"LostTextWeight", 0},
        {u"MeanTextProbabilityByVMNet", 0.8},
        {u"BoxedPicturesRatio", 0},
        {u"LostDrawingsArea", 0},
        {u"MeanTextOnPictureProbabilityByVMNet", 0},
        {u"Requisites.BestLocatedObject", 0},
        {u"Requisites.LinesInRequisites", 0},
    };
    const CValues form = change(text, {{u"KeyValue.MostPairsInTable", 5}, {u"KeyValue.MeanValueHeight", 12},
                                          {u"KeyValue.EmptyOrSingleLineKeyTablesRatio", 1},
                                          {u"KeyValue.CorrelatedKeyAndValueRowsQuality", 1}, {u"IsKeyValueModel", 1}});
    const struct {
        const char* what;
        const CValues& page;
        CValues changes;
        double faults;
    } readings[] = {
        {"unsure", text, {{u"Quality", 0.875}}, 5 + 7.5},
        {"text lost", text, {{u"ByTextPenalty", 45}, {u"LostTextWeight", 300}}, 45 + 5 + 50},
        {"text lost with a shadow", text, {{u"LostTextWeight", 300}, {u"IsShadowModel", 1}}, 5},
        {"of several areas", text, {{u"IsCompoundPageModel", 1}}, 5 + 2},
        {"tables broken", text, {{u"ByBrokenTablesPenalty", 50}}, 5 + 50},
        {"tables with other borders", text, {{u"ByBrokenTablesPenalty", 50}, {u"HasTable", 1}}, 5 + 10},
        {"lines cut off tables", text, {{u"LinesCutOffTables", 2}}, 5 + 6},
        {"questions and answers", text, {{u"ByColonsInKeyPenalty", 50}}, 5},
        {"keys taken for text", text, {{u"ByColonsInKeyPenalty", 50}, {u"Quality", 0.5}}, 5 + 50 + 30},
        {"names and short values taken for text", text, {{u"ByColonsInKeyPenalty", 33}}, 5 + 33},
        {"rows torn", text, {{u"TornRows", 8}}, 5 + 24},
        {"scattered pieces", text, {{u"MeanTextProbabilityByVMNet", 0.3}}, 5 + 3},
        {"no text", text, {{u"MeanTextProbabilityByVMNet", 0}, {u"HasText", 0}}, 5},
        {"a chart with its labels", text, {{u"BoxedPicturesRatio", 1}, {u"MeanTextOnPictureProbabilityByVMNet", 0.1}},
            5 - 4},
        {"its plot without them", text, {{u"BoxedPicturesRatio", 1}}, 5},
        {"a framed text", text, {{u"BoxedPicturesRatio", 1}, {u"MeanTextOnPictureProbabilityByVMNet", 0.5}}, 5},
        {"drawings lost", text, {{u"LostDrawingsArea", 0.5}}, 5 + 15},
        {"drawings lost with a shadow", text, {{u"LostDrawingsArea", 0.5}, {u"IsShadowModel", 1}}, 5},
        {"form, the rest unsure", form, {{u"Quality", 0.5}}, 5 + 60 * 0.05},
        {"half a form", form, {{u"Quality", 0.25}, {u"KeyValue.EmptyOrSingleLineKeyTablesRatio", 0.5}}, 5 + 60 * 0.525},
        {"name beside an address", form, {{u"Quality", 0.5}, {u"KeyValue.MostPairsInTable", 2}}, 5 + 30},
        {"texts side by side", form, {{u"KeyValue.MostPairsInTable", 1}}, 5 + 30},
        {"emblem beside a letter", form, {{u"KeyValue.MeanValueHeight", 200}}, 5 + 30},
        {"its parts in areas of their own", form, {{u"KeyValue.MostPairsInTable", 1}, {u"IsKeyValueModel", 0}}, 5},
        {"list", form, {{u"HasListLikeTable", 1}}, 5 + 30 + 50},
        {"list in a table of another kind", text, {{u"HasListLikeTable", 1}}, 5},
        {"values without keys", form, {{u"KeyValue.TablesWithoutPairsCount", 2}}, 5 + 30},
        {"heading among the values", form, {{u"ByEmptyFirstKeyInKeyValueTablePenalty", 80}}, 5},
        {"first key missing", text, {{u"ByEmptyFirstKeyInKeyValueTablePenalty", 80}}, 5 + 80},
        {"columns of equal width", form, {{u"ByKeyValueColumnsWidthPenalty", 25}}, 5 + 25},
        {"these, with rows to keep", form, {{u"ByKeyValueColumnsWidthPenalty", 25}, {u"KeptRows", 8}}, 5},
    };
    for (const auto& [what, page, changes, faults] : readings) {
        SCOPED_TRACE(what);
        EXPECT_DOUBLE_EQ(predict(u"DocumentModelInstancesScoring", u"Ranking", change(page, changes)), faults);
    }
    const auto rankRequisites = [&](double bestMark, double linesCount) {
        return predict(u"DocumentModelInstancesScoring", u"RankingWithLocatingClassifier",
            change(text, {{u"Requisites.BestLocatedObject", bestMark}, {u"Requisites.LinesInRequisites", linesCount}}));
    };
    EXPECT_EQ(rankRequisites(0, 0), 5); // no requisites
    EXPECT_EQ(rankRequisites(0, 3), 5 + 20);
    EXPECT_EQ(rankRequisites(0.5, 3), 5 - 5);
    EXPECT_EQ(rankRequisites(0.5, 0), 5 - 5); // one party has only signed

    struct CTableReading {
        double LoneCells = 0, CutStubCells = 0, NarrowTexts = 0, RulesShare = 0, HighCellsShare = 0;
        bool IsRuled = false, HasMergedCells = false;
    };
    const auto rankTable = [&](const CTableReading& table) {
        return predict(u"Tables", u"TableStructuresScoring",
            {{u"ByStubPenalty(SplittedParentCells)", 90},
                {u"ByStubPenalty(SplittedParentHeaderCells)", table.CutStubCells},
                {u"ByEmptyRowsPenalty(SingleNonEmptyCell)", table.LoneCells}, {u"ByVertSplitsPenalty(Votes)", 10},
                {u"ByStrangeTextFormattingPenalty", table.NarrowTexts}, {u"NormalizedRowsCount", 7},
                {u"GridQuality", 1}, {u"CellsCountQuality", 0.5}, {u"InterCellsLargeInterlinesQuality", 1},
                {u"IsSingleLineBody", !table.IsRuled}, {u"IsExplicitSeparatorsTable", table.IsRuled},
                {u"HasMergedCells", table.HasMergedCells}, {u"ExplicitHorzSplitsRatio", table.RulesShare},
                {u"LinesCountHisto[3]", table.HighCellsShare}});
    };
    const double plain = 25 + 2 * 10 + 100 * (16 - 1.5) - 20;
    EXPECT_EQ(rankTable({}), plain);
    EXPECT_EQ(rankTable({.CutStubCells = 20}), plain);
    EXPECT_EQ(rankTable({.LoneCells = 6}), plain + 3 * 6); // wrapped lines taken for rows
    EXPECT_EQ(rankTable({.LoneCells = 60}), plain + 25);   // headings beside a margin

    // Labels above their values in ruled cells are no rows of their own.
    EXPECT_LT(rankTable({.NarrowTexts = 100, .RulesShare = 2 / 3., .IsRuled = true}), plain);
    // But rows may lie between rules: below that of the head, or many together. And rules that are too faint in places
    // may have left cells merged.
    EXPECT_GT(rankTable({.NarrowTexts = 100, .RulesShare = 1 / 2., .IsRuled = true}), plain);
    EXPECT_GT(rankTable({.NarrowTexts = 100, .RulesShare = 2 / 3., .HighCellsShare = 1 / 3., .IsRuled = true}), plain);
    EXPECT_GT(rankTable({.NarrowTexts = 100, .RulesShare = 2 / 3., .IsRuled = true, .HasMergedCells = true}), plain);
}

TEST(DefaultModels, PictureAndHandwritingClassifiers)
{
    expectQualities(u"Pictures", u"Pictures.PictureVsText", u"2",
        {{"text", {{u"TextInk", 0.95}}, 0}, {"photo", {{u"TextInk", 0.02}}, 1024},
            {"ruled table", {{u"TextInk", 0.55}}, 383}});
    expectQualities(u"Pictures", u"Pictures.PictureDescriptive", u"2",
        {{"text", {{u"TextInk", 0.95}, {u"Ink", 0.1}, {u"ShorterSide", 90}}, 0},
            {"photo", {{u"TextInk", 0.02}, {u"Ink", 0.4}, {u"ShorterSide", 90}}, 1024},
            {"ruled table", {{u"TextInk", 0.55}, {u"Ink", 0.08}, {u"ShorterSide", 90}}, 383},
            {"dark border of a scan", {{u"Ink", 0.94}, {u"ShorterSide", 90}}, 102},
            {"soft gray photo", {{u"Ink", 1}, {u"Shades", 0.3}, {u"ShorterSide", 90}}, 1024},
            {"dark photo in black-and-white", {{u"Ink", 0.98}, {u"ShorterSide", 90}, {u"Margin", 36}}, 1024},
            {"blot", {{u"Ink", 1}, {u"ShorterSide", 90}, {u"Margin", 36}}, 0},
            {"icon", {{u"Ink", 0.4}, {u"ShorterSide", 9}}, 256},
            {"nearly blank area", {{u"Ink", 0.004}, {u"ShorterSide", 90}}, 256}});
    expectQualities(u"Handwrite", u"HandwritingVsText", u"5",
        {{"signature", {{u"LargestPart", 0.6}, {u"StrokeToSide", 0.04}}, 1024},
            {"printed word of three letters", {{u"LargestPart", 0.57}, {u"StrokeToSide", 0.09}}, 341},
            {"line of print", {{u"LargestPart", 0.1}, {u"StrokeToSide", 0.04}}, 0}});
    expectQualities(u"Handwrite", u"HandwritingVsPicture", u"5",
        {{"signature", {{u"StrokeToSide", 0.04}, {u"Ink", 0.12}, {u"PartsCount", 4}}, 1024},
            {"halftone", {{u"StrokeToSide", 0.04}, {u"Ink", 0.45}, {u"PartsCount", 200}}, 0},
            {"hatching", {{u"StrokeToSide", 0.04}, {u"Ink", 0.12}, {u"PartsCount", 75}}, 256},
            {"thin frame", {{u"StrokeToSide", 0.004}, {u"Ink", 0.01}, {u"PartsCount", 1}}, 0}});
}
