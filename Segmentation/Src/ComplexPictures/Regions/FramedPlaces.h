#pragma once

#include "ComplexPictures/PicturesPage.h"

namespace Velmora {

using CToneEdges = Vtl::CArray<const CGradientSeparator*>;

// The long edges between two tones that run along the outline of the region.
CToneEdges CollectOutlineEdges(const Image::IRegion& region, const CPageContent& content, bool isVertical);

// Adds to the region what the edges along its outline frame: the rest of an edge, the place between two parallel ones
// that a line closes, and the corner between two that meet. If one of the pictures holds the region, nothing leaves
// that one.
void AddFramedPlaces(Image::IRegion& region, const CWords& pictures, const CPicturesPage& page);

}
