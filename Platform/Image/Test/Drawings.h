/*
 * Turns drawings or lists of numbers into images of each type, and images back into either, so
 * that tests can state and compare pixels as text. Everything is read through GetPixel, and both
 * ways of creating images end in the overload taking numbers, which writes just the values
 * GetPixel gives back.
 */
#pragma once

#include "Platform/Image/ImageServices.h"
#include "Platform/Image/RunList.h"
#include "Platform/Vantle/Registry.h"

#include <string>
#include <vector>

// Images for tests, from text and back: # is a black pixel, any other character a white one.
using CDrawing = std::vector<std::string>;

// A pixel as a number: the darkness of black-and-white (0, 255) and gray ones, red << 16 | green << 8 | blue of others.
inline int GetPixel(const Vtl::CPtr<Image::IImage>& image, int x, int y)
{
    const Vtl::CPtr<Vtl::IObject> reader = image->GetReader();
    switch (image->GetType()) {
    case Image::IT_BlackWhite: {
        const CSInterval* run = Vtl::CheckedCast<Image::IRLEImageReader>(reader)->GetRow(y);
        // Finds the first run that ends beyond x; the pixel is black if that run has already
        // begun. With a single run from 2 to 5, x = 4 is black, x = 1 lies before it and x = 5
        // passes on to the end mark, which must start beyond any x.
        while (run->end <= x && !Image::IsEndOfRuns(*run))
            ++run;
        return run->start <= x ? 255 : 0;
    }
    case Image::IT_Gray:
        return Vtl::CheckedCast<Image::IGrayImageReader>(reader)->GetRow(y)[x];
    case Image::IT_Color:
        break;
    }
    const unsigned char* pixel = Vtl::CheckedCast<Image::IRGBImageReader>(reader)->GetRow(y) + 3 * x;
    // The bytes lie in the order blue, green, red.
    return pixel[2] << 16 | pixel[1] << 8 | pixel[0];
}

inline std::vector<int> GetPixels(const Vtl::CPtr<Image::IImage>& image)
{
    std::vector<int> pixels;
    for (int y = 0; y < image->GetHeight(); ++y)
        for (int x = 0; x < image->GetWidth(); ++x)
            pixels.push_back(GetPixel(image, x, y));
    return pixels;
}

// From pixels as GetPixels returns them.
inline Vtl::CPtr<Image::IImage> CreateImage(Image::TImageType type, int width, const std::vector<int>& pixels)
{
    // The list must hold whole rows, since the loop over black-and-white rows stops only when it
    // meets the end exactly.
    const int height = static_cast<int>(pixels.size()) / width;
    const auto services = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices");
    if (type == Image::IT_BlackWhite) {
        const auto image = services->CreateBWImage(width, height, 300);
        const auto writer = Vtl::CheckedCast<Image::IRLEImageWriter>(image->GetWriter());
        for (auto row = pixels.begin(); row != pixels.end(); row += width) {
            CSInterval* runs = writer->GetRowBuffer();
            for (int x = 0; x < width; ++x) {
                // A run starts at a black pixel with none to its left and ends after one with none
                // to its right. The row 0, 255, 255, 0 gives a run from 1 to 3. For a single pixel
                // both conditions hold, so the start must be set before runs moves on.
                if (row[x] != 0 && (x == 0 || row[x - 1] == 0))
                    runs->start = static_cast<int16_t>(x);
                if (row[x] != 0 && (x == width - 1 || row[x + 1] == 0))
                    runs++->end = static_cast<int16_t>(x + 1);
            }
            *runs = Image::EndOfRuns;
            // The end passed on lies after the mark, and the row is closed before the next buffer
            // is asked for.
            writer->SetRowEnd(runs + 1);
            writer->CloseRow();
        }
        return image;
    }
    if (type == Image::IT_Gray) {
        const auto image = services->CreateGrayImage(width, height, 300, 1);
        const auto writer = Vtl::CheckedCast<Image::IGrayImageWriter>(image->GetWriter());
        for (int y = 0; y < height; ++y)
            std::copy_n(pixels.begin() + y * width, width, writer->GetWritableRow(y));
        return image;
    }
    const auto image = services->CreateColorImage(width, height, 300, 1);
    const auto writer = Vtl::CheckedCast<Image::IRGBImageWriter>(image->GetWriter());
    // Channel 0 takes the lowest byte: 0x112233 is stored as 0x33, 0x22, 0x11.
    for (int i = 0; i < width * height; ++i)
        for (int channel = 0; channel < 3; ++channel)
            writer->GetWritableRow(i / width)[i % width * 3 + channel] =
                static_cast<unsigned char>(pixels[i] >> 8 * channel);
    return image;
}

inline Vtl::CPtr<Image::IImage> CreateImage(Image::TImageType type, const CDrawing& drawing)
{
    // Black is the largest number where darkness is stored, but 0 in colour.
    const int black = type == Image::IT_Color ? 0x000000 : 255, white = type == Image::IT_Color ? 0xFFFFFF : 0;
    std::vector<int> pixels;
    for (const std::string& row : drawing)
        for (const char pixel : row)
            pixels.push_back(pixel == '#' ? black : white);
    // The first row sets the width, so a drawing needs at least one row and rows of equal length.
    return CreateImage(type, static_cast<int>(drawing[0].size()), pixels);
}

inline CDrawing Draw(const Vtl::CPtr<Image::IImage>& image)
{
    const int black = image->GetType() == Image::IT_Color ? 0x000000 : 255;
    CDrawing drawing(image->GetHeight());
    // Only full black becomes #; a gray pixel of 254 is drawn as a dot, so use GetPixels where
    // shades matter.
    for (int y = 0; y < image->GetHeight(); ++y)
        for (int x = 0; x < image->GetWidth(); ++x)
            drawing[y] += GetPixel(image, x, y) == black ? '#' : '.';
    return drawing;
}

constexpr Image::TImageType AllImageTypes[] = {Image::IT_BlackWhite, Image::IT_Gray, Image::IT_Color};
