#pragma once

#include "Platform/Image/Pix.h"

#include <vector>

namespace Image {

// Reads the usual PNG files several times as fast as Leptonica: black-and-white ones, and those with 8 bits for gray or for
// each colour. Null: it is of another kind, or damaged after all. FindFileFault must have passed it.
CPix ReadPng(const std::vector<unsigned char>& file);

}
