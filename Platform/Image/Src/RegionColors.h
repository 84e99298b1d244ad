#pragma once

#include "Platform/Image/Image.h"
#include "Platform/Image/Region.h"

namespace Image {

// The colour that prevails on the pixels inside region and image, as IImageServices::GetRegionColors describes it.
CImagePaintColor FindPrevailingColor(const Vtl::CPtr<IImage>& image, const IRegion& region);

}
