#include "CompoundPage/Splits/SeparatorSplits.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

// The sides on which something stands beside the box decide how it parts the area:
//
//     none              one or two that meet        two opposite ones
//     +-----+           text  |  +-----+            text +-----+ text
//     | box |                 |  | box |                 | box |
//     +-----+           text  |  +-----+                 +-----+
//     its inside        its inside, and the         no split
//                       rest beyond the cut
//
// The sides of the cut that the box doesn't occupy reach to the border of the area.

namespace Velmora {

namespace {

class CBoxSplitFinder {
public:
    CBoxSplitFinder(const CDocumentModelContext& context, const CPageArea& area, const CSeparatorsBox& box)
        : isSourceText(context.IsSourceText()),
          lineFilter(CPageAreaLineFilter::WithoutSpecks(context.PageObjects->GetContent()->GetResolution())),
          area(area),
          box(box)
    {
    }

    Vtl::CPtrOwner<CPageSplit> Find() const;

private:
    using CSides = Vtl::CEnumSet<TSide>;

    CSRect findInnerRect() const;
    CSides findOccupiedSides() const;
    CSides findSidesCrossedByTable(const CSRect& table) const;
    bool isPartOfBox(const CPageAreaObject& object) const;
    CSRect findCutRect(CSides occupied) const;
    CQuality rateCut(CSides occupied, const CSRect& cutRect, const Image::IRegion& inside) const;
    CQuality rateSide(TSide side, const CSRect& cutRect, const Image::IRegion& inside) const;
    CQuality rateCutThroughLine(const CLineFragment& line, const CSRect& cutRect) const;

