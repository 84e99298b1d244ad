#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

namespace Velmora {

// What speaks against the judged instance for taking one page for two: lines of text and ruled tables of the other one
// that run across the gutter. From 0 for none to about 40 if they do so all the way down the page.
CInstancePenalty PenalizeSplitPage;

}
