#pragma once

#include "BusinessPages/KeyValue/KeyValuePage.h"

namespace Velmora {

// Whether more than a single rule crosses the gap in this row.
inline bool IsGapFilled(const CKeyValuePage& page, int y)
{
    return page.Rows.Gap[y] > 8;
}
// Whether text runs across the gap in this row. There is none where a rule stands in the gap.
inline bool IsCrossingRow(const CKeyValuePage& page, int y)
{
    return IsGapFilled(page, y) && page.Rows.GapRules[y] == 0;
}

// Finds out how far a band of text that crosses the gap reaches up and down from one of its rows: to a long rule, or to
// where keys and values begin.
class CBandEdgesFinder {
public:
    explicit CBandEdgesFinder(const CKeyValuePage& page); // lent

    // The first row of the band that holds this one; not above the limit.
    int FindTop(int row, int limit) const;
    // Behind the last row of the band that holds the row above start; at most the limit.
    int FindBottom(int start, int limit) const;

private:
    bool isKeyValueText(int top, int bottom, bool valuesOnly) const;
    bool isFree(const CSRect& rect) const;

    const CKeyValuePage& page;
    const int reachUp, reachDown; // how many rows are looked at beyond a likely edge
    const int maxBreak;           // rows without crossing text that a band may contain
};

}
