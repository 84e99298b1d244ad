#pragma once

#include "RunningTitles/Hypotheses/RunningTitleHypothesis.h"
#include "RunningTitles/Hypotheses/RunningTitlesArea.h"

namespace Velmora {

// Joins the pieces of headers and footers that stand side by side.
class CTitleMerger {
public:
    explicit CTitleMerger(const CRunningTitlesArea& area);

    // All are of one side; they are left ordered by their left.
    void MergeNeighbours(CRunningTitleHypotheses& titles) const;

private:
    void attachInvertedZone(CRunningTitleHypothesis& title) const;
    bool canMerge(const CRunningTitleHypothesis& a, const CRunningTitleHypothesis& b) const;
    void penalizeByWhiteSeparators(CRunningTitleHypothesis& title, const CRunningTitleHypothesis& neighbour) const;

    const CRunningTitlesArea& area;
    CWhiteSeparators whiteSeparators; // upright ones in the region
};

}
