/*
 * Extends a picture region by places that the tone edges along its outline suggest. The finder
 * collects horizontal and vertical edges once, from the region as it comes in, and then looks for
 * strips, boxes and corners in turn. The rectangles of one search are united with the region
 * before the next starts, so later searches see a larger region but the same edges. getTouch tells
 * them where the region now meets an edge, and isClosed looks for lines across the open end of a
 * box.
 */
#include "ComplexPictures/Regions/FramedPlaces.h"

#include "ComplexPictures/PictureSeeds.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Whether a side of one of the rectangles runs along the edge. They are those of a region: row after row.
bool isAtSideOf(const CSRect& edge, bool isVertical, const Vtl::CArray<CSRect>& rects)
{
    constexpr int maxDistance = 5;
    // A rectangle has to come within a pixel of the edge and also have a side close to it. For an
    // edge at 100..102 the band is 95..107, so a rectangle from 90 to 300 that merely runs across
    // the edge doesn't count.
    const CSRect surroundings = Inflated(edge, 1, 1);
    const CSInterval band = GetExtentAcross(Inflated(edge, maxDistance, maxDistance), isVertical);
    const auto isInBand = [&](int side) { return band.start <= side && side < band.end; };
    // The binary search needs the rectangles ordered from top to bottom, and so does the loop,
    // which stops at the first one below the edge.
    const auto first =
        std::ranges::partition_point(rects, [&](const CSRect& rect) { return rect.bottom <= surroundings.top; });
    for (auto rect = first; rect != rects.end() && rect->top < surroundings.bottom; ++rect) {
        const CSInterval sides = GetExtentAcross(*rect, isVertical);
        if (Intersects(*rect, surroundings) && (isInBand(sides.start) || isInBand(sides.end)))
            return true;
    }
    return false;
}

class CFramedPlacesFinder {
public:
    CFramedPlacesFinder(Image::IRegion& region, const CWords& pictures, const CPicturesPage& page);

    void AddPlaces();

private:
    // Where the region lies beside an edge. Untouched, the edge ends where it starts, and starts where it ends.
    struct CTouch {
        int Start, End;
    };

    Vtl::CArray<CSRect> findStrips(const CToneEdges& edges) const;
    Vtl::CArray<CSRect> findBoxes(const CToneEdges& edges) const;
    Vtl::CArray<CSRect> findCorners() const;
    void addPlaces(Vtl::CArray<CSRect> places);

    CTouch getTouch(const CGradientSeparator& edge) const;
    bool isClosed(int position, CSInterval extent, bool isVertical) const;
    int toPixels(int points) const { return PointsToPixels(points, page.Content.GetResolution()); }

    Image::IRegion& region;
    const CPicturesPage& page;
    const CSRect rect; // of the region as it was
    const CToneEdges edges[2];
    const CWordFragment* picture = nullptr; // that holds the region
};

CFramedPlacesFinder::CFramedPlacesFinder(Image::IRegion& region, const CWords& pictures, const CPicturesPage& page)
    : region(region),
      page(page),
      rect(GetRegionRect(region)),
      edges{CollectOutlineEdges(region, page.Content, false), CollectOutlineEdges(region, page.Content, true)}
{
    // Only the first picture that holds the region sets a limit, with the same two pixels of slack
    // as in addPlaces. Without a holder, picture stays null and places aren't limited.
    const auto holder = std::ranges::find_if(
        pictures, [&](const CWordFragment* word) { return Contains(Inflated(word->GetRect(), 2, 2), rect); });
    if (holder != pictures.end())
        picture = *holder;
}

void CFramedPlacesFinder::AddPlaces()
{
    addPlaces(findStrips(edges[false]));
    addPlaces(findStrips(edges[true]));
    addPlaces(findBoxes(edges[false]));
    addPlaces(findBoxes(edges[true]));
    addPlaces(findCorners());
}

void CFramedPlacesFinder::addPlaces(Vtl::CArray<CSRect> places)
{
    // A place that sticks out is dropped whole, not cut to the picture.
    if (picture)
        std::erase_if(
            places, [&](const CSRect& place) { return !Contains(Inflated(picture->GetRect(), 2, 2), place); });
    if (!places.empty())
        region.UniteWith(*CreateRegionFromSRects(places));
}

// A vertical edge at 100..300 that the region meets at 180..220 gives {180, 220}. Without contact
// it gives {300, 100}, so in findBoxes the smaller End or the larger Start comes from the
// untouched edge and leaves hardly any box.
CFramedPlacesFinder::CTouch CFramedPlacesFinder::getTouch(const CGradientSeparator& edge) const
{
    const int inset = edge.IsVertical ? 0 : 1;
    const CSInterval extent = GetExtentAlong(edge.GetRect(), edge.IsVertical);
    const CSRect touched =
        GetRegionRect(*GetIntersection(region, InflatedAlong(edge.GetRect(), edge.IsVertical, 0, 1)));
    if (touched.IsEmpty())
        return {extent.end - inset, extent.start + inset};
    const CSInterval touchedExtent = GetExtentAlong(touched, edge.IsVertical);
    return {
        std::min<int>(extent.end - inset, touchedExtent.start), std::max<int>(extent.start + inset, touchedExtent.end)};
}

