#pragma once

#include "Platform/Image/Image.h"

namespace Image {

// How light a colour looks, from 0 to 255. The weights add up to 1 << 15.
constexpr int GetLuminance(int blue, int green, int red)
{
    return (9798 * red + 19235 * green + 3735 * blue + (1 << 14)) >> 15;
}

// Black becomes 255, white 0. A gray image is returned as it is.
Vtl::CPtr<IImage> ConvertToGray(const Vtl::CPtr<IImage>& image);

// One threshold for the whole image keeps inverted zones and dark pictures solid. A black-and-white image is returned
// as it is.
Vtl::CPtr<IImage> ConvertToBlackWhite(const Vtl::CPtr<IImage>& image);

}
