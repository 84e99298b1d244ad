#pragma once

#include "Platform/Vantle/Object.h"
#include "Platform/Vantle/Rational.h"

namespace Velmora {

// How boxes of separators are looked for. Lengths are in points.
struct CSeparatorsBoxesParams {
    // Separators in one line that are closer than this make one side, and sides whose ends are so close make a corner.
    // With ShouldUseCorners it is instead the distance that the corners of a box must exceed.
    Vtl::rational MaxGap{19, 2};
    Vtl::rational MinBoxWidth = 8, MinBoxHeight = 7;
    bool ShouldAllowMissingSide = false;
    bool ShouldKeepOverlappingBoxes = false; // also those that share a separator
    bool ShouldKeepCrossedBoxes = false;     // those that a separator runs into or out of

    // Looks for corners between single separators instead of joining them to sides. Of the above only MaxGap counts
    // then.
    bool ShouldUseCorners = false;
    Vtl::rational MaxCornerDistance{19, 2}; // between the two separators of such a corner

    bool operator==(const CSeparatorsBoxesParams&) const = default;
};

// The same as a host holds it. "Velmora.SeparatorsBoxesBuildingParamsClass" is made with the defaults.
class ISeparatorsBoxesBuildingParams : public virtual Vtl::IObject, public CSeparatorsBoxesParams {
public:
    virtual Vtl::CPtr<ISeparatorsBoxesBuildingParams> Clone() const = 0;
};

}
