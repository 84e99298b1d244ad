#pragma once

#include "MultiColumn/DivisionGraph/DivisionGraph.h"

namespace Velmora {

// The white paths down the page between two columns that should meet inside the interval, ordered from top to bottom:
// one above the other where something interrupts the gap. None: no white runs between columns there. The line height is
// that typical of the text. Gaps may be narrower in text of a source document.
CDivisionPaths FindIntercolumnPaths(
    const CDivisionGraph& graph, CSInterval interval, int lineHeight, bool isSourceText);

}
