#pragma once

#include "Toolset/Src/Numbers/Histogram.h"

namespace Velmora {

// Finds the white between the rows of a table from the places that its words fill. A few words may stand between two
// rows.
class CRowGapsFinder {
public:
    CRowGapsFinder(const CSRect& tableRect, const Vtl::CArray<CSRect>& words, int lineHeight);

    // Ranges of rows on the page, in ascending order; none at the table's top or bottom.
    CIntervals Find() const;
    // Cuts gaps in two where a faint row of text stands in a gap that is higher than a row. At least two gaps.
    void SplitHighGaps(CIntervals& gaps) const;

private:
    CIntervals splitGap(CSInterval gap, int rowHeight) const;

    const CSRect tableRect;
    const int lineHeight;
    // One value a row of pixels, from the top of the table on.
    Vtl::CArray<int> coverage;         // pixels that words cover
    Vtl::CArray<int> weightedCoverage; // the same, a word counting more the further in it the row lies
};

}
