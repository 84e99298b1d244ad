#pragma once

#include "Context/DocumentModelContext.h"
#include "RunningTitles/Hypotheses/RunningTitleHypothesis.h"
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
    // The letters or words that stand below each other like vertical text, anywhere in the region.
    CWords CollectVerticalWords() const;
    // The region without the titles, and without what lies between them and its own left or right side.
    CRegionPtr BuildRegionWithoutRunningTitles(const CSideTitles& titles) const;

private:
    const CDocumentModelContext& context;
    Vtl::CArray<CSRect> ruledAreas; // between parallel horizontal rules, as in forms and tables
};

}
