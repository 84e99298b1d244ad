#pragma once

#include "Platform/Vantle/Array.h"
#include "Platform/Vantle/Object.h"
#include "Platform/Vantle/Rect.h"
#include "Toolset/Inc/Geometry.h"

namespace Image {

class IRegion : public virtual Vtl::IObject {
public:
    // Content; each replaces what was there.
    virtual void SetRect(const Vtl::CRect& rect) = 0;
    virtual void SetRects(const Vtl::CArray<Vtl::CRect>& rects) = 0; // the union
    virtual void SetRows(const CSInterval* rows, int rowCount, Vtl::CPoint origin) = 0;
    virtual Vtl::CPtr<IRegion> Clone() const = 0;

    // Queries
    virtual bool IsEmpty() const = 0;
    virtual bool IsRectangle() const = 0;
    virtual bool IsConnected() const = 0;
    virtual bool IsEqualTo(const IRegion& other) const = 0;
    virtual Vtl::CRect GetBoundingRect() const = 0;
    virtual bool Contains(const IRegion& other) const = 0;
    virtual bool ContainsRect(const Vtl::CRect& rect) const = 0;
    virtual bool Intersects(const IRegion& other) const = 0;
    virtual bool IntersectsRect(const Vtl::CRect& rect) const = 0;
    virtual long long GetArea() const = 0;
    virtual long long GetAreaInRect(const Vtl::CRect& rect) const = 0;
    virtual long long GetAreaInRegion(const IRegion& other) const = 0;

    // Changes in place
    virtual void UniteWith(const IRegion& other) = 0;
    virtual void UniteWithRect(const Vtl::CRect& rect) = 0;
    virtual void UniteWithPolygon(const Vtl::CPoint* points, int count) = 0;
    virtual void IntersectWith(const IRegion& other) = 0;
    virtual void IntersectWithRect(const Vtl::CRect& rect) = 0;
    virtual void Subtract(const IRegion& other) = 0;
    virtual void SubtractRect(const Vtl::CRect& rect) = 0;
    virtual void XorWith(const IRegion& other) = 0;
    virtual void Inflate(int dx, int dy) = 0;
    virtual void Transpose() = 0;

    // Decompositions; an output array is emptied first.
    virtual const CSInterval* GetRow(int y) const = 0; // run list
    virtual void GetRects(Vtl::CArray<Vtl::CRect>& rects) const = 0;
    virtual void GetRowHullRects(Vtl::CArray<Vtl::CRect>& rects) const = 0;
    virtual void SplitIntoParts(Vtl::CArray<Vtl::CPtr<IRegion>>& parts) const = 0;
    virtual void GetHoles(Vtl::CArray<Vtl::CPtr<IRegion>>& holes) const = 0;
};

}
