#pragma once

#include "TableStructures/Generators/StructureCreation.h"

namespace Velmora {

// For tables with a head of outstanding lines, above, at the left, or both. The body is parted by drawn lines.
class CVendrixHeaderTableStructuresGenerator {
public:
    // The parameters are lent.
    CVendrixHeaderTableStructuresGenerator(
        const CTableStructuresGeneratorsCommonParams& params, bool hasLeftHeader, bool hasTopHeader);

    // None unless the area is known to be one table, and all heads are found.
    CTableStructures Generate() const;

private:
    // A head, as far as it is known before its levels are.
    struct CHeader {
        TSide Side;
        CSRect Rect;
        Vtl::CPtr<CSplitPoint> Start; // the table's border; may be null
        Vtl::CPtr<CSplitPoint> End;   // that of the body
    };

    CTableStructures generateBodies(const CSRect& bodyRect) const;
    bool crossesObjects(const CSplitPoint& vertSplitPoint) const;
    Vtl::CPtr<CTableStructure> addHeaders(
        const CTableStructure& body, const std::array<Vtl::CPtr<CSplitPoint>, 4>& tableBorders) const;
    CSplitPoints findBoundaries(const CHeader& header, const CSplitPoints& crossing) const;
    bool canPartLevels(const CHeader& header, const CSplitPoint& splitPoint) const;
    Vtl::CPtr<const CTableHeaderStructure> findStructure(
        const CHeader& header, const CSplitPoints& boundaries, const CSplitPoints& crossing) const;

    const CTableStructuresGeneratorsCommonParams& params;
    const bool hasLeftHeader, hasTopHeader;
};

}
