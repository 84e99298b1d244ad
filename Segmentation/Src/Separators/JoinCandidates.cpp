/*
 * Keeps the set of free rectangles near the growing group up to date. A new group searches its
 * whole reach; each addition searches only the strips by which the reach grew, since what was
 * found earlier is still in the set.
 */
#include "Separators/JoinCandidates.h"

#include <utility>

namespace Velmora {

void CJoinCandidates::StartGroup(int number, const CSRect& groupReach)
{
    isTaken[number] = true;
    near.clear();
    reach = groupReach;
    lookAt(reach);
}

void CJoinCandidates::AddToGroup(int number, const CSRect& groupReach)
{
    isTaken[number] = true;
    // Needed because lookAt only inserts: a taken number would otherwise stay a candidate.
    near.erase(number);
    const CSRect old = std::exchange(reach, groupReach);
    if (reach.left < old.left)
        lookAt({reach.left, reach.top, old.left, reach.bottom});
    if (reach.right > old.right)
        lookAt({old.right, reach.top, reach.right, reach.bottom});
    if (reach.top < old.top)
        lookAt({reach.left, reach.top, reach.right, old.top});
    if (reach.bottom > old.bottom)
        lookAt({reach.left, old.bottom, reach.right, reach.bottom});
}

void CJoinCandidates::lookAt(const CSRect& place)
{
    for (const int number : rects.Find(place))
        if (!isTaken[number])
            near.insert(number);
}

}
