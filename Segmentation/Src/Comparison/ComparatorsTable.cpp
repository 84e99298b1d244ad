#include "Comparison/ComparatorsTable.h"

#include "Comparison/DocumentModelInstancesComparatorByQuality.h"
#include "Comparison/KeyValue/KeyValuePenalties.h"
#include "Comparison/Letters/BusinessLetterComparators.h"
#include "Comparison/Letters/LeaseHeaderComparator.h"
#include "Comparison/Letters/TableOfContentsComparators.h"
#include "Comparison/Pictures/ChartComparator.h"
#include "Comparison/Pictures/DoublePageComparator.h"
#include "Comparison/Pictures/DoubtfulPictures.h"
#include "Comparison/Pictures/PictureComparators.h"
#include "Comparison/Pictures/ScreenshotComparators.h"
#include "Comparison/Pictures/SourceDrawingsComparator.h"
#include "Comparison/RunningTitles/RunningTitlesComparators.h"
#include "Comparison/Shadows/ShadowComparator.h"
#include "Comparison/Tables/BrokenTablesComparator.h"
#include "Comparison/Tables/TablePartsComparators.h"
#include "Comparison/Tables/TableRivalsComparators.h"
#include "Comparison/Tables/TwinTablesComparator.h"
#include "Comparison/Text/EmptyPageComparators.h"
#include "Comparison/Text/LineNumbersComparators.h"
#include "Comparison/Text/MarginTextComparator.h"
#include "Comparison/Text/TableOfContentsComparator.h"
#include "Comparison/Text/TextBlocksComparators.h"
#include "Comparison/Text/TextColumnsComparator.h"

// A new comparator is a class derived from CInstancesComparatorBase, in the subfolder of its theme, and one row here,
// in the order of the first names: CreateComparator<TClass>, or CreateComparator<TClass, argument>. If all that it does
// is to count what speaks against an instance, a function is enough: CreateComparator<calculatePenalty>.
//
// Ranking by votes always asks it. Ranking by scores does if there is a second name, and "Penalty" in that: by this the
// rule pageFaults in DefaultModels.cpp knows what to add up.

