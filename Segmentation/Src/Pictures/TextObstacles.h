#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Document/PageObjects.h"

namespace Velmora {

// How sure edges and gaps must be to part the text beside them.
struct CTextObstaclesLimits {
    CQuality MinEdgeQuality{129};
    int MinEdgeStrength = 41; // is enough by itself
    CQuality MinGapQuality{129};
};

// What no line of text crosses: vertical rules, edges and white gaps.
CObstacles CollectTextObstacles(
    const CPageContent& content, const CSRect& rect, const CTextObstaclesLimits& limits = {});

}
