#pragma once

#include "Models/DocumentModelGenerator.h"
#include "MultiColumn/ColumnedRegion.h"

#include <memory>

namespace Velmora {

class CColumnsByBounds;

// Reads the region as columns of text side by side. It looks for them in three ways, each in a folder of its own: as
// columns of equal width (EqualColumns), by the white between words (StructureFinder, which searches the
// DivisionGraph), and between white bands that run down the page (IntercolumnBounds). A good instance of the first two
// is enough.
class CMultyColumnDocumentModelGenerator final : public CDocumentModelGenerator {
public:
    CMultyColumnDocumentModelGenerator();
    ~CMultyColumnDocumentModelGenerator() override;

    bool IsEqualTo(const CDocumentModelGenerator& other) const override;

private:
    enum class TWay { EqualColumns, Structure, Bounds };

    void Prepare() override;
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;

    // Each gives null when this way has no more instances.
    Vtl::CPtr<CDocumentModelInstance> generateFromEqualColumns();
    Vtl::CPtr<CDocumentModelInstance> generateByStructure();
    Vtl::CPtr<CDocumentModelInstance> generateByBounds();
    bool isEnough() const;

    std::optional<CColumnedRegion> region; // none: it can't hold columns
    TWay way = TWay::EqualColumns;
    int nextCount = MinColumnsCount; // of columns, in the present way
    bool isGoodFound = false;
    CColumnsCounts countsForBounds;                    // to be tried
    Vtl::CArray<CRegions> triedStructures;             // of equal columns
    std::unique_ptr<CColumnsByBounds> columnsByBounds; // null until it is needed
};

}
