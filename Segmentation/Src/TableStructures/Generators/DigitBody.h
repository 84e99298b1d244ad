#pragma once

#include "TableStructures/Generators/StructureCreation.h"

namespace Velmora {

// The part of a table that may hold nothing but figures: below its head, above its totals, and right of the titles of
// its rows.
class CDigitBody {
public:
    // The parameters are lent.
    CDigitBody(const CTableStructuresGeneratorsCommonParams& params, const CSRect& rect) : params(params), rect(rect) {}

    // Figures stand close together: what parts their columns shows between the words of the body alone. A gap at the
    // boundary of the titles, which may be null, takes its place.
    void AddWhiteGaps(const Vtl::CPtr<CSplitPoint>& titlesBoundary, CSplitPoints& columns) const;
    // The lines of the whole table, those of the body cut at the columns.
    Vtl::CPtr<CLineFragments> SplitLines(const CSplitPoints& columns) const;
    // Whether the text of the body is much shorter than that around it, and few words stand in a cell.
    bool HasDigits(const CLineFragments& splitLines, const CSplitPoints& rows, const CSplitPoints& columns) const;

private:
    Vtl::CPtr<CLineFragments> splitLinesIntoWords() const;
    CSplitPoints findWhiteGaps() const;
    bool isOccupiedByText(const CSRect& strip, const CLineFragments& lines) const;
    int countStrips(const CSplitPoints& splitPoints, bool isVertical) const;

    const CTableStructuresGeneratorsCommonParams& params;
    const CSRect rect;
};

}
