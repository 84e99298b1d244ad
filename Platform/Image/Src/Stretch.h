#pragma once

#include "Platform/Image/Image.h"

namespace Image {

// The whole source image in the size and resolution of info, type kept. A pixel of the result is the mean of the area
// under it, halves up; a black-and-white one is black when at least half of that area is. A source without pixels gives
// a white image.
Vtl::CPtr<IImage> StretchImage(const Vtl::CPtr<IImage>& source, const CImageInfo& info);

}
