#pragma once

#include "MultiColumn/ColumnedRegion.h"
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"

#include <memory>

namespace Velmora {

// Finds columns between white bands that run down the page near the places where equal columns would meet. Bands are kept
// from one number of columns to the next.
class CColumnsByBounds {
public:
    // The region must outlive it.
    explicit CColumnsByBounds(const CColumnedRegion& region);
    ~CColumnsByBounds();

    // Null: the region doesn't read as so many columns, at least 2.
    Vtl::CPtr<CMultyColumnDocumentModelInstance> Generate(const CDocumentModelGenerator& generator, int columnsCount);

private:
    class CBoundsCache;

    const CColumnedRegion& region;
    const std::unique_ptr<CBoundsCache> bounds;
};

}
