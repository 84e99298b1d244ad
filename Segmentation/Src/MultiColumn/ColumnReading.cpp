#include "MultiColumn/ColumnReading.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

std::optional<CStructureColumns> CreateStructureColumns(
    const CColumnedRegion&, const Vtl::CArray<CRegionPtr>&, const Vtl::CArray<CRegionPtr>&)
{
    NotBuiltYet("MultiColumn");
    return std::nullopt;
}

Vtl::CPtr<CTextColumnDocumentModelObject> RunTextColumnAnalyzer(const CColumnedRegion&, const CRegionPtr&,
    const Vtl::CArray<CRegionPtr>&, CTextColumnIncuts&, const CExtractedLines*)
{
    NotBuiltYet("MultiColumn");
    return nullptr;
}

bool IsRegionCrossingColumns(const CColumnedRegion&, const Image::IRegion&, const CTextColumns&)
{
    NotBuiltYet("MultiColumn");
    return false;
}

}
