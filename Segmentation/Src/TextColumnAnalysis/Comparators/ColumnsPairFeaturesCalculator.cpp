/*
 * Turns a pair of readings into a row of small numbers for a classifier, one for each feature it
 * asks for. A positive number speaks for the first reading, a negative one for the second, and 0
 * for neither. The table joins the name of a feature to a function made from a template, with the
 * comparator and its arguments fixed at compile time. Such a function builds its comparator, asks
 * it once and drops it. What is worth keeping between votes lies in the context, which the
 * calculator passes to each comparator along with the pair.
 */
#include "TextColumnAnalysis/Comparators/ColumnsPairFeaturesCalculator.h"

#include "TextColumnAnalysis/Comparators/ColumnFaults.h"
#include "TextColumnAnalysis/Comparators/ComparatorsByCharts.h"
#include "TextColumnAnalysis/Comparators/ComparatorsByObjects.h"
#include "TextColumnAnalysis/Comparators/ComparatorsByTables.h"

namespace Velmora {

namespace {

using CCalculator = CColumnsPairFeaturesCalculator;

// Makes a plain function out of a comparator class and its arguments, so that comparators with
// quite different constructors fit into one table. The constructor must take the context first and
// then the arguments in the order given here: with DMOT_Chart as the argument, the comparator is
// built from the context and DMOT_Chart. The arguments may be of different types, such as object
// types, signs or pointers to functions, but they must be constants. There may also be none, as
// for CColumnsComparatorByQuality, which gets the context alone.
template<class TComparator, auto... arguments>
char voteOf(const CCalculator& calculator)
{
    // The comparator returns an int, and the limit has to be applied before the cast. If 200 were
    // cast to a signed char of 8 bits, it would become -56, and a strong vote for the first
    // reading would turn into one for the second. The comparator is a temporary that ends with
    // this statement, so it can't carry anything over to the next pair. Votes of different
    // features aren't brought to a common scale here: a count may differ by 3 where a rating
    // differs by 70, and weighing them is left to the classifier.
    return static_cast<char>(LimitVote(TComparator(calculator.Context, arguments...).Compare(calculator.Pair)));
}

// For figures of a whole column, which need no comparator class of their own. The function must
// have exactly the type CColumnFault, even if it ignores the context. This type also picks the
// right one among the overloads and templates named RateObjects and RateTables. The result is the
// figure of the second reading less that of the first: with 2 narrow lines in the first and 5 in
// the second it is 5 - 2 = 3, for the first. With the readings swapped it is -3, and equal figures
// give 0.
template<CColumnFault& fault>
char voteAgainst(const CCalculator& calculator)
{
    // The address does two jobs: the comparator calls the function through it, and the context
    // uses it, together with the id of the column, as the key of the stored figure. RateTables
    // with TSQ_Grid and with TSQ_CellsText are different functions and so have entries of their
    // own. A column that takes part in many pairs is measured once for each function, although the
    // comparator is built anew each time. The figure must therefore depend on nothing but the
    // context and the column, or a stored value would be wrong for a later pair.
    return voteOf<CColumnsComparatorByFault, &fault>(calculator);
}

// To join, a comparator needs a class and a row, and a figure of a whole column needs a function and a row. A trained
// model knows it by the first name.
const CFeatureRow<char, CCalculator> features[] = {
    {"DiffByConflictsResolver_Chart", voteOf<CColumnsComparatorByConflictsResolver, DMOT_Chart>,
        "Diff by lost charts weight according to ConflictsResolver"},
    {"DiffByConflictsResolver_IndependentCellsAgglomerates",
        voteOf<CColumnsComparatorByConflictsResolver, DMOT_IndependentCellsAgglomerate>,
        "Diff by lost independent cells agglomerates weight according to ConflictsResolver"},
    {"DiffByConflictsResolver_Picture", voteOf<CColumnsComparatorByConflictsResolver, DMOT_Picture>,
        "Diff by lost pictures weight according to ConflictsResolver"},
    {"DiffByConflictsResolver_Screenshot", voteOf<CColumnsComparatorByConflictsResolver, DMOT_Screenshot>,
        "Diff by lost screenshots weight according to ConflictsResolver"},
    {"DiffByConflictsResolver_Table", voteOf<CColumnsComparatorByConflictsResolver, DMOT_Table>,
        "Diff by lost tables weight according to ConflictsResolver"},
    {"DiffByConflictsResolver_TableOfContents", voteOf<CColumnsComparatorByConflictsResolver, DMOT_TableOfContents>,
        "Diff by lost tables of contents weight according to ConflictsResolver"},
    {"DiffByIntegralFeatures_AgglomeratesQuality", voteAgainst<RateObjects<DMOT_IndependentCellsAgglomerate>>},
    {"DiffByIntegralFeatures_CaptionAsTrueTablePart", voteAgainst<CountCaptionLinesInsideTableColumns>},
    {"DiffByIntegralFeatures_ChartsCaptionsTotalLinesCount", voteAgainst<CountLinesOfChartsCaptions>},
    {"DiffByIntegralFeatures_ChartsQuality", voteAgainst<RateKnownCharts>},
    {"DiffByIntegralFeatures_HasListLikeTable", voteAgainst<HasListLikeTable>},
    {"DiffByIntegralFeatures_HasParagraphWithWideGapNextToTOC", voteAgainst<RateWideGapsNextToTableOfContents>},
    {"DiffByIntegralFeatures_LeftAndRightAlignment", voteAgainst<HasLeftAndRightAlignment>},
    {"DiffByIntegralFeatures_LinesWithBadAlignment", voteAgainst<CountLinesWithBadAlignment>},
    {"DiffByIntegralFeatures_LinesWithBigWordSpace", voteAgainst<CountLinesWithBigWordSpace>},
    {"DiffByIntegralFeatures_LostText", voteAgainst<RateLostText>},
    {"DiffByIntegralFeatures_NarrowLines", voteAgainst<CountNarrowLines>},
    {"DiffByIntegralFeatures_ParagraphsIntersectedByHorzSeparators",
        voteAgainst<CountParagraphsCrossedByHorzSeparators>},
    {"DiffByIntegralFeatures_ParagraphsIntersectedByVertSeparators",
        voteAgainst<CountParagraphsCrossedByVertSeparators>},
    {"DiffByIntegralFeatures_ParagraphsWithBadAlignment", voteAgainst<CountParagraphsWithBadAlignment>},
    {"DiffByIntegralFeatures_PicturesQuality", voteAgainst<RateObjects<DMOT_Picture>>},
    {"DiffByIntegralFeatures_RareParagraphs", voteAgainst<RateGapsBetweenObjects>},
    {"DiffByIntegralFeatures_ScreenshotsQuality", voteAgainst<RateObjects<DMOT_Screenshot>>},
    {"DiffByIntegralFeatures_Separators", voteAgainst<RateCuttingSeparators>},
    {"DiffByIntegralFeatures_SpacedLines", voteAgainst<RateGapsInLines>},
    {"DiffByIntegralFeatures_TableOfContentsQuality", voteAgainst<RateObjects<DMOT_TableOfContents>>},
    {"DiffByIntegralFeatures_TablesBordersQuality", voteAgainst<RateTablesBorders>},
    {"DiffByIntegralFeatures_TablesCellsCountQuality", voteAgainst<RateTables<TSQ_CellsCount>>},
    {"DiffByIntegralFeatures_TablesCellsTextQuality", voteAgainst<RateTables<TSQ_CellsText>>},
    {"DiffByIntegralFeatures_TablesCellsTextStickingOutOfTableQuality",
        voteAgainst<RateTables<TQO_TextOutsideBorderCells>>},
    {"DiffByIntegralFeatures_TablesCellsWordSpaceQuality", voteAgainst<RateTables<TSQ_CellsWordSpace>>},
    {"DiffByIntegralFeatures_TablesColumnsOfBulletsQuality", voteAgainst<RateTables<TSQ_ColumnsOfBullets>>},
    {"DiffByIntegralFeatures_TablesEmptyBoundsQuality", voteAgainst<RateTables<TSQ_EmptyBounds>>},
    {"DiffByIntegralFeatures_TablesEmptyCellsQuality", voteAgainst<RateTables<TSQ_EmptyCells>>},
    {"DiffByIntegralFeatures_TablesGeometryQuality", voteAgainst<RateTables<TQO_Grid>>},
    {"DiffByIntegralFeatures_TablesGridQuality", voteAgainst<RateTables<TSQ_Grid>>},
    {"DiffByIntegralFeatures_TablesInCellInterlineQuality", voteAgainst<RateTables<TSQ_InCellsInterline>>},
    {"DiffByIntegralFeatures_TablesInterCellsInterlineQuality", voteAgainst<RateTables<TSQ_InterCellsInterline>>},
    {"DiffByIntegralFeatures_TablesInvertedZonesIntersectionQuality",
        voteAgainst<RateTables<TQO_InvertedZonesCrossingCells>>},
    {"DiffByIntegralFeatures_TablesNonUniformCellsTextQuality", voteAgainst<RateTables<TQO_OversizedCellLines>>},
    {"DiffByIntegralFeatures_TablesPicturesIntersectionQuality", voteAgainst<RateTables<TQO_GarbageInBody>>},
    {"DiffByIntegralFeatures_TablesQuality", voteAgainst<RateObjects<DMOT_Table>>},
    {"DiffByIntegralFeatures_TablesRareRowsAndColumnsQuality", voteAgainst<RateTables<TSQ_RareRowsAndColumns>>},
    {"DiffByIntegralFeatures_TablesSplitBySplitInterlineQuality", voteAgainst<RateTables<TSQ_SplitBySplitInterline>>},
    {"DiffByIntegralFeatures_TablesStickingOutTextQuality", voteAgainst<RateTables<TQO_WordsCutByBorder>>},
    {"DiffByIntegralFeatures_TablesTextCoveringQuality", voteAgainst<RateTables<TSQ_TextCovering>>},
    {"DiffByIntegralFeatures_TablesTooWideTextQuality", voteAgainst<RateTables<TSQ_TooWideText>>},
    {"DiffByIntegralFeatures_TablesTransparentHorzSplitsQuality", voteAgainst<RateTables<TQO_RowsThroughCells>>},
    {"DiffByIntegralFeatures_TablesTransparentVertSplitsQuality", voteAgainst<RateTables<TQO_ColumnsThroughCells>>},
    {"DiffByIntegralFeatures_TablesWithEmptyBounds", voteAgainst<CountTablesWithEmptyBounds>},
    {"DiffByIntegralFeatures_TablesWithEmptyCells", voteAgainst<CountTablesWithEmptyCells>},
    {"DiffByIntegralFeatures_TooCloseObjects", voteAgainst<RatePicturesOverlap>},
    {"DiffByIntegralFeatures_UnknownChartsQuality", voteAgainst<RateUnknownCharts>},
    {"DiffByLostCaptions_Quality", voteOf<CColumnsComparatorByKeptCaptions>, "Diff by lost captions with good quality"},
    {"DiffByLostCharts_Quality", voteOf<CColumnsComparatorByLostObjects, DMOT_Chart>,
        "Diff by lost charts with good quality"},
    {"DiffByLostIndependentCellsAgglomerates_Quality",
        voteOf<CColumnsComparatorByLostObjects, DMOT_IndependentCellsAgglomerate>,
        "Diff by lost independent cells agglomerates with good quality"},
    {"DiffByLostParagraphs_Quality", voteOf<CColumnsComparatorByKeptObjects, DMOT_Paragraph>,
        "Diff by lost paragraphs with good quality"},
    {"DiffByLostPictures_Quality", voteOf<CColumnsComparatorByKeptObjects, DMOT_Picture>,
        "Diff by lost pictures with good quality"},
    {"DiffByLostScreenshots_Quality", voteOf<CColumnsComparatorByKeptObjects, DMOT_Screenshot>,
        "Diff by lost screenshots with good quality"},
    {"DiffByLostTablesOfContents_Quality", voteOf<CColumnsComparatorByLostObjects, DMOT_TableOfContents>,
        "Diff by lost TOCs with good quality"},
    {"DiffByLostTables_Quality", voteOf<CColumnsComparatorByLostObjects, DMOT_Table>,
        "Diff by lost tables with good quality"},
    {"DiffByMergedTables_CrossedCells", voteOf<CColumnsComparatorByMergedTables, TSeparateTablesSign::CrossedCells>,
        "Diff by merged tables using crossed cells"},
    {"DiffByMergedTables_HeaderBoldness", voteOf<CColumnsComparatorByMergedTables, TSeparateTablesSign::HeaderBoldness>,
        "Diff by mergedTables using header boldness"},
    {"DiffByMergedTables_MissedVertSplitPoints",
        voteOf<CColumnsComparatorByMergedTables, TSeparateTablesSign::MissedVertSplitPoints>,
        "Diff by merged tables using missed vert split points feature"},
    {"DiffByMergedTables_VertDistance", voteOf<CColumnsComparatorByMergedTables, TSeparateTablesSign::VertDistance>,
        "Diff by merged tables using vert distance"},
    {"DiffByMergedTables_VertSplitsInconsistency",
        voteOf<CColumnsComparatorByMergedTables, TSeparateTablesSign::VertSplitsInconsistency>,
        "Diff by merged tables using vert splits inconsistency"},
    {"DiffByOverbuiltCharts_MergedParagraph",
        voteOf<CColumnsComparatorByOverbuiltCharts, TOverbuiltChartSign::MergedParagraph>,
        "Diff by overbuilt charts by merged paragraph"},
    {"DiffByOverbuiltCharts_SeparatorsBox",
        voteOf<CColumnsComparatorByOverbuiltCharts, TOverbuiltChartSign::SeparatorsBox>,
        "Diff by overbuilt charts inside separators box"},
    {"DiffByOverbuiltTables_BlackToWhiteContinuation",
        voteOf<CColumnsComparatorByOverbuiltTables, TOverbuiltTableSign::BlackToWhiteContinuation>,
        "Diff by black table continued to white table"},
    {"DiffByOverbuiltTables_EmptyRow", voteOf<CColumnsComparatorByOverbuiltTables, TOverbuiltTableSign::EmptyRow>,
        "Diff by overbuilt tables with empty row"},
    {"DiffByOverbuiltTables_ExplicitBorders",
        voteOf<CColumnsComparatorByOverbuiltTables, TOverbuiltTableSign::ExplicitBorders>,
        "Diff by overbuilt tables with explicit borders"},
    {"DiffByQuality", voteOf<CColumnsComparatorByQuality>, "Diff by columns quality"},
    {"DiffByTableHeaderFromBodySplit", voteOf<CColumnsComparatorByTableHeaderFromBodySplit>},
    {"DiffByTallAgglomerateCells", voteOf<CColumnsComparatorByAgglomeratesTallCells>},
    {"DiffByUnderbuiltCharts_LostXLabel",
        voteOf<CColumnsComparatorByUnderbuiltCharts, TUnderbuiltChartSign::LostXLabel>,
        "Diff by underbuilt charts by lost x-label"},
    {"DiffByUnderbuiltCharts_LostXTicks",
        voteOf<CColumnsComparatorByUnderbuiltCharts, TUnderbuiltChartSign::LostXTicks>,
        "Diff by underbuilt charts by lost x-ticks"},
    {"DiffByUnderbuiltTables_ContinuationBonus",
        voteOf<CColumnsComparatorByUnderbuiltTables, TUnderbuiltTableSign::ContinuationBonus>,
        "Diff by underbuilt tables using continuation bonus"},
    {"DiffByUnderbuiltTables_ExplicitBorders",
        voteOf<CColumnsComparatorByUnderbuiltTables, TUnderbuiltTableSign::ExplicitBorders>,
        "Diff by underbuilt tables with explicit borders"},
};
// Nothing calls this object by name: its constructor does the work when the program's static
// objects are set up. It has to stay below the table, because static objects of one source file
// are initialised in the order of their definitions, and it is given the table. The name is that
// of the whole set, not of the classifier, which CColumnsComparator looks up under another name
// and then asks for its set.
const CFeaturesRegistration registration("TextColumnsPair", features);

}

}
