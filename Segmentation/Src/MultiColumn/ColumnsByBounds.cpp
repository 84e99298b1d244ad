/*
 * Holds on to the region and an empty cache of its own; Generate calls NotBuiltYet and returns
 * null.
 */
#include "MultiColumn/ColumnsByBounds.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

class CColumnsByBounds::CBoundsCache {};

CColumnsByBounds::CColumnsByBounds(const CColumnedRegion& region)
    : region(region), bounds(std::make_unique<CBoundsCache>())
{
}

// Defaulted here, not in the header, because unique_ptr can delete a CBoundsCache only where that
// class is complete.
CColumnsByBounds::~CColumnsByBounds() = default;

Vtl::CPtr<CMultyColumnDocumentModelInstance> CColumnsByBounds::Generate(const CDocumentModelGenerator&, int)
{
    NotBuiltYet("MultiColumn");
    return nullptr;
}

}
