#pragma once

#include "Platform/Document/PageObjects.h"

#include <optional>

namespace Velmora {

// All of the page, mirrored and turned, with its objects found anew.
Vtl::CPtr<Corvaine::IPageObjects> DeriveWholePage(
    const Corvaine::IPageObjects& page, Corvaine::TRotationType rotation, bool isMirrored);

// Deriving a page costs as much as finding its objects did, so all generators of one model share the result while
// analyses run. A model keeps one static cache, and Entry has it created and destroyed.
class CDerivedPagesCache {
public:
    CDerivedPagesCache(Corvaine::TRotationType rotation, bool isMirrored) : rotation(rotation), isMirrored(isMirrored)
    {
    }

    // In pairs, around an analysis.
    void Create();
    void Destroy();

    // Only between the two. Both pages live until Destroy at least.
    Vtl::CPtr<const Corvaine::IPageObjects> GetDerivedPage(const Vtl::CPtr<const Corvaine::IPageObjects>& page);

private:
    struct CEntry {
        Vtl::CPtr<const Corvaine::IPageObjects> Page, Derived;
    };

    const Corvaine::TRotationType rotation;
    const bool isMirrored;
    std::optional<Vtl::CArray<CEntry>> entries;
};

}
