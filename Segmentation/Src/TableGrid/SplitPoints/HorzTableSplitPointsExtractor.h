#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Separators/SplitPoint.h"

namespace Velmora {

struct CHorzTableSplitPointsOptions {
    bool IsExplicitOnly = false;    // no white gaps
    bool IsDottedRowsMode = false;  // rows may be parted by dots alone
    bool IsSingleTableMode = false; // gaps that are too high for one boundary are split
    bool IsTextTypeTwo = false;
};

// Finds what may part the rows of a table area: drawn lines, edges of filled bands and of inverted zones, and the white
// between rows of words.
class CHorzTableSplitPointsExtractor {
public:
    // All is lent. The separators are those of the area, of all kinds and both directions. Line height in pixels; -1: unknown.
    CHorzTableSplitPointsExtractor(const CSRect& tableRect, const CPageContent& content, const CLineFragments& lines,
        const CSeparatorVariants& separators, int lineHeight, const CHorzTableSplitPointsOptions& options = {});

    // The explicit ones by top, then the white ones by top.
    CSplitPoints Extract() const;
};

}
