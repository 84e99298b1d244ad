#pragma once

#include "Platform/Document/PageObjects.h"
#include "Separators/SplitPoint.h"
#include "TableGrid/SplitPoints/ColumnsSearch.h"

namespace Velmora {

// Finds what may part the columns of a table area: drawn lines, edges of inverted zones, and the white between columns
// of text. Each has a quality that tells how convincing it is.
class CVertTableSplitPointsExtractor {
public:
    // All is lent. The separators are those of the area, of all kinds and both directions; the table columns are sorted
    // by left. Heights in pixels; -1: unknown. In word-profile mode the columns are sought between words instead of
    // lines.
    CVertTableSplitPointsExtractor(const CSRect& tableRect, const Corvaine::IPageObjects& page,
        const CLineFragments& lines, const CSeparatorVariants& separators, int lineHeight, int kernelHeight,
        const CTableColumns& tableColumns, bool isWordProfileMode);

    CSplitPoints Extract() const; // by position

private:
    CSplitPoints extractExplicit(CSeparatorVariants& textDots) const;
    void addSplitPoint(CSeparatorVariant separator, CSplitPoints& splitPoints) const;
    bool isRowOfDots(const CDottedSeparator& separator) const;
    void addDashes(CSplitPoint& splitPoint) const;
    void rateWidths(const CSplitPoints& splitPoints) const;

    const CSeparatorVariants& separators;
    const CColumnsSearch search;
};

}
