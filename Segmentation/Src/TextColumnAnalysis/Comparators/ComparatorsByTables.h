#pragma once

#include "TextColumnAnalysis/Comparators/ColumnsComparisonContext.h"

// Comparators that ask where one table ends and the next begins.

namespace Velmora {

// Tables and agglomerates of the other reading that lie in a table, from the top.
using CTableParts = Vtl::CArray<const CTableStructure*>;

enum class TSeparateTablesSign {
    MissedVertSplitPoints,   // a part has wide gaps between columns that the merged table lacks
    VertSplitsInconsistency, // the parts have different columns
    VertDistance,            // they are far from each other
    CrossedCells,            // columns of the merged table run through cells of the parts
    HeaderBoldness           // each part has a bold head
};

// Prefers the column in which several tables haven't become one.
class CColumnsComparatorByMergedTables final : public CColumnsComparatorOfKind<TSeparateTablesSign> {
public:
    using CColumnsComparatorOfKind::CColumnsComparatorOfKind;

private:
    int measure(const CColumnsPair& pair) const override;
    int rate(const CTableParts& parts, const CTableStructure& merged) const;
    bool hasBoldHeader(const CTableStructure& table) const;
};

// Prefers one table to a table of a single row above another one, which looks like its head, unless a rule parts them.
class CColumnsComparatorByTableHeaderFromBodySplit final : public CColumnsComparatorBase {
public:
    using CColumnsComparatorBase::CColumnsComparatorBase;

private:
    int measure(const CColumnsPair& pair) const override;
};

// Prefers a table to an agglomerate in the same place whose cells span many of its rows.
class CColumnsComparatorByAgglomeratesTallCells final : public CColumnsComparatorBase {
public:
    using CColumnsComparatorBase::CColumnsComparatorBase;

private:
    int measure(const CColumnsPair& pair) const override;
};

enum class TOverbuiltTableSign {
    ExplicitBorders,          // the smaller table is ruled all around, the larger one isn't
    BlackToWhiteContinuation, // what the larger one adds is parted by gaps, and not ruled
    EmptyRow                  // the larger one has rows with little in them
};

// Prefers the column with the smaller one of two tables.
class CColumnsComparatorByOverbuiltTables final : public CColumnsComparatorOfKind<TOverbuiltTableSign> {
public:
    using CColumnsComparatorOfKind::CColumnsComparatorOfKind;

private:
    int measure(const CColumnsPair& pair) const override;
    int rate(const CTableStructure& smaller, const CTableStructure& larger) const;
};

enum class TUnderbuiltTableSign {
    ContinuationBonus, // columns of the larger table go on beyond a part of it
    ExplicitBorders    // the larger one is ruled all around, and the parts are neither that nor all of it
};

// Prefers the column with the larger table to the one with parts of it.
class CColumnsComparatorByUnderbuiltTables final : public CColumnsComparatorOfKind<TUnderbuiltTableSign> {
public:
    using CColumnsComparatorOfKind::CColumnsComparatorOfKind;

private:
    int measure(const CColumnsPair& pair) const override;
    int rate(const CTableStructure& larger, const CTableParts& parts) const;
};

}