// Edges that continue a side of the region's rectangle.
Vtl::CArray<CSRect> CFramedPlacesFinder::findStrips(const CToneEdges& edges) const
{
    constexpr int maxDistance = 6;
    Vtl::CArray<CSRect> strips;
    for (const CGradientSeparator* edge : edges) {
        const bool isVertical = edge->IsVertical;
        const CSInterval thickness = GetExtentAcross(edge->GetRect(), isVertical);
        const CSInterval sides = GetExtentAcross(rect, isVertical), extent = GetExtentAlong(rect, isVertical);
        // For an edge at 100..102, sides from 94 to 107 are near. They are those of the rectangle
        // at the start, not of the region grown since.
        const auto isNear = [&](int side) {
            return thickness.start - maxDistance <= side && side < thickness.end + maxDistance;
        };
        if (!isNear(sides.start) && !isNear(sides.end))
            continue;
        const CTouch touch = getTouch(*edge);
        const CSRect strip =
            MakeRect({std::max<int>(touch.End - 1, extent.start), std::min<int>(touch.Start + 1, extent.end)},
                {thickness.start - 1, thickness.end + 1}, isVertical);
        if (!strip.IsEmpty())
            strips.Add(strip);
    }
    return strips;
}

// Between two parallel edges, from where both begin, or end, to the region.
Vtl::CArray<CSRect> CFramedPlacesFinder::findBoxes(const CToneEdges& edges) const
{
    constexpr int maxCount = 10000;
    Vtl::CArray<CSRect> boxes;
    // The pairs are tried one by one, about 50 million for 10000 edges, so beyond that no boxes
    // are sought at all.
    if (edges.Size() > maxCount)
        return boxes;
    const int tolerance = toPixels(4) + 5;
    const auto findBox = [&](const CGradientSeparator* a, const CGradientSeparator* b, TSide side) {
        const int endOfA = GetSideCoordinate(a->GetRect(), side), endOfB = GetSideCoordinate(b->GetRect(), side);
        if (std::abs(endOfA - endOfB) >= tolerance)
            return CSRect();
        const bool isVertical = a->IsVertical, isStart = IsStartSide(side);
        const int end = isStart ? std::min(endOfA, endOfB) : std::max(endOfA, endOfB);
        const CSInterval span =
            GetHull(GetExtentAcross(a->GetRect(), isVertical), GetExtentAcross(b->GetRect(), isVertical));
        // Only neighbours frame a box: of three vertical edges at 100, 200 and 300 that begin at
        // the same height, the outer two are refused as a pair because the middle one lies between
        // them.
        const auto isBetween = [&](const CGradientSeparator* edge) {
            const CSRect& edgeRect = edge->GetRect();
            return edge != a && edge != b && Contains(span, GetExtentAcross(edgeRect, isVertical)) &&
                   std::abs(GetSideCoordinate(edgeRect, side) - (endOfA + endOfB) / 2) <= tolerance;
        };
        if (!isClosed(end, span, !isVertical) || std::ranges::any_of(edges, isBetween))
            return CSRect();
        const CTouch touchOfA = getTouch(*a), touchOfB = getTouch(*b);
        // The box runs from the outer one of the two ends to where the first contact is over. If
        // two vertical edges begin at 100 and 104 and the region meets them at 300..400 and
        // 320..380, it covers 100..380.
        const CSInterval extent = isStart ? CSInterval(end, std::min(touchOfA.End, touchOfB.End))
                                          : CSInterval(std::max(touchOfA.Start, touchOfB.Start), end);
        return MakeRect(extent, span, isVertical);
    };

    for (int i = 1; i < edges.Size(); ++i) {
        for (int j = 0; j < i; ++j) {
            const bool isVertical = edges[i]->IsVertical;
            for (const TSide side : isVertical ? std::array{S_Top, S_Bottom} : std::array{S_Left, S_Right}) {
                const CSRect box = findBox(edges[i], edges[j], side);
                if (box.IsEmpty())
                    continue;
                // The region must reach the place between the edges, not just the edges. With
                // edges 4 and 6 thick the frame is 7, and a box 60 wide is tested on its middle
                // 46.
                const int frame = 1 + std::max(GetExtentAcross(edges[i]->GetRect(), isVertical).Length(),
                                          GetExtentAcross(edges[j]->GetRect(), isVertical).Length());
                const CSRect inside = InflatedAlong(box, isVertical, 0, -frame);
                if (!inside.IsEmpty() && region.IntersectsRect(inside) && !IsTextPlace(page.Context, inside))
                    boxes.Add(box);
            }
        }
    }
    return boxes;
}

