#pragma once

#include "Toolset/Src/Numbers/Histogram.h"

#include <optional>

// The peaks and valleys of a profile. Ranges and indices are meant as in Histogram.h; an empty range has none of
// either.

namespace Velmora {

// The last cell before the profile, rising (or falling) from the start of the range, turns. Level stretches don't end a
// run. -1: it never turns.
int HistogramFindMonotoneRunEnd(CHistogramView histogram, int from, int to, bool isAscending);

enum class TExtremum { Minimum, Maximum };

struct CHistogramExtremum {
    int Position = 0;
    TExtremum Kind = TExtremum::Minimum;
    bool operator==(const CHistogramExtremum&) const = default;
};

// The ends of runs that rise and fall in turn. The first and the last are of the given kinds, and for that may be the
// first and the last cell. None when the first run never turns.
Vtl::CArray<CHistogramExtremum> HistogramFindMonotoneRuns(
    CHistogramView histogram, int from, int to, TExtremum first, TExtremum last);

struct CHistogramPeak {
    int Position = 0;
    int Value = 0;
    bool operator==(const CHistogramPeak&) const = default;
};

// Where a rise turns into a fall; of a flat top, its last cell. Padding lets the ends of the range be peaks, too.
Vtl::CArray<CHistogramPeak> HistogramFindLocalMaxima(CHistogramView histogram, int from, int to, bool padWithZeros);

struct CHistogramValley {
    int LeftPeak = 0, Position = 0, RightPeak = 0; // one of the peaks is the first maximum of the range
    bool operator==(const CHistogramValley&) const = default;
};

// The valley that lies deepest below the lower of its peaks. Of equally deep ones that with the widest bottom, whose
// middle is the position; then one left of the maximum; then the outer one.
std::optional<CHistogramValley> HistogramFindDeepestValley(CHistogramView histogram, int from, int to);

}
