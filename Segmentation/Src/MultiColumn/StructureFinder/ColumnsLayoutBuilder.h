#pragma once

#include "MultiColumn/StructureFinder/ColumnBounds.h"
#include "MultiColumn/StructureFinder/MultyColumnStructureFinder.h"

namespace Velmora {

// Shares out the words of the area among the columns, whose contours and cuts are complete. None: a column gets no
// words, words hang together across a border, or something in the rows of the body stands above or below all columns.
std::optional<CColumnsLayout> BuildColumnsLayout(
    const CColumnsArea& area, const Vtl::CArray<CColumnBounds>& columns, CSInterval body);

}
