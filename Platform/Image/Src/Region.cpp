/*
 * Implements IRegion, a set of pixels, on bands: stretches of rows that share the same runs.
 * Questions read the current bands, while edits compute a whole new set from them and put it in
 * place of the old one. The set operations themselves come from the band and shape functions; this
 * code adds shortcuts by bounding rectangle and turns results into rectangles, parts and holes. A
 * region without pixels holds no bands at all, and the reading methods then work on a shared empty
 * set.
 */
#include "Platform/Image/Region.h"

#include "Platform/Image/Src/Shapes.h"
#include "Platform/Vantle/Registry.h"

#include <memory>
#include <typeinfo>

namespace Image {

namespace {

// The bands never change: clones share them, and whoever changes a region gives it new ones.
class CRegion final : public IRegion {
public:
    CRegion() = default;
    explicit CRegion(CBands newBands) { set(std::move(newBands)); }

    void SetRect(const Vtl::CRect& rect) override { set(CBands(CRectBands(rect))); }
    void SetRects(const Vtl::CArray<Vtl::CRect>& rects) override { set(UniteRects(rects)); }
    void SetRows(const CSInterval* rows, int rowCount, Vtl::CPoint origin) override;
    Vtl::CPtr<IRegion> Clone() const override { return new CRegion(*this); }

    bool IsEmpty() const override { return !bands; }
    // An empty region counts as a rectangle too, so IntersectWith takes its shortcut for it.
    bool IsRectangle() const override { return !bands || bands->IsRectangle(); }
    // False for an empty region, which has no parts.
    bool IsConnected() const override { return CountParts(get(), CN_SidesAndCorners) == 1; }
    bool IsEqualTo(const IRegion& other) const override { return get() == bandsOf(other); }
    Vtl::CRect GetBoundingRect() const override { return get().GetBounds(); }
    bool Contains(const IRegion& other) const override
    {
        return GetBoundingRect().Contains(other.GetBoundingRect()) && Image::Contains(get(), bandsOf(other));
    }
    bool ContainsRect(const Vtl::CRect& rect) const override
    {
        return GetBoundingRect().Contains(rect) && Image::Contains(get(), CRectBands(rect));
    }
    bool Intersects(const IRegion& other) const override
    {
        return !(GetBoundingRect() & other.GetBoundingRect()).IsEmpty() && Image::Intersects(get(), bandsOf(other));
    }
    bool IntersectsRect(const Vtl::CRect& rect) const override
    {
        // Clipping the rectangle to the bounds can't change the answer, since no pixel of the
        // region lies outside them.
        return Image::Intersects(get(), CRectBands(rect & GetBoundingRect()));
    }
    long long GetArea() const override { return Image::GetArea(get()); }
    long long GetAreaInRect(const Vtl::CRect& rect) const override
    {
        return GetCommonArea(get(), CRectBands(rect & GetBoundingRect()));
    }
    long long GetAreaInRegion(const IRegion& other) const override { return GetCommonArea(get(), bandsOf(other)); }

    void UniteWith(const IRegion& other) override { combineWith<SO_Unite>(bandsOf(other)); }
    void UniteWithRect(const Vtl::CRect& rect) override
    {
        // When nothing would be added, the bands stay as they are and go on being shared with
        // clones.
        if (!ContainsRect(rect))
            combineWith<SO_Unite>(CRectBands(rect));
    }
    void UniteWithPolygon(const Vtl::CPoint* points, int count) override
    {
        combineWith<SO_Unite>(FillPolygon({points, static_cast<size_t>(count)}));
    }
    void IntersectWith(const IRegion& other) override
    {
        // A rectangle is fully told by its bounds, and IntersectWithRect does nothing when this
        // region already lies within them.
        if (other.IsRectangle())
            IntersectWithRect(other.GetBoundingRect());
        else
            combineWith<SO_Intersect>(bandsOf(other));
    }
    void IntersectWithRect(const Vtl::CRect& rect) override
    {
        if (!rect.Contains(GetBoundingRect()))
            combineWith<SO_Intersect>(CRectBands(rect));
    }
    void Subtract(const IRegion& other) override { combineWith<SO_Subtract>(bandsOf(other)); }
    void SubtractRect(const Vtl::CRect& rect) override
    {
        if (IntersectsRect(rect))
            combineWith<SO_Subtract>(CRectBands(rect));
    }
    void XorWith(const IRegion& other) override { combineWith<SO_Xor>(bandsOf(other)); }
    void Inflate(int dx, int dy) override { set(Image::Inflate(get(), dx, dy)); }
    void Transpose() override { set(Image::Transpose(get())); }

    const CSInterval* GetRow(int y) const override;
    void GetRects(Vtl::CArray<Vtl::CRect>& rects) const override;
    void GetRowHullRects(Vtl::CArray<Vtl::CRect>& rects) const override;
    void SplitIntoParts(Vtl::CArray<Vtl::CPtr<IRegion>>& parts) const override;
    void GetHoles(Vtl::CArray<Vtl::CPtr<IRegion>>& holes) const override;

private:
    static const CBands& bandsOf(const IRegion& region)
    {
        // static_cast doesn't check the type itself. As CRegion is final, comparing for the exact
        // type shuts out no derived class.
        Vtl::CheckInternal(typeid(region) == typeid(CRegion));
        return static_cast<const CRegion&>(region).get();
    }

