#pragma once

#include "TableStructures/Generators/StructureCreation.h"

namespace Velmora {

// For tables whose rows and columns are all parted by drawn lines.
class CExplicitSeparatorsTableStructuresGenerator {
public:
    // The parameters are lent; the line height may be unknown, as in a blank form. The only model makes a structure
    // even if no line parts the table.
    CExplicitSeparatorsTableStructuresGenerator(const CTableStructuresGeneratorsCommonParams& params, bool isOnlyModel);

    // Each set of rows with each set of columns. A grid with loose ends comes twice: with all cells merged that no line
    // parts, and with most of them as they are.
    CTableStructures Generate() const;

private:
    CSplitPoints selectDrawn(bool isVertical) const;
    CSplitPointSets collectSets(const CSplitPoints& splitPoints, const CSplitPoints& crossing, bool isVertical) const;
    bool hasLooseEnds(const CSplitPoints& splitPoints, const CSplitPoints& crossing) const;
    Vtl::CPtr<CTableStructure> createStructure(
        const CSplitPoints& rows, const CSplitPoints& columns, bool isMergedFully) const;
    int countHeaderRows(const CTableStructure& structure) const;

    const CTableStructuresGeneratorsCommonParams& params;
    const bool isOnlyModel;
    const int lineHeight; // 0: unknown
};

}
