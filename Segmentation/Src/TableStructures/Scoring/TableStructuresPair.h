#pragma once

#include "TableGrid/Cells/TableCellExtractors.h"
#include "TableGrid/TableParams.h"
#include "Toolset/Src/StructuresComparatorBase.h"

#include <memory>

namespace Velmora {

// A cell of one structure that the other one divides.
struct CDifferentCell {
    const CTableCell* Cell = nullptr;
    // Of the other structure, in the cell's inside.
    Vtl::CArray<const CTableSplitPoint*> HorzSplitPoints, VertSplitPoints;

    CSplitPoints GetHorzCuts() const;
};
using CDifferentCells = Vtl::CArray<CDifferentCell>;

// Two possible structures of one table. What their comparators have in common is computed once, and goes along when the
// pair is swapped.
class CTableStructuresPair {
public:
    CTableStructuresPair(Vtl::CPtr<const CTableStructure> first, Vtl::CPtr<const CTableStructure> second);

    const CTableStructure& GetFirst() const { return *first; }
    const CTableStructure& GetSecond() const { return *second; }
    CTableStructuresPair GetSwapped() const;

    // Whether all inner split points of a direction coincide.
    bool HaveSameSplitPoints(bool isVertical) const;

    // The table between two boundaries that both structures have, or its borders.
    struct CStrip {
        struct CSide {
            const CTableSplitPoint* Start = nullptr; // null: a border without a split point
            const CTableSplitPoint* End = nullptr;
            Vtl::CArray<const CTableSplitPoint*> Inner = {}; // the structure's own boundaries between them
        };
        CSide First, Second;
    };
    // Parted by horizontal split points, from the top, or by vertical ones, from the left.
    Vtl::CArray<CStrip> GetStrips(bool isVertical) const;

    // The boundaries between the rows of a structure, from the top.
    struct CRowBoundaries {
        Vtl::CArray<const CTableSplitPoint*> Common, Own; // those that the other one has, too, and the rest
    };
    std::pair<CRowBoundaries, CRowBoundaries> GetRowBoundaries() const; // of the first and the second

    // Cells that only the first structure has, where the second divides them, and the other way round. They point into
    // the structures.
    const CDifferentCells& GetSplitCellsOfFirst() const { return getSplitCells()[isSwapped]; }
    const CDifferentCells& GetSplitCellsOfSecond() const { return getSplitCells()[!isSwapped]; }

private:
    using CSplitCells = std::array<CDifferentCells, 2>;
    const CSplitCells& getSplitCells() const;

    Vtl::CPtr<const CTableStructure> first, second;
    bool isSwapped = false;
    // Shared by the pair, its copies and the swapped ones, for which the order is the original one. Empty until asked
    // for.
    std::shared_ptr<std::optional<CSplitCells>> splitCells = std::make_shared<std::optional<CSplitCells>>();
};

// The cells of a structure that the other one doesn't have, in their order.
CTableCells FindOwnCells(const CTableStructure& structure, const CTableStructure& other);

// What all comparators of a table's structures are given.
struct CTableStructuresComparisonContext {
    explicit CTableStructuresComparisonContext(const CTableStructuresComparatorCommonParams& table)
        : Table(table),
          CellLines(table.Page, table.AverageLineHeight, /*allowVerticalText*/ false),
          AllCellLines(table.Page, table.AverageLineHeight, /*allowVerticalText*/ true),
          CellPictures(table.Page)
    {
    }

    const CTableStructuresComparatorCommonParams Table;
    const CTableCellLinesExtractor CellLines, AllCellLines; // without and with vertical text
    const CTableCellPicturesExtractor CellPictures;
};

// Above 0: the first structure is the better one. The context is lent.
using CTableStructuresComparatorBase =
    CStructuresComparatorBase<const CTableStructuresComparisonContext&, CTableStructuresPair>;
// Looks at the places where the structures differ.
using CComparatorByDifferences =
    CSymmetricComparatorBase<const CTableStructuresComparisonContext&, CTableStructuresPair>;

}
