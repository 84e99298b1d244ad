/*
 * Gathers the vertical separators of a rectangle into one list, black rules first, then edges and
 * white gaps. Rules are taken as they are, the others only if they reach the limits.
 */
#include "Pictures/TextObstacles.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

CObstacles CollectTextObstacles(const CPageContent& content, const CSRect& rect, const CTextObstaclesLimits& limits)
{
    CObstacles obstacles;
    for (const CBlackSeparator* rule : CollectObjectsInRect(*content.BlackSeparators[true], rect))
        obstacles.Add(rule);
    for (const CGradientSeparator* edge : CollectObjectsInRect(*content.GradientSeparators[true], rect)) {
        // Either is enough: with the default limits, an edge of quality 50 still counts if its
        // strength is 41.
        if (edge->Quality >= limits.MinEdgeQuality || edge->Strength >= limits.MinEdgeStrength)
            obstacles.Add(edge);
    }
    for (const CWhiteSeparator* gap : CollectObjectsInRect(*content.WhiteSeparators[true], rect)) {
        if (gap->Quality >= limits.MinGapQuality)
            obstacles.Add(gap);
    }
    return obstacles;
}

}
