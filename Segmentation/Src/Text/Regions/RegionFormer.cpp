#include "Text/Regions/RegionFormer.h"

#include "Text/Regions/EdgeSmoothing.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/Units.h"

// Each of the four sides is treated alone and alike. Seen from that side, the block has an edge, and the analysed
// region and the obstacles beyond that edge set a limit; a smooth line is drawn between the two. The outline is what
// lies inside all four lines. Obstacles that are beside the block on no side, such as those that it surrounds, are cut
// out at the end.

namespace Velmora {

using namespace RegionForming;

namespace {

constexpr int maxNotchWidthInPoints = 24;
constexpr int maxNotchWidthInSpacings = 3;
constexpr int minNotchDepthInPoints = 8;

// The rectangle as the edge profiles of a side see it.
struct CSideView {
    CSInterval Positions;
    int Inner = 0, Outer = 0;
};

CSideView viewFrom(TSide side, const CSRect& rect)
{
    const int sign = IsStartSide(side) ? -1 : 1;
    return {GetExtentAlong(rect, IsVerticalSide(side)), sign * GetSideCoordinate(rect, GetOppositeSide(side)),
        sign * GetSideCoordinate(rect, side)};
}

Vtl::CArray<CSRect> getRowHull(const Image::IRegion& region)
{
    Vtl::CArray<Vtl::CRect> rects;
    region.GetRowHullRects(rects);
    return Vtl::CArray<CSRect>(rects.begin(), rects.end());
}

Vtl::CArray<CSRect> getColumnHull(const Image::IRegion& region)
{
    const CRegionPtr transposed = region.Clone();
    transposed->Transpose();
    Vtl::CArray<CSRect> rects = getRowHull(*transposed);
    std::ranges::transform(rects, rects.begin(), Transposed);
    return rects;
}

Vtl::CArray<CSRect> getRects(const Vtl::CArray<CRegionPtr>& regions)
{
    Vtl::CArray<CSRect> rects;
    for (const CRegionPtr& region : regions)
        rects.AppendArray(GetRegionSRects(*region));
    return rects;
}

Vtl::CArray<CRegionPtr> clipToRect(const Vtl::CArray<CRegionPtr>& regions, const CSRect& rect)
{
    Vtl::CArray<CRegionPtr> clipped;
    for (const CRegionPtr& region : regions)
        if (Intersects(GetRegionRect(*region), rect) && region->IntersectsRect(rect))
            clipped.Add(GetIntersection(*region, rect));
    return clipped;
}

void simplifyFarObstacles(Vtl::CArray<CRegionPtr>& obstacles, const Image::IRegion& block, int margin)
{
    if (std::ranges::all_of(obstacles, [](const CRegionPtr& obstacle) { return obstacle->IsRectangle(); }))
        return;
    const CRegionPtr surroundings = block.Clone();
    surroundings->Inflate(margin, margin);
    for (CRegionPtr& obstacle : obstacles)
        if (!surroundings->IntersectsRect(obstacle->GetBoundingRect()))
            obstacle = Image::CreateRegion(obstacle->GetBoundingRect());
}

void dropPartsApartFrom(Image::IRegion& region, const Image::IRegion& block)
{
    for (const CRegionPtr& part : GetRegionParts(region))
        if (!part->Intersects(block))
            region.Subtract(*part);
}

}

// What the edges of one block are drawn from.
struct CRegionFormer::CScene {
    CSRect Frame; // around the analysed region and the block: the positions of all profiles
    Vtl::CArray<CSRect> Block, Obstacles;
    CRegionFormerOptions Options;
};

CRegionFormer::CRegionFormer(const Image::IRegion& analysedRegion, int resolution)
    : analysedRegion(analysedRegion.Clone()),
      resolution(resolution),
      rowHull(getRowHull(analysedRegion)),
      columnHull(getColumnHull(analysedRegion))
{
    Vtl::CheckInternal(!analysedRegion.IsEmpty());
}

CRegionPtr CRegionFormer::FormRegion(const Vtl::CArray<CRegionPtr>& blockRegions,
    const Vtl::CArray<CRegionPtr>& obstacles, const CRegionFormerOptions& options) const
{
    Vtl::CheckInternal(options.Margin >= 0);
    CSRect blockRect;
    for (const CRegionPtr& region : blockRegions)
        blockRect |= GetRegionRect(*region);
    if (blockRect.IsEmpty())
        return CreateEmptyRegion();

    const CSRect reach = Inflated(blockRect, options.Margin, options.Margin);
    Vtl::CArray<CRegionPtr> nearObstacles = clipToRect(obstacles, reach);
    if (nearObstacles.empty() && analysedRegion->ContainsRect(reach))
        return Image::CreateRegion(reach);

    const CRegionPtr block = uniteThoseInside(blockRegions);
    if (options.SimplifyFarObstacles)
        simplifyFarObstacles(nearObstacles, *block, options.Margin);

    const CSRect frame = GetRegionRect(*analysedRegion) | GetRegionRect(*block);
    const CScene scene{frame, getRects(blockRegions), getRects(nearObstacles), options};
    const CRegionPtr region = findOutline(scene);
    dropPartsApartFrom(*region, *block);
    region->Subtract(*CreateRegionFromSRects(scene.Obstacles));
    region->UniteWith(*block);
    region->IntersectWith(*analysedRegion);
    return region;
}

// Of the regions that reach into the analysed one, whole.
CRegionPtr CRegionFormer::uniteThoseInside(Vtl::CArray<CRegionPtr> regions) const
{
    std::erase_if(regions, [&](const CRegionPtr& region) { return !region->Intersects(*analysedRegion); });
    return regions.Size() == 1 ? regions[0] : CreateRegionFromSRects(getRects(regions));
}

CRegionPtr CRegionFormer::findOutline(const CScene& scene) const
{
    // A single row or column has no outline: the block stays as it is.
    if (scene.Frame.Width() == 1 || scene.Frame.Height() == 1)
        return CreateEmptyRegion();
    return GetIntersection(*findAreaBetween(scene, S_Left, S_Right), *findAreaBetween(scene, S_Top, S_Bottom));
}

CRegionPtr CRegionFormer::findAreaBetween(const CScene& scene, TSide startSide, TSide endSide) const
{
    const auto findEdge = [&](TSide side) {
        const CEdgeProfile blockEdge = findBlockEdge(scene, side);
        const CEdgeProfile limit = findLimit(scene, side, blockEdge);
        return SmoothEdge(AddMargin(blockEdge, limit, scene.Options.Margin), limit);
    };
    CEdgeProfile startEdge = findEdge(startSide), endEdge = findEdge(endSide);
    RepairCrossings(startEdge, endEdge);

    Vtl::CArray<CSRect> rects;
    for (const auto& [positions, negatedStart, end] : GetCommonRuns(startEdge, endEdge))
        rects.Add(MakeRect(positions, {-negatedStart, end}, IsVerticalSide(startSide)));
    return CreateRegionFromSRects(rects);
}

// Where the block has no pixel, its edge lies at the far side of the frame.
CEdgeProfile CRegionFormer::findBlockEdge(const CScene& scene, TSide side) const
{
    const CSideView frame = viewFrom(side, scene.Frame);
    CEdgeProfile edge(frame.Positions, frame.Inner);
    for (const CSRect& rect : scene.Block)
        if (const CSideView own = viewFrom(side, rect); own.Outer <= frame.Outer)
            edge.RaiseTo(own.Positions, own.Outer);

    const int spacing = scene.Options.Spacing;
    return FillNotches(edge,
        std::min(PointsToPixels(maxNotchWidthInPoints, resolution), maxNotchWidthInSpacings * spacing),
        std::min(PointsToPixels(minNotchDepthInPoints, resolution), spacing));
}

// What the block reaches past limits nothing.
CEdgeProfile CRegionFormer::findLimit(const CScene& scene, TSide side, const CEdgeProfile& blockEdge) const
{
    const CSideView frame = viewFrom(side, scene.Frame);
    CEdgeProfile limit(frame.Positions, frame.Outer);
    for (const CSRect& rect : IsVerticalSide(side) ? rowHull : columnHull) {
        const CSideView area = viewFrom(side, rect);
        limit.LowerTo(area.Positions, area.Outer);
    }
    for (const auto& [positions, blockValue, areaValue] : GetCommonRuns(blockEdge, limit))
        if (blockValue > areaValue)
            limit.Set(positions, frame.Outer);

    for (const CSRect& rect : scene.Obstacles) {
        const CSideView obstacle = viewFrom(side, rect);
        if (Intersects(obstacle.Positions, frame.Positions) && blockEdge.GetMax(obstacle.Positions) <= obstacle.Inner)
            limit.LowerTo(obstacle.Positions, obstacle.Inner);
    }
    return limit;
}

}
