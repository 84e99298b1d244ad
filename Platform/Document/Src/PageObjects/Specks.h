#pragma once

#include "Platform/Image/Image.h"

namespace Velmora::PageObjects {

// Gray paper comes out black-and-white strewn with single pixels, which make letters ragged and riddle them with holes.
// On such a page each pixel takes the colour of most of those around it. Any other is returned as it is.
Vtl::CPtr<Image::IImage> SmoothSpecks(const Vtl::CPtr<Image::IImage>& blackWhite);

}
