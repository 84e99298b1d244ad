#pragma once

#include "Platform/Image/Image.h"

namespace Velmora::PageObjects {

// Spreads the tones of a page on gray paper as if it were printed in black on white. The source is the page as it came,
// before any smoothing. Any other page is returned as it is.
Vtl::CPtr<Image::IImage> WhitenPaper(const Vtl::CPtr<Image::IImage>& gray, Image::IImage& source);

}
