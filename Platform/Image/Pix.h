#pragma once

#include "Platform/Image/Image.h"

#include <leptonica/allheaders.h>
#include <memory>

// The way to Leptonica's images and back, for the few steps that it does for us. Its functions tell by their results
// when they fail; the messages that it writes to standard error are switched off for the whole process.
namespace Image {

struct CPixDeleter {
    void operator()(PIX* pix) const { pixDestroy(&pix); }
};
using CPix = std::unique_ptr<PIX, CPixDeleter>;

// A black-and-white image has 1 bit a pixel, 1 for black; a gray or colour one 8: its luminance.
CPix CreatePix(const Vtl::CPtr<IImage>& image);

// Makes a black-and-white image of 1 bit a pixel, a gray one of 8, a colour one of 32. Takes over the memory of the
// last two, as new pages of memory cost more than all that is done to the pixels.
Vtl::CPtr<IImage> CreateImage(CPix pix, int horizontalResolution, int verticalResolution);

}
