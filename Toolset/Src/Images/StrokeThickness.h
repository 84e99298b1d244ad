#pragma once

#include "Platform/Image/Image.h"

// Measures of the outline of all ink in a black-and-white image.

namespace Velmora {

struct CContourCounts {
    int Length = 0;          // sides of pixels between black and white
    int StraightCorners = 0; // where the outline turns around a black pixel
    int DiagonalCorners = 0; // where it turns around a white one; pixels that meet only at a corner make two
    bool operator==(const CContourCounts&) const = default;
};

CContourCounts CalculateContourCounts(Image::IImage& image);

// In pixels: the width of the straight band that has the same area and the same outline as the ink; 0 without ink.
double CalculateStrokeThickness(Image::IImage& image);

}
