#pragma once

#include "Platform/Objects/LineFragment.h"

namespace Velmora {

// What white gaps are looked for between: a word, a line or a bare rectangle, such as a wall. The fragment is lent.
class CSeparatedObject : public CRectangularArea {
public:
    // With the kernel only, the tall letters and tails of neighbouring lines don't close a gap.
    CSeparatedObject(const CWordFragment& word, bool useKernel) : CRectangularArea(rectOf(word, useKernel)), Word(&word)
    {
    }
    CSeparatedObject(const CLineFragment& line, bool useKernel) : CRectangularArea(rectOf(line, useKernel)), Line(&line)
    {
    }
    explicit CSeparatedObject(const CSRect& rect) : CRectangularArea(rect) {}

    // At most one is set.
    const CWordFragment* Word = nullptr;
    const CLineFragment* Line = nullptr;

private:
    template<class TFragment>
    static CSRect rectOf(const TFragment& fragment, bool useKernel)
    {
        const CSRect kernel = useKernel ? fragment.CalculateRoughKernelRect() : CSRect();
        return kernel.IsEmpty() ? fragment.GetRect() : kernel;
    }
};

}
