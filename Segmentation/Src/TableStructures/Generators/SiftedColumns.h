#pragma once

#include "Separators/SplitPoint.h"

namespace Velmora {

// The boundaries of columns without the doubtful ones, which are put aside.
struct CSiftedColumns {
    CSplitPoints Kept, Dropped = {};

    // The test takes a split point.
    template<class TTest>
    void DropIf(const TTest& isDoubtful)
    {
        const auto doubtful =
            std::ranges::stable_partition(Kept, [&](const auto& column) { return !isDoubtful(*column); });
        Dropped.insert(Dropped.end(), doubtful.begin(), doubtful.end());
        Kept.erase(doubtful.begin(), doubtful.end());
    }
    // What was dropped at a boundary that is kept adds to it. One that would join two boundaries stays away.
    void RestoreConfirmed(int lineHeight);
};

// Found only as white between texts.
inline bool IsPlainWhiteGap(const CSplitPoint& splitPoint)
{
    return splitPoint.GetTypeMask() == SPT_WhiteGap;
}

// What the plain white gaps of a table must have to part columns, judged by what is usual among them.
class CWhiteGapLimits {
public:
    // The least width is a part of the median width, but at least the given one, in pixels.
    CWhiteGapLimits(const CSplitPoints& columns, int minWidth, int medianDivisor);

    bool IsWeakWhiteGap(const CSplitPoint& column) const;

private:
    int minWidth;
    CQuality minQuality = CQuality::WorstQuality;
};

}
