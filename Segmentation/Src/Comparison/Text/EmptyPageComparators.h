#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

// Is there nothing on the page? These judge an instance that says so and another one.

namespace Velmora {

// The judged one finds nothing, but there is clear text: up to 90.
CInstancePenalty PenalizeLostText;

// The other one says that the page is empty, and the judged one has found nothing, either: 100.
CInstancePenalty PenalizeEmptyLayout;

// The judged one finds nothing, the other one a single line of text. If the looks of the line don't tell whether it is
// real, it is read. From -32 to 32.
CInstancePenalty PenalizeLostLine;

}