    const CBands& get() const;
    void set(CBands newBands);
    // The other operand may be this region's own bands, as in XorWith(itself): Combine has
    // finished its result before set lets go of the old bands.
    template<TSetOperation Operation>
    void combineWith(const CBandsView& other)
    {
        set(Combine<Operation>(get(), other));
    }

    std::shared_ptr<const CBands> bands; // null: no pixels
};

const Vtl::CClassRegistrar<CRegion> registrar(u"Image.Region");

const CBands& CRegion::get() const
{
    static const CBands noBands;
    return bands ? *bands : noBands;
}

// Every change ends here, which keeps the rule that IsEmpty relies on: a set without pixels is
// stored as null, never as empty bands.
void CRegion::set(CBands newBands)
{
    bands = newBands.GetBounds().IsEmpty() ? nullptr : std::make_shared<const CBands>(std::move(newBands));
}

void CRegion::SetRows(const CSInterval* rows, int rowCount, Vtl::CPoint origin)
{
    CBands newBands;
    for (int y = origin.y; y < origin.y + rowCount; ++y) {
        // Rows lie one behind another, each closed by an end mark, so even a row outside the
        // limits must be walked to find the next.
        const CSInterval* const next = NextRow(rows);
        if (PixelLimits.top <= y && y < PixelLimits.bottom) {
            // The distance to the next row counts the end mark too: for two runs it is 3, and room
            // for 2 is asked.
            CSInterval* const row = newBands.GetRowBuffer(static_cast<int>(next - rows) - 1);
            // The limits are moved into the coordinates of the incoming runs, which are shifted by
            // origin.x only on the way out.
            newBands.AddBand(
                y, y + 1, ClipRuns(rows, PixelLimits.left - origin.x, PixelLimits.right - origin.x, origin.x, row));
        }
        rows = next;
    }
    set(std::move(newBands));
}

const CSInterval* CRegion::GetRow(int y) const
{
    const CBandsView view = get();
    const CBand* const band = view.FindBand(y);
    // The band found may begin below y when y falls into a gap: with bands on rows 0 to 5 and 8 to
    // 10, row 6 has no runs. The pointer leads into the bands and mustn't be used after they are
    // replaced.
    return band != view.end() && band->top <= y ? view.GetRow(*band) : &EndOfRuns;
}

void CRegion::GetRects(Vtl::CArray<Vtl::CRect>& rects) const
{
    rects.clear();
    const CBandsView view = get();
    for (const CBand& band : view)
        for (const CSInterval& run : view.GetRuns(band))
            rects.push_back({run.start, band.top, run.end, band.bottom});
}

void CRegion::GetRowHullRects(Vtl::CArray<Vtl::CRect>& rects) const
{
    rects.clear();
    const CBandsView view = get();
    for (const CBand& band : view) {
        const int left = view.GetRuns(band).front().start, right = view.GetRuns(band).back().end;
        // Equal only if the last rectangle has the same sides and ends where this band begins.
        // Runs 3 to 5 and 8 to 10 on rows 0 to 2 give {3, 0, 10, 2}; a run 3 to 10 on rows 2 to 6
        // then stretches it to {3, 0, 10, 6}.
        if (!rects.empty() && rects.back() == Vtl::CRect{left, rects.back().top, right, band.top})
            rects.back().bottom = band.bottom;
        else
            rects.push_back({left, band.top, right, band.bottom});
    }
}

void CRegion::SplitIntoParts(Vtl::CArray<Vtl::CPtr<IRegion>>& parts) const
{
    parts.clear();
    for (CBands& part : Image::SplitIntoParts(get(), CN_SidesAndCorners))
        parts.emplace_back(new CRegion(std::move(part)));
}

void CRegion::GetHoles(Vtl::CArray<Vtl::CPtr<IRegion>>& holes) const
{
    holes.clear();
    const Vtl::CRect bounds = GetBoundingRect();
    const CBands background = Combine<SO_Subtract>(CRectBands(bounds), get());
    // Background joins by sides only, the counterpart of parts that join by corners too: four
    // pixels that touch just at their corners around a fifth enclose it as a hole.
    for (CBands& part : Image::SplitIntoParts(background, CN_Sides)) {
        // Background that reaches the bounding rectangle's edge goes on outside.
        Vtl::CRect surrounded = part.GetBounds();
        // With bounds from 0 to 3 both ways, a part from 1 to 2 grows to 0 to 3 and is a hole; one
        // from 0 to 1 grows to -1 to 2 and isn't.
        surrounded.InflateRect(1, 1);
        if (bounds.Contains(surrounded))
            holes.emplace_back(new CRegion(std::move(part)));
    }
}

}

Vtl::CPtr<IRegion> CreateRegion(const Vtl::CRect& rect)
{
    const Vtl::CPtr<IRegion> region(new CRegion);
    region->SetRect(rect);
    return region;
}

Vtl::CPtr<IRegion> CreateRegionFromRects(const Vtl::CArray<Vtl::CRect>& rects)
{
    const Vtl::CPtr<IRegion> region(new CRegion);
    region->SetRects(rects);
    return region;
}

}
