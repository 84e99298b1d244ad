#pragma once

#include "Platform/Image/Pix.h"
#include "Platform/Image/Src/ImageHeader.h"

#include <optional>
#include <vector>

// Reads JPEG files without Leptonica, which lets the decoder complain of damage on standard error.
namespace Image {

// Empty: damaged.
std::optional<CImageHeader> ReadJpegHeader(const std::vector<unsigned char>& file);

// 8 bits a pixel when gray, else 32. Null: damaged or cut off.
CPix ReadJpeg(const std::vector<unsigned char>& file);

}
