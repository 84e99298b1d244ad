#pragma once

#include "Platform/Image/Pix.h"
#include "Platform/Image/Src/ImageHeader.h"

#include <optional>
#include <vector>

// Reads PNG files without Leptonica, whose decoder complains of damage on standard error and takes several times as
// long.
namespace Image {

// Empty: damaged.
std::optional<CImageHeader> ReadPngHeader(const std::vector<unsigned char>& file);

// 1 or 8 bits a pixel when black-and-white or gray, else 32; or up to 8 bits with a palette. What is transparent lies
// on white. Null: damaged or cut off. The sides must be those of an image.
CPix ReadPng(const std::vector<unsigned char>& file);

}
