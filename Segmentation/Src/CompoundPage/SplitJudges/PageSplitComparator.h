#pragma once

#include "Context/DocumentModelContext.h"

namespace Velmora {

class CPageArea;
class CPageSplit;

// Tells which of two splits of one area is the better one.
class CPageSplitComparator {
public:
    // The context and the area are lent.
    CPageSplitComparator(const CDocumentModelContext& context, const CPageArea& area);

    bool IsFirstBetter(const CPageSplit& first, const CPageSplit& second) const;

private:
    const CDocumentModelContext& context;
    const CPageArea& area;
};

}
