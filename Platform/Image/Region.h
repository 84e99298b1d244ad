#pragma once

#include "Platform/Vantle/Array.h"
#include "Platform/Vantle/Object.h"
#include "Platform/Vantle/Rect.h"
#include "Toolset/Inc/Geometry.h"

namespace Image {

// A set of pixels of any shape: a word, a slanting rule, an area that was analysed. Made by the functions below,
// or empty: Vtl::CreateObject<Image::IRegion>(u"Image.Region").
//
// Pixels lie from -32768 to 32766 in both directions; whatever lies outside is cut off silently. Below 0 is normal, at
// the edge of a page for instance.
//
// An operand may be the region itself. One without pixels, such as a rectangle with left >= right, changes nothing, but
// leaves nothing when intersected with; it is contained in no region and meets none.
//
// Rows are kept as run lists (RunList.h), equal rows only once. Operations take time linear in the runs, a clone shares
// its original's pixels until one of them changes.
class IRegion : public virtual Vtl::IObject {
public:
    // These replace the content.
    virtual void SetRect(const Vtl::CRect& rect) = 0;
    virtual void SetRects(const Vtl::CArray<Vtl::CRect>& rects) = 0; // the union
    // rowCount run lists back to back: the first one is row origin.y, all runs move right by origin.x.
    virtual void SetRows(const CSInterval* rows, int rowCount, Vtl::CPoint origin) = 0;

    virtual Vtl::CPtr<IRegion> Clone() const = 0;

    virtual bool IsEmpty() const = 0;
    virtual bool IsRectangle() const = 0; // also true for an empty region
    virtual bool IsConnected() const = 0; // has exactly one part, see SplitIntoParts
    virtual bool IsEqualTo(const IRegion& other) const = 0;
    virtual Vtl::CRect GetBoundingRect() const = 0;        // all zeros for an empty region
    virtual bool Contains(const IRegion& other) const = 0; // every pixel; sides may coincide
    virtual bool ContainsRect(const Vtl::CRect& rect) const = 0;
    virtual bool Intersects(const IRegion& other) const = 0; // at least one common pixel
    virtual bool IntersectsRect(const Vtl::CRect& rect) const = 0;
    virtual long long GetArea() const = 0; // in pixels, as the next two
    virtual long long GetAreaInRect(const Vtl::CRect& rect) const = 0;
    virtual long long GetAreaInRegion(const IRegion& other) const = 0;

    virtual void UniteWith(const IRegion& other) = 0;
    virtual void UniteWithRect(const Vtl::CRect& rect) = 0;
    // Adds the pixels whose centres lie inside. The last point is joined to the first; where the polygon overlaps
    // itself, twice inside is outside.
    virtual void UniteWithPolygon(const Vtl::CPoint* points, int count) = 0;
    virtual void IntersectWith(const IRegion& other) = 0;
    virtual void IntersectWithRect(const Vtl::CRect& rect) = 0;
    virtual void Subtract(const IRegion& other) = 0;
    virtual void SubtractRect(const Vtl::CRect& rect) = 0;
    virtual void XorWith(const IRegion& other) = 0; // leaves the pixels of exactly one of both
    // Every pixel grows by dx pixels to the left and right, dy up and down. Negative: the region shrinks by as much
    // from every edge, also that of the page.
    virtual void Inflate(int dx, int dy) = 0;
    virtual void Transpose() = 0; // (x, y) becomes (y, x)

    // The run list of row y, just the marker outside the region. It holds until the region is changed or released.
    virtual const CSInterval* GetRow(int y) const = 0;

    // The following empty their array first.

    // Disjoint rectangles that make up the region, from top to bottom and from left to right.
    virtual void GetRects(Vtl::CArray<Vtl::CRect>& rects) const = 0;
    // The same with the gaps inside the rows filled: each row reaches from its first pixel to its last.
    virtual void GetRowHullRects(Vtl::CArray<Vtl::CRect>& rects) const = 0;
    // New regions, one for each group of pixels that hang together over sides or corners. Ordered by their first pixel:
    // top row first, in it from left to right.
    virtual void SplitIntoParts(Vtl::CArray<Vtl::CPtr<IRegion>>& parts) const = 0;
    // What the region surrounds, as new regions in the same order. Background hangs together over sides only. Uniting
    // the region with all of them fills it.
    virtual void GetHoles(Vtl::CArray<Vtl::CPtr<IRegion>>& holes) const = 0;
};

Vtl::CPtr<IRegion> CreateRegion(const Vtl::CRect& rect);
Vtl::CPtr<IRegion> CreateRegionFromRects(const Vtl::CArray<Vtl::CRect>& rects); // the union

}
