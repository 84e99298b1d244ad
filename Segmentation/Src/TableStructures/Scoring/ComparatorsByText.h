#pragma once

#include "TableStructures/Scoring/TableStructuresPair.h"

// Comparators that look at the shape of the text in cells.

namespace Velmora {

// Compares what speaks against the texts of the cells, on average. Both structures need a text height.
class CComparatorByCellTexts : public CTableStructuresComparatorBase {
public:
    using CTableStructuresComparatorBase::CTableStructuresComparatorBase;
    int Compare(const CTableStructuresPair& pair) const final;

private:
    int penalizeCells(const CTableStructure& structure) const;
    virtual int penalize(const CTableCell& cell, const CTableStructure& structure) const = 0;
};

// Cells shouldn't keep wide white gaps between their texts.
class CTableStructuresComparatorByLostWhiteSplitPoint final : public CComparatorByCellTexts {
public:
    using CComparatorByCellTexts::CComparatorByCellTexts;

private:
    int penalize(const CTableCell& cell, const CTableStructure& structure) const override;
};

// Narrow texts of several lines in the middle of wide cells are strange.
class CTableStructuresComparatorByStrangeTextFormatting final : public CComparatorByCellTexts {
public:
    using CComparatorByCellTexts::CComparatorByCellTexts;

private:
    int penalize(const CTableCell& cell, const CTableStructure& structure) const override;
};

// So are texts that are far too high or too wide for a cell.
class CTableStructuresComparatorByTextGeometry final : public CComparatorByCellTexts {
public:
    using CComparatorByCellTexts::CComparatorByCellTexts;

private:
    int penalize(const CTableCell& cell, const CTableStructure& structure) const override;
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
