#pragma once

#include "MultiColumn/ColumnReading.h"
#include "MultiColumn/IntercolumnBounds/IntercolumnBoundsMap.h"
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"

namespace Velmora {

// Finds columns between white bands that run down the page near the places where equal columns would meet. Bands are
// kept from one number of columns to the next.
class CColumnsByBounds {
public:
    // The region must outlive it.
    explicit CColumnsByBounds(const CColumnedRegion& region) : region(region), allBounds(region) {}

    // Null: the region doesn't read as so many columns, at least 2.
    Vtl::CPtr<CMultyColumnDocumentModelInstance> Generate(const CDocumentModelGenerator& generator, int columnsCount);

private:
    using CBounds = Vtl::CArray<CIntercolumnsBound*>; // one less than columns, or none at all

    CBounds findBounds(int columnsCount);
    std::optional<int> findTop(const CBounds& bounds) const;
    CRegions createColumnRegions(const CBounds& bounds) const;
    std::optional<CStructureColumns> readColumns(const CRegions& columnRegions) const;

    const CColumnedRegion& region;
    CIntercolumnBoundsMap allBounds;
};

// How well what stands side by side in two neighbouring columns keeps apart.
CQuality RateGapBetweenColumns(const CTextColumnDocumentModelObject& left, const CTextColumnDocumentModelObject& right);

}
