#include "Platform/Classification/Src/BorderRules.h"

namespace Velmora {

namespace {

// What no border between the areas of a page may cut through, though it may cut a table that is only guessed,
double cutBlocksButTables(const CRuleInput& f)
{
    return GreatestOf(f, {"ScoreByChartIntersection", "ScoreByBGImageIntersection",
                             "ScoreBySeparatorsConglomerateIntersection", "ScoreByTOCSeparation"});
}

// and what most must not cut either.
double cutObjects(const CRuleInput& f)
{
    return std::max({cutBlocksButTables(f), f("ScoreByTableIntersection"), f("ScoreByUnderlineBroke")});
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

// A border between short texts side by side that are no rows of one table, such as two addresses: they stand further
// apart than columns do, and there is little else. The gap is white. A letterhead keeps its emblem.
double betweenShortTexts(const CRuleInput& f)
{
    const double doubts = std::max(f("ScoreByExplicitPinkingSeparatorsCount"), cutBlocksButTables(f));
    const double emblem =
        std::max(Rise(f("ScoreByPictureArea"), 0, 0.01), Rise(f("ScoreByTextLinesCountProportion"), 2.5, 3.5));
    const double rowsCount = f("ScoreByMaxLinesCountFromLeftOrRightOfVertSplit");
    const double shortTexts =
        Rise(rowsCount, 1, 3) * Fall(rowsCount, 5, 6) * Fall(f("ScoreByTextBlocksCount"), 4, 5) * (1 - emblem);
    const double gap = Rise(f("ScoreByStraightSplitWidth"), 10, 14) * Fall(f("ScoreByEmptyKernel"), 0.05, 0.1);
    const bool hasTexts = f("ScoreByTextLinesAreaProportion") > 0;
    return doubts > 0 || !hasTexts ? 0 : shortTexts * gap;
}

// A border between tables one below the other, each with a frame of its own, that were taken for one. What a rule
// crosses is a single table, also what the white between columns crosses, unless the gap is high, and a dark head
// belongs to the rows below it. Tinted rows have frames, too, but are closer.
double betweenFrames(const CRuleInput& f)
{
    const double doubts =
        GreatestOf(f, {"ScoreByExplicitPinkingSeparatorsCount", "ScoreByHorzSplitAlongInvertedZone",
                          "ScoreBySuspiciousLinesPair", "ScoreByChartIntersection", "ScoreByBGImageIntersection"});
    const double merged = std::min(f("ScoreByTableIntersection"), f("ScoreByBoxesSeparation"));
    const double height = f("ScoreByStraightSplitWidth");
    const double gap = f("ScoreByTableLikeWhiteSeparatorsCount") > 0 ? Rise(height, 4, 6) : Rise(height, 1.5, 2.5);
    return doubts > 0 || merged <= 0 ? 0 : gap;
}

// A border between a table and the text beside it, or one that parts both from the text above or below.
double besideUnlevelText(const CRuleInput& f)
{
    const double doubts = std::max(f("ScoreByExplicitPinkingSeparatorsCount"), cutBlocksButTables(f));
    return doubts > 0 ? 0 : Rise(f("ScoreByUnlevelTexts"), 0.55, 0.75);
}

// Likewise for tables side by side, at which the rules of both end. One that parts them from the text might as well cut
// through a single table, so it takes all three rules: over and under the head, and at the foot.
double besideRuledTable(const CRuleInput& f)
{
    const double cutPictures = GreatestOf(f, {"ScoreByChartIntersection", "ScoreByBGImageIntersection"});
    const double tooFew = f("ScoreByVertSplit") > 0 ? 1 : 2;
    return cutPictures > 0 ? 0 : Rise(f("ScoreByRulesOnBothSides"), tooFew, 3);
}

// A border between texts that stand shifted against each other, as a title in the middle and an address at the left
// below it, or the last line of a page and its number: a column would make them one text that is mostly empty. Where
// rules run beside the border, or gaps between columns begin or go on, it would part the rows of a table. An underline
// in the gap stays with the text above. A note and the page's number far below it were easily guessed to be the last
// rows of the table above them; the head of a table and the names of its rows stand closer, and neither is as short as
// a number.
double betweenShiftedTexts(const CRuleInput& f)
{
    const double doubts = GreatestOf(f, {"ScoreByExplicitPinkingSeparatorsCount", "ScoreByParallelHorzSeparatorsCount",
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

// A border below texts side by side, such as the addresses on an invoice, and above a title or a table: the texts would
// become its first rows. It has other columns, or the gaps above end there and those between its columns begin. A table
// that was guessed to go on across the border may be a real one with its rows in groups, and what looks like a title
// the next item of a list, so the gap must be higher, and the columns others. Two gaps that run across may lie between
// texts; more of them, unless as many begin there, are those of a table. Below the head of a table there are rules.
double aboveColumns(const CRuleInput& f)
{
    const double doubts = GreatestOf(f, {"ScoreByExplicitPinkingSeparatorsCount", "ScoreByTextBlockCrossing",
                                            "ScoreByParallelHorzSeparatorsCount", "ScoreByExplicitSeparatorsApprove"});
    const double gapsAcross = f("ScoreByTableLikeWhiteSeparatorsCount");
    const double gapsBelow = f("ScoreByTlikeVertWhiteSeparators");
    const double gapsOnBothSides = f("ScoreByLocalWhiteSeparatorsCount");
    const bool isInTable = gapsAcross > std::max(2., gapsBelow);
    const bool hasTextsAbove = std::max(gapsAcross, gapsOnBothSides) > 0;
    const bool hasTitleBelow = f("ScoreByTitleBelow") > 0.8; // by the height of its letters, in lines
    const bool hasTableBelow = std::max(gapsBelow, f("ScoreByHorzSplitAlongTable")) > 0;
    const bool areApart = hasTextsAbove && (hasTitleBelow || hasTableBelow) && !isInTable;
    const double height = f("ScoreByStraightSplitWidth"), relative = f("ScoreByHorzSplitWidthAgainstOtherSplitsWidth");
    const bool mayGoOn = f("ScoreByTableIntersection") > 0 || !hasTableBelow;
    const double gap =
        mayGoOn ? Rise(relative, 1.5, 2) * Rise(height, 3, 4) : Rise(relative, 1.2, 1.8) * Rise(height, 1.5, 3);
    const double newColumns = mayGoOn || gapsOnBothSides == 0 ? 0 : Rise(gapsBelow, 1, 2);
    const double otherColumns = std::max(newColumns, Rise(f("ScoreByUnalignedColumns"), 1, 2));
    return std::max(doubts, cutBlocksButTables(f)) > 0 || !areApart ? 0 : gap * otherColumns;
}

// A border between texts side by side, such as the addresses on a delivery note, and the top rule of the table below
// them: they would become its first rows. A rule may also run below the head of a table. Then there is one above it, or
// only one below it, at the foot, or a heading without columns comes next, or many gaps between columns go on across.
double aboveTopRule(const CRuleInput& f)
{
    const double doubts =
        GreatestOf(f, {"ScoreByExplicitPinkingSeparatorsCount", "ScoreByTextBlockCrossing", "ScoreByTitleBelow"});
    const bool isTopRule = f("ScoreByRulesBelowTopRule") > 1;
    const double gapsAcross = f("ScoreByLocalWhiteSeparatorsCount");
    const double texts = Rise(gapsAcross, 0, 1) * Fall(gapsAcross, 4, 5);
    const double gap =
        Rise(f("ScoreByHorzSplitWidthAgainstOtherSplitsWidth"), 1.5, 2) * Rise(f("ScoreByStraightSplitWidth"), 3, 4);
    return std::max(doubts, cutBlocksButTables(f)) > 0 || !isTopRule ? 0 : texts * gap;
}

// A border between a table and a text that runs across all of its columns: a table that was found to go on across the
// border has taken in the text between two tables. One that was found to end there may still do so when it is guessed
// anew. Where the text is in a frame with the table, it is one of its rows.
double besideTable(const CRuleInput& f)
{
    const double doubts = GreatestOf(f, {"ScoreByExplicitPinkingSeparatorsCount", "ScoreByTextBlockCrossing"});
    const double closed = f("ScoreByClosedColumns");
    const double table = std::max(f("ScoreByTableIntersection"), f("ScoreByHorzSplitAlongTable"));
    const double gap = Rise(f("ScoreByHorzSplitWidthAgainstOtherSplitsWidth"), 1.2, 1.5);
    return std::max(doubts, cutBlocksButTables(f)) > 0 || std::min(closed, table) <= 0 ? 0 : gap;
}

// A border between a text as wide as the page and a list in columns below it, such as the items and amounts of a bill:
// read by itself, a list shows its rows. Gaps between columns begin there, below a gap that is wider than between
// lines.
double aboveList(const CRuleInput& f)
{
    const double doubts = GreatestOf(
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

}

// A very high gap, or one between tables side by side, or between framed ones. Later these are easily taken for one
// table. Where a line of text closes the gap, the border between it and the tables comes first. Likewise photographs
// side by side, which a column would make one picture.
double SureBorder(const CRuleInput& f)
{
    if (f("ScoreByPhotosSideBySide") > 0)
        return 1;
    const double sideBySide = std::max(besideUnlevelText(f), besideRuledTable(f));
    const double gutter = std::max({sureGutter(f), betweenShortTexts(f), sideBySide});
    if (f("ScoreByVertSplit") > 0)
        return gutter;
    // Where the white between texts side by side runs on across a high gap, they would become rows of one table, as the
    // address and the numbers far above the table of an invoice.
    const double doubts = GreatestOf(f, {"ScoreByExplicitPinkingSeparatorsCount", "ScoreByParallelHorzSeparatorsCount",
                                            "ScoreByTextBlockCrossing", "ScoreBySuspiciousLinesPairBySure"});
    const double height = f("ScoreByStraightSplitWidth");
    const double highGap = f("ScoreByTableLikeWhiteSeparatorsCount") > 0 ? Rise(height, 6, 8) : Rise(height, 10, 14);
    const double head = std::max(doubts, cutObjects(f)) > 0 ? 0 : highGap * Fall(f("ScoreByPictureArea"), 0.01, 0.03);
    return std::max({sideBySide, betweenFrames(f), head, betweenShiftedTexts(f), aboveColumns(f), aboveTopRule(f),
        besideTable(f), aboveList(f)});
}

double PossibleBorder(const CRuleInput& f)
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
    return cutObjects(f) > 0 || cutsParagraph || cutsColumns ? 0 : border * (isVertical ? gutter : 1);
}

// The better border runs along a rule or in the wider gap and breaks less. Counts are limited, so that none decides
// alone.
double BetterBorder(const CRuleInput& f)
{
    const auto upTo = [](double limit, double value) { return std::clamp(value, -limit, limit); };
    return FirstIsBetter(2 * f("ScoreByExplicitSeparatorsApprove") +
                         upTo(1, f("ScoreByStraightSplitEffectiveThickness")) +
                         upTo(2, f("ScoreByCrossedTablesCount")) + upTo(2, f("ScoreByUnderlineBroke")) +
                         upTo(2, f("ScoreBySeparatorsConglomerateOverlap") / 4));
}

}
