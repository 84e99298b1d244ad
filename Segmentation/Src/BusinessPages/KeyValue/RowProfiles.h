#pragma once

#include "Toolset/Src/Numbers/Histogram.h"

namespace Velmora {

struct CKeyValueText;

// How much stands in each row of a page, in some of its columns. Rows are y on the page, from the top of the profile to
// its bottom; of an empty range all may be asked.
class CRowProfile {
public:
    CRowProfile() = default;
    CRowProfile(int top, Vtl::CArray<int> counts) : top(top), counts(std::move(counts)) {}

    int operator[](int y) const { return counts[y - top]; }

    // None: to.
    int FindFirstFilled(int from, int to) const
    {
        return HistogramFindFirstNotEqual(counts, from - top, to - top, 0) + top;
    }
    int FindFirstWhite(int from, int to) const
    {
        return HistogramFindFirstEqual(counts, from - top, to - top, 0) + top;
    }
    // None: from - 1.
    int FindLastFilled(int from, int to) const
    {
        return HistogramFindLastNotEqual(counts, from - top, to - top, 0) + top;
    }
    int FindLastWhite(int from, int to) const
    {
        return HistogramFindLastNotGreater(counts, from - top, to - top, 0) + top;
    }
    bool IsWhite(int from, int to) const { return FindFirstFilled(from, to) >= to; }

private:
    int top = 0;
    Vtl::CArray<int> counts;
};

// Text counts by its length and quality, vertical rules count 8.
struct CRowProfiles {
    CRowProfile Gap;      // what crosses the gap between keys and values
    CRowProfile GapRules; // only the rules that stand in the gap or at its sides
    CRowProfile Keys, Values;
    CRowProfile Inner; // all but what ends within a line height of the text's sides
};

CRowProfiles BuildRowProfiles(const CKeyValueText& text, const CSRect& gap);

}
