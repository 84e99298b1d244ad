#pragma once

#include "Platform/Image/Region.h"
#include "Toolset/Inc/Geometry.h"

namespace Velmora {

// Something that lies in a rectangle of the page: what rectangle maps hold.
class CRectangularArea {
public:
    CRectangularArea() = default;
    explicit CRectangularArea(const CSRect& rect) : rect(rect) {}
    const CSRect& GetRect() const { return rect; }
    void SetRect(const CSRect& newRect) { rect = newRect; }

private:
    CSRect rect;
};

// Base of all that was found on a page. Such objects are shared as const and never move while the page lives: their
// address is their identity. What an analysis notes in them all the same is mutable.
class CRectangularObject : public Vtl::CFastObject, public CRectangularArea {
public:
    CRectangularObject() = default;
    explicit CRectangularObject(const CSRect& rect) : CRectangularArea(rect) {}
};

// An object that may fill only part of its rectangle.
class CShapedObject : public CRectangularObject {
public:
    using CRectangularObject::CRectangularObject;

    // Page pixels, with the object's rectangle around them. Null: the object fills its rectangle.
    Vtl::CPtr<const Image::IRegion> OwnRegion;

    // Whether the own region counts, and not simply the rectangle.
    bool HasShape() const;
    // Never null. Whoever wants to change it takes a clone.
    Vtl::CPtr<const Image::IRegion> GetRegion() const;
};

}
