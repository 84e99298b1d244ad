#pragma once

#include "TableGrid/SplitPoints/ColumnsSearch.h"
#include "Toolset/Src/Numbers/Histogram.h"

namespace Velmora {

// How much text stands in each column of pixels of a table area, and where it leaves white between its columns.
class CColumnProfile {
public:
    // The search is lent. The dots are dotted separators that rather belong to the text.
    CColumnProfile(const CColumnsSearch& search, const CSeparatorVariants& dots);

    CHistogramView GetCells() const { return cells; } // heights in pixels, from the left of the table on

    // On the page, in ascending order; none at the table's sides.
    CIntervals FindGaps() const;

private:
    // An extremum with all columns beside it that are equally high.
    struct CPlateau {
        CSInterval Columns; // of the table
        int Value = 0;
    };
    using CPlateaus = Vtl::CArray<CPlateau>; // peaks and valleys in turn, peaks first and last

    void addText(CProfileBuilder& profile) const;
    bool isNoise(const CLineFragment& line) const;

    CPlateaus findPlateaus() const;
    static Vtl::rational getMeanPeak(const CPlateaus& plateaus);
    void removeWeakPeaks(CPlateaus& plateaus) const;
    bool isWeakPeak(const CPlateau& peak, const CPlateau& valley) const;
    bool isInTableColumn(int x) const;
    void removeWeakValleys(const Vtl::rational& meanPeak, CPlateaus& plateaus) const;
    bool isWeakValley(const CPlateau& valley, const CPlateau& peak, const Vtl::rational& meanPeak) const;
    bool hasWhiteSeparators(CSInterval columns) const;
    CSInterval snapToTableColumns(CSInterval gap) const;

    const CColumnsSearch& search;
    const int unit; // a usual height of the text, for widths and distances
    Vtl::CArray<int> cells;
};

}
