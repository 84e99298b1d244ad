#include "Tables/Hypotheses/TableHypothesesFinder.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTableHypothesesFinder::CTableHypothesesFinder(
    const Vtl::CPtr<const Image::IRegion>&, const CPagePtr&, const CTableHypothesesFinderParams&)
{
}

void CTableHypothesesFinder::AddWhiteSeparators(const Vtl::CArray<Vtl::CPtr<const CWhiteSeparator>>&) {}

void CTableHypothesesFinder::AddTableColumns(const CTableColumns&) {}

CTableHypotheses CTableHypothesesFinder::Find() const
{
    NotBuiltYet("Tables");
    return {};
}

CTableHypotheses CTableHypothesesFinder::FindWithLines(const Vtl::CPtr<const CLineFragments>&) const
{
    return {};
}

CTableColumns CTableHypothesesFinder::FindTableColumns(const Image::IRegion&, const CPagePtr&, bool)
{
    return {};
}

void CTableHypothesesFinder::CreateCache() {}

void CTableHypothesesFinder::DestroyCache() {}

}
