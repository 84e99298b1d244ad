#pragma once

#include "Lines/LinesExtractor.h"
#include "MultiColumn/IncutAnalyses.h"

#include <optional>

namespace Velmora {

// The columns of a structure as they read, from left to right, and what is set into them.
struct CStructureColumns {
    CTextColumns Columns;
    CColumnIncuts Incuts;
};

// None: one of the regions doesn't read as a column. The other regions belong to the structure, but are no columns.
std::optional<CStructureColumns> CreateStructureColumns(
    const CColumnedRegion& region, const CRegions& columnRegions, const CRegions& otherRegions);

// Null: the region doesn't read as a column at all. The incuts are those to respect, then those beside its text.
Vtl::CPtr<CTextColumnDocumentModelObject> RunTextColumnAnalyzer(const CColumnedRegion& region,
    const CRegionPtr& columnRegion, const CRegions& otherRegions, CTextColumnIncuts& incuts,
    const CExtractedLines* lines);

}
