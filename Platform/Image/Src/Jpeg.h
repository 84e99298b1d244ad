#pragma once

#include "Platform/Image/Pix.h"

#include <vector>

// Reads JPEG files without Leptonica, which lets the decoder complain of damage on standard error.
namespace Image {

// False: damaged. The samples are those of a pixel, of 8 bits each.
bool ReadJpegHeader(const std::vector<unsigned char>& file, int& width, int& height, int& samples);

// 8 bits a pixel when gray, else 32. Null: damaged or cut off.
CPix ReadJpeg(const std::vector<unsigned char>& file);

}
