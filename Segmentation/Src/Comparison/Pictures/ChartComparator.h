#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

namespace Velmora {

// What speaks against the judged instance for losing the charts that the other one has found: its incuts or areas cut
// them, its columns share their bars, its picture or its margins cover them, or it has nothing there. Negative, since
// it was right, if the charts are poor.
CInstancePenalty PenalizeLostCharts;

}
