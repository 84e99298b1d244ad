#pragma once

#include "MultiColumn/IntercolumnBounds/GapTracer.h"
#include "MultiColumn/IntercolumnBounds/IntercolumnsBound.h"

#include <optional>

namespace Velmora {

// Makes the bound between two columns that meet near x, inside the area: along a long rule if there is one, else
// through the white between the words. None: there is no way for it.
std::optional<CIntercolumnsBound> CreateIntercolumnBound(
    int x, const CSRect& area, const CGapSurroundings& surroundings, const CGapScale& scale);

}
