#pragma once

#include "Platform/Objects/PageContent.h"
#include "Toolset/Src/Geometry/Sides.h"

// How much clear space surrounds a rectangle on a black-and-white image. Rows or columns are scanned outwards from a
// side, over its length, until a mass of ink begins. Those with no more than a few pixels count as clear; a band of ink
// too light to end the scan is passed over without being counted. The edge of the image ends the scan, too.

namespace Velmora {

struct CMarginScan {
    int MaxInk = 0;           // so many pixels in one unbroken band of lines end the margin
    int Reach = 0;            // at most twice as many lines are scanned; upwards and leftwards, never line 0
    bool CountsWhite = false; // white is the ink: for light things on dark ground
};

// The same picture twice, so that columns are read as fast as rows. Both are lent.
struct CScanImages {
    CScanImages(Image::IImage& rows, Image::IImage& columns) : Rows(rows), Columns(columns) {}
    CScanImages(const CPageContent& content); // the page

    Image::IImage& Rows;
    Image::IImage& Columns; // x and y exchanged
};

// The number of clear lines beside one side.
int ScanRectSide(const CSRect& rect, TSide side, const CScanImages& images, const CMarginScan& scan);
// The same with just the image that the side needs: the transposed one for left and right.
int ScanRectSideOfImage(const CSRect& rect, TSide side, Image::IImage& image, const CMarginScan& scan);

enum class TClearSides {
    All,
    AllButOneShort // one end may touch something; the ends of a square are left and right
};

// The narrowest margin of the sides that must be clear.
int MeasureRectBorder(const CSRect& rect, const CScanImages& images, const CMarginScan& scan, TClearSides sides);

}
