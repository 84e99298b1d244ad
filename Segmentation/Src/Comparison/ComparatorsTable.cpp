#include "Comparison/ComparatorsTable.h"

#include "Comparison/DocumentModelInstancesComparatorByQuality.h"
#include "Comparison/Letters/BusinessLetterComparators.h"
#include "Comparison/RunningTitles/RunningTitlesComparators.h"
#include "Comparison/Shadows/ShadowComparator.h"
#include "Comparison/Tables/TwinTablesComparator.h"
#include "Comparison/Text/EmptyPageComparators.h"
#include "Comparison/Text/LineNumbersComparators.h"
#include "Comparison/Text/MarginTextComparator.h"
#include "Comparison/Text/TableOfContentsComparator.h"
#include "Comparison/Text/TextBlocksComparators.h"
#include "Comparison/Text/TextColumnsComparator.h"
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
        {"DiffByBoxesInsideKeyValue", "ByBoxesInsideKeyValuePenalty", comparatorNotBuiltYet("ByBoxesInsideKeyValue")},
        {"DiffByBrokenTables", "ByBrokenTablesPenalty", comparatorNotBuiltYet("ByBrokenTables")},
        {"DiffByBusinessLetterWithIncut", "OfBusinessLetterWithIncutPenalty",
            CreateComparator<CDocumentModelInstancesComparatorOfBusinessLetterWithIncut>},
        {"DiffByBusinessLetterWithTableOfContents", "OfBusinessLetterWithTableOfContentsPenalty",
            CreateComparator<CDocumentModelInstancesComparatorOfBusinessLetterWithTableOfContents>},
        {"DiffByByFalseScreenshotOnSeparatorsBoxWithText", "ByFalseScreenshotOnSeparatorsBoxWithTextPenalty",
            comparatorNotBuiltYet("ByFalseScreenshotOnSeparatorsBoxWithText")},
        {"DiffByCVheaders", "ByCVHeadersPenalty", comparatorNotBuiltYet("ByCVHeaders")},
        {"DiffByCellsAgglomeratesLoss", "ByCellsAgglomeratesLossPenalty",
            comparatorNotBuiltYet("ByCellsAgglomeratesLoss")},
        {"DiffByCharts", "ByChartsPenalty", comparatorNotBuiltYet("ByCharts")},
        {"DiffByColonInKey", "ByColonsInKeyPenalty", comparatorNotBuiltYet("ByColonsInKey")},
        {"DiffByColumnVsTOC", "ColumnVsTOCPenalty", CreateComparator<CDocumentModelInstancesComparatorColumnVsTOC>},
        {"DiffByComplexPicturesVsTables", "ComplexPicturesVsTablesPenalty",
            comparatorNotBuiltYet("ComplexPicturesVsTables")},
        {"DiffByDoublePage", "ByDoublePagePenalty", comparatorNotBuiltYet("ByDoublePage")},
        {"DiffByEmptyContext", "ByEmptyContextPenalty",
            CreateComparator<CDocumentModelInstancesComparatorByEmptyContext>},
        {"DiffByEmptyFirstKeyInKeyValueTable", "ByEmptyFirstKeyInKeyValueTablePenalty",
            comparatorNotBuiltYet("ByEmptyFirstKeyInKeyValueTable")},
        {"DiffByExtensionsInKeyValue", "ByExtensionsInKeyValueTablePenalty",
            comparatorNotBuiltYet("ByExtensionsInKeyValueTable")},
        {"DiffByFalseMarginOnKeyValue", "ByFalseMarginOnKeyValuePenalty",
            comparatorNotBuiltYet("ByFalseMarginOnKeyValue")},
        {"DiffByFalseNumberingColumnOnTable", nullptr, comparatorNotBuiltYet("ByFalseNumberingColumnOnTable")},
        {"DiffByInvertedPicturePart", "ByInvertedPicturePartPenalty", comparatorNotBuiltYet("ByInvertedPicturePart")},
        {"DiffByKeyValue", nullptr, comparatorNotBuiltYet("ByKeyValue")},
        {"DiffByKeyWidth", "ByKeyValueColumnsWidthPenalty", comparatorNotBuiltYet("ByKeyValueColumnsWidth")},
        {"DiffByLargeWhiteGapInsidePicture", "ByLargeWhiteGapInsidePicturePenalty",
            comparatorNotBuiltYet("ByLargeWhiteGapInsidePicture")},
        {"DiffByLargeWhiteGapInsideTableCell", "ByLargeWhiteGapInsideHeaderCellPenalty",
            comparatorNotBuiltYet("ByLargeWhiteGapInsideHeaderCell")},
        {"DiffByLeaseHeaderLoss", "ByLeaseHeaderLossPenalty", comparatorNotBuiltYet("ByLeaseHeaderLoss")},
        {"DiffByLineNumbersColumnHorzSplit", "ByLineNumbersColumnPenalty(HorzSplit)",
            CreateComparator<CDocumentModelInstancesComparatorBySplitLineNumbersColumn>},
        {"DiffByLineNumbersColumnMergeWithText", "ByLineNumbersColumnPenalty(MergeWithText)",
            CreateComparator<CDocumentModelInstancesComparatorByMergedLineNumbersColumn>},
        {"DiffByLostKeyValueTables", "ByLostKeyValueTablesPenalty", comparatorNotBuiltYet("ByLostKeyValueTables")},
        {"DiffByLostText", "ByLostTextPenalty", CreateComparator<CDocumentModelInstancesComparatorByLostText>},
        {"DiffByLostValueParts", "ByLostValuePartsPenalty", comparatorNotBuiltYet("ByLostValueParts")},
        {"DiffByMarginText", "ByMarginTextPenalty", CreateComparator<CDocumentModelInstancesComparatorByMarginText>},
        {"DiffByMarginTextWithTableOfContents", "OfMarginTextWithTableOfContentsPenalty",
            comparatorNotBuiltYet("OfMarginTextWithTableOfContents")},
        {"DiffByMergedKeyAndValue", "ByMergedKeyAndValuePenalty", comparatorNotBuiltYet("ByMergedKeyAndValue")},
        {"DiffByMergedKeys", "ByMergedKeysPenalty", comparatorNotBuiltYet("ByMergedKeys")},
        {"DiffByMergedRunningTitles", "ByMergedRunningTitlesPenalty",
            CreateComparator<CDocumentModelInstancesComparatorByMergedRunningTitles>},
        {"DiffByMoreThanOneEmptyKey", "ByMoreThanOneEmptyKeyPenalty", comparatorNotBuiltYet("ByMoreThanOneEmptyKey")},
        {"DiffByOutstandingExplicitSeparatorsFromKeyValue", "ByOutstandingExplicitSeparatorsFromKeyValuePenalty",
            comparatorNotBuiltYet("ByOutstandingExplicitSeparatorsFromKeyValue")},
        {"DiffByPartiallyFoundKeyValueTable", "ByPartiallyFoundKeyValueTablePenalty",
            comparatorNotBuiltYet("ByPartiallyFoundKeyValueTable")},
        {"DiffByPictureClassifier", "ByPictureClassifierNegativePenalty",
            comparatorNotBuiltYet("ByPictureClassifier, negative")},
        {"DiffByPictureClassifier", "ByPictureClassifierPositivePenalty",
            comparatorNotBuiltYet("ByPictureClassifier, positive")},
        {"DiffByPictureModels", "ByPictureModelsPenalty", comparatorNotBuiltYet("ByPictureModels")},
        {"DiffByPictures", "ByPicturesPenalty", comparatorNotBuiltYet("ByPictures")},
        {"DiffByQuality", nullptr, CreateComparator<CDocumentModelInstancesComparatorByQuality>},
        {"DiffByRTSplittedByKeyValue", "ByRTSplittedByKeyValuePenalty",
            comparatorNotBuiltYet("ByRTSplittedByKeyValue")},
        {"DiffByRunningTitles", "ByRunningTitlesPenalty",
            CreateComparator<CDocumentModelInstancesComparatorByRunningTitles>},
        {"DiffByScreenshots", "ByScreenshotsPenalty", comparatorNotBuiltYet("ByScreenshots")},
        {"DiffByShadow", "ByShadowPenalty", CreateComparator<CDocumentModelInstancesComparatorByShadow>},
        {"DiffByStrangePictureElongation", "ByStrangePictureElongationPenalty",
            comparatorNotBuiltYet("ByStrangePictureElongation")},
        {"DiffByTableHeaderSplittedIntoTextBlocks", "ByTableHeaderSplittedIntoTextBlocksPenalty",
            comparatorNotBuiltYet("ByTableHeaderSplittedIntoTextBlocks")},
        {"DiffByTextBlockAsTablePart", "ByTextBlockAsTablePartPenalty",
            comparatorNotBuiltYet("ByTextBlockAsTablePart")},
        {"DiffByTextBlockCrossedByWhiteSeparator", "ByTextBlockCrossedByWhiteSeparatorPenalty",
            CreateComparator<CDocumentModelInstancesComparatorByTextBlockCrossedByWhiteSeparator>},
        {"DiffByTextBlocksWithDifferentColorText", "ByTextBlocksWithDifferentColorTextPenalty",
            CreateComparator<CDocumentModelInstancesComparatorByTextBlocksWithDifferentColorText>},
        {"DiffByTextColumns", "ByTextColumnsPenalty", CreateComparator<CDocumentModelInstancesComparatorByTextColumns>},
        {"DiffByTwoKeyValuesAndHeaderBetweenInsideSingleTable",
            "ByTwoKeyValuesAndHeaderBetweenInsideSingleTablePenalty",
            comparatorNotBuiltYet("ByTwoKeyValuesAndHeaderBetweenInsideSingleTable")},
        {"DiffByValueTextAlignment", "ByValueTextAlignmentPenalty", comparatorNotBuiltYet("ByValueTextAlignment")},
        {"DiffByVertSeparatorsInKey", "ByVertSeparatorsInKeyPenalty", comparatorNotBuiltYet("ByVertSeparatorsInKey")},
        {"DiffByWhiteGapsInKeyValue", "ByWhiteGapsInKeyValuePenalty", comparatorNotBuiltYet("ByWhiteGapsInKeyValue")},
        {"DiffByWhiteSeparatorsInKey", "ByWhiteSeparatorsInKeyPenalty",
            comparatorNotBuiltYet("ByWhiteSeparatorsInKey")},
        {"DiffByXInfo", "ByXInfoPenalty", comparatorNotBuiltYet("ByXInfo")},
        {"EmptyPageVsOneLineColumn", "EmptyPageVsOneLineColumnPenalty",
            CreateComparator<CDocumentModelInstancesComparatorEmptyPageVsOneLineColumn>},
        {"OneTableVsTwinTables", "OneTableVsTwinTablesPenalty",
            CreateComparator<CDocumentModelInstancesComparatorOneTableVsTwinTables>},
    };
    return rows;
}

}
