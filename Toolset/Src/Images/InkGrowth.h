#pragma once

#include "Platform/Objects/RasterComponent.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

// The rectangle with the ink that it covers at least half: what a source document says of its text cuts into letters.
inline CSRect GrowByInk(const CSRect& rect, const CRasterComponents& components)
{
    CSRect grown = rect;
    for (const CRasterComponent* component : CollectObjectsInRect(components, rect)) {
        if (GetArea(rect & Inflated(component->GetRect(), 1, 1)) >= GetArea(component->GetRect()) / 2)
            grown |= component->GetRect();
    }
    return grown;
}

}
