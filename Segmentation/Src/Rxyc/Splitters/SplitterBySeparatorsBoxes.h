#pragma once

#include "Rxyc/RxycBoxes.h"
#include "Rxyc/RxycSplitRecord.h"

namespace Velmora {

// Makes a child of each box of separators in a block, bounded by its sides, and a last child of the rest.
class CRxycSplitterBySeparatorsBoxes {
public:
    struct COptions {
        TRxycBoxesSet Set = TRxycBoxesSet::Tight;
        // Leaves no holes in the rest: it also loses the strip from a box to its nearest side. A box with words in that
        // strip stays in the rest.
        bool ShouldExpandCutouts = false;
    };

    CRxycSplitterBySeparatorsBoxes(const CRxycBlock& block, const COptions& options) : block(block), options(options) {}

    CRxycSplitRecord Split() const;

private:
    CSeparatorsBoxes findBoxes() const;
    bool isCrossedByText(const CSRect& box) const;

    const CRxycBlock& block;
    const COptions options;
};

}
