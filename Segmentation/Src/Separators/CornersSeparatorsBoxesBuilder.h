#pragma once

#include "Toolset/Src/Separators/SeparatorsBox.h"

namespace Velmora {

// Finds boxes by their corners, the places where the ends of a horizontal and a vertical separator meet. Three corners
// are enough, and a side may have gaps of any length. Of boxes that share a separator the best framed one stays.
class CCornersSeparatorsBoxesBuilder {
public:
    // The corners of a box are more than minCornerSeparation pixels apart, the separators of a corner at most
    // maxCornerDistance.
    CCornersSeparatorsBoxesBuilder(
        CSeparatorVariants horizontal, CSeparatorVariants vertical, int minCornerSeparation, int maxCornerDistance)
        : separators{std::move(horizontal), std::move(vertical)},
          minCornerSeparation(minCornerSeparation),
          maxCornerDistance(maxCornerDistance)
    {
    }

    // The worst framed first. None where the corners combine in too many ways, as in a large grid of single cells.
    CSeparatorsBoxes BuildBoxes() const;

private:
    const CSeparatorVariants separators[2]; // horizontal, vertical
    const int minCornerSeparation, maxCornerDistance;
};

}
