#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

// Comparators that weigh tables against other objects in their places.

namespace Velmora {

// What speaks against a reading without tables where the other one has boxes of independent cells: up to 25 for each.
CInstancePenalty PenalizeLostAgglomerates;

// The same against a reading of pictures with text around them if the other one has tables there, beside the pictures:
// from 1 to about 32 for each.
CInstancePenalty PenalizeTablesAmongPictures;

}
