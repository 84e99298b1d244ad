#pragma once

#include "Platform/Document/PageObjects.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// Finds the frames of pictures by their corners: separators that meet in corners, and corners that face each other. A
// frame may lack sides. With a gray image, a single corner is enough, else two different ones are. The frames lie
// around all their separators, and may overlap. Separators farther apart than the text height make no corner.
Vtl::CArray<CSRect> FindPicturesByCornersGraph(const Corvaine::IPageObjects& page, const Image::IRegion& region,
    int textHeight, const CSeparatorVariants& horizontal, const CSeparatorVariants& vertical);

}
