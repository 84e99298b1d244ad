#pragma once

#include "MultiColumn/ColumnedRegion.h"

namespace Velmora {

// White that runs down between columns of text, though it may be interrupted by headlines.
class CWhiteCorridors {
public:
    // In this part of the page. The region is lent.
    CWhiteCorridors(const CColumnedRegion& region, const CSRect& bounds);

    // The numbers of equal columns of the rectangle, which lies in the bounds, that have corridors between them and
    // text inside. Those to skip aren't tried.
    CColumnsCounts FindCounts(const CSRect& rect, CColumnsCounts skipped) const;

private:
    // Sums over the columns of pixels to the left of each.
    using CSums = Vtl::CArray<int>;
    CSums markCorridors(int minLength, int width) const;
    bool areColumnsParted(const CSums& marks, const CSRect& rect, int count) const;
    bool areColumnsFilled(const CSums& marks, const CSRect& rect, int count, const Vtl::rational& minShare) const;
    int countMarks(const CSums& marks, int from, int to) const; // from <= to

    const CColumnedRegion& region;
    const CSInterval columns;
    Vtl::CArray<int> lengths; // of the longest white run in each column of pixels
};

}
