#pragma once

#include "Platform/Image/CoordinatesConverter.h"
#include "Platform/Image/Image.h"

#include <vector>

namespace Velmora::PageObjects {

// Darkness on a small page of 75 dpi, where the grain of print is gone. Of a black-and-white page it is how much of
// each small square is ink.
struct CTones {
    int Width = 0, Height = 0;
    std::vector<unsigned char> Pixels;

    const unsigned char* Row(int y) const { return &Pixels[static_cast<size_t>(y) * Width]; }
    CTones Transpose() const;
};

// Of a gray or a black-and-white page. The converter learns the way from it to the small one.
CTones ReadTones(
    const Vtl::CPtr<Image::IImage>& page, const Vtl::CPtr<Image::ICompoundCoordinatesConverter>& converter);

// The least difference between two tones in a sample of rows. Some pages are kept in no more than 16 grays, or in 8.
// Where gray paper shows two of them, it is also found after the page was resized or turned.
int FindToneStep(Image::IImage& gray);

}
