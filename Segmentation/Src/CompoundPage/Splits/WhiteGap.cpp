#include "CompoundPage/Splits/WhiteGap.h"

#include <ranges>
#include <span>

// The intruders part the gap into white stretches. The white gap runs from the first of them to the last, whatever
// stands between, after narrow stretches at both edges were given up for a wide one behind them: in turn, the narrowest
// first.

namespace Velmora {

namespace {

CIntervals findWhiteStretches(CSInterval gap, CIntervals intruders)
{
    ClipIntervals(gap, intruders);
    IntervalsSortAndUniteClose(intruders, 0);
    intruders.insert(intruders.begin(), {gap.start, gap.start});
    intruders.Add({gap.end, gap.end});
    CIntervals stretches = GetIntervalsGaps(intruders);
    DeleteEmptyIntervals(stretches);
    return stretches;
}

// How many stretches an edge gives up; they are passed from that edge inwards.
int countNarrowStretches(const auto& stretches, int maxLength)
{
    const int length = stretches.front().Length();
    if (length > maxLength)
        return 0;
    const auto wide =
        std::ranges::find_if(stretches, [&](CSInterval stretch) { return stretch.Length() > 2 * length; });
    return wide == stretches.end() ? 0 : static_cast<int>(wide - stretches.begin());
}

}

CSInterval FindWhiteGap(CSInterval gap, CIntervals intruders, int interlineGap)
{
    const CIntervals stretches = findWhiteStretches(gap, std::move(intruders));
    if (stretches.empty())
        return {};

    std::span white = stretches;
    const int limit = std::min((white.back().end - white.front().start) / 2, 2 * interlineGap);
    for (int maxLength = interlineGap / 2; maxLength < limit; ++maxLength) {
        while (const int count = countNarrowStretches(white, maxLength))
            white = white.subspan(count);
        while (const int count = countNarrowStretches(white | std::views::reverse, maxLength))
            white = white.first(white.size() - count);
    }
    return {white.front().start, white.back().end};
}

}
