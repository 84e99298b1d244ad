#pragma once

#include "TableGrid/Structure/TableHeaderStructure.h"
#include "TableHeaders/Dendritic/RankedChoices.h"

namespace Velmora {

// Where the head of a table ends: splits are named by the index of their horizontal split point, below which the body
// begins.
class CHeaderBodySplitsComparator {
public:
    // There is a horizontal split point.
    explicit CHeaderBodySplitsComparator(const CTableHeaderAnalysisCommonParams& params);

    // From -100 to 100; above 0: the head ends at a rather than at b.
    int Compare(int a, int b) const;

private:
    struct CSplit {
        int Merit = 0;      // columns that end there, less the text that is cut
        int RuledCount = 0; // split points drawn from side to side, from the top to here
        bool IsRuled = false, IsExplicit = false;
        int Thickness = 0, ExplicitLength = 0;
    };

    const int tableWidth;
    int medianThickness;
    Vtl::CArray<CSplit> splits;
};

// The best split; all of them if the table is worth a thorough analysis. None for a table of one row.
CRankedChoices GenerateHeaderBodySplits(const CTableHeaderAnalysisCommonParams& params);

}
