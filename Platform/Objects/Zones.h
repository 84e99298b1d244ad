#pragma once

#include "Platform/Objects/Quality.h"
#include "Platform/Objects/RectangularObjectsContainer.h"

namespace Velmora {

// A dark area with light text. Those of one page share no pixel.
class CInvertedZone : public CShapedObject {
public:
    using CShapedObject::CShapedObject;
    CQuality Quality;

    // Appends the sides of its rectangle, one pixel thick: top and bottom to the first array, left and right to the
    // other.
    void GetBorderRects(Vtl::CArray<CSRect>& horizontal, Vtl::CArray<CSRect>& vertical) const;
};

// An area with a pattern or a tint as its ground.
class CTextureArea : public CShapedObject {
public:
    using CShapedObject::CShapedObject;
    int Kind = 0; // 2, 3: a ground so rough that the outlines of letters are unsure
};

class CInvertedZones : public CRectangularObjectsContainer<CInvertedZone> {};
class CTextureAreas : public CRectangularObjectsContainer<CTextureArea> {};

}
