#include "Pictures/PicturesFinderByCornersGraph.h"

#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorsCorners.h"

#include <bitset>
#include <set>

// A top left corner of a frame sees a top right one beside it and a bottom left one below; from the bottom right corner
// it is the same the other way round. What is linked so, directly or over others, is one frame.

namespace Velmora {

namespace {

using CCorners = Vtl::CArray<CSeparatorsCorner>;

// A corner looks along a strip as broad as itself, from one of its sides to that of the region.
struct CView {
    TCornerKind From;
    TSide Side;
    TCornerKind Wanted;
};
constexpr CView views[] = {
    {CK_TopLeft, S_Right, CK_TopRight},
    {CK_TopLeft, S_Bottom, CK_BottomLeft},
    {CK_BottomRight, S_Left, CK_BottomLeft},
    {CK_BottomRight, S_Top, CK_TopRight},
};

class CCornersGraph {
public:
    CCornersGraph(CCorners foundCorners, const CSRect& area) : corners(std::move(foundCorners)), links(corners.Size())
    {
        CRectangularAreasMapBody map;
        for (const CSeparatorsCorner& corner : corners)
            map.AddObject(&corner);
        for (int i = 0; i < corners.Size(); ++i) {
            for (const CView& view : views) {
                if (view.From == corners[i].GetKind())
                    link(i, findNearest(map, corners[i].GetRect(), view, area));
            }
        }
    }

    // Those that hang together, in the order of their first ones.
    Vtl::CArray<Vtl::CArray<const CSeparatorsCorner*>> GetGroups() const
    {
        Vtl::CArray<Vtl::CArray<const CSeparatorsCorner*>> groups;
        Vtl::CArray<bool> isVisited(corners.Size());
        for (int i = 0; i < corners.Size(); ++i) {
            Vtl::CArray<const CSeparatorsCorner*> group;
            for (Vtl::CArray<int> waiting{i}; !waiting.empty();) {
                const int corner = waiting.back();
                waiting.pop_back();
                if (isVisited[corner])
                    continue;
                isVisited[corner] = true;
                group.Add(&corners[corner]);
                waiting.AppendArray(links[corner]);
            }
            if (!group.empty())
                groups.Add(std::move(group));
        }
        return groups;
    }

private:
    // -1: there is none.
    int findNearest(
        const CRectangularAreasMapBody& map, const CSRect& corner, const CView& view, const CSRect& area) const
    {
        const CSRect strip = GetStripBeside(corner, view.Side, GetSideCoordinate(area, view.Side));
        const auto getDistance = [&](int i) {
            const int step = GetSideCoordinate(corners[i].GetRect(), GetOppositeSide(view.Side)) -
                             GetSideCoordinate(corner, view.Side);
            return IsStartSide(view.Side) ? -step : step;
        };
        int nearest = -1;
        for (const int i : map.FindOverlapping(strip)) {
            if (corners[i].GetKind() == view.Wanted && (nearest == -1 || getDistance(i) < getDistance(nearest)))
                nearest = i;
        }
        return nearest;
    }

    void link(int corner, int other)
    {
        if (other == -1)
            return;
        links[corner].Add(other);
        links[other].Add(corner);
    }

    const CCorners corners;
    Vtl::CArray<Vtl::CArray<int>> links;
};

// Short separators may meet with several ends.
CCorners dropRepeated(CCorners corners)
{
    std::set<std::pair<const CSeparator*, const CSeparator*>> pairs;
    std::erase_if(corners, [&](const CSeparatorsCorner& corner) {
        return !pairs.emplace(&corner.Horizontal.GetSeparator(), &corner.Vertical.GetSeparator()).second;
    });
    return corners;
}

// How many kinds of corners stand in the corners of the frame that belong to them.
int countMatchingCorners(const Vtl::CArray<const CSeparatorsCorner*>& corners, const CSRect& frame)
{
    std::bitset<4> matches;
    for (const CSeparatorsCorner* corner : corners) {
        const TCornerKind kind = corner->GetKind();
        const int x = kind == CK_TopLeft || kind == CK_BottomLeft ? frame.left : frame.right;
        const int y = kind == CK_TopLeft || kind == CK_TopRight ? frame.top : frame.bottom;
        const CSRect place = Inflated(corner->GetRect(), frame.Width() / 10, frame.Height() / 10);
        if (place.left <= x && x < place.right && place.top <= y && y < place.bottom)
            matches.set(kind);
    }
    return static_cast<int>(matches.count());
}

}

Vtl::CArray<CSRect> FindPicturesByCornersGraph(const Corvaine::IPageObjects& page, const Image::IRegion& region,
    int textHeight, const CSeparatorVariants& horizontal, const CSeparatorVariants& vertical)
{
    constexpr int maxMarginInPoints = 30;
    const int margin = std::min(textHeight, PointsToPixels(maxMarginInPoints, page.GetContent()->GetResolution()));
    const int minMatches = page.GetImage(Image::IT_Gray) ? 1 : 2;

    Vtl::CArray<CSRect> frames;
    const CCornersGraph graph(dropRepeated(FindSeparatorsCorners(horizontal, vertical, margin)), GetRegionRect(region));
    for (const auto& corners : graph.GetGroups()) {
        CSRect frame;
        for (const CSeparatorsCorner* corner : corners)
            frame |= corner->GetPairBoundingRect();
        if (countMatchingCorners(corners, frame) >= minMatches)
            frames.Add(frame);
    }
    return frames;
}

}
