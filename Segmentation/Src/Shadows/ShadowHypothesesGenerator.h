#pragma once

#include "Platform/Document/PageObjects.h"
#include "Shadows/Context/ShadowSearchContextCreator.h"
#include "Shadows/Finder/ShadowFinder.h"

namespace Velmora {

// Proposes what the borders of a page may be: more and more of its objects count as content, then every combination of
// what may be shadow is cut off.
class CShadowHypothesesGenerator {
public:
    // All is lent. The hypotheses point into the objects. With useRegionBounds the page ends where the region does.
    CShadowHypothesesGenerator(
        const Image::IRegion& region, const CPagePtr& page, bool useRegionBounds, const CShadowContextObjects& objects);

    // Without repetitions: no proposal keeps the same part of the page for the same reasons as an earlier one.
    CShadowHypotheses Generate() const;
    // The one that cuts off nothing. Null: there is nothing to keep.
    Vtl::CPtrOwner<CShadowHypothesis> GenerateWholeRegionHypothesis() const;

private:
    Vtl::CPtrOwner<CShadowHypothesis> search(CShadowSearchContext searchContext) const;

    const CPagePtr page;
    const CShadowContextObjects& objects;
    const CRegionObjects regionObjects;
    const CShadowSearchContextCreator contextCreator;
    const CShadowFinder finder;
};

}