namespace Velmora {

std::span<const CComparatorRow> GetComparatorsTable()
{
    static const CComparatorRow rows[] = {
        {"DiffByBoxesInsideKeyValue", "ByBoxesInsideKeyValuePenalty",
            CreateComparator<KeyValuePenalties::BoxesInsideKeyValue>},
        {"DiffByBrokenTables", "ByBrokenTablesPenalty",
            CreateComparator<CDocumentModelInstancesComparatorByBrokenTables>},
        {"DiffByBusinessLetterWithIncut", "OfBusinessLetterWithIncutPenalty", CreateComparator<PenalizeLostSeals>},
        {"DiffByBusinessLetterWithTableOfContents", "OfBusinessLetterWithTableOfContentsPenalty",
            CreateComparator<PenalizeContentsAsLetter>},
        {"DiffByByFalseScreenshotOnSeparatorsBoxWithText", "ByFalseScreenshotOnSeparatorsBoxWithTextPenalty",
            CreateComparator<PenalizeFalseScreenshots>},
        {"DiffByCVheaders", "ByCVHeadersPenalty", CreateComparator<KeyValuePenalties::CVHeaders>},
        {"DiffByCellsAgglomeratesLoss", "ByCellsAgglomeratesLossPenalty", CreateComparator<PenalizeLostAgglomerates>},
        {"DiffByCharts", "ByChartsPenalty", CreateComparator<PenalizeLostCharts>},
        {"DiffByColonInKey", "ByColonsInKeyPenalty", CreateComparator<KeyValuePenalties::ColonsInKey>},
        {"DiffByColumnVsTOC", "ColumnVsTOCPenalty", CreateComparator<PenalizeLostTableOfContents>},
        {"DiffByComplexPicturesVsTables", "ComplexPicturesVsTablesPenalty",
            CreateComparator<PenalizeTablesAmongPictures>},
        {"DiffByDoublePage", "ByDoublePagePenalty", CreateComparator<PenalizeSplitPage>},
        {"DiffByEmptyContext", "ByEmptyContextPenalty", CreateComparator<PenalizeEmptyLayout>},
        {"DiffByEmptyFirstKeyInKeyValueTable", "ByEmptyFirstKeyInKeyValueTablePenalty",
            CreateComparator<KeyValuePenalties::EmptyFirstKeyInKeyValueTable>},
        {"DiffByExtensionsInKeyValue", "ByExtensionsInKeyValueTablePenalty",
            CreateComparator<KeyValuePenalties::ExtensionsInKeyValueTable>},
        {"DiffByFalseMarginOnKeyValue", "ByFalseMarginOnKeyValuePenalty",
            CreateComparator<KeyValuePenalties::FalseMarginOnKeyValue>},
        {"DiffByFalseNumberingColumnOnTable", nullptr, CreateComparator<PenalizeNumbersInTables>},
        {"DiffByInvertedPicturePart", "ByInvertedPicturePartPenalty", CreateComparator<PenalizeInvertedParts>},
        {"DiffByKeyValue", nullptr, CreateComparator<KeyValuePenalties::KeyValue>},
        {"DiffByKeyWidth", "ByKeyValueColumnsWidthPenalty", CreateComparator<KeyValuePenalties::KeyValueColumnsWidth>},
        {"DiffByLargeWhiteGapInsidePicture", "ByLargeWhiteGapInsidePicturePenalty",
            CreateComparator<PenalizeGapsInPictures>},
        {"DiffByLargeWhiteGapInsideTableCell", "ByLargeWhiteGapInsideHeaderCellPenalty",
            CreateComparator<PenalizeGapsInHeaderCells>},
        {"DiffByLeaseHeaderLoss", "ByLeaseHeaderLossPenalty", CreateComparator<PenalizeLostLeaseHeader>},
        {"DiffByLineNumbersColumnHorzSplit", "ByLineNumbersColumnPenalty(HorzSplit)",
            CreateComparator<PenalizeSplitLineNumbers>},
        {"DiffByLineNumbersColumnMergeWithText", "ByLineNumbersColumnPenalty(MergeWithText)",
            CreateComparator<PenalizeMergedLineNumbers>},
        {"DiffByLostKeyValueTables", "ByLostKeyValueTablesPenalty",
            CreateComparator<KeyValuePenalties::LostKeyValueTables>},
        {"DiffByLostText", "ByLostTextPenalty", CreateComparator<PenalizeLostText>},
        {"DiffByLostValueParts", "ByLostValuePartsPenalty", CreateComparator<KeyValuePenalties::LostValueParts>},
        {"DiffByMarginText", "ByMarginTextPenalty", CreateComparator<PenalizeLostNotes>},
        {"DiffByMarginTextWithTableOfContents", "OfMarginTextWithTableOfContentsPenalty",
            CreateComparator<PenalizeContentsAsMargin>},
        {"DiffByMergedKeyAndValue", "ByMergedKeyAndValuePenalty",
            CreateComparator<KeyValuePenalties::MergedKeyAndValue>},
        {"DiffByMergedKeys", "ByMergedKeysPenalty", CreateComparator<KeyValuePenalties::MergedKeys>},
        {"DiffByMergedRunningTitles", "ByMergedRunningTitlesPenalty", CreateComparator<PenalizeMergedRunningTitles>},
        {"DiffByMoreThanOneEmptyKey", "ByMoreThanOneEmptyKeyPenalty",
            CreateComparator<KeyValuePenalties::MoreThanOneEmptyKey>},
        {"DiffByOutstandingExplicitSeparatorsFromKeyValue", "ByOutstandingExplicitSeparatorsFromKeyValuePenalty",
            CreateComparator<KeyValuePenalties::OutstandingExplicitSeparatorsFromKeyValue>},
        {"DiffByPartiallyFoundKeyValueTable", "ByPartiallyFoundKeyValueTablePenalty",
            CreateComparator<KeyValuePenalties::PartiallyFoundKeyValueTable>},
        {"DiffByPictureClassifier", "ByPictureClassifierNegativePenalty",
            CreateComparator<CDocumentModelInstancesComparatorByPictureClassifier, TPictureEvidence::Against>},
        {"DiffByPictureClassifier", "ByPictureClassifierPositivePenalty",
            CreateComparator<CDocumentModelInstancesComparatorByPictureClassifier, TPictureEvidence::For>},
        {"DiffByPictureModels", "ByPictureModelsPenalty", CreateComparator<PenalizeOnePicture>},
        {"DiffByPictures", "ByPicturesPenalty", CreateComparator<CDocumentModelInstancesComparatorByPictures>},
        {"DiffByQuality", nullptr, CreateComparator<CDocumentModelInstancesComparatorByQuality>},
        {"DiffByRTSplittedByKeyValue", "ByRTSplittedByKeyValuePenalty",
            CreateComparator<KeyValuePenalties::RTSplittedByKeyValue>},
        {"DiffByRunningTitles", "ByRunningTitlesPenalty", CreateComparator<PenalizeLostRunningTitles>},
        {"DiffByScreenshots", "ByScreenshotsPenalty", CreateComparator<PenalizeFindsInScreenshots>},
        {"DiffByShadow", "ByShadowPenalty", CreateComparator<CDocumentModelInstancesComparatorByShadow>},
        {"DiffByStrangePictureElongation", "ByStrangePictureElongationPenalty",
            CreateComparator<PenalizeElongatedPictures>},
        {"DiffByTableHeaderSplittedIntoTextBlocks", "ByTableHeaderSplittedIntoTextBlocksPenalty",
            CreateComparator<PenalizeTextsInHeaders>},
        {"DiffByTextBlockAsTablePart", "ByTextBlockAsTablePartPenalty", CreateComparator<PenalizeTextsInTables>},
        {"DiffByTextBlockCrossedByWhiteSeparator", "ByTextBlockCrossedByWhiteSeparatorPenalty",
            CreateComparator<PenalizeCrossedTexts>},
        {"DiffByTextBlocksWithDifferentColorText", "ByTextBlocksWithDifferentColorTextPenalty",
            CreateComparator<PenalizeMixedColors>},
        {"DiffByTextColumns", "ByTextColumnsPenalty", CreateComparator<PenalizeWrongColumns>},
        {"DiffByTwoKeyValuesAndHeaderBetweenInsideSingleTable",
            "ByTwoKeyValuesAndHeaderBetweenInsideSingleTablePenalty",
            CreateComparator<KeyValuePenalties::TwoKeyValuesAndHeaderBetweenInsideSingleTable>},
        {"DiffByValueTextAlignment", "ByValueTextAlignmentPenalty",
            CreateComparator<KeyValuePenalties::ValueTextAlignment>},
        {"DiffByVertSeparatorsInKey", "ByVertSeparatorsInKeyPenalty",
            CreateComparator<KeyValuePenalties::VertSeparatorsInKey>},
        {"DiffByWhiteGapsInKeyValue", "ByWhiteGapsInKeyValuePenalty",
            CreateComparator<KeyValuePenalties::WhiteGapsInKeyValue>},
        {"DiffByWhiteSeparatorsInKey", "ByWhiteSeparatorsInKeyPenalty",
            CreateComparator<KeyValuePenalties::WhiteSeparatorsInKey>},
        {"DiffByXInfo", "ByXInfoPenalty", CreateComparator<CDocumentModelInstancesComparatorByXInfo>},
        {"EmptyPageVsOneLineColumn", "EmptyPageVsOneLineColumnPenalty", CreateComparator<PenalizeLostLine>},
        {"OneTableVsTwinTables", "OneTableVsTwinTablesPenalty", CreateComparator<PenalizeTwinTables>},
    };
    return rows;
}

}
