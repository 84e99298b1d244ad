#pragma once

#include "Platform/Vantle/BitSet.h"
#include "TableStructures/Generators/StructureCreation.h"

namespace Velmora {

// Which lines of text are taken for filled ones.
enum class TFilledRowsMode {
    AllColumns,       // with text in all columns; of many columns one may be empty
    AllButOneColumn,  // with one empty column at most
    LikeFullestFirst, // those that are filled like the fullest one, if each of them begins a row
    LikeFullestLast   // the same, if each of them ends a row
};

// What the lines between neighbouring horizontal split points are. Line i lies above split point i.
struct CFilledRows {
    Vtl::CDynamicBitSet Filled;
    Vtl::CDynamicBitSet SubHeaders;     // text in the first column only, and then a filled line
    Vtl::CDynamicBitSet CrossedColumns; // vertical split points that the text of other lines runs across
};

// Tells the lines of a table's body apart by where text and rows of dots lie in its columns.
class CFilledRowsFinder {
public:
    // All is lent.
    CFilledRowsFinder(const CTableStructuresGeneratorsCommonParams& params, const CTableSplitPoints& splitPoints,
        int headerRowsCount);

    CFilledRows Find(TFilledRowsMode mode) const;

private:
    struct CObject {
        int Row; // of the body
        CSInterval Columns;
    };
    using CObjects = Vtl::CArray<CObject>;
    // The columns of each row of the body that hold something.
    struct CFilling {
        Vtl::CArray<int> ColumnBounds;
        Vtl::CArray<Vtl::CDynamicBitSet> Rows;

        int GetColumnsCount() const { return ColumnBounds.Size() - 1; }
    };

    void addObject(const CSRect& rect, CObjects& objects) const;
    void addDots(const CDottedSeparator& separator);
    CFilling calculateFilling(const Vtl::CDynamicBitSet& crossedColumns) const;

    CFilledRows classify(TFilledRowsMode mode, const Vtl::CDynamicBitSet& crossedColumns) const;
    CFilledRows findFullRows(const CFilling& filling, int minColumnsCount) const;
    CFilledRows findRowsLikeFullest(const CFilling& filling, int nextRow) const;
    bool addIndentedSubHeaders(const CFilling& filling, Vtl::CDynamicBitSet& subHeaders) const;
    bool keepSubHeadersBelowWideGaps(Vtl::CDynamicBitSet& subHeaders) const;

    bool addCrossedColumns(CFilledRows& rows) const;
    bool isCrossed(const CSplitPoint& column, const CFilledRows& rows) const;

    const CTableStructuresGeneratorsCommonParams& params;
    const CTableSplitPoints& splitPoints;
    const int headerRowsCount;
    const Vtl::CArray<int> rowLines; // all of the table
    CObjects words, dots;
};

}
