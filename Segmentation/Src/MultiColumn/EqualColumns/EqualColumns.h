#pragma once

#include "MultiColumn/InstanceAssembly.h"

namespace Velmora {

// Reads the region as so many columns of equal width, with what stands above, below and beside them. None: it doesn't
// read so. Blocks that lie across columns are split in the coverage of the region, and stay so. The regions of the
// columns are added to the tried structures if it came to reading them.
std::optional<CColumnsStructure> ReadEqualColumns(
    CColumnedRegion& region, int columnsCount, Vtl::CArray<CRegions>& triedStructures);

}
