#pragma once

#include "Tables/Extraction/AnalysedTable.h"
#include "Toolset/Src/DocumentModelObject.h"

namespace Velmora {

// Decides between two tables that want the same place on the page: many votes add up.
class CTableHypothesesComparator {
public:
    // The region is the one in which tables are sought.
    CTableHypothesesComparator(const CPagePtr& page, const CSRect& regionRect, bool isInTextColumn);

    bool IsFirstBetter(const CAnalysedTable& first, const CAnalysedTable& second) const; // also when they are equal

private:
    const CPagePtr page;
    const CSRect regionRect;
    const bool isInTextColumn;
};

}
