#pragma once

#include "Platform/Document/PageObjects.h"
#include "Shadows/ShadowHypothesis.h"

namespace Velmora {

// Works out what a hypothesis means for the page: which objects are shadow, and what is left of the page.
class CShadowFinder {
public:
    // The region, of this page, is lent.
    CShadowFinder(const Image::IRegion& region, const Corvaine::IPageObjects& page);

    // None: nothing is left.
    std::optional<CShadowFinderResult> Find(const CShadowSearchContext& searchContext) const;

private:
    const Image::IRegion& region;
    const Corvaine::IPageObjects& page;
    const CSRect uprightRect; // the region without the margins that are slanting where the page was deskewed
    const int languageGroup;
};

}
