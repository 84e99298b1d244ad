#pragma once

#include "Separators/RectsIndex.h"

#include <set>
#include <vector>

namespace Velmora {

// For joining a list of rectangles to groups, one group after the other: knows which of them are still free and lie
// within reach of the group that is growing. Each step looks only at what the reach has gained, so a line of many
// stretches costs no more than its stretches.
class CJoinCandidates {
public:
    static constexpr int None = -1;

    template<class TItems, class TGetRect>
    CJoinCandidates(const TItems& items, const TGetRect& getRect) : rects(items, getRect), isTaken(rects.Size())
    {
    }

    bool IsTaken(int number) const { return isTaken[number]; }
    // The highest number below the limit that is free, within reach and accepted; or None.
    template<class TAccept>
    int FindLast(int limit, const TAccept& accept) const
    {
        const auto found = std::find_if(std::reverse_iterator(near.lower_bound(limit)), near.crend(), accept);
        return found == near.crend() ? None : *found;
    }

    // Both take the rectangle of that number. The reach of a group never shrinks.
    void StartGroup(int number, const CSRect& groupReach);
    void AddToGroup(int number, const CSRect& groupReach);

private:
    void lookAt(const CSRect& place);

    const CRectsIndex rects;
    std::vector<bool> isTaken;
    CSRect reach;
    std::set<int> near;
};

}
