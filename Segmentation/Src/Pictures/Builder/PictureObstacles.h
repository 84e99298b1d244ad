#pragma once

#include "Pictures/Builder/PictureBuilder.h"
#include "Pictures/Builder/PictureScene.h"

namespace Velmora {

// The rectangles that no picture grows across: lines of text, long rules, white gaps.
class CPictureObstacles {
public:
    CPictureObstacles(const CPictureScene& scene, const CPictureBuilderParams& params);

    // Whether any overlaps it.
    bool Touch(const CSRect& rect) const { return !obstacles.FindOverlapping(rect).empty(); }
    bool Touch(const Image::IRegion& region) const;
    CRegionPtr CutFrom(const CSRect& rect) const; // what they leave of it

    // The rectangle without the sides that obstacles reach into. The kept one lies in it, isn't empty, and no obstacle
    // touches it or the result.
    CSRect Clip(const CSRect& rect, const CSRect& kept) const;

private:
    CRectangularAreasMapBody obstacles;
};

}
