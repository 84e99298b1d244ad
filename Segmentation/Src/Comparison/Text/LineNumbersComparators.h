#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

// What speaks against the judged instance for damaging the column of line numbers that the other one has found: up to
// 100.

namespace Velmora {

// It cuts the column into an upper and a lower part.
CInstancePenalty PenalizeSplitLineNumbers;

// It has the column in one block with the text beside it.
CInstancePenalty PenalizeMergedLineNumbers;

}
