#pragma once

#include "Platform/Document/PageObjects.h"
#include "Toolset/Src/Images/Regions.h"

// Places that certainly belong to pictures, on pages where drawings, photographs and text are mixed. The pictures grow
// from them.

namespace Velmora {

// A third of the region's smaller side, but between 16 and 64 points; in pixels.
int CalculateMinimalPictureSize(const CPageContent& content, const Image::IRegion& region);

// An area of the page that is searched for pictures.
struct CComplexPictureSearchContext {
    // Content and region are lent. A picture of the source document that fills the whole area tells nothing about it:
    // such a one may be ignored.
    CComplexPictureSearchContext(
        const CPageContent& content, const Image::IRegion& region, bool ignoresCoveringPicture = true);

    const CPageContent& Content;
    const Image::IRegion& Region;
    const CSRect RegionRect;
    const int MinimalPictureSize;     // pixels
    const bool HasNoPictureFragments; // none of the source document's pictures lies here
};

// The drawn components in the area that are too large for letters, no grids, and covered by no word; in the page's
// order.
Vtl::CArray<const CRasterComponent*> CreateComplexPictureSeeds(const CComplexPictureSearchContext& context);

// The connected areas that these components cover, small gaps between their strokes included. They are clipped to the
// region, and those that are much smaller than a picture are left out.
Vtl::CArray<CRegionPtr> CreateComplexPictureSeedRegions(const CComplexPictureSearchContext& context);

// The large pictures of the source document that hold text of its own, but no border of which is crossed by text.
Vtl::CArray<CSRect> CollectTextPictureRects(const CComplexPictureSearchContext& context);

// The long pieces of its drawn paths. The page is that of the content.
Vtl::CArray<CSRect> CollectVectorDrawingRects(
    const CComplexPictureSearchContext& context, const Corvaine::IPageObjects& page);

}
