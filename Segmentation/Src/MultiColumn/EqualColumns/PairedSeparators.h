#pragma once

#include "MultiColumn/ColumnedRegion.h"

// Pairs of horizontal rules that are as wide as a column frame what belongs to it.

namespace Velmora {

// The rectangle of a column with the rules of pairs that have its left and right side, give or take the shift.
CSRect AddPairedSeparators(const CColumnedRegion& region, CSRect columnRect, int maxShift);
// Whether a rule that is part of a wider pair runs through the column.
bool IsCrossedByPairedSeparators(const CColumnedRegion& region, const Image::IRegion& columnRegion);

}
