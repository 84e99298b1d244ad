#pragma once

#include "TableStructures/Generators/StructureCreation.h"

namespace Velmora {

// Which of the horizontal split points part the rows of a table? Drawn ones always do. White gaps lie between rows as
// well as between the lines of text in a row, and are told apart by their thickness. There is a set for each thickness
// that may be the limit, from the lowest on; none without split points. The line height is at least 1.
CSplitPointSets CollectRowSets(const CSplitPoints& splitPoints, int lineHeight);

}
