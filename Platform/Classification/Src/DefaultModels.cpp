#include "Platform/Classification/Src/DefaultModels.h"

#include "Platform/Classification/Src/ImageModels.h"
#include "Platform/Classification/Src/RuleModels.h"

// The models that the analysis asks for: one row each in the tables at the end, and above them the rules.

namespace Velmora {

namespace {

using CNames = std::initializer_list<const char*>;

// Of features that are never below 0.
double greatestOf(const CRuleInput& f, CNames names)
{
    double greatest = 0;
    for (const char* name : names)
        greatest = std::max(greatest, f(name));
    return greatest;
}

double sumOf(const CRuleInput& f, CNames names)
{
    double sum = 0;
    for (const char* name : names)
        sum += f(name);
    return sum;
}

// Two lines belong to one block unless something stands between them or they are far apart. A paragraph's lines may
// differ at one end, but not at both.
double linesOfOneBlock(const CRuleInput& f)
{
    const double parted = greatestOf(f, {"ScoreByInversion", "ScoreByHorzBlackSeparatorBetween",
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
    const double acrossRules = greatestOf(f, {"ScoreByHorzBlackSeparatorBetween", "ScoreByHorzDottedSeparatorBetween",
                                                 "ScoreByHorzGradientSeparatorBetween"});
    const double acrossColumns =
        greatestOf(f, {"ScoreByVertBlackSeparatorBetween", "ScoreByVertDottedSeparatorBetween",
                          "ScoreByVertGradientSeparatorBetween", "ScoreByVertWhiteSeparatorBetween"});
    const double onOtherGround =
        greatestOf(f, {"ScoreByBeingInsideGradientComponent", "ScoreByNearbyInvertedZone", "ScoreByNearbyPicture"});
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
    const double similarity = f("NeighbourLinesSimilarityMeasure"), strokes = f("StrokeThicknessesRatio");
    const double quality = 0.2 + 0.4 * Limit(thickness - 0.5) + 0.35 * Rise(thickness, 1.5, 3) +
                           separators * (1 - rowsOfTable) - 0.3 * similarity +
                           0.2 * f("DoesSeparateLinesOfDifferentInversion") + 0.05 * Limit(strokes - 1) -
                           0.5 * f("PinkingExplicitSeparatorsMaxQuality") -
                           0.4 * f("PinkingWhiteSeparatorsMaxQuality") - 0.4 * f("PinkingParagraphsMaxQuality") -
                           0.3 * f("ScoreByIntersectingTOCs") - 0.5 * f("PinkingNoiseWordFragmentsRelativeLength");
    // Where text stands on one side only, a gap thinner than between lines is that of the double rule below a table.
    const bool hasOneLine = similarity <= -1 && strokes >= 2;
    return hasOneLine ? quality * Rise(thickness, 0.1, 0.3) : quality;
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
    const double wrongLines = sumOf(f,
        {"DiffByIntegralFeatures_LinesWithBigWordSpace", "DiffByIntegralFeatures_ParagraphsIntersectedByHorzSeparators",
            "DiffByIntegralFeatures_ParagraphsIntersectedByVertSeparators",
            "DiffByIntegralFeatures_ParagraphsWithBadAlignment"});
    // The head of a table has columns of its own, too, and groups of rows may stand apart.
    const double partedTables = f("DiffByMergedTables_VertDistance") + f("DiffByMergedTables_VertSplitsInconsistency");
    // Pictures and windows are paid for their captions, too, which tables lack here. Which of them is right counts
    // more.
    const double rightTables = f("DiffByConflictsResolver_Table");
    // All of these are among the votes already: the weights come on top.
    return FirstIsBetter(votes + f("DiffByQuality") + 4 * wrongLines - 0.5 * partedTables + 3 * rightTables +
                         49 * f("DiffByIntegralFeatures_HasListLikeTable"));
}

double betterByVotes(const CRuleInput& f)
{
    return FirstIsBetter(f.Sum());
}

// Many small signs tell more than a loud one, columns that the text votes for most, and word spaces least, but these
// never speak for the structure that has the worse ones. When the votes nearly balance, it is a tie, which the
// structures' qualities decide.
double betterTable(const CRuleInput& f)
{
    constexpr double maxVote = 25, maxBalance = 12;
    const double wordSpaces = std::clamp(f("DiffByCellsWordSpaceQuality"), -maxVote, maxVote);
    const double votes = f.Sum(nullptr, maxVote) + f("DiffByVertSplits_Votes") - 0.5 * wordSpaces;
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
        sumOf(f, {"ScoreByDividedText", "ScoreByLostRecognizedText", "ScoreByLostCJKText", "ScoreByLostOtherText"}) +
        pageNumber * f("ScoreByNumericalRTByAnotherPage") +
        (std::abs(shortLines) <= maxNotes ? marginNote * shortLines : 0);
    const double others =
        sumOf(f, {"ScoreByPicturesOnSide", "ScoreByExplicitPageBorder", "ScoreByVertLines", "ScoreByTextBoxes",
                     "ScoreByPictureObjects", "ScoreByRemovedSmallElongatedNoise", "ScoreByRemovedPunchNoise",
                     "ScoreByRemovedBinarizationArtefacts", "ScoreByRemovedMaringNoise", "ScoreByIsolatedObjects",
                     "ScoreByTables", "ScoreByWhiteFrameWidth"});
    return FirstIsBetter(4 * text + 10 * f("ScoreByAnotherPage") + others);
}

// What no border between the areas of a page may cut through, though it may cut a table that is only guessed,
double cutBlocksButTables(const CRuleInput& f)
{
    return greatestOf(f, {"ScoreByChartIntersection", "ScoreByBGImageIntersection",
                             "ScoreBySeparatorsConglomerateIntersection", "ScoreByTOCSeparation"});
}

double cutBlocks(const CRuleInput& f)
{
    return std::max(f("ScoreByTableIntersection"), cutBlocksButTables(f));
}

// and what most must not cut off either.
double cutObjects(const CRuleInput& f)
{
    return std::max(cutBlocks(f), f("ScoreByUnderlineBroke"));
}

// A vertical border that is drawn before anything is known of the areas beside it.
double sureGutter(const CRuleInput& f)
{
    // Line numbers stand in as many rows as the text, but take next to none of the room. Those of a single column are
    // found by a page model of their own.
    const double textProportion = f("ScoreByTextLinesAreaProportion");
    const double rowsProportion = f("ScoreByTextLinesCountProportion");
    const double lineNumbers = Rise(textProportion, 10, 20) * Fall(rowsProportion, 1.5, 2) *
                               Rise(f("ScoreByMaxLinesCountFromLeftOrRightOfVertSplit"), 15, 25) *
                               Rise(f("ScoreByWhiteSeparatorsApprove"), 0.6, 0.8) *
                               Rise(f("ScoreByParallelWhiteSeparatorsCount"), 0, 1);
    // A drawing or dirt beside the text. What has rows like the text is numbers too small to count as text.
    const bool hasRowsOnBothSides = rowsProportion > 0 && rowsProportion < 5;
    const bool hasText = f("ScoreByTextLinesArea") > 0.02, isWide = f("ScoreByKernelSize") > 0.5;
    // On gray paper, a speck in a photograph is easily taken for a word.
    const bool hasPicture = f("ScoreByPictureArea") > 0.03;
    const bool isBesidePicture = textProportion < 0 || (hasPicture && textProportion > 30);
    const bool hasSideWithoutText = hasText && isWide && isBesidePicture && !hasRowsOnBothSides;
    return cutObjects(f) > 0 ? 0 : hasSideWithoutText ? 1 : lineNumbers;
}

// Lines far apart in as many rows on both sides: a list of names and values. Columns of prose are closer, and addresses
// side by side are shorter.
double rowsOfList(const CRuleInput& f)
{
    const double proportion = f("ScoreByTextLinesCountProportion");
    const double sameRows = proportion < 1 ? 0 : Fall(proportion, 1, 1.15);
    return sameRows * Rise(f("ScoreByStraightSplitWidth"), 12, 18) *
           Rise(f("ScoreByMaxLinesCountFromLeftOrRightOfVertSplit"), 4, 6);
}

// A border between a few lines and others beside them that are no rows of one table, such as an address and the numbers
// of an invoice: they keep another step, or stand further apart than columns do. The gap is white. A letterhead keeps
// its emblem.
double besideFewLines(const CRuleInput& f)
{
    const double gap = f("ScoreByStraightSplitWidth"), proportion = f("ScoreByTextLinesAreaProportion");
    const double otherStep = Rise(f("ScoreByDriftOfRows"), 0.15, 0.25) * Rise(gap, 5, 8);
    const double emblem =
        std::max(Rise(f("ScoreByPictureArea"), 0, 0.01), Rise(f("ScoreByTextLinesCountProportion"), 2.5, 3.5));
    const double farApart = Rise(gap, 38, 45) * Fall(proportion, 4, 6) * (1 - emblem) * (1 - rowsOfList(f));
    const bool mayHaveRows = proportion < 0 || f("ScoreByTableIntersection") > 0;
    const double rowsCount = f("ScoreByMaxLinesCountFromLeftOrRightOfVertSplit");
    const double fewLines = Rise(rowsCount, 1, 3) * Fall(rowsCount, 12, 16) * Fall(f("ScoreByEmptyKernel"), 0.05, 0.1);
    const double doubts = std::max(f("ScoreByExplicitPinkingSeparatorsCount"), cutBlocksButTables(f));
    return doubts > 0 ? 0 : std::max(otherStep, mayHaveRows ? 0 : farApart) * fewLines;
}

// A border between tables one below the other, each with a frame of its own, that were taken for one. What a rule
// crosses is a single table, also what the white between columns crosses, unless the gap is high, and a dark head
// belongs to the rows below it. Tinted rows have frames, too, but are closer.
double betweenFrames(const CRuleInput& f)
{
    const double doubts =
        greatestOf(f, {"ScoreByExplicitPinkingSeparatorsCount", "ScoreByHorzSplitAlongInvertedZone",
                          "ScoreBySuspiciousLinesPair", "ScoreByChartIntersection", "ScoreByBGImageIntersection"});
    const double merged = std::min(f("ScoreByTableIntersection"), f("ScoreByBoxesSeparation"));
    const double height = f("ScoreByStraightSplitWidth");
    const double gap = f("ScoreByTableLikeWhiteSeparatorsCount") > 0 ? Rise(height, 4, 6) : Rise(height, 1.5, 2.5);
    return doubts > 0 || merged <= 0 ? 0 : gap;
}

// A border between texts side by side and a table, as below the addresses on a delivery note: they aren't in its rows.
// Gaps between columns begin there, below a gap that is wider than between lines. The rows of a table's head stand
// closer, or have rules between them.
double belowTextsSideBySide(const CRuleInput& f)
{
    const double heads = greatestOf(f, {"ScoreByExplicitPinkingSeparatorsCount", "ScoreByParallelHorzSeparatorsCount",
                                           "ScoreByTextBlockCrossing", "ScoreByExplicitSeparatorsApprove"});
    const double textsAbove = Rise(f("ScoreByLocalWhiteSeparatorsCount"), 0, 1);
    const double columnsBelow = Rise(f("ScoreByTlikeVertWhiteSeparators"), 1, 2);
    const double gap = Rise(f("ScoreByHorzSplitWidthAgainstOtherSplitsWidth"), 1.2, 1.8) *
                       Rise(f("ScoreByStraightSplitWidth"), 1.5, 3);
    return heads > 0 ? 0 : textsAbove * columnsBelow * gap;
}

// A border between texts that stand shifted against each other, as a title in the middle and an address at the left
// below it, or the last line of a page and its number: a column would make them one text that is mostly empty. Where
// rules run beside the border, or gaps between columns begin or go on, it would part the rows of a table. An underline
// in the gap stays with the text above. A note and the page's number far below it were easily guessed to be the last
// rows of the table above them; the head of a table and the names of its rows stand closer, and neither is as short as
// a number.
double betweenShiftedTexts(const CRuleInput& f)
{
    const double doubts = greatestOf(f, {"ScoreByExplicitPinkingSeparatorsCount", "ScoreByParallelHorzSeparatorsCount",
                                            "ScoreByTableLikeWhiteSeparatorsCount", "ScoreByTextBlockCrossing"});
    const bool areShifted = f("ScoreByShiftOfTexts") > 0.5;
    const double height = f("ScoreByStraightSplitWidth");
    const double pageNumber = Rise(f("ScoreByTextLinesAreaProportion"), 15, 30) * Rise(height, 2, 2.5);
    const double gapInTable = std::max(Rise(height, 3.5, 4.5), pageNumber);
    const double gapInText = Rise(f("ScoreByKernelSize"), 0.4, 0.9);
    const double gap = (f("ScoreByTableIntersection") > 0 ? gapInTable : gapInText) *
                       Rise(f("ScoreByHorzSplitWidthAgainstOtherSplitsWidth"), 1, 1.2);
    const double columnsBelow = Rise(f("ScoreByTlikeVertWhiteSeparators"), 1, 2);
    return !areShifted || std::max(doubts, cutBlocksButTables(f)) > 0 ? 0 : gap * (1 - columnsBelow);
}

// A border above a title in larger type and below texts side by side, such as the address and the numbers of an
// invoice: they would become rows of one table with what follows. Columns that are as far apart below the title belong
// to a list that goes on.
double aboveTitle(const CRuleInput& f)
{
    const double doubts = greatestOf(f, {"ScoreByExplicitPinkingSeparatorsCount", "ScoreByChartIntersection",
                                            "ScoreByBGImageIntersection", "ScoreByTextBlockCrossing"});
    const double textsAbove =
        greatestOf(f, {"ScoreByTableLikeWhiteSeparatorsCount", "ScoreByLocalWhiteSeparatorsCount"});
    const double height = f("ScoreByTitleBelow"), relativeGap = f("ScoreByHorzSplitWidthAgainstOtherSplitsWidth");
    const double largeTitle = Rise(height, 1.15, 1.35);
    const double gap = Rise(f("ScoreByKernelSize"), 0.4, 0.9) * Rise(relativeGap, 1, 1.2);
    const double otherGaps = Rise(f("ScoreByInterWordGap"), 20, 25);
    // No table goes on in other columns, so that a title in the type of the text will do, if it stands apart. Below the
    // head of a table there are rules.
    const double rules = greatestOf(f, {"ScoreByParallelHorzSeparatorsCount", "ScoreByExplicitSeparatorsApprove"});
    const double apartTitle =
        Rise(height, 0.7, 0.85) * Rise(relativeGap, 1.5, 2) * Rise(f("ScoreByStraightSplitWidth"), 3, 4);
    const double otherColumns = rules > 0 ? 0 : apartTitle * Rise(f("ScoreByUnalignedColumns"), 1, 2);
    return doubts > 0 || textsAbove <= 0 ? 0 : std::max(largeTitle * gap * otherGaps, otherColumns);
}

// A border along a table that was found, in a gap wider than between its rows: text whose gaps lie elsewhere is no part
// of it. Only its head may have a rule below.
double alongTable(const CRuleInput& f)
{
    const double doubts =
        greatestOf(f, {"ScoreByExplicitPinkingSeparatorsCount", "ScoreByTableLikeWhiteSeparatorsCount",
                          "ScoreByTextBlockCrossing", "ScoreByExplicitSeparatorsApprove"});
    const double gap = Rise(f("ScoreByHorzSplitWidthAgainstOtherSplitsWidth"), 1.2, 1.6) *
                       Rise(f("ScoreByStraightSplitWidth"), 2, 2.8);
    const double otherColumns =
        Rise(f("ScoreByInterWordGap"), 20, 25) * Rise(f("ScoreByTlikeVertWhiteSeparators"), 1, 3);
    const bool isAlongTable = f("ScoreByHorzSplitAlongTable") > 0;
    return !isAlongTable || std::max(doubts, cutBlocks(f)) > 0 ? 0 : gap * otherColumns;
}

// A border between texts side by side and the frame of a table that was found: they are no rows of it. Column heads may
// be, but the white between them goes on in the frame.
double aboveFrame(const CRuleInput& f)
{
    const double doubts = greatestOf(f,
        {"ScoreByExplicitPinkingSeparatorsCount", "ScoreByTableLikeWhiteSeparatorsCount", "ScoreByTextBlockCrossing"});
    const double table = f("ScoreByHorzSplitAlongTable"), frames = f("ScoreBySeparatorsBoxesCount"),
                 distance = f("ScoreByHorzSplitAlongBox"), textsAbove = f("ScoreByLocalWhiteSeparatorsCount");
    const bool isAboveFrame = table > 0 && frames > 0 && distance == 0 && textsAbove > 0;
    const double gap = Rise(f("ScoreByStraightSplitWidth"), 1, 1.5);
    const double otherColumns = Rise(f("ScoreByInterWordGap"), 6, 9);
    return !isAboveFrame || std::max(doubts, cutBlocks(f)) > 0 ? 0 : gap * otherColumns;
}

// A border between the frame of a table and the text below it. Guessed anew from a few of its columns, the table would
// take in that text as its last rows, unless it is far below. The white between columns would go on in a row of sums.
double belowFrame(const CRuleInput& f)
{
    const double doubts =
        greatestOf(f, {"ScoreByExplicitPinkingSeparatorsCount", "ScoreByTableLikeWhiteSeparatorsCount",
                          "ScoreByTextBlockCrossing", "ScoreBySuspiciousLinesPair", "ScoreByHorzSplitAlongInvertedZone",
                          "ScoreByLocalWhiteSeparatorsCount", "ScoreByTlikeVertWhiteSeparators"});
    const double table = f("ScoreByHorzSplitAlongTable"), frames = f("ScoreBySeparatorsBoxesCount"),
                 distance = f("ScoreByHorzSplitAlongBox");
    const bool isBelowFrame = table > 0 && frames > 0 && distance == 0;
    const double height = f("ScoreByStraightSplitWidth");
    const double gap = Rise(height, 1, 1.5) * Fall(height, 3, 4);
    const double otherColumns = Rise(f("ScoreByInterWordGap"), 6, 9);
    return !isBelowFrame || std::max(doubts, cutBlocks(f)) > 0 ? 0 : gap * otherColumns;
}

// A border between a table and a text that runs across all of its columns: a table that was found to go on across the
// border has taken in the text between two tables. Where the text is in a frame with the table, it is one of its rows.
double besideTable(const CRuleInput& f)
{
    const double doubts = greatestOf(f, {"ScoreByExplicitPinkingSeparatorsCount", "ScoreByTextBlockCrossing"});
    const double closed = f("ScoreByClosedColumns"), merged = f("ScoreByTableIntersection");
    const double gap = Rise(f("ScoreByHorzSplitWidthAgainstOtherSplitsWidth"), 1.2, 1.5);
    return std::max(doubts, cutBlocksButTables(f)) > 0 || std::min(closed, merged) <= 0 ? 0 : gap;
}

// A border between a text as wide as the page and a list in columns below it, such as the items and amounts of a bill:
// read by itself, a list shows its rows. Gaps between columns begin there, below a gap that is wider than between
// lines.
double aboveList(const CRuleInput& f)
{
    const double doubts = greatestOf(
        f, {"ScoreByExplicitPinkingSeparatorsCount", "ScoreByParallelHorzSeparatorsCount", "ScoreByTextBlockCrossing",
               "ScoreByExplicitSeparatorsApprove", "ScoreByTableLikeWhiteSeparatorsCount"});
    const double textsAbove = f("ScoreByLocalWhiteSeparatorsCount");
    const double columnsBelow =
        Rise(f("ScoreByTlikeVertWhiteSeparators"), 0, 1) * Rise(f("ScoreByInterWordGap"), 15, 25);
    const double gap = Rise(f("ScoreByHorzSplitWidthAgainstOtherSplitsWidth"), 1.2, 1.6) *
                       Rise(f("ScoreByStraightSplitWidth"), 1.5, 2.5);
    const double withoutPictures = Fall(f("ScoreByPictureArea"), 0.01, 0.03); // their labels stand in columns, too
    return std::max({doubts, textsAbove, cutBlocksButTables(f)}) > 0 ? 0 : columnsBelow * gap * withoutPictures;
}

// A border that is drawn before anything is known of the areas: a lone rule across the page, in a wide gap, a very high
// gap, or the gap between tables side by side, at which the rules of both end, or between framed ones. Later these are
// easily taken for one table. Where a line of text closes the gap, the border between it and the tables comes first.
// Likewise photographs side by side, which a column would make one picture.
double sureBorder(const CRuleInput& f)
{
    if (f("ScoreByPhotosSideBySide") > 0)
        return 1;
    if (f("ScoreByRulesOnBothSides") > 0) {
        const double cutPictures = greatestOf(f, {"ScoreByChartIntersection", "ScoreByBGImageIntersection"});
        return cutPictures > 0 ? 0 : Rise(f("ScoreByRulesOnBothSides"), 1, 3);
    }
    const double gutter = std::max(sureGutter(f), besideFewLines(f)), frames = betweenFrames(f);
    if (f("ScoreByVertSplit") > 0)
        return gutter;
    const double doubts = greatestOf(f, {"ScoreByExplicitPinkingSeparatorsCount", "ScoreByParallelHorzSeparatorsCount",
                                            "ScoreByTextBlockCrossing", "ScoreBySuspiciousLinesPairBySure"});
    const double rule = Rise(f("ScoreByExplicitSeparatorsApprove"), 0.8, 1) * Rise(f("ScoreByKernelSize"), 2.5, 5);
    // Where the white between texts side by side runs on across a high gap, they would become rows of one table, as the
    // address and the numbers far above the table of an invoice.
    const double height = f("ScoreByStraightSplitWidth");
    const double highGap = f("ScoreByTableLikeWhiteSeparatorsCount") > 0 ? Rise(height, 6, 8) : Rise(height, 10, 14);
    const double head = highGap * Fall(f("ScoreByPictureArea"), 0.01, 0.03);
    const double texts = belowTextsSideBySide(f), shiftedTexts = betweenShiftedTexts(f), title = aboveTitle(f),
                 table = std::max({alongTable(f), aboveFrame(f), belowFrame(f), aboveList(f)});
    const double others = cutObjects(f) > 0 ? 0 : std::max(texts, doubts > 0 ? 0 : std::max(rule, head));
    return std::max({frames, shiftedTexts, title, table, besideTable(f), others});
}

// A border worth a try: afterwards the areas' layouts must beat that of the whole.
double possibleBorder(const CRuleInput& f)
{
    // Lines further apart than usual may be one text or two. A rule between them doesn't tell which: it may run below
    // the head of a table. Nor does the gap where pictures force the text apart.
    constexpr double manyPictures = 0.1; // by their share of the area
    const bool mayBeOneText = f("ScoreBySuspiciousLinesPairBySure") > 0;
    const bool hasPictures = f("ScoreByPictureArea") > manyPictures;
    const double rule = Rise(f("ScoreByExplicitSeparatorsApprove"), 0.5, 1);
    const double gap = Rise(f("ScoreByKernelSize"), 1.25, 6);
    const double border = !mayBeOneText ? std::max(rule, gap) : hasPictures ? 0 : gap;

    // Side by side, only texts need to be parted, and the gap between them is white all the way down. In a table there
    // are headings in it.
    const bool isVertical = f("ScoreByVertSplit") > 0, isWithoutText = f("ScoreByTextLinesAreaProportion") < 0;
    const double white = Fall(f("ScoreByEmptyKernel"), 0.1, 0.3); // by the share of the gap that is filled
    const double gutter = (1 - rowsOfList(f)) * (isWithoutText ? 0 : white);

    const bool cutsParagraph = f("ScoreBySuspiciousLinesPair") > 0;
    // White gaps between columns that go on below a border stand in rows of one table, unless the border is wide.
    constexpr double wideBorder = 3; // in lines
    const bool hasGapsOfTable = f("ScoreByTableLikeWhiteSeparatorsCount") > 0;
    const bool cutsColumns = hasGapsOfTable && f("ScoreByKernelSize") < wideBorder;
    // Nor does a dark head leave its table, the columns of which it has.
    const double isAlongZone = f("ScoreByHorzSplitAlongInvertedZone"), isAlongTable = f("ScoreByHorzSplitAlongTable");
    const bool cutsHead = std::min({isAlongZone, isAlongTable, f("ScoreByLocalWhiteSeparatorsCount")}) > 0;
    return cutObjects(f) > 0 || cutsParagraph || cutsColumns || cutsHead ? 0 : border * (isVertical ? gutter : 1);
}

// The better border runs along a rule or in the wider gap and breaks less. Counts are limited, so that none decides
// alone.
double betterBorder(const CRuleInput& f)
{
    const auto upTo = [](double limit, double value) { return std::clamp(value, -limit, limit); };
    return FirstIsBetter(2 * f("ScoreByExplicitSeparatorsApprove") +
                         upTo(1, f("ScoreByStraightSplitEffectiveThickness")) +
                         upTo(2, f("ScoreByCrossedTablesCount")) + upTo(2, f("ScoreByUnderlineBroke")) +
                         upTo(2, f("ScoreBySeparatorsConglomerateOverlap") / 4));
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

// How surely key-value tables are none, from 0 to 1: any two texts side by side look like a single pair, numbers or
// bullets are no keys but those of a list, and values that are whole texts stand beside notes in the margin or an
// emblem, also where the page has more than the table. A few keys, some of several lines, with hardly a gap before
// their values are a paragraph, torn where the spaces between its sentences lie above a gap between columns.
double falsePairs(const CRuleInput& f)
{
    const double wholeTexts = Rise(f("KeyValue.MeanValueHeight"), 48, 96); // in points
    const double pairsCount = f("KeyValue.MostPairsInTable");
    const double narrowGap = Fall(f("KeyValue.MedianVertSplitWidth"), 12, 20) * Fall(pairsCount, 4, 8);
    const double tornText = f("KeyValue.EmptyOrSingleLineKeyTablesRatio") > 0 ? 0 : narrowGap;
    if (pairsCount <= 1)
        return f("IsKeyValueModel") > 0 ? 1 : wholeTexts;
    return f("HasListLikeTable") > 0 ? 1 : std::max(wholeTexts, tornText);
}

// How surely a page is a form: short keys with their values beside them make one, however little is sure of the text
// around. Two may be a name beside an address.
double formQuality(const CRuleInput& f)
{
    const double manyPairs = Rise(f("KeyValue.MostPairsInTable"), 1, 3);
    return manyPairs <= 0 ? 0
                          : manyPairs * f("KeyValue.EmptyOrSingleLineKeyTablesRatio") *
                                f("KeyValue.CorrelatedKeyAndValueRowsQuality") * (1 - falsePairs(f));
}

// The lowest wins: what readings of a page are worse at than others, what they are unsure of, and the text they lose.
// That is all for pages that bring their own text.
double pageFaultsWithSourceText(const CRuleInput& f)
{
    const double form = formQuality(f);
    // The tables of a form may begin with a heading among the values, which has no key.
    const double headings = form > 0.5 ? f("ByEmptyFirstKeyInKeyValueTablePenalty") : 0;
    // A reading that has tables, too, has mostly just drawn their borders elsewhere than those that it seems to break.
    const double otherBorders = f("HasTable") > 0 ? 0.8 * f("ByBrokenTablesPenalty") : 0;
    // Columns of equal width are those of a table all the same, if texts side by side would tear its rows.
    const double equalWidths = f("KeptRows") > 0 ? f("ByKeyValueColumnsWidthPenalty") : 0;
    const double penalties = f.Sum([](std::string_view name) { return name.find("Penalty") != name.npos; }) - headings -
                             otherBorders - equalWidths;
    const double quality = std::max(f("Quality"), 0.9 * form + 0.1 * f("Quality"));
    // What was cut off as shadow is no loss: ByShadowPenalty tells if it was text of this page. What the rest has lost
    // counted when the rest was ranked.
    const double lostText = f("IsShadowModel") > 0 ? 0 : std::min(f("LostTextWeight"), 100.);
    // Areas that are read one by one look a little better than a whole page, whatever it is.
    const double freedom = f("IsCompoundPageModel") > 0 ? 2 : 0;
    const double brokenTables = 3 * (f("LinesCutOffTables") + f("TornRows"));
    // Where none of the values has a key, they are a text of its own, such as the name of a company above its letter.
    const double withoutPairs = 15 * f("KeyValue.TablesWithoutPairsCount");
    return penalties + 60 * (1 - quality) + 0.5 * lostText + 30 * falsePairs(f) + withoutPairs + brokenTables + freedom;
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
    return pageFaultsWithSourceText(f) + 6 * scatteredText - framedCharts;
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
// each cell is most likely right. Whether cells of the first column span several rows can't be told by their text, so
// it is no fault to part them.
double tableFaults(const CRuleInput& f)
{
    constexpr double maxPenalty = 25, singleLinesBonus = 20;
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
    return penalties + 100 * (16 - qualities) - singleLinesBonus * f("IsSingleLineBody");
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
    {u"Compound", u"Compound.ModelAnalysisSplitClassifier", u"CompoundPageSplitFeatures", {u"NotBad"}, sureBorder},
    {u"Compound_X", u"Compound.ModelAnalysisSplitClassifier_Lantrel", u"CompoundPageSplitFeatures", {u"NotBad"},
        sureBorder},
    {u"Compound_X", u"Compound.ModelAnalysisSplitClassifier_Ferrule", u"CompoundPageSplitFeatures", {u"NotBad"},
        sureBorder},
    {u"Compound", u"Compound.SplitClassifier", u"CompoundPageSplitFeatures", {u"NotBad"}, possibleBorder},
    {u"Compound_X", u"Compound.SplitClassifier", u"CompoundPageSplitFeatures", {u"NotBad"}, possibleBorder},
    {u"Compound", u"Compound.SplitsComparator", u"CompoundPageSplitComparatorFeatures", PairTargets, betterBorder},
    {u"Compound_X", u"Compound.SplitsComparator", u"CompoundPageSplitComparatorFeatures", PairTargets, betterBorder},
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
