#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Separators/SplitPoint.h"
#include "Separators/UnderlineExpert.h"

namespace Velmora {

struct CHorzTableSplitPointsOptions {
    bool IsExplicitOnly = false;    // no white gaps
    bool IsDottedRowsMode = false;  // rows may be parted by dots alone
    bool IsSingleTableMode = false; // gaps that are too high for one boundary are split
    bool IsSourceText = false;
};

// Finds what may part the rows of a table area: drawn lines, edges of filled bands and of inverted zones, and the white
// between rows of words.
class CHorzTableSplitPointsExtractor {
public:
    // All is lent. The separators are those of the area, of all kinds and both directions. Line height in pixels; -1:
    // unknown.
    CHorzTableSplitPointsExtractor(const CSRect& tableRect, const CPageContent& content, const CLineFragments& lines,
        const CSeparatorVariants& separators, int lineHeight, const CHorzTableSplitPointsOptions& options = {});

    // The explicit ones by top, then the white ones by top.
    CSplitPoints Extract() const;

private:
    CSplitPoints extractExplicit() const;
    CSplitPoints extractWhite(int explicitCount) const;

    bool belongsToText(CSeparatorVariant separator) const;
    bool isTextLike(const CDottedSeparator& separator) const;
    bool isFilledBand(const CBlackSeparator& separator) const;
    void addSplitPoints(CSeparatorVariant separator, CSplitPoints& splitPoints) const;
    bool continuesSplitPoint(CSeparatorVariant separator, const CSplitPoints& splitPoints) const;

    void addDashes(CSplitPoint& splitPoint) const;
    bool isDashAtVerticalRule(const CSRect& rect) const;
    Vtl::CArray<CSRect> collectWords() const;

    const CSRect tableRect;
    const CPageContent& content;
    const CLineFragments& lines;
    const CSeparatorVariants& separators;
    const int lineHeight;
    const CHorzTableSplitPointsOptions options;
    const CUnderlineExpert underlineExpert;
};

}
