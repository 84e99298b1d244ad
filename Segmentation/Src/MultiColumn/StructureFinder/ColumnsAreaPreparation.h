#pragma once

#include "MultiColumn/StructureFinder/ColumnBounds.h"
#include "MultiColumn/StructureFinder/MultyColumnStructureFinder.h"

namespace Velmora {

// Null: no number of columns fits, for there is hardly any text, or something spans the whole body.
std::unique_ptr<const CColumnsArea> PrepareColumnsArea(
    const CPagePtr& page, const CRegionPtr& region, const CColumnsAreaOptions& options);

}
