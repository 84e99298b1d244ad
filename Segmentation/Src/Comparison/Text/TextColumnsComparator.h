#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

namespace Velmora {

// What speaks against the judged instance for cutting the text into the wrong columns, when one column, several, a
// table of contents, the areas of a compound page or two pages compete for the same text; and for tables where the
// other one has columns with lists. Below 0: its columns are the better ones.
CInstancePenalty PenalizeWrongColumns;

}
