#pragma once

#include "TableStructures/Scoring/ComparatorsTable.h"

// Comparators that look at the shape of the text in cells.

namespace Velmora {

// Narrow texts of several lines in the middle of wide cells are strange.
class CTableStructuresComparatorByStrangeTextFormatting final : public CTableStructuresComparatorBase {
public:
    using CTableStructuresComparatorBase::CTableStructuresComparatorBase;
    int Compare(const CTableStructuresPair& pair) const override;
};

// So are texts that are far too high or too wide for a cell.
class CTableStructuresComparatorByTextGeometry final : public CTableStructuresComparatorBase {
public:
    using CTableStructuresComparatorBase::CTableStructuresComparatorBase;
    int Compare(const CTableStructuresPair& pair) const override;
};

// A stack of numbers is several rows. The qualities tell how surely a cell holds none.
class CTableStructuresComparatorByUnsplittedDigitColumns final : public CTableStructuresComparatorBase {
public:
    using CTableStructuresComparatorBase::CTableStructuresComparatorBase;
    int Compare(const CTableStructuresPair& pair) const override;
    CQuality GetCellQuality(const CTableCell& cell) const; // by its looks
};

class CTableStructuresComparatorByUnsplittedDigitPDFColumns final : public CTableStructuresComparatorBase {
public:
    using CTableStructuresComparatorBase::CTableStructuresComparatorBase;
    int Compare(const CTableStructuresPair& pair) const override;
    CQuality GetCellQuality(const CTableCell& cell) const; // by the text of the source document
};

}
