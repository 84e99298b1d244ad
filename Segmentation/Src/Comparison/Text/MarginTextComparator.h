#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

namespace Velmora {

// What speaks against the judged instance for having no such notes in the margin as the other one: it has nothing
// there, or lines that run on into the text in spite of a gap. Below 0: the notes are parts of its lines, or one of its
// columns.
CInstancePenalty PenalizeLostNotes;

}
