#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

// Comparators that ask whether what one reading has by itself is a part of a table, and whether tables have the right heads.

namespace Velmora {

// What speaks against line numbers that lie in one column of the other reading's tables: up to 100.
int PenalizeNumbersInTables(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other);
using CDocumentModelInstancesComparatorByFalseNumberingColumnOnTable =
    CInstancesComparatorByPenalty<PenalizeNumbersInTables>;

// The same against texts with white gaps where the other reading's tables have their columns: up to 75.
int PenalizeTextsInTables(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other);
using CDocumentModelInstancesComparatorByTextBlockAsTablePart = CInstancesComparatorByPenalty<PenalizeTextsInTables>;

// The same against cells in the first row of a table that span wide gaps between blocks of the other reading: up to 50.
int PenalizeGapsInHeaderCells(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other);
using CDocumentModelInstancesComparatorByLargeWhiteGapInsideHeaderCell =
    CInstancesComparatorByPenalty<PenalizeGapsInHeaderCells>;

// The same against texts that stand side by side in a head that the other reading has: up to 50 for each.
int PenalizeTextsInHeaders(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other);
using CDocumentModelInstancesComparatorByTableHeaderSplittedIntoTextBlocks =
    CInstancesComparatorByPenalty<PenalizeTextsInHeaders>;

}
