#pragma once

#include "Context/DocumentModelContext.h"

namespace Velmora {

// A place where a page of legal paper may be divided.
struct CLegalPageSplit {
    CSRect Rect;                              // white from side to side, or around the rules
    CQuality Quality = CQuality::BestQuality; // how well it divides
};
using CLegalPageSplits = Vtl::CArray<CLegalPageSplit>;

// Finds the white gaps and the rules that divide a page with numbered lines. All in ascending order.
class CLegalPageSplitsFinder {
public:
    // The context is lent. The text height, in pixels, is that of the numbers.
    CLegalPageSplitsFinder(const CDocumentModelContext& context, int textHeight)
        : context(context), textHeight(textHeight)
    {
    }

    // Between rows of the whole region.
    CLegalPageSplits FindHorizontalSplits() const;
    // In the rectangle; the rules come before the gaps.
    CLegalPageSplits FindVerticalSplits(const CSRect& rect) const;

private:
    CLegalPageSplits findGaps(const CSRect& rect, bool isVertical, const CLegalPageSplits& rules) const;
    CLegalPageSplits findVerticalRules(const CSRect& rect) const;
    CQuality rateGap(int thickness) const;
    CQuality rateByCrossingRules(const CSRect& split) const;

    const CDocumentModelContext& context;
    const int textHeight;
};

}
