#pragma once

namespace Image {

enum TImageType { IT_BlackWhite = 0, IT_Gray = 1, IT_Color = 2 };

struct CImageInfo {
    int Width = 0, Height = 0;
    int HorizontalResolution = 0, VerticalResolution = 0; // dots per inch
};

// The colour id of an area where no single colour prevails.
inline constexpr unsigned NoColor = 0xFFFFFFFF;

// A colour in all the forms that images need: as a fill, each type of image takes its own part of it. White by default.
struct CImagePaintColor {
    unsigned char Blue = 0xFF, Green = 0xFF, Red = 0xFF;
    unsigned char Darkness = 0;  // for gray images, whose pixels hold darkness: 0 white, 255 black
    int Light = 1;               // for black-and-white images: 0 black, else white
    unsigned ColorId = 0xFFFFFF; // Red << 16 | Green << 8 | Blue, or NoColor
};

}
