#pragma once

#include "Platform/Objects/LineFragment.h"
#include "Text/RunningTitleDocumentModelObject.h"
#include "Toolset/Src/Geometry/Sides.h"

namespace Velmora {

// A possible running title. Its finder tells where it lies and what speaks against it; then it is read, and once its title
// is there, nothing changes any more, for several sets of titles share it.
class CRunningTitleHypothesis : public CRectangularObject {
public:
    CRunningTitleHypothesis(TSide side, bool isVertical) : Side(side), IsVertical(isVertical) {}

    const TSide Side;      // of the page
    const bool IsVertical; // runs up or down the page. Beside such a title, a short horizontal one may stand at its side
    bool IsInverted = false;
    CQuality Quality = CQuality::BestQuality;

    // Of headers and footers: the lines that they take up, and whether the rectangle includes the dark zone around them.
    Vtl::CArray<const CLineFragment*> Lines;
    bool IsZoneAttached = false;
    // Of side titles: what the page has already recognised as vertical text. It needn't stand apart to be a title.
    CSRect KnownTextRect;

    // Set when the title has been read.
    Vtl::CPtr<const CRunningTitleDocumentModelObject> Title;
    bool IsConfirmed = false; // good enough to leave no doubt
};

using CRunningTitleHypotheses = Vtl::CArray<Vtl::CPtr<CRunningTitleHypothesis>>;

}
