#pragma once

#include "Toolset/Src/Geometry/Sides.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

namespace RegionForming {
class CEdgeProfile;
}

struct CRegionFormerOptions {
    // In pixels, about a line height: bays of the block's outline that are at least this deep (or 8 points) and at most
    // three times as wide (or 24 points) are filled. 0 or less: none.
    int Spacing = 0;
    // In pixels, not negative: the room that the block gets around its objects, as far as obstacles allow.
    int Margin = 0;
    // Obstacles whose rectangles are farther from the block than the margin count as these rectangles.
    bool SimplifyFarObstacles = false;
};

// Gives a block the shape of its contents: an outline that runs between the block's objects and the nearest obstacles,
// with few steps and close to the block. One former serves all blocks of an analysed region.
//
//     const CRegionPtr shape = CRegionFormer(*area, 300).FormRegion(lineRegions, pictureRegions, {.Margin = 4});
class CRegionFormer {
public:
    // The region must not be empty; later changes to it don't count. The resolution is in dots per inch.
    CRegionFormer(const Image::IRegion& analysedRegion, int resolution);

    // A new region that never leaves the analysed one. Inside that it holds all of the block, also where obstacles
    // overlap it, and nothing else of the obstacles; it may have several parts, even some that an obstacle has cut off
    // from the block. With nothing in the way it is the block's rectangle with the margin, and it never leaves that.
    // A block without pixels gets an empty region.
    CRegionPtr FormRegion(const Vtl::CArray<CRegionPtr>& blockRegions, const Vtl::CArray<CRegionPtr>& obstacles,
        const CRegionFormerOptions& options = {}) const;

private:
    struct CScene;

    CRegionPtr uniteThoseInside(Vtl::CArray<CRegionPtr> regions) const;
    CRegionPtr findOutline(const CScene& scene) const;
    CRegionPtr findAreaBetween(const CScene& scene, TSide startSide, TSide endSide) const;
    RegionForming::CEdgeProfile findBlockEdge(const CScene& scene, TSide side) const;
    RegionForming::CEdgeProfile findLimit(
        const CScene& scene, TSide side, const RegionForming::CEdgeProfile& blockEdge) const;

    const CRegionPtr analysedRegion;
    const int resolution;
    // The analysed region with the gaps inside its rows filled, and with those inside its columns.
    const Vtl::CArray<CSRect> rowHull, columnHull;
};

}
