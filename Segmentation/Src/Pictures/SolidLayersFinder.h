#pragma once

#include "Platform/Document/Layout.h"
#include "Platform/Document/PageObjects.h"

namespace Velmora {

// The coloured areas of a page: inverted zones, areas that stand out from their surroundings, and frames whose ground
// has another colour than the page. Two blocks of one colour never have the same place. Those that aren't wholly in the
// search region are left out; it lies in source-image coordinates, and so do the blocks.
Vtl::CArray<Vtl::CPtr<Corvaine::IVectorPictureBlock>> FindSolidLayerBlocks(
    const Corvaine::IPageObjects& page, const Image::IRegion& searchRegion);

}
