#pragma once

#include "Platform/Image/Image.h"

namespace Velmora::PageObjects {

// Takes the grain of paper or camera off a gray page. A page without grain is returned as it is.
Vtl::CPtr<Image::IImage> SmoothGrain(const Vtl::CPtr<Image::IImage>& gray);

// Whether the grays of a page lie so far apart that SmoothGrain takes their flicker off its paper, if there is any.
bool IsGrain(int toneStep);

}
