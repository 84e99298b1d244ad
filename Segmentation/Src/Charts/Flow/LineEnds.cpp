/*
 * Rates a line by the distance of its two ends to the shapes of the chart, or to its text blocks
 * where no shape is close, and lowers the result if both ends lead to the same thing.
 */
#include "Charts/Flow/LineEnds.h"

#include "Charts/Flow/RoundedRamps.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/Units.h"

#include <climits>

namespace Velmora {

namespace {

struct CNearestThing {
    const void* Thing = nullptr;
    int Distance = INT_MAX;
};

int getDistance(CSPoint point, const CSRect& rect)
{
    // Sum of the horizontal and vertical distance, 0 inside: a point 10 to the left and 10 above
    // gives 20.
    return std::max({rect.left - point.x, point.x - rect.right, 0}) +
           std::max({rect.top - point.y, point.y - rect.bottom, 0});
}

// The first of the nearest ones.
CNearestThing findNearest(const auto& things, CSPoint point)
{
    CNearestThing nearest;
    for (const auto& thing : things) {
        const int distance = getDistance(point, thing->GetRect());
        if (distance < nearest.Distance)
            nearest = {thing.get(), distance};
    }
    return nearest;
}

}

CQuality CalculateLineEndsQuality(const CFlowChart& chart, int resolution, CSPoint start, CSPoint end)
{
    const int reach = PointsToPixels(7, resolution);
    CQuality quality = CQuality::BestQuality;
    const void* ends[2];
    for (const bool isEnd : {false, true}) {
        const CSPoint point = isEnd ? end : start;
        CNearestThing nearest = findNearest(chart.GetElements(), point);
        // Text is tried only if no shape is in reach, and must be strictly nearer, so shapes win
        // ties.
        if (nearest.Distance > reach) {
            const CNearestThing text = findNearest(chart.GetTextBlocks(), point);
            if (text.Distance < nearest.Distance)
                nearest = text;
        }
        const CQuality nearness = CalculateRoundedFall(nearest.Distance, reach, 4 * reach);
        quality = quality * (CQuality(768) | nearness);
        ends[isEnd] = nearness > CQuality::WorstQuality ? nearest.Thing : nullptr;
    }
    // Also applies if neither end is near anything, as both pointers are null then.
    return ends[0] == ends[1] ? quality * CQuality(960) : quality;
}

}
