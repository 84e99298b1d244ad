#pragma once

#include "Rxyc/RxycSplitRecord.h"

namespace Velmora {

// Where cut-outs have left a block in parts that don't touch, makes a child of each.
class CRxycSplitterByRegionParts {
public:
    explicit CRxycSplitterByRegionParts(const CRxycBlock& block) : block(block) {}

    CRxycSplitRecord Split() const;

private:
    const CRxycBlock& block;
};

}
