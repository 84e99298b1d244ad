#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

namespace Velmora {

// What speaks against a reading whose texts and tables leave out the head of a lease: a wide line of words that stand
// far apart, in the middle of the only column that the other reading has, and airy lines below it. Up to 16.
CInstancePenalty PenalizeLostLeaseHeader;

}
