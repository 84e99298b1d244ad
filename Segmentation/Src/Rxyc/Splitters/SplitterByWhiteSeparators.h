#pragma once

#include "Rxyc/RxycSplitRecord.h"

namespace Velmora {

// Cuts a block into columns along the page's vertical white separators that run through nearly all of its text, and
// cross no text, rule or inverted zone when drawn out to its full height.
class CRxycSplitterByWhiteSeparators {
public:
    explicit CRxycSplitterByWhiteSeparators(const CRxycBlock& block) : block(block) {}

    CRxycSplitRecord Split() const;

private:
    bool isInner(const CWhiteSeparator& separator) const;
    bool dividesBlock(const CSplitPoint& splitPoint) const;
    int getLineStep() const;

    const CRxycBlock& block;
};

}
