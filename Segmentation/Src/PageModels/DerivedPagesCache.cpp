/*
 * Derives turned or mirrored copies of whole pages and keeps them from Create to Destroy, so that
 * a repeated request for a page gets the first result.
 */
#include "PageModels/DerivedPagesCache.h"

#include "Toolset/Src/Geometry/RectConversion.h"

namespace Velmora {

using Corvaine::IPageObjects;

Vtl::CPtr<IPageObjects> DeriveWholePage(const IPageObjects& page, Corvaine::TRotationType rotation, bool isMirrored)
{
    const auto area = GetRegionInSource(*page.GetIntermediateRegion(), page);
    return page.Derive(*area, rotation, isMirrored, /*isDeskewed*/ false, /*isInverted*/ false);
}

void CDerivedPagesCache::Create()
{
    Vtl::CheckInternal(!entries);
    entries.emplace();
}

void CDerivedPagesCache::Destroy()
{
    Vtl::CheckInternal(entries.has_value());
    entries.reset();
}

Vtl::CPtr<const IPageObjects> CDerivedPagesCache::GetDerivedPage(const Vtl::CPtr<const IPageObjects>& page)
{
    Vtl::CheckInternal(entries.has_value());
    for (const CEntry& entry : *entries) {
        if (entry.Page == page)
            return entry.Derived;
    }
    // Pages are matched by pointer, not by content. Holding the source too keeps its address from
    // being reused by another page.
    entries->Add({page, DeriveWholePage(*page, rotation, isMirrored)});
    return entries->back().Derived;
}

}
