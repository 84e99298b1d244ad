#pragma once

#include "Platform/Image/ImageInfo.h"

namespace Image {

// How light a colour looks, from 0 to 255. The weights add up to 1 << 15.
constexpr int GetLuminance(int blue, int green, int red)
{
    return (9798 * red + 19235 * green + 3735 * blue + (1 << 14)) >> 15;
}

}