    const bool isSourceText;
    const CPageAreaLineFilter lineFilter;
    const CPageArea& area;
    const CSeparatorsBox& box;
};

Vtl::CPtrOwner<CPageSplit> CBoxSplitFinder::Find() const
{
    const Image::IRegion& areaRegion = *area.GetRegion();
    const CRegionPtr inside = GetIntersection(areaRegion, findInnerRect());
    if (inside->IsEmpty() || inside->IsEqualTo(areaRegion))
        return nullptr;

    const CSides occupied = findOccupiedSides();
    if ((occupied.Has(S_Left) && occupied.Has(S_Right)) || (occupied.Has(S_Top) && occupied.Has(S_Bottom)))
        return nullptr;

    for (const CPageAreaObject* object : area.GetObjects().GetObjects({PAT_Table, PAT_Chart}, box.Rect)) {
        if (areaRegion.ContainsRect(object->GetRect()))
            inside->UniteWithRect(object->GetRect());
    }
    if (inside->IsEqualTo(areaRegion))
        return nullptr;
    if (occupied.IsEmpty())
        return std::make_unique<CPageSplitByBoxInternal>(box, inside);

    constexpr CQuality minQuality(769);
    const CSRect cutRect = findCutRect(occupied);
    const CQuality quality = rateCut(occupied, cutRect, *inside);
    const CRegionPtr rest = areaRegion.Clone();
    rest->SubtractRect(cutRect | box.Rect);
    rest->Subtract(*inside);
    if (quality < minQuality || rest->IsEmpty())
        return nullptr;
    CRegions parts{inside};
    parts.AppendArray(GetRegionParts(*rest));
    return std::make_unique<CPageSplitByBoxCutting>(box, quality, std::move(parts));
}

// With the lines in it that touch its sides.
CSRect CBoxSplitFinder::findInnerRect() const
{
    const CSRect inner = box.GetInnerRect();
    CSRect rect = inner;
    for (const CLineFragment* line : area.GetObjects().GetSources<CLineFragment>(inner)) {
        if (Contains(box.Rect, line->GetRect()))
            rect |= line->GetRect();
    }
    return rect;
}

// Those beyond which something stands.
CBoxSplitFinder::CSides CBoxSplitFinder::findOccupiedSides() const
{
    const CSRect bounds = Inflated(box.Rect, 1, 1);
    CSides occupied;
    for (const CPageAreaObject* object : area.GetObjects().GetObjects(SolidTypes, area.GetRect(), lineFilter)) {
        if (isPartOfBox(*object))
            continue;
        CSRect rect = object->GetRect();
        if (Contains(bounds, rect)) {
            const CSides crossed = object->GetType() == PAT_Table ? findSidesCrossedByTable(rect) : CSides();
            if (crossed.IsEmpty())
                continue;
            occupied |= crossed;
            rect = Inflated(rect, 1, 1);
        } else if (isSourceText && object->GetType() == PAT_Line && !object->HasShape()) {
            rect = object->GetSource<CLineFragment>().CalculateRoughKernelRect();
        }
        for (const TSide side : AllSides) {
            const int distance = GetSideCoordinate(rect, side) - GetSideCoordinate(bounds, side);
            if (IsStartSide(side) ? distance < 0 : distance > 0)
                occupied |= side;
        }
    }
    return occupied;
}

// Such a table is drawn with some of the rules that make the side.
CBoxSplitFinder::CSides CBoxSplitFinder::findSidesCrossedByTable(const CSRect& table) const
{
    const CSRect bounds = Inflated(table, 1, 1);
    CSides crossed;
    for (const TSide side : AllSides) {
        CIntervals all, others;
        for (const CSeparatorVariant separator : box.Sides[side].Separators) {
            const CSInterval extent = GetExtentAlong(separator.GetRect(), IsVerticalSide(side));
            all.Add(extent);
            if (!Intersects(separator.GetRect(), bounds))
                others.Add(extent);
        }
        IntervalsSortAndUniteClose(all, 0);
        IntervalsSortAndUniteClose(others, 0);
        if (Intersects(box.Sides[side].Rect, bounds) && IntervalsTotalLength(all) != IntervalsTotalLength(others))
            crossed |= side;
    }
    return crossed;
}

// A rule of the box may have been taken for a line of doubtful text.
bool CBoxSplitFinder::isPartOfBox(const CPageAreaObject& object) const
{
    constexpr CQuality minTextQuality(614);
    const CSRect& rect = object.GetRect();
    return object.GetType() == PAT_Line && GetArea(rect) <= GetArea(box.Rect) &&
           std::ranges::any_of(box.Sides, [&](const auto& side) { return Intersects(side.Rect, rect); }) &&
           object.GetSource<CLineFragment>().GetTextQuality() < minTextQuality;
}

CSRect CBoxSplitFinder::findCutRect(CSides occupied) const
{
    const CSRect inner = box.GetInnerRect();
    const auto getSide = [&](TSide side) {
        return GetSideCoordinate(occupied.Has(side) ? inner : area.GetRect(), side);
    };
    return {getSide(S_Left), getSide(S_Top), getSide(S_Right), getSide(S_Bottom)};
}

CQuality CBoxSplitFinder::rateCut(CSides occupied, const CSRect& cutRect, const Image::IRegion& inside) const
{
    CQuality quality = CQuality::BestQuality;
    for (const TSide side : AllSides) {
        if (occupied.Has(side))
            quality = quality * rateSide(side, cutRect, inside);
    }
    return quality;
}

// By what the cut along this side would part.
CQuality CBoxSplitFinder::rateSide(TSide side, const CSRect& cutRect, const Image::IRegion& inside) const
{
    const bool isVertical = IsVerticalSide(side);
    const auto [start, end] = std::minmax({GetSideCoordinate(cutRect, side), GetSideCoordinate(box.Rect, side)});
    const CSRect strip = ReplaceAcross(cutRect, isVertical, start - 1, end + 1);
    CQuality quality = CQuality::BestQuality;
    for (const CPageAreaObject* object : area.GetObjects().GetObjects(SolidTypes, strip, lineFilter)) {
        const CSRect& rect = object->GetRect();
        if (inside.ContainsRect(rect))
            continue;
        if (object->GetType() != PAT_Line)
            return CQuality::WorstQuality;
        if (isPartOfBox(*object) || (isVertical && !Contains(GetRows(cutRect), GetRows(rect))))
            continue;

        const auto& line = object->GetSource<CLineFragment>();
        constexpr CQuality leastQuality(896);
        CQuality lineQuality = rateCutThroughLine(line, cutRect) | leastQuality;
        const int y = GetCenterY(strip);
        const bool isBesideKernel = line.HasKernel() && (y < line.KernelStart || y > line.KernelEnd);
        if (!isVertical && isBesideKernel)
            lineQuality = lineQuality | leastQuality;
        quality = quality * lineQuality;
    }
    return quality;
}

// By the smaller part that the cut leaves of it.
CQuality CBoxSplitFinder::rateCutThroughLine(const CLineFragment& line, const CSRect& cutRect) const
{
    const long long areaInCut = GetArea(line.GetRect() & cutRect);
    const long long smallerPart = std::min(areaInCut, GetArea(line.GetRect()) - areaInCut);
    const long long textHeight = area.GetTextHeight();
    return CalculateDescendingQuality(smallerPart, 1LL, 8 * textHeight * textHeight + 1);
}

}

Vtl::CPtrOwner<CPageSplit> FindBoxSplit(const CDocumentModelContext& context, const CPageArea& area)
{
    const auto boxes = area.GetObjects().GetSources<CSeparatorsBox>(area.GetRect());
    return boxes.Size() == 1 ? CBoxSplitFinder(context, area, *boxes.front()).Find() : nullptr;
}

}
