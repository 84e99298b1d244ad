#pragma once

#include "Platform/Objects/LineFragment.h"
#include "Rxyc/RxycSplitRecord.h"

namespace Velmora {

// Makes an inverted child of each inverted zone that reaches into a block, and a last child of the rest. None of them
// has bounding split points.
class CRxycSplitterByInversion {
public:
    explicit CRxycSplitterByInversion(const CRxycBlock& block) : block(block) {}

    CRxycSplitRecord Split() const;
    // Takes only the zones that wholly contain one of the inverted lines.
    CRxycSplitRecord SplitByLineFragments(const CLineFragments& lines) const;

private:
    using CZones = Vtl::CArray<const CInvertedZone*>;

    CZones collectZones() const;
    CRxycSplitRecord splitByZones(const CZones& zones) const;

    const CRxycBlock& block;
};

}
