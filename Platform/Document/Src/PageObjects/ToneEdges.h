#pragma once

#include "Platform/Document/Src/PageObjects/Tones.h"

namespace Velmora::PageObjects {

constexpr int MinToneStep = 8;
constexpr int MinToneEdgeLength = 27; // columns

struct CToneEdge {
    CSRect Rect;
    int Strength;
    int Change = 0; // of darkness from above to below, a little way off: next to none at a thin light line
};

// Those along the rows of a page of 75 dpi, where the grain of print is gone.
Vtl::CArray<CToneEdge> FindToneEdges(const CTones& smallPage);

}
