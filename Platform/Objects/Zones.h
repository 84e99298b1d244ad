#pragma once

#include "Platform/Objects/Quality.h"
#include "Platform/Objects/RectangularObjectsContainer.h"

namespace Velmora {

class CInvertedZone : public CShapedObject { // light text on dark ground
public:
    using CShapedObject::CShapedObject;
    CQuality Quality;
    void GetBorderRects(Vtl::CArray<CSRect>& horizontal, Vtl::CArray<CSRect>& vertical) const;
};
class CTextureArea : public CShapedObject { // patterned ground
public:
    using CShapedObject::CShapedObject;
    int Kind = 0; // 2, 3: ground so rough that letter outlines are unsure
};
class CInvertedZones : public CRectangularObjectsContainer<CInvertedZone> {};
class CTextureAreas : public CRectangularObjectsContainer<CTextureArea> {};

}
