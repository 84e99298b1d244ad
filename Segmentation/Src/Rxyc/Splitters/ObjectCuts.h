#pragma once

#include "Rxyc/Splitters/ObjectGaps.h"

namespace Velmora {

// The second half of the splitter by objects: makes rated cuts of one direction in the gaps that were found.
class CObjectCutsMaker {
public:
    // Both are lent.
    CObjectCutsMaker(const CRxycBlock& block, const CObjectGapsFinder& gapsFinder, bool isVertical)
        : block(block), gapsFinder(gapsFinder), isVertical(isVertical)
    {
    }

    // One in each gap, in its middle unless there is ink.
    CSplitPoints MakeInnerCuts(const CIntervals& gaps) const;
    // One in each margin that holds something well apart from the text, as near to the text as can be.
    CSplitPoints MakeMarginCuts(const CIntervals& margins) const;

private:
    Vtl::CPtr<CSplitPoint> makeCut(const CSRect& rect) const;
    CQuality calculateQuality(const CSRect& rect) const;
    void avoidInk(CSplitPoint& cut) const;

    const CRxycBlock& block;
    const CObjectGapsFinder& gapsFinder;
    const bool isVertical;
};

}
