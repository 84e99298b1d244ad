#pragma once

#include "Text/Blocks/TextBlockPart.h"
#include "Toolset/Src/Images/Regions.h"

#include <unordered_map>

namespace Velmora::TextBlockBuilder {

// For looking up only: its order depends on addresses. A part that isn't listed has the shape of its rectangle.
using CPartRegions = std::unordered_map<const CTextBlockPart*, CRegionPtr>;

// Gives a shape to the parts whose rectangles take in other parts, or regions that text must avoid. A part of one line
// keeps the shape of its rectangle.
class CTextBlockRegionCalculator {
public:
    // The regions are lent. The resolution is in dots per inch.
    CTextBlockRegionCalculator(int resolution, const Vtl::CArray<CRegionPtr>& avoidedRegions)
        : resolution(resolution), avoidedRegions(avoidedRegions)
    {
    }

    // Each region is connected, holds its part's lines and is bounded exactly by its part's rectangle. A part whose
    // region would fall apart leaves the array, and a new part for each island is added at the end. No line may be
    // empty.
    CPartRegions Calculate(CTextBlockParts& parts) const;

private:
    const int resolution;
    const Vtl::CArray<CRegionPtr>& avoidedRegions;
};

}
