#pragma once

#include "TextColumns/TablesOfContents/GappedLine.h"

// The white between titles and page numbers.

namespace Velmora::Contents {

struct CCorridor {
    CSInterval Columns;
    CGappedLines Lines; // never empty. Not all need a gap there: a heading, say, runs through
};
using CCorridors = Vtl::CArray<CCorridor>;

// The corridors of at least two wide gaps each. They may share lines.
CCorridors FindCorridors(CGappedLines lines, CSInterval area);
// The parts of the corridor, over all its lines, that hardly any word reaches into.
CCorridors NarrowCorridor(const CCorridor& corridor, CSInterval area);
// Takes in the lines above and below that fit it, if they are a few. The corridor lies in the given lines.
void ExtendCorridor(CGappedLines lines, CCorridor& corridor);

}
