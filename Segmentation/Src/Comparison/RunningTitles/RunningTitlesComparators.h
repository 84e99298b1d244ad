#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

namespace Velmora {

// What speaks against the judged instance for having no such running titles as the other one: they are sure, and even
// among its own columns they stand apart. Below 0: there they look like text.
CInstancePenalty PenalizeLostRunningTitles;

// What speaks against the judged instance for joining neighbouring running titles of the other one in one block of
// text: up to twice the number of their lines.
CInstancePenalty PenalizeMergedRunningTitles;

}
