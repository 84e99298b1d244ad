#pragma once

#include "Pictures/ComplexPictureSeeds.h"
#include "Rxyc/RxycCoverage.h"
#include "Toolset/Src/Geometry/Intervals.h"

namespace Velmora {

// Finds where an area can be cut around its pictures: white gaps that run right across it, beside a picture. What the
// finder is given is lent, and must outlive it.
class CPictureGapsFinder {
public:
    // The obstacles are further places that no gap may cross. The blocks of the coverage tell where text is.
    CPictureGapsFinder(
        const CComplexPictureSearchContext& area, const Vtl::CArray<CSRect>& obstacles, const CRxycCoverage& coverage)
        : area(area), obstacles(obstacles), coverage(coverage)
    {
    }

    // Rows or columns, in ascending order. Gaps between rows may be told not to part the lines of one text. At least
    // one of the pictures, if there are any, lies in the area.
    CIntervals FindRowGaps(const Vtl::CArray<CSRect>& pictures, bool canPartLines) const;
    CIntervals FindColumnGaps(const Vtl::CArray<CSRect>& pictures) const;

private:
    struct CGap {
        CSInterval Range;
        bool IsBlocked = false; // by a picture of the source document
    };

    CIntervals findRowGaps(CSInterval rows, bool canPartLines) const;
    Vtl::CArray<CSRect> collectObstacles(const CSRect& place) const;
    CIntervals findWhiteRows(CSInterval rows) const;
    CIntervals findWhiteColumns(const CIntervals& pictures) const;
    CGap trimByXPictures(CSInterval gap, bool isVertical) const;
    bool isMostlyInside(const CWordFragment& xPicture) const;
    CIntervals chooseGaps(const Vtl::CArray<CGap>& gaps) const;
    int getMinGap() const;

    const CComplexPictureSearchContext& area;
    const Vtl::CArray<CSRect>& obstacles;
    const CRxycCoverage& coverage;
};

// Whether the place is the white between two lines of one text block.
bool IsInterlineGap(const CSRect& place, const CRxycCoverage& coverage);

}
