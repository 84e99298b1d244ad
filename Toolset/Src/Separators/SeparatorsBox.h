#pragma once

#include "Toolset/Src/Geometry/Sides.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

#include <array>

namespace Velmora {

// The separators along one side of a box. A missing side has none, but may have the rectangle where it would be.
struct CSeparatorsBoxSide {
    CSRect Rect;
    CSeparatorVariants Separators;

    bool Contains(CSeparatorVariant separator) const;
    CSeparatorKinds GetKinds() const;
    void UpdateRectFromSeparators(); // to their union
};

// A rectangle of the page with the separators that frame it.
struct CSeparatorsBox {
    CSRect Rect;
    std::array<CSeparatorsBoxSide, 4> Sides; // by TSide

    // What lies inside the rectangles of the sides; may be empty.
    CSRect GetInnerRect() const;
    bool HasSeparator(CSeparatorVariant separator) const;
    int GetSidesCount() const; // of those with separators
    CSeparatorKinds GetKinds() const;
    // How many pixels of the perimeter have a separator along them.
    int CalculateSidesCoverage() const;
};

using CSeparatorsBoxes = Vtl::CArray<CSeparatorsBox>;

}
