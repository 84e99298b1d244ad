/*
 * Declares one function that takes an image and returns another.
 */
#pragma once

#include "Platform/Image/Image.h"

namespace Image {

Vtl::CPtr<IImage> SeparateInk(const Vtl::CPtr<IImage>& image);

}
