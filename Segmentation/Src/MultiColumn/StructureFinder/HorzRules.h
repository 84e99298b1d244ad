#pragma once

#include "MultiColumn/StructureFinder/ColumnBounds.h"

namespace Velmora {

// Sorts the horizontal separators in the free part of the area: those that divide it join its words, those at its upper
// or lower end with no text beyond are free rules, and what belongs to a word or a grid is left out. The area has its
// other words and their usual height.
void SortHorzRules(const Image::IRegion& freeRegion, CColumnsArea& area);

}
