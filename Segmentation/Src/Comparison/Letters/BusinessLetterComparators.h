#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

namespace Velmora {

// Are the seals and signatures of a letter what they seem? What speaks against a reading that has nothing in their
// places if the other one is the letter. Below 0, against the letter, if it has text, tables or drop caps there, or
// framed pictures that hold much more.
CInstancePenalty PenalizeLostSeals;

}
