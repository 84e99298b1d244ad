#pragma once

#include "Platform/Document/PageObjects.h"
#include "Shadows/ShadowContextObjects.h"

namespace Velmora {

// Collects what tells the page's own content in a region from the traces of a scanner or of another page. The
// recogniser may be null. With useRegionBounds, closeness to the border is measured from the region's bounds instead of
// the page's. Null: there is no text whose height could be the measure of everything else.
std::unique_ptr<const CShadowContextObjects> BuildShadowContextObjects(const Vtl::CPtr<const Image::IRegion>& region,
    const CPagePtr& page, const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, bool useRegionBounds);

}
