#pragma once

#include "Context/DocumentModelContext.h"
#include "RunningTitles/Hypotheses/RunningTitleHypothesis.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

struct CSideTitles {
    CRunningTitleHypotheses Left, Right;
};

// Finds the titles that run up or down the left and right side of a region, and short ones right above or below them.
class CVerticalRunningTitleHypothesesFinder {
public:
    // The context is lent: it must outlive the finder.
    explicit CVerticalRunningTitleHypothesesFinder(const CDocumentModelContext& context);

    // The lines are those that headers and footers are sought among.
    CSideTitles FindHypotheses(const CLineFragments& lines) const;
    // Those of the region, but for those of tables and forms.
    CWords CollectVerticalWords() const;

private:
    CRunningTitleHypotheses findBySourceText(TSide side) const;
    Vtl::CPtr<CRunningTitleHypothesis> findStackedTitle(const CRunningTitleHypothesis& title, int margin) const;
    CRunningTitleHypotheses findByVerticalLines(TSide side, const CLineFragments& horizontalLines) const;
    CWords collectWordsInside(const CWordFragments& words, const CSRect& rect) const;
    bool isInRuledColumns(const CSRect& rect) const;

    const CDocumentModelContext& context;
    const CPageContent& content;
    const CIntervals ruledColumns; // those of forms and tables, where vertical text is no title
};

}
