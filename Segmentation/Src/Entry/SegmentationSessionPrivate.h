#pragma once

#include "Platform/Image/Region.h"
#include "Separators/SeparatorsBoxesBuildingParams.h"
#include "Tables/Hypotheses/TableHypothesesFinderParams.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

namespace Velmora {

// Single steps of the analysis, for hosts that work with the page's objects themselves. Every session has them:
// Vtl::CheckedCast<ISegmentationSessionPrivate>(session). Everything here is in page coordinates.
class ISegmentationSessionPrivate : public virtual Vtl::IObject {
public:
    // The boxes that the black, dotted and gradient separators make in the area; any other kind is an internal error.
    // The boxes point to the given separators.
    virtual CSeparatorsBoxes BuildSeparatorsBoxes(
        const Image::IRegion& area, const CSeparatorsBoxesParams& params, const CSeparatorVariants& separators) = 0;

    // The places in the region where a table may be. Each comes once, and many overlap.
    virtual Vtl::CArray<CSRect> FindTableHypotheses(
        const Image::IRegion& region, const CTableHypothesesFinderParams& params) = 0;
};

}
