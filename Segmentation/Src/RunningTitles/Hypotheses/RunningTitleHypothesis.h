#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Toolset/Src/Geometry/Sides.h"

namespace Velmora {

// What may be a running title, with its quality as the finders see it. Its text isn't read yet.
class CRunningTitleHypothesis : public CRectangularObject {
public:
    CRunningTitleHypothesis(TSide side, const CSRect& rect, bool isVertical, bool isInverted)
        : CRectangularObject(rect), Side(side), IsVertical(isVertical), IsInverted(isInverted)
    {
    }

    const TSide Side; // of the page, where it stands
    // Its text. A title at the left or right may also be horizontal, above or below a vertical one.
    const bool IsVertical;
    const bool IsInverted; // light text on dark ground
    CQuality Quality = CQuality::BestQuality;

    // Only of headers and footers: their lines, lent by those that the search began with.
    CLines Lines;
    bool HasEnclosingZone = false; // the rectangle is that of the dark zone around the lines

    // Only at the left and right: the source document shows that it is text, so it needn't stand in white space.
    bool IsSourceText = false;

    // Of a header or footer.
    int GetMeanLineHeight() const;     // of the lines' kernels
    CSRect GetLinesKernelRect() const; // around the kernels
    int CountRows() const;             // lines side by side make one row
};
using CRunningTitleHypotheses = Vtl::CArray<Vtl::CPtr<CRunningTitleHypothesis>>;

}
