#pragma once

#include "Platform/Image/Pix.h"

#include <span>

namespace Image {

// How a camera or a scanner was held: 1 to 8, as TIFF files count it, 1 for upright. Exif data is a TIFF file without
// pixels. The number becomes 1 there, so that no decoder turns the picture as well.
int TakeOrientation(std::span<unsigned char> tiff);

// Turns and mirrors the picture as the camera was held.
CPix TurnUpright(CPix pix, int orientation);

}
