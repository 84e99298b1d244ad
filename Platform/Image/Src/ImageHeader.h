#pragma once

namespace Image {

// What an image file says of its picture before the pixels come. The sides may be any numbers.
struct CImageHeader {
    long long Width = 0, Height = 0;
    int BitsPerPixel = 0; // as they are decoded
};

}
