#pragma once

#include "Platform/Objects/RectangularObjectsContainer.h"

namespace Velmora {

struct CRasterCounts {
    int BlackPixels = 0;                  // ink pixels, whatever their colour
    int HoleCount = 0;                    // 4-connected holes
    int HorzRuns = 0;                     // ink runs counted over all rows
    int VertRuns = 0;                     // ink runs counted over all columns
    short MaxHorzRun = 1, MaxVertRun = 1; // longest run along x, along y
};

class CRasterComponent : public CRectangularObject, public CRasterCounts { // 8-connected ink
public:
    bool IsInverted = false; // light on dark; its runs stand in the inverted extended image
};
class CRasterComponents : public CRectangularObjectsContainer<CRasterComponent> {};

class CRasterObjectInfo : public Vtl::CFastObject, public CRasterCounts {
public:
    Vtl::CArray<Vtl::CPtr<const CRasterComponent>> Components; // never empty on page objects
    void Add(const Vtl::CPtr<const CRasterComponent>& component);
    void Add(const CRasterObjectInfo& other);
};

}
