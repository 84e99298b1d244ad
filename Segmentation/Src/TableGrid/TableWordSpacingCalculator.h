#pragma once

#include "Separators/SplitPoint.h"
#include "Toolset/Src/Geometry/SeparatedObject.h"
#include "Toolset/Src/Geometry/WhiteRects.h"

namespace Velmora {

// Tells the usual distance between words from the gaps between columns, given where the columns may end.
class CTableWordSpacingCalculator {
public:
    // Text height in pixels; -1: unknown.
    CTableWordSpacingCalculator(
        const CSRect& tableRect, int textHeight, int resolution, Vtl::CArray<CSeparatedObject> words);
    // The gaps point into the words.
    CTableWordSpacingCalculator(const CTableWordSpacingCalculator&) = delete;
    CTableWordSpacingCalculator& operator=(const CTableWordSpacingCalculator&) = delete;

    // In pixels, above 0 but for tiny text. Gaps that a vertical split point runs through don't count.
    int Calculate(const CSplitPoints& vertSplitPoints) const;

private:
    using CGap = CWhiteRect<CSeparatedObject>;
    CQuality calculateQuality(const CGap& gap) const;

    const CSRect tableRect;
    const int textHeight;
    const Vtl::CArray<CSeparatedObject> words;
    const Vtl::CArray<CGap> gaps;
};

}
