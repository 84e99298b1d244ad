#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

// What speaks against the judged instance for damaging the column of line numbers that the other one has found: up to 100.

namespace Velmora {

// It cuts the column into an upper and a lower part.
int PenalizeSplitLineNumbers(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other);
using CDocumentModelInstancesComparatorBySplitLineNumbersColumn =
    CInstancesComparatorByPenalty<PenalizeSplitLineNumbers>;

// It has the column in one block with the text beside it.
int PenalizeMergedLineNumbers(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other);
using CDocumentModelInstancesComparatorByMergedLineNumbersColumn =
    CInstancesComparatorByPenalty<PenalizeMergedLineNumbers>;

}
