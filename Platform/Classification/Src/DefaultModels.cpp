#include "Platform/Classification/Src/DefaultModels.h"

#include "Platform/Classification/Src/BorderRules.h"
#include "Platform/Classification/Src/ImageModels.h"
#include "Platform/Classification/Src/RuleModels.h"

// The models that the analysis asks for: one row each in the tables at the end, and above them the rules. Those for
// borders stand in BorderRules.cpp.

namespace Velmora {

namespace {

// Two lines belong to one block unless something stands between them or they are far apart. A paragraph's lines may
// differ at one end, but not at both.
double linesOfOneBlock(const CRuleInput& f)
{
    const double parted = GreatestOf(f, {"ScoreByInversion", "ScoreByHorzBlackSeparatorBetween",
                                            "ScoreByHorzDottedSeparatorBetween", "ScoreByHorzGradientSeparatorBetween",
                                            "ScoreByVertBlackSeparatorBetween", "ScoreByVertDottedSeparatorBetween",
                                            "ScoreByVertGradientSeparatorBetween", "ScoreByVertWhiteSeparatorBetween"});
    const double columnsMeet =
        std::max(Limit(2 * f("ScoreByPinkingWhiteSeparators")), f("ScoreByIntercolumnWhiteSeparator"));
    const double gap = f("ScoreByAbsHorzDistance"), step = f("ScoreByKernelsYDistance");
    const double shift = std::min(f("ScoreByLeftAlignment"), f("ScoreByRightAlignment"));
    const double unlike = Limit(2 * f("ScoreByKernelHeightDifference"));
    const double near = (1 - parted) * (1 - Limit(2 * gap)) * (1 - f("ScoreByKernelVertDistance")) * (1 - 0.3 * shift) *
                        (1 - 0.6 * columnsMeet);
    // The pieces of a formula have all heights and levels, but stand side by side with a word space between.
    constexpr double wordSpace = 0.08; // a third of the line height
    if (gap > 0 && gap <= wordSpace && shift == 0)
        return near;
    // A step parts only lines that stand side by side. In close or slanting print the next line overlaps this one too.
    return near * (1 - unlike) * (gap > 0 ? 1 - step : 1);
}

// Two neighbouring words belong to one column: no more than a word space apart, and alike.
double wordsOfOneColumn(const CRuleInput& f)
{
    const double acrossRules = GreatestOf(f, {"ScoreByHorzBlackSeparatorBetween", "ScoreByHorzDottedSeparatorBetween",
                                                 "ScoreByHorzGradientSeparatorBetween"});
    const double acrossColumns =
        GreatestOf(f, {"ScoreByVertBlackSeparatorBetween", "ScoreByVertDottedSeparatorBetween",
                          "ScoreByVertGradientSeparatorBetween", "ScoreByVertWhiteSeparatorBetween"});
    const double onOtherGround =
        GreatestOf(f, {"ScoreByBeingInsideGradientComponent", "ScoreByNearbyInvertedZone", "ScoreByNearbyPicture"});
    const double distance = f("ScoreByAbsHorzDistance");
    return (1 - Limit(4 * distance * distance)) * (1 - f("ScoreByKernelVertDistance")) * (1 - acrossRules) *
           (1 - acrossColumns) * (1 - onOtherGround) * (1 - f("ScoreByKernelHeightDifference") / 2) *
           (1 - f("ScoreByPossibleIntercolumns") / 2) * (1 - f("ScoreByDivisionFromOtherSource")) *
           (1 - f("ScoreByDivisionTextFromHorzSeparator"));
}

// Letters of a typewriter stand at equal distances.
double fixedPitch(const CRuleInput& f)
{
    return Rise(f("PercentageGoodLettersDistanceAroundMedian2"), 0.5, 0.8) *
           Fall(f("GoodWidthLetterDistanceDeviation"), 0.12, 0.22);
}

// A cut across a column parts two kinds of content. A wide white gap, lines unlike each other and separators that run
// along it or end there speak for it, whatever it would cut through speaks against it. Separators say nothing between
// lines with wide gaps in the same places: these are rows of one table. Nor do rules with others like them above and
// below, as under the head of a table, or frames and rules that end there, as the frame of a plot does above the
// numbers of its axis.
double cutBetweenKinds(const CRuleInput& f)
{
    const double thickness = f("RelativeThickness"); // in lines
    const double rules = f("AlongExplicitSeparatorsRelativeLength") - f("InnerRulesRelativeLength");
    const double separators = 0.4 * rules + 0.2 * Limit(f("AdjacentWhiteSeparatorsWeightedCount") / 10);
    const double rowsOfTable = Limit(f("WideCorrelatedLinesGapsCount") / 10);
    return 0.2 + 0.4 * Limit(thickness - 0.5) + 0.35 * Rise(thickness, 1.5, 3) + separators * (1 - rowsOfTable) -
           0.3 * f("NeighbourLinesSimilarityMeasure") + 0.2 * f("DoesSeparateLinesOfDifferentInversion") +
           0.05 * Limit(f("StrokeThicknessesRatio") - 1) - 0.5 * f("PinkingExplicitSeparatorsMaxQuality") -
           0.4 * f("PinkingWhiteSeparatorsMaxQuality") - 0.4 * f("PinkingParagraphsMaxQuality") -
           0.3 * f("ScoreByIntersectingTOCs") - 0.5 * f("PinkingNoiseWordFragmentsRelativeLength");
}

// All votes, without those that pay a reading for merely holding a table or a picture, or for holding text: plain text,
// or each table, would always lose. Some votes count paragraphs and lines that look wrong, where others are shares in
// percent.
double betterColumn(const CRuleInput& f)
{
    const double votes = f.Sum([](std::string_view name) {
        return !(name.starts_with("DiffByIntegralFeatures_") && name.ends_with("Quality")) &&
               name != "DiffByLostParagraphs_Quality";
    });
    const double wrongLines = SumOf(f,
        {"DiffByIntegralFeatures_LinesWithBigWordSpace", "DiffByIntegralFeatures_ParagraphsIntersectedByHorzSeparators",
            "DiffByIntegralFeatures_ParagraphsIntersectedByVertSeparators",
            "DiffByIntegralFeatures_ParagraphsWithBadAlignment"});
    // The head of a table has columns of its own, too, and groups of rows may stand apart.
    const double partedTables = f("DiffByMergedTables_VertDistance") + f("DiffByMergedTables_VertSplitsInconsistency");
    // All of these are among the votes already: the weights come on top.
    return FirstIsBetter(votes + f("DiffByQuality") + 4 * wrongLines - 0.5 * partedTables);
}

double betterByVotes(const CRuleInput& f)
{
    return FirstIsBetter(f.Sum());
}

// Many small signs tell more than a loud one, and columns that the text votes for most. When the votes nearly balance,
// it is a tie, which the structures' qualities decide. A structure that is too poor for a table would leave none, so
// even one with merged rows is better.
double betterTable(const CRuleInput& f)
{
    constexpr double maxVote = 25, maxBalance = 12;
    const double votes = f.Sum(nullptr, maxVote) + f("DiffByVertSplits_Votes") + f("DiffBySufficientQuality");
    return FirstIsBetter(std::abs(votes) > maxBalance ? votes : 0);
}

// No noise is worth a line of text, but text of another page is no loss. Page numbers and the like are too short to
// count as lines, and known by their shape and the white around them. A few of them may also be notes in the margin;
// many are the ends of another page's lines.
double betterFrame(const CRuleInput& f)
{
    constexpr double pageNumber = 30, marginNote = 1.5, maxNotes = 15;
    const double shortLines = f("ScoreByNumericalRTByNoise");
    const double text =
        SumOf(f, {"ScoreByDividedText", "ScoreByLostRecognizedText", "ScoreByLostCJKText", "ScoreByLostOtherText"}) +
        pageNumber * f("ScoreByNumericalRTByAnotherPage") +
        (std::abs(shortLines) <= maxNotes ? marginNote * shortLines : 0);
    const double others =
        SumOf(f, {"ScoreByPicturesOnSide", "ScoreByExplicitPageBorder", "ScoreByVertLines", "ScoreByTextBoxes",
                     "ScoreByPictureObjects", "ScoreByRemovedSmallElongatedNoise", "ScoreByRemovedPunchNoise",
                     "ScoreByRemovedBinarizationArtefacts", "ScoreByRemovedMaringNoise", "ScoreByIsolatedObjects",
                     "ScoreByTables", "ScoreByWhiteFrameWidth"});
    return FirstIsBetter(4 * text + 10 * f("ScoreByAnotherPage") + others);
}

// Nothing but specks. The quality is never so low that the page would have no layout at all.
double emptyPage(const CRuleInput& f)
{
    const double content =
        std::max({2 * f("ScoreByMean4TotalQuality"), f("ScoreForXTextWords"), f("ScoreForLargeWordsBlackArea"),
            100 * f("GradientObjectsTotalBlackCount"), 4 * f("SeparatorsBoxesTotalArea")});
    return content >= 1 ? 0 : std::max(1 - content, 10 / 1024.);
}

// The ink of text lies in words.
double pictureNotText(const CRuleInput& f)
{
    return Fall(f("TextInk"), 0.3, 0.7);
}

// Neither text, nor nearly blank, nor all black as the border of a scan, which has white streaks at most, nor tiny. A
// soft gray picture is all ink, too, but has shades, and a dark photograph stands within the margins of the page and
// is no blot without any white.
double pictureWithContent(const CRuleInput& f)
{
    const double darkPhoto = std::min(Fall(f("Ink"), 0.995, 1), Rise(f("Margin"), 9, 27));
    const double notAllBlack = std::max({Fall(f("Ink"), 0.85, 0.95), Rise(f("Shades"), 0.08, 0.16), darkPhoto});
    return Fall(f("TextInk"), 0.3, 0.7) * Rise(f("Ink"), 0.002, 0.01) * notAllBlack * Rise(f("ShorterSide"), 6, 18);
}

// Handwriting is joined up, and its strokes are thin for its size.
double handwritingNotPrint(const CRuleInput& f)
{
    return Rise(f("LargestPart"), 0.25, 0.5) * Fall(f("StrokeToSide"), 0.05, 0.11);
}

// Pictures have more ink or, as halftones, countless parts.
double handwritingNotPicture(const CRuleInput& f)
{
    return Fall(f("Ink"), 0.2, 0.4) * Rise(f("StrokeToSide"), 0.008, 0.016) * Fall(f("PartsCount"), 30, 90);
}

// How surely key-value tables are none, from 0 to 1: any two texts side by side look like a single pair, and values
// that are whole texts stand beside notes in the margin or an emblem, also where the page has more than the table.
double falsePairs(const CRuleInput& f)
{
    const bool isSinglePair = f("KeyValue.MostPairsInTable") <= 1 && f("IsKeyValueModel") > 0;
    return isSinglePair ? 1 : Rise(f("KeyValue.MeanValueHeight"), 48, 96); // in points
}

// How surely a page is a form: short keys with their values beside them make one, however little is sure of the text
// around. Two may be a name beside an address.
double formQuality(const CRuleInput& f, double falsePairs)
{
    const double manyPairs = Rise(f("KeyValue.MostPairsInTable"), 1, 3);
    return manyPairs <= 0 ? 0
                          : manyPairs * f("KeyValue.EmptyOrSingleLineKeyTablesRatio") *
                                f("KeyValue.CorrelatedKeyAndValueRowsQuality") * (1 - falsePairs);
}

// The lowest wins: what readings of a page are worse at than others, what they are unsure of, and the text they lose.
// That is all for pages that bring their own text.
double pageFaultsWithSourceText(const CRuleInput& f)
{
    // The points of a list stand beside their texts like keys beside values. They have to be read: ask only once.
    const bool isList = f("KeyValue.MostPairsInTable") > 1 && f("HasListLikeTable") > 0;
    const double noPairs = isList ? 1 : falsePairs(f);
    const double form = formQuality(f, noPairs);
    // The tables of a form may begin with a heading among the values, which has no key.
    const double headings = form > 0.5 ? f("ByEmptyFirstKeyInKeyValueTablePenalty") : 0;
    // A reading that has tables, too, has mostly just drawn their borders elsewhere than those that it seems to break.
    const double otherBorders = f("HasTable") > 0 ? 0.8 * f("ByBrokenTablesPenalty") : 0;
    // Where speakers take turns, their signs look like keys, such as Q: and A:, but all reads well as one text, and
    // what they say is much longer: the penalty is 50 from three times the keys' area on. Values of a form are shorter.
    const double colons = f("ByColonsInKeyPenalty");
    const double speakers = colons * Rise(colons, 40, 50) * Rise(f("Quality"), 0.9, 0.95);
    // Columns of equal width are those of a table all the same, if texts side by side would tear its rows.
    const double equalWidths = f("KeptRows") > 0 ? f("ByKeyValueColumnsWidthPenalty") : 0;
    const double penalties = f.Sum([](std::string_view name) { return name.find("Penalty") != name.npos; }) - headings -
                             otherBorders - equalWidths - speakers;
    const double quality = std::max(f("Quality"), 0.9 * form + 0.1 * f("Quality"));
    // What was cut off as shadow is no loss: ByShadowPenalty tells if it was text of this page. What the rest has lost
    // counted when the rest was ranked.
    const double lostText = f("IsShadowModel") > 0 ? 0 : std::min(f("LostTextWeight"), 100.);
    // Areas that are read one by one look a little better than a whole page, whatever it is.
    const double freedom = f("IsCompoundPageModel") > 0 ? 2 : 0;
    const double brokenTables = 3 * (f("LinesCutOffTables") + f("TornRows"));
    // Where none of the values has a key, they are a text of its own, such as the name of a company above its letter.
    const double withoutPairs = 15 * f("KeyValue.TablesWithoutPairsCount");
    // The reading of a list as text seems to merge keys, which costs it up to 50 for each table.
    const double list = isList ? 50 : 0;
    return penalties + 60 * (1 - quality) + 0.5 * lostText + 30 * noPairs + list + withoutPairs + brokenTables +
           freedom;
}

// The same for scanned pages. Where little of the texts' area is print, they are scattered pieces of tables and
// drawings.
double pageFaults(const CRuleInput& f)
{
    const double scatteredText = f("HasText") > 0 ? Fall(f("MeanTextProbabilityByVMNet"), 0, 0.6) : 0;
    // The frame of a chart holds its title and labels, too. That of its plot alone leaves them out, and one full of
    // text is no picture.
    const double textInPictures = f("MeanTextOnPictureProbabilityByVMNet");
    const double framedCharts =
        4 * f("BoxedPicturesRatio") * Rise(textInPictures, 0, 0.05) * Fall(textInPictures, 0.2, 0.4);
    // As with lost text, what was cut off as shadow is no loss.
    const double lostDrawings = f("IsShadowModel") > 0 ? 0 : f("LostDrawingsArea");
    return pageFaultsWithSourceText(f) + 6 * scatteredText - framedCharts + 30 * lostDrawings;
}

// The same with seals and signatures known. Requisites that have one are surely that, and not parts of a letter; two
// columns of text that nobody has signed or stamped are rather none.
double pageFaultsWithRequisites(const CRuleInput& f)
{
    constexpr double signedBonus = 5, unsignedFault = 20;
    const double requisites = f("Requisites.BestLocatedObject") > 0   ? -signedBonus
                              : f("Requisites.LinesInRequisites") > 0 ? unsignedFault
                                                                      : 0;
    return pageFaults(f) + requisites;
}

// The lowest wins: penalties, and what the partial qualities lack, 16 without the one left out. A body with one line in
// each cell is most likely right. But drawn lines that make a regular grid, with two lines of text at most in each
// cell, part all its rows: a label may stand above its value. A single line across may be that below a head. Whether
// cells of the first column span several rows can't be told by their text, so it is no fault to part them.
double tableFaults(const CRuleInput& f)
{
    constexpr double maxPenalty = 25, singleLinesBonus = 20, ruledGridBonus = 60;
    const auto counts = [](std::string_view name) {
        return name.starts_with("By") && name != "ByStubPenalty(SplittedParentHeaderCells)";
    };
    // Rows with text in a single cell, which isn't the first, are lines of the row above. Where there are many, the
    // first column is but a margin, and they are headings.
    const double loneCells = f("ByEmptyRowsPenalty(SingleNonEmptyCell)");
    const double wrappedLines = std::min(loneCells, maxPenalty) * Fall(loneCells, 25, 50);
    const double penalties = f.Sum(counts, maxPenalty) + f("ByVertSplitsPenalty(Votes)") + 2 * wrappedLines;
    const double qualities = f.Sum(
        [](std::string_view name) { return name.ends_with("Quality") && name != "InterCellsLargeInterlinesQuality"; });
    const bool isGrid = f("HasMergedCells") + f("LinesCountHisto[3]") <= 0 && f("ExplicitHorzSplitsRatio") > 0.6;
    const double ruledGrid = isGrid ? f("IsExplicitSeparatorsTable") : 0;
    return penalties + 100 * (16 - qualities) - singleLinesBonus * f("IsSingleLineBody") - ruledGridBonus * ruledGrid;
}

// Family and name, the features' group, targets, rule. Features without a group: those of CFeaturesCalculator, and the
// scores that regressors are offered. A group is registered with a table of its features: search for its name. A new
// one is a row there, and a rule may ask for it.
const CRuleModelInfo ruleModels[] = {
    {u"TextBlockBuilder", u"TextBlockBuilder.LineSeparationClassifier", u"TextBlockBuilderFeatures", {u"NotDivisible"},
        linesOfOneBlock},
    {u"TextBlockBuilder", u"TextBlockBuilder.LineSeparationClassifier.SaveAllText", u"TextBlockBuilderFeatures",
        {u"NotDivisible"}, linesOfOneBlock},
    {u"MultyColumn", u"MC.DivisionGraphEdgeClassifier", u"MCDivisionGraphEdge", {u"NotDivisible"}, wordsOfOneColumn},
    {u"Monospace", u"Monospace", u"Monospace", {Vtl::UnicodeStr(true)}, fixedPitch},
    {u"TextColumnAnalysis", u"TextColumnAnalysis.SplitPoint", u"TextColumnSplitPoint", {u"Positive"}, cutBetweenKinds},
    {u"TextColumnAnalysis", u"TextColumnAnalysis.ColumnsPairs", u"TextColumnsPair", PairTargets, betterColumn},
    {u"Tables", u"Tables.TableStructuresPairs", u"TableStructuresPair", PairTargets, betterTable},
    {u"Tables", u"Tables.TableHeaderStructuresPairs", u"TableHeaderStructuresPair", PairTargets, betterByVotes},
    {u"Tables", u"TableStructuresScoring", u"", {}, tableFaults},
    {u"Shadow", u"HypothesesSorter.Recognizable", u"ShadowHypothesesSorter", PairTargets, betterFrame},
    {u"Shadow", u"HypothesesSorter.NonRecognizable", u"ShadowHypothesesSorter", PairTargets, betterFrame},
    {u"Compound", u"Compound.ModelAnalysisSplitClassifier", u"CompoundPageSplitFeatures", {u"NotBad"}, SureBorder},
    {u"Compound_X", u"Compound.ModelAnalysisSplitClassifier_Lantrel", u"CompoundPageSplitFeatures", {u"NotBad"},
        SureBorder},
    {u"Compound_X", u"Compound.ModelAnalysisSplitClassifier_Ferrule", u"CompoundPageSplitFeatures", {u"NotBad"},
        SureBorder},
    {u"Compound", u"Compound.SplitClassifier", u"CompoundPageSplitFeatures", {u"NotBad"}, PossibleBorder},
    {u"Compound_X", u"Compound.SplitClassifier", u"CompoundPageSplitFeatures", {u"NotBad"}, PossibleBorder},
    {u"Compound", u"Compound.SplitsComparator", u"CompoundPageSplitComparatorFeatures", PairTargets, BetterBorder},
    {u"Compound_X", u"Compound.SplitsComparator", u"CompoundPageSplitComparatorFeatures", PairTargets, BetterBorder},
    {u"EmptyPage", u"EmptyPage", u"EmptyPageFeatures", {u"Empty"}, emptyPage},
    {u"DocumentModelInstancesScoring", u"Ranking", u"", {}, pageFaults},
    {u"DocumentModelInstancesScoring", u"RankingWithLocatingClassifier", u"", {}, pageFaultsWithRequisites},
    {u"DocumentModelInstancesScoring_X", u"Ranking", u"", {}, pageFaultsWithSourceText},
    {u"Pictures", u"Pictures.PictureVsText", u"", {Vtl::UnicodeStr(PO_Picture)}, pictureNotText},
    {u"Pictures", u"Pictures.PictureDescriptive", u"", {Vtl::UnicodeStr(PO_Picture)}, pictureWithContent},
    {u"Handwrite", u"HandwritingVsText", u"", {Vtl::UnicodeStr(PO_Signature)}, handwritingNotPrint},
    {u"Handwrite", u"HandwritingVsPicture", u"", {Vtl::UnicodeStr(PO_Signature)}, handwritingNotPicture},
};

const struct {
    const char16_t* Family;
    const char16_t* Name;
    Vtl::CPtr<const IModel> (*Create)();
} imageModels[] = {
    {u"TextColumnAnalysis", u"TextColumnAnalysis.ChartArc", CreateChartClassifier},
    {u"LocateBusinessObjects", u"Locator", CreateBusinessObjectsLocator},
};

}

Vtl::CPtr<const IModel> CreateDefaultModel(const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name)
{
    for (const auto& model : ruleModels) {
        if (family == model.Family && name == model.Name)
            return CreateRuleModel(model);
    }
    for (const auto& model : imageModels) {
        if (family == model.Family && name == model.Name)
            return model.Create();
    }
    return nullptr;
}

std::vector<std::pair<Vtl::CUnicodeString, Vtl::CUnicodeString>> GetRuleModelNames()
{
    std::vector<std::pair<Vtl::CUnicodeString, Vtl::CUnicodeString>> names;
    for (const auto& model : ruleModels)
        names.emplace_back(model.Family, model.Name);
    return names;
}

}
