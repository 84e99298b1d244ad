#pragma once

#include "TableHeaders/Comparators/TableHeaderStructuresPair.h"

// Comparators that look at the text in the cells of heads.

namespace Velmora {

// Heads are often bold, bodies are not.
class CTableHeaderComparatorByBoldness final : public CTableHeaderComparatorBase {
public:
    using CTableHeaderComparatorBase::CTableHeaderComparatorBase;

private:
    int measure(const CTableHeaderStructuresPair& pair) const override;
};

// Only the cell in the corner may be empty.
class CTableHeaderComparatorByEmptyCells final : public CTableHeaderComparatorBase {
public:
    using CTableHeaderComparatorBase::CTableHeaderComparatorBase;

private:
    int measure(const CTableHeaderStructuresPair& pair) const override;
};

// The cell in the corner should look like the title of the first columns.
class CTableHeaderComparatorByStubCaptionQuality final : public CTableHeaderComparatorBase {
public:
    using CTableHeaderComparatorBase::CTableHeaderComparatorBase;

private:
    int measure(const CTableHeaderStructuresPair& pair) const override;
};

// The lines of a cell are aligned at the left, in the middle or at the right.
class CTableHeaderComparatorByCellsWithBadAlignment final : public CTableHeaderComparatorBase {
public:
    using CTableHeaderComparatorBase::CTableHeaderComparatorBase;

private:
    int measure(const CTableHeaderStructuresPair& pair) const override;
    int penalizeAlignment(const CTableHeaderCell& cell, const CTableHeaderStructure& header) const;
};

// Text doesn't run from one cell into the next.
class CTableHeaderComparatorByIntersectedText final : public CTableHeaderComparatorBase {
public:
    using CTableHeaderComparatorBase::CTableHeaderComparatorBase;

private:
    int measure(const CTableHeaderStructuresPair& pair) const override;
    int penalizeBoundary(const CCellRange& left, const CCellRange& right) const;
};

}
