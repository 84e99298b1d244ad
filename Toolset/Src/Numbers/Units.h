#pragma once

#include "Platform/Image/ImageInfo.h"
#include "Platform/Vantle/Errors.h"
#include "Platform/Vantle/Rational.h"

// From exact fractions and typographic points to whole pixels.

namespace Velmora {

inline constexpr int PointsPerInch = 72;

// Halves go up, also below zero.
inline int RoundRational(const Vtl::rational& value)
{
    return static_cast<int>(value.Round());
}
inline int FloorRational(const Vtl::rational& value)
{
    return static_cast<int>(value.Floor());
}
inline int CeilRational(const Vtl::rational& value)
{
    return -FloorRational(-value);
}

// Both truncate toward zero. The resolution is in dots per inch.
constexpr int PointsToPixels(int points, int resolution)
{
    return points * resolution / PointsPerInch;
}
inline int PointsToPixelsRational(const Vtl::rational& points, int resolution)
{
    return static_cast<int>((points * resolution / PointsPerInch).Truncate());
}
inline Vtl::rational PixelsToPoints(int pixels, int resolution)
{
    return {pixels * PointsPerInch, resolution};
}

// The pixels of the analysis are square; others are an internal error.
inline int GetImageResolution(const Image::CImageInfo& info)
{
    Vtl::CheckInternal(info.HorizontalResolution == info.VerticalResolution);
    return info.HorizontalResolution;
}

// Of two measures for which -1 means unknown.
constexpr int MinIgnoringUndefined(int a, int b)
{
    return a == -1 ? b : b == -1 || a < b ? a : b;
}

}
