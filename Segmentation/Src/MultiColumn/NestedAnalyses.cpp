#include "MultiColumn/NestedAnalyses.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CPtr<CSingleColumnDocumentModelInstance> AnalyseAreaAsSingleColumn(const CDocumentModelContext&, const CSRect&)
{
    NotBuiltYet("MultiColumn");
    return nullptr;
}

bool IsSideInstanceLowEnough(const CSingleColumnDocumentModelInstance&, int)
{
    NotBuiltYet("MultiColumn");
    return false;
}

int CalculateTallestLinesHeight(const CTextColumnDocumentModelObject&, int)
{
    NotBuiltYet("MultiColumn");
    return 0;
}

Vtl::CPtr<CDocumentModelInstance> AnalyseIncutArea(const CDocumentModelContext&, const CTextColumnIncut&,
    const Image::IRegion&, const Image::IRegion*, const Image::IRegion*)
{
    NotBuiltYet("MultiColumn");
    return nullptr;
}

CAnalyzedIncuts CreateIncutEntries(const CDocumentModelContext&, const CColumnIncuts&, const Image::IRegion*,
    const Image::IRegion*, const Vtl::CArray<CRegionPtr>&)
{
    NotBuiltYet("MultiColumn");
    return {};
}

}
