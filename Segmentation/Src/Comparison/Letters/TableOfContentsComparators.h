#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

// Comparators that ask whether a letter, or notes in the margin, are a table of contents.

namespace Velmora {

// What speaks against a letter if the other reading is nothing but a good table of contents: up to 20.
CInstancePenalty PenalizeContentsAsLetter;

// The same against a column of notes that lies on a table of contents and is as narrow as its page numbers: up to 50.
// Down to -25, since it was right, if it is a wide one.
CInstancePenalty PenalizeContentsAsMargin;

}
