#pragma once

#include "Platform/Vantle/BitSet.h"
#include "Toolset/Src/Geometry/RectOrders.h"

#include <functional>

// Settles which of several things stay that were found in each other's place, when they can only be compared in pairs.

namespace Velmora {

// Asks about the things with two indices.
using CPairQuestion = std::function<bool(int first, int second)>;

// Each thing meets its rivals, first the one with which it has the largest area in common, until it has lost or is
// alone. Whoever was beaten comes back if none of those that beat it is left beside it, and competes again. So no two
// winners are rivals, and each loser has one among them.
Vtl::CDynamicBitSet FindWinners(
    const Vtl::CArray<CSRect>& rects, const CPairQuestion& areRivals, const CPairQuestion& isFirstBetter);

// The same for things with rectangles. The others stay in their order.
template<class T>
void RemoveLosers(Vtl::CArray<T>& things, const CPairQuestion& areRivals, const CPairQuestion& isFirstBetter)
{
    Vtl::CArray<CSRect> rects;
    for (const T& thing : things)
        rects.Add(GetRectOf(thing));
    const Vtl::CDynamicBitSet winners = FindWinners(rects, areRivals, isFirstBetter);
    Vtl::CArray<T> winningThings;
    for (int i = winners.Next(-1); i != -1; i = winners.Next(i))
        winningThings.Add(std::move(things[i]));
    things = std::move(winningThings);
}

}
