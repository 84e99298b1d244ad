#pragma once

#include "TableGrid/Structure/TableStructure.h"
#include "Toolset/Src/DocumentModelObject.h"

// Where a table that is really two, one above the other, may be cut. A band is a range of y that belongs to neither
// part; an empty one: there is no such place.

namespace Velmora {

// Between rows of different widths, if a rule shows that the narrow part ends there.
CSInterval FindWidthChangeBand(const CTableStructure& table, const Corvaine::IPageObjects& page);
// The first rows below others that the columns don't part.
CSInterval FindUnsplitRowsBand(const CTableStructure& table);
// A gap between rows that is much wider than all others.
CSInterval FindWidestGapBand(const CTableStructure& table, const Corvaine::IPageObjects& page);

// All places, from top to bottom, where running text stands between rows of a table. In multi-part mode the text may
// have wider gaps, and rows in it that are neither.
CIntervals FindTextRowsBands(const CTableStructure& table, bool isMultiPartMode);

}
