#pragma once

#include "Platform/Vantle/Object.h"

namespace Velmora {

// Where to look for tables.
struct CTableHypothesesFinderParams {
    bool IsSeparatorsOnly = false; // only by drawn lines, and not by loose ones
    bool IsExtendedSearch = false; // more kinds of evidence, in a text column
    bool SkipSeparatorHypotheses = false;
    bool SkipColumnHypotheses = false;
    bool SkipWhiteSeparatorHypotheses = false;
    bool SkipWhiteRectHypotheses = false;
    bool IgnoreGradientSeparators = false;
    bool IgnoreInvertedZoneBorders = false;
    int MinGroupSize = -1; // of separators that cross; -1: any

    bool operator==(const CTableHypothesesFinderParams&) const = default;
};

// The same as a host holds it. "Velmora.TableHypothesesFinderParamsClass" is made with the defaults.
class ITableHypothesesFinderParams : public virtual Vtl::IObject, public CTableHypothesesFinderParams {
public:
    virtual Vtl::CPtr<ITableHypothesesFinderParams> Clone() const = 0;
};

}
