// Whatever stands alone at the upper or lower side of the page may be a title, and takes in the lines that continue it.
// Then all that lies around it is held against it, if it makes the title look like a part of the body. What falls below
// half of the full quality goes; its lines count as body from then on, which may bring down others.

#include "RunningTitles/Hypotheses/RunningTitleHypothesesFinder.h"

#include "RunningTitles/Hypotheses/TitleMerger.h"
#include "RunningTitles/Hypotheses/TitleNeighbourhood.h"
#include "RunningTitles/Hypotheses/TitlePenalties.h"
#include "RunningTitles/Hypotheses/TitleSelection.h"

namespace Velmora {

CHeadersAndFooters FindHeadersAndFooters(const CRunningTitlesArea& area)
{
    CUsedLines usedLines;
    CRunningTitleHypotheses lists[] = {
        FindTitlesAtBorder(S_Top, area, usedLines), FindTitlesAtBorder(S_Bottom, area, usedLines)};
    // Each step sees what the one before has left of both.
    const auto forBoth = [&](const auto& step) {
        for (CRunningTitleHypotheses& titles : lists)
            step(titles);
    };
    const auto removeWeak = [&](auto& titles) { RemoveWeakTitles(titles, area, usedLines); };

    const CTitleMerger merger(area);
    forBoth([&](auto& titles) { merger.MergeNeighbours(titles); });

    PenalizeByWhiteChannels(lists, area);
    forBoth([&](auto& titles) { PenalizeBySurroundingWords(titles, area); });
    forBoth([&](auto& titles) { PenalizeByTablesAndBoxes(titles, area); });
    forBoth(removeWeak);
    forBoth([&](auto& titles) { PenalizeByNeighbourhood(titles, area, usedLines); });
    forBoth([&](auto& titles) { RemoveFormFields(titles, area, usedLines); });
    forBoth(removeWeak);
    forBoth([&](auto& titles) { PenalizeByBorderBands(titles, area, usedLines); });
    forBoth(removeWeak);

    forBoth([&](auto& titles) { OrderAndSuppress(titles, area); });
    return {std::move(lists[0]), std::move(lists[1])};
}

}
