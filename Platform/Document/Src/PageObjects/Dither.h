#pragma once

#include "Platform/Image/Image.h"

// Black-and-white pages show grays as dots. These take off what would be mistaken for more than that. Where a page has
// none of it, they return it as it is.
namespace Velmora::PageObjects {

// Dither of single pixels, as of a chessboard, makes millions of runs and components that tell nothing: print has one
// run in thirty pixels at most. Such a page is seen half as sharp.
Vtl::CPtr<Image::IImage> SmoothDither(const Vtl::CPtr<Image::IImage>& blackWhite);

// Dark gray ink is riddled with single white pixels, by which letters would be taken for blots. They become black.
Vtl::CPtr<Image::IImage> ClosePinholes(const Vtl::CPtr<Image::IImage>& blackWhite);

}
