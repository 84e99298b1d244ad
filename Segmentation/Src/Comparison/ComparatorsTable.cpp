#include "Comparison/ComparatorsTable.h"

#include "Comparison/DocumentModelInstancesComparatorByQuality.h"
#include "Comparison/KeyValue/KeyValuePenalties.h"
#include "Comparison/Letters/BusinessLetterComparators.h"
#include "Comparison/Shadows/ShadowComparator.h"
#include "Comparison/Tables/TwinTablesComparator.h"
#include "Toolset/Src/NotBuiltYet.h"

// A new comparator is a class derived from CInstancesComparatorBase, in the subfolder of its theme, and one row here:
// CreateComparator<TClass>, or CreateComparator<TClass, argument>. Both ways of ranking then ask it.

namespace Velmora {

static TComparatorCreator comparatorNotBuiltYet(const char* comparator)
{
    NotBuiltYet(comparator);
    return nullptr;
}

std::span<const CComparatorRow> GetComparatorsTable()
{
    static const CComparatorRow rows[] = {
        {"DiffByBoxesInsideKeyValue", "ByBoxesInsideKeyValuePenalty",
            CreateComparator<KeyValuePenalties::BoxesInsideKeyValue>},
        {"DiffByBrokenTables", "ByBrokenTablesPenalty", comparatorNotBuiltYet("ByBrokenTables")},
        {"DiffByBusinessLetterWithIncut", "OfBusinessLetterWithIncutPenalty",
            CreateComparator<CDocumentModelInstancesComparatorOfBusinessLetterWithIncut>},
        {"DiffByBusinessLetterWithTableOfContents", "OfBusinessLetterWithTableOfContentsPenalty",
            CreateComparator<CDocumentModelInstancesComparatorOfBusinessLetterWithTableOfContents>},
        {"DiffByByFalseScreenshotOnSeparatorsBoxWithText", "ByFalseScreenshotOnSeparatorsBoxWithTextPenalty",
            comparatorNotBuiltYet("ByFalseScreenshotOnSeparatorsBoxWithText")},
        {"DiffByCVheaders", "ByCVHeadersPenalty", CreateComparator<KeyValuePenalties::CVHeaders>},
        {"DiffByCellsAgglomeratesLoss", "ByCellsAgglomeratesLossPenalty",
            comparatorNotBuiltYet("ByCellsAgglomeratesLoss")},
        {"DiffByCharts", "ByChartsPenalty", comparatorNotBuiltYet("ByCharts")},
        {"DiffByColonInKey", "ByColonsInKeyPenalty", CreateComparator<KeyValuePenalties::ColonsInKey>},
        {"DiffByColumnVsTOC", "ColumnVsTOCPenalty", comparatorNotBuiltYet("ColumnVsTOC")},
        {"DiffByComplexPicturesVsTables", "ComplexPicturesVsTablesPenalty",
            comparatorNotBuiltYet("ComplexPicturesVsTables")},
        {"DiffByDoublePage", "ByDoublePagePenalty", comparatorNotBuiltYet("ByDoublePage")},
        {"DiffByEmptyContext", "ByEmptyContextPenalty", comparatorNotBuiltYet("ByEmptyContext")},
        {"DiffByEmptyFirstKeyInKeyValueTable", "ByEmptyFirstKeyInKeyValueTablePenalty",
            CreateComparator<KeyValuePenalties::EmptyFirstKeyInKeyValueTable>},
        {"DiffByExtensionsInKeyValue", "ByExtensionsInKeyValueTablePenalty",
            CreateComparator<KeyValuePenalties::ExtensionsInKeyValueTable>},
        {"DiffByFalseMarginOnKeyValue", "ByFalseMarginOnKeyValuePenalty",
            CreateComparator<KeyValuePenalties::FalseMarginOnKeyValue>},
        {"DiffByFalseNumberingColumnOnTable", nullptr, comparatorNotBuiltYet("ByFalseNumberingColumnOnTable")},
        {"DiffByInvertedPicturePart", "ByInvertedPicturePartPenalty", comparatorNotBuiltYet("ByInvertedPicturePart")},
        {"DiffByKeyValue", nullptr, CreateComparator<KeyValuePenalties::KeyValue>},
        {"DiffByKeyWidth", "ByKeyValueColumnsWidthPenalty", CreateComparator<KeyValuePenalties::KeyValueColumnsWidth>},
        {"DiffByLargeWhiteGapInsidePicture", "ByLargeWhiteGapInsidePicturePenalty",
            comparatorNotBuiltYet("ByLargeWhiteGapInsidePicture")},
        {"DiffByLargeWhiteGapInsideTableCell", "ByLargeWhiteGapInsideHeaderCellPenalty",
            comparatorNotBuiltYet("ByLargeWhiteGapInsideHeaderCell")},
        {"DiffByLeaseHeaderLoss", "ByLeaseHeaderLossPenalty", comparatorNotBuiltYet("ByLeaseHeaderLoss")},
        {"DiffByLineNumbersColumnHorzSplit", "ByLineNumbersColumnPenalty(HorzSplit)",
            comparatorNotBuiltYet("ByLineNumbersColumn, split")},
        {"DiffByLineNumbersColumnMergeWithText", "ByLineNumbersColumnPenalty(MergeWithText)",
            comparatorNotBuiltYet("ByLineNumbersColumn, merged")},
        {"DiffByLostKeyValueTables", "ByLostKeyValueTablesPenalty",
            CreateComparator<KeyValuePenalties::LostKeyValueTables>},
        {"DiffByLostText", "ByLostTextPenalty", comparatorNotBuiltYet("ByLostText")},
        {"DiffByLostValueParts", "ByLostValuePartsPenalty", CreateComparator<KeyValuePenalties::LostValueParts>},
        {"DiffByMarginText", "ByMarginTextPenalty", comparatorNotBuiltYet("ByMarginText")},
        {"DiffByMarginTextWithTableOfContents", "OfMarginTextWithTableOfContentsPenalty",
            comparatorNotBuiltYet("OfMarginTextWithTableOfContents")},
        {"DiffByMergedKeyAndValue", "ByMergedKeyAndValuePenalty",
            CreateComparator<KeyValuePenalties::MergedKeyAndValue>},
        {"DiffByMergedKeys", "ByMergedKeysPenalty", CreateComparator<KeyValuePenalties::MergedKeys>},
        {"DiffByMergedRunningTitles", "ByMergedRunningTitlesPenalty", comparatorNotBuiltYet("ByMergedRunningTitles")},
        {"DiffByMoreThanOneEmptyKey", "ByMoreThanOneEmptyKeyPenalty",
            CreateComparator<KeyValuePenalties::MoreThanOneEmptyKey>},
        {"DiffByOutstandingExplicitSeparatorsFromKeyValue", "ByOutstandingExplicitSeparatorsFromKeyValuePenalty",
            CreateComparator<KeyValuePenalties::OutstandingExplicitSeparatorsFromKeyValue>},
        {"DiffByPartiallyFoundKeyValueTable", "ByPartiallyFoundKeyValueTablePenalty",
            CreateComparator<KeyValuePenalties::PartiallyFoundKeyValueTable>},
        {"DiffByPictureClassifier", "ByPictureClassifierNegativePenalty",
            comparatorNotBuiltYet("ByPictureClassifier, negative")},
        {"DiffByPictureClassifier", "ByPictureClassifierPositivePenalty",
            comparatorNotBuiltYet("ByPictureClassifier, positive")},
        {"DiffByPictureModels", "ByPictureModelsPenalty", comparatorNotBuiltYet("ByPictureModels")},
        {"DiffByPictures", "ByPicturesPenalty", comparatorNotBuiltYet("ByPictures")},
        {"DiffByQuality", nullptr, CreateComparator<CDocumentModelInstancesComparatorByQuality>},
        {"DiffByRTSplittedByKeyValue", "ByRTSplittedByKeyValuePenalty",
            CreateComparator<KeyValuePenalties::RTSplittedByKeyValue>},
        {"DiffByRunningTitles", "ByRunningTitlesPenalty", comparatorNotBuiltYet("ByRunningTitles")},
        {"DiffByScreenshots", "ByScreenshotsPenalty", comparatorNotBuiltYet("ByScreenshots")},
        {"DiffByShadow", "ByShadowPenalty", CreateComparator<CDocumentModelInstancesComparatorByShadow>},
        {"DiffByStrangePictureElongation", "ByStrangePictureElongationPenalty",
            comparatorNotBuiltYet("ByStrangePictureElongation")},
        {"DiffByTableHeaderSplittedIntoTextBlocks", "ByTableHeaderSplittedIntoTextBlocksPenalty",
            comparatorNotBuiltYet("ByTableHeaderSplittedIntoTextBlocks")},
        {"DiffByTextBlockAsTablePart", "ByTextBlockAsTablePartPenalty",
            comparatorNotBuiltYet("ByTextBlockAsTablePart")},
        {"DiffByTextBlockCrossedByWhiteSeparator", "ByTextBlockCrossedByWhiteSeparatorPenalty",
            comparatorNotBuiltYet("ByTextBlockCrossedByWhiteSeparator")},
        {"DiffByTextBlocksWithDifferentColorText", "ByTextBlocksWithDifferentColorTextPenalty",
            comparatorNotBuiltYet("ByTextBlocksWithDifferentColorText")},
        {"DiffByTextColumns", "ByTextColumnsPenalty", comparatorNotBuiltYet("ByTextColumns")},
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
        {"DiffByXInfo", "ByXInfoPenalty", comparatorNotBuiltYet("ByXInfo")},
        {"EmptyPageVsOneLineColumn", "EmptyPageVsOneLineColumnPenalty",
            comparatorNotBuiltYet("EmptyPageVsOneLineColumn")},
        {"OneTableVsTwinTables", "OneTableVsTwinTablesPenalty",
            CreateComparator<CDocumentModelInstancesComparatorOneTableVsTwinTables>},
    };
    return rows;
}

}
