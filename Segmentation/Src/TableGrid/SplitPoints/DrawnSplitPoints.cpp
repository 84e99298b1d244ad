#include "TableGrid/SplitPoints/DrawnSplitPoints.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/Statistics.h"

#include <map>

namespace Velmora {

void AddSplitPointInTable(const CSRect& tableRect, bool isVertical, const CSplitPointPiece& piece, CQuality quality,
    CSplitPoints& splitPoints)
{
    const CSRect rect = piece.Rect & tableRect;
    if (rect.IsEmpty())
        return;
    const Vtl::CPtr<CSplitPoint> splitPoint = new CSplitPoint(isVertical, rect, piece.Type);
    splitPoint->SetQuality(quality);
    splitPoints.Add(splitPoint);
}

CSplitPointPiece CreateEdgePiece(const CSRect& rect, bool isVertical, int position, TSplitPointType type)
{
    return {ReplaceAcross(rect, isVertical, position - 1, position + 1), type};
}

// Across the split points.
static CSInterval getMainExtent(const CInvertedZone& zone, bool isVertical)
{
    if (!zone.HasShape())
        return GetExtentAcross(zone.GetRect(), isVertical);
    // Where one part of the zone continues another, the end of the one and the start of the other cancel out.
    std::map<int, int> startsLessEnds; // lengths
    Vtl::CArray<Vtl::CRect> parts;
    zone.OwnRegion->GetRects(parts);
    for (const Vtl::CRect& part : parts) {
        const CSInterval across = GetExtentAcross(CSRect(part), isVertical);
        const int length = GetExtentAlong(CSRect(part), isVertical).Length();
        startsLessEnds[across.start] += length;
        startsLessEnds[across.end] -= length;
    }
    Vtl::CArray<CWeightedValue> starts, ends;
    for (const auto& [position, length] : startsLessEnds)
        (length > 0 ? starts : ends).Add({position, std::abs(length)});
    return {GetWeightedMedian(starts), GetWeightedMedian(ends)};
}

CSplitPoints CreateZoneEdges(const CInvertedZones& zones, const CSRect& tableRect, bool isVertical)
{
    const CSInterval table = GetExtentAcross(tableRect, isVertical);
    CSplitPoints edges;
    for (const CInvertedZone* zone : CollectObjectsInRect(zones, tableRect)) {
        const CSInterval extent = getMainExtent(*zone, isVertical);
        for (const int edge : {extent.start, extent.end}) {
            if (table.start < edge && edge < table.end) {
                AddSplitPointInTable(tableRect, isVertical,
                    CreateEdgePiece(zone->GetRect(), isVertical, edge, SPT_ObjectLine), zone->Quality, edges);
            }
        }
    }
    return edges;
}

CSplitPoints SelectSplitPointsOfType(const CSplitPoints& splitPoints, CSplitPointTypes types)
{
    CSplitPoints selected;
    std::ranges::copy_if(
        splitPoints, std::back_inserter(selected), [=](const auto& splitPoint) { return splitPoint->HasType(types); });
    return selected;
}

void MergeNeighbours(CSplitPoints& splitPoints, const CNeighboursMerging& merging)
{
    if (splitPoints.empty())
        return;
    Vtl::QuickSort(splitPoints, CCompareByRectStart{!splitPoints[0]->IsVertical()});
    const auto canMerge = [&](const CSplitPoint& a, const CSplitPoint& b) {
        return b.GetQuality() <= merging.MaxQuality &&
               (!merging.OnlySideBySide || Intersects(a.GetExtentAlong(), b.GetExtentAlong())) &&
               (GetGap(a.GetExtentAcross(), b.GetExtentAcross()) == 0 ||
                   std::abs(a.GetPosition() - b.GetPosition()) < merging.Distance);
    };
    for (int i = splitPoints.Size() - 1; i >= 0; --i) {
        CSplitPoint& splitPoint = *splitPoints[i];
        if (splitPoint.GetQuality() > merging.MaxQuality)
            continue;
        const int lastStart = splitPoint.GetExtentAcross().end + merging.Distance;
        for (int next = i + 1; next < splitPoints.Size() && splitPoints[next]->GetExtentAcross().start <= lastStart;) {
            if (canMerge(splitPoint, *splitPoints[next])) {
                splitPoint.Merge(*splitPoints[next]);
                splitPoints.DeleteAt(next);
            } else {
                ++next;
            }
        }
    }
}

}
