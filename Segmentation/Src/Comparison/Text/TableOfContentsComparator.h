#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

namespace Velmora {

// What speaks against the judged instance for having a column of text where the other one has a table of contents: text
// in its place. Below 0: there are tables, pictures and the like, which would win the conflict with it.
CInstancePenalty PenalizeLostTableOfContents;

}
