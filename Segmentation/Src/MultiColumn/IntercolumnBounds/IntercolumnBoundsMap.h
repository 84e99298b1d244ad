#pragma once

#include "MultiColumn/ColumnedRegion.h"
#include "MultiColumn/IntercolumnBounds/IntercolumnBoundCreator.h"

#include <map>

namespace Velmora {

// The bounds between the columns of a region, found when they are first asked for. Different numbers of columns have
// borders in common, and what was sought near one place isn't sought again.
class CIntercolumnBoundsMap {
public:
    // The region must outlive the map.
    explicit CIntercolumnBoundsMap(const CColumnedRegion& region);

    // A good bound near x, inside the interval, which lies inside the working rectangle; null: there is none. It may be
    // changed, and is found so from then on.
    CIntercolumnsBound* FindBound(int x, CSInterval interval);

private:
    std::optional<CIntercolumnsBound> createBound(int x, const CSRect& window) const;

    const CColumnedRegion& region;
    const CGapScale scale;
    std::map<int, std::optional<CIntercolumnsBound>> bounds; // by x; none: there is no bound
};

}
