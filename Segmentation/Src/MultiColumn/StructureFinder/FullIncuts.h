#pragma once

#include "MultiColumn/StructureFinder/ColumnBounds.h"

namespace Velmora {

// Cuts out what crosses the column: the gaps in its contours tell where. False: there is no way across it.
bool CutFullIncuts(const CColumnsArea& area, CColumnBounds& column);

}
