#pragma once

namespace Image {

enum TImageType { IT_BlackWhite = 0, IT_Gray = 1, IT_Color = 2 }; // (the codes are the Parts')

struct CImageInfo {
    int Width = 0, Height = 0;
    int HorizontalResolution = 0, VerticalResolution = 0; // dots per inch
};

// Fill specification and colour record in one; 12 bytes, in this order.
struct CImagePaintColor {
    unsigned char Blue = 0xFF, Green = 0xFF, Red = 0xFF;
    unsigned char Darkness = 0;  // "the gray byte": 255 - luminance
    int Light = 1;               // "the black-and-white value": 0 black, else white
    unsigned ColorId = 0xFFFFFF; // Red << 16 | Green << 8 | Blue; 0xFFFFFFFF: no colour found
};

}
