#pragma once

#include "Platform/Image/Image.h"

namespace Velmora::PageObjects {

// Sharpens a gray page that is out of focus, so that its hairlines and full stops come out as ink and its letters stay
// apart. A page in focus is returned as it is.
Vtl::CPtr<Image::IImage> SharpenBlurred(const Vtl::CPtr<Image::IImage>& gray);

}
