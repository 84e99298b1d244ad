#pragma once

#include "MultiColumn/DivisionGraph/PartialIncutSides.h"

#include <optional>

namespace Velmora {

// Whether a path runs between words that belong together more often than it may.
bool HasManyWeakEdges(const CDivisionPath& path);

// How well a path parts an incut from its column: 0 is best, any fault makes it less. None: it doesn't.
std::optional<int> RatePartialIncutPath(const CPartialIncutArea& area, const CDivisionPath& path);

}
