#pragma once

#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// Separators that are looked up by their place, and can be taken out one by one. Answers keep the given order.
class CSeparatorsPool {
public:
    explicit CSeparatorsPool(CSeparatorVariants separators);

    // Those that overlap the place.
    CSeparatorVariants Find(const Vtl::CRect& place) const;
    CSeparatorVariants FindInRows(int top, int bottom) const { return Find({INT_MIN, top, INT_MAX, bottom}); }

    // False if it was gone already.
    bool Take(CSeparatorVariant separator);

private:
    CSeparatorVariants separators; // by their indices in the map; empty: taken
    CRectangularAreasMapBody map;
};

}
