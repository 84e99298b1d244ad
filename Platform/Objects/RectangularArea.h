#pragma once

#include "Platform/Image/Region.h"
#include "Toolset/Inc/Geometry.h"

namespace Velmora {

class CRectangularArea {
public:
    CRectangularArea() = default; // all zeros
    explicit CRectangularArea(const CSRect& rect) : rect(rect) {}
    const CSRect& GetRect() const { return rect; }
    void SetRect(const CSRect& newRect) { rect = newRect; }

private:
    CSRect rect{};
};

class CRectangularObject : public Vtl::CFastObject, public CRectangularArea {
public:
    CRectangularObject() = default;
    explicit CRectangularObject(const CSRect& rect) : CRectangularArea(rect) {}
};

class CShapedObject : public CRectangularObject {
public:
    using CRectangularObject::CRectangularObject;
    Vtl::CPtr<const Image::IRegion> OwnRegion;         // may be null; page pixels
    bool HasShape() const;                             // own region that is not a plain rectangle
    Vtl::CPtr<const Image::IRegion> GetRegion() const; // never null
};

}
