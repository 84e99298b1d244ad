#pragma once

#include "TableGrid/Structure/TableStructure.h"
#include "Toolset/Src/DocumentModelObject.h"

namespace Velmora {

// For tables of two columns, keys at the left and values at the right. The lines of the keys tell the rows.
class CKeyValueTableStructuresGenerator {
public:
    // The lines are those of the whole page, with their kernels, and the line height is usual there. The split points
    // are the borders at the left and the right, what parts keys and values as the only vertical one, and all
    // horizontal candidates.
    CKeyValueTableStructuresGenerator(const CPagePtr& page, const Vtl::CPtr<const CLineFragments>& lines,
        const CSRect& tableRect, int lineHeight, const CTableSplitPoints& splitPoints);

    // The best guess, and if the first key is missing there, perhaps another one that has its rows between the widest
    // gaps.
    CTableStructures Generate(bool withAlternative) const;

private:
    bool hasHeaderRow() const;
    CLines collectLinesMostlyInside(const CSRect& rect) const;

    CIntervals findRows() const;
    Vtl::rational getMaxGap() const;
    bool hasValueIn(CSInterval rows) const;
    Vtl::CArray<int> splitRowsAtKeys(const CIntervals& rows) const;

    Vtl::CPtr<CSplitPoint> findDrawnBoundary(int from, int to) const;
    Vtl::CPtr<CSplitPoint> findWidestBoundary(int from, int to) const;
    Vtl::CPtr<CTableStructure> createDrawnStructure(const CIntervals& rows) const;
    Vtl::CPtr<CTableStructure> createStructureWithWidestGaps(const CIntervals& rows) const;
    Vtl::CPtr<CTableStructure> createStructureAbove(const Vtl::CArray<int>& rowTops) const;
    Vtl::CPtr<CTableStructure> createStructure(const CSplitPoints& bodyBoundaries) const;

    const CPagePtr page;
    const Vtl::CPtr<const CLineFragments> lines;
    const CSRect tableRect;
    const int lineHeight;
    CTableSplitPoints splitPoints;
    const CSRect gap; // between keys and values
    int headerRowsCount = 0;
    CSRect keysRect; // below the head
};

}
