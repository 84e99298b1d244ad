#pragma once

#include "Platform/Image/Src/Bands.h"

// Sets of pixels made from other shapes, or by moving each pixel of another set.
namespace Image {

CBands UniteRects(std::vector<Vtl::CRect> rects); // may overlap and be empty

// The pixels whose centres lie inside. A pixel is inside when a ray from it cuts the sides an odd number of times, so
// the polygon may cross itself. Exact for corners up to a billion pixels away.
CBands FillPolygon(std::span<const Vtl::CPoint> corners);

// Every pixel grows to the box of dx pixels to both sides, dy up and down. Negative: only pixels stay whose whole box
// lies in the set.
CBands Inflate(const CBands& bands, int dx, int dy);

CBands Transpose(const CBands& bands); // (x, y) becomes (y, x)

enum TConnection { CN_Sides, CN_SidesAndCorners }; // what pixels of one part touch each other with

// Ordered by their first pixel: top row first, in it from left to right.
std::vector<CBands> SplitIntoParts(const CBandsView& bands, TConnection connection);
int CountParts(const CBandsView& bands, TConnection connection);

}
