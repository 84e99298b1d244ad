#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

namespace Velmora {

// What speaks against the judged instance for what it has found inside the screenshots of the other one: up to 30 for
// each.
CInstancePenalty PenalizeFindsInScreenshots;

// What speaks against the judged instance for taking framed text, as which the other one has read it, for screenshots:
// up to 100, by their size.
CInstancePenalty PenalizeFalseScreenshots;

}