// Whether drawn lines near the position cover more than a quarter of the extent.
bool CFramedPlacesFinder::isClosed(int position, CSInterval extent, bool isVertical) const
{
    if (extent.Length() <= toPixels(10))
        return false;
    // At 360 dpi the reach is 23 pixels to each side of the position on a synthetic page, and 12
    // on others.
    const int reach = page.Context.PageObjects->IsSourceImageSynthetic() ? toPixels(4) + 3 : toPixels(2) + 2;
    const CSRect band = InflatedAlong(MakeRect(extent, {position, position}, isVertical), isVertical, 0, reach);
    CIntervals covered;
    for (const CSeparatorVariant& line :
        CollectSeparatorVariantsInRect(page.Content, band, isVertical, SK_Black | SK_Gradient))
        if (Contains(GetExtentAcross(band, isVertical), GetExtentAcross(line.GetRect(), isVertical)))
            covered.Add(GetIntersection(extent, GetExtentAlong(line.GetRect(), isVertical)));
    // Uniting first keeps overlapping lines from counting twice. On an extent of 200, lines at
    // 0..40 and 30..60 cover 60, which is more than 50 and closes it.
    IntervalsSortAndUniteClose(covered, 0);
    return IntervalsTotalLength(covered) > extent.Length() / 4;
}

// Both edges from where they meet to the region.
Vtl::CArray<CSRect> CFramedPlacesFinder::findCorners() const
{
    const int tolerance = toPixels(2) + 3;
    // The end of each edge has to lie close to the middle of the other's thickness, so edges that
    // cross far from their ends make no corner. At 360 dpi the distance must be below 13 pixels.
    const auto isMet = [&](const CSRect& horizontal, TSide endOfHorizontal, const CSRect& vertical,
                           TSide endOfVertical) {
        return std::abs(GetSideCoordinate(horizontal, endOfHorizontal) - GetCenterX(vertical)) < tolerance &&
               std::abs(GetCenterY(horizontal) - GetSideCoordinate(vertical, endOfVertical)) < tolerance;
    };
    const auto getArm = [&](const CGradientSeparator* edge, const CSRect& other, TSide end) {
        const CTouch touch = getTouch(*edge);
        // The union gives the outer coordinate, so the arms leave no gap at the corner. For a
        // horizontal edge at 105..400 and a vertical one at 98..102, the left corner is 98; if the
        // region touches the horizontal one at 250..400, its arm is 98..400.
        const int corner = GetSideCoordinate(edge->GetRect() | other, end);
        const CSInterval extent = IsStartSide(end) ? CSInterval(corner, touch.End) : CSInterval(touch.Start, corner);
        return MakeRect(extent, GetExtentAcross(edge->GetRect(), edge->IsVertical), edge->IsVertical);
    };

    Vtl::CArray<CSRect> corners;
    for (const CGradientSeparator* horizontal : edges[false]) {
        for (const CGradientSeparator* vertical : edges[true]) {
            const CSRect &horizontalRect = horizontal->GetRect(), &verticalRect = vertical->GetRect();
            for (const auto& [endOfHorizontal, endOfVertical] :
                {std::pair(S_Left, S_Top), {S_Right, S_Top}, {S_Left, S_Bottom}, {S_Right, S_Bottom}}) {
                if (!isMet(horizontalRect, endOfHorizontal, verticalRect, endOfVertical))
                    continue;
                const CSRect first = getArm(horizontal, verticalRect, endOfHorizontal);
                const CSRect second = getArm(vertical, horizontalRect, endOfVertical);
                if (!first.IsEmpty() && !second.IsEmpty())
                    corners.AppendArray({first, second});
                // The first two ends that meet settle the pair, even when an arm was empty and
                // nothing was added.
                break;
            }
        }
    }
    return corners;
}

}

CToneEdges CollectOutlineEdges(const Image::IRegion& region, const CPageContent& content, bool isVertical)
{
    const int minLength = PointsToPixels(16, content.GetResolution());
    CToneEdges edges = CollectObjectsInRect(*content.GradientSeparators[isVertical], GetRegionRect(region));
    std::erase_if(edges, [&](const CGradientSeparator* edge) {
        return GetExtentAlong(edge->GetRect(), isVertical).Length() < minLength;
    });
    // The cheap test of length went first, so the rectangles of the region are fetched only if a
    // long edge is left.
    if (!edges.empty()) {
        const Vtl::CArray<CSRect> rects = GetRegionSRects(region);
        std::erase_if(
            edges, [&](const CGradientSeparator* edge) { return !isAtSideOf(edge->GetRect(), isVertical, rects); });
    }
    return edges;
}

void AddFramedPlaces(Image::IRegion& region, const CWords& pictures, const CPicturesPage& page)
{
    CFramedPlacesFinder(region, pictures, page).AddPlaces();
}

}
