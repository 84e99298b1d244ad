#include "Tables/TablesExtractor.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTablesExtractor::CTablesExtractor(const Vtl::CPtr<const Image::IRegion>&, const CPagePtr&,
    const Vtl::CPtr<Corvaine::IRecognizer>&, const CTablesExtractorOptions&)
{
}

void CTablesExtractor::AddWhiteSeparators(const Vtl::CArray<Vtl::CPtr<const CWhiteSeparator>>&) {}

CTables CTablesExtractor::Extract()
{
    NotBuiltYet("Tables");
    return {};
}

void CTablesExtractor::CreateCache() {}

void CTablesExtractor::DestroyCache() {}

}
