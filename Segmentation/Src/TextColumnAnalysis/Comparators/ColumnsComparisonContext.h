#pragma once

#include "TextColumnAnalysis/ColumnContext.h"
#include "TextColumnAnalysis/Comparators/ColumnsPair.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/StructuresComparatorBase.h"

#include <map>

namespace Velmora {

struct CColumnsComparisonContext;

// A figure of a whole column that speaks against it.
using CColumnFault = int(const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column);

// What all comparators of columns are given.
struct CColumnsComparisonContext {
    explicit CColumnsComparisonContext(const CColumnContext& column)
        : Column(column), LineHeight(column.GetTypicalLineHeight())
    {
    }

    const CColumnContext& Column;
    const int LineHeight; // the usual one in the column

    int GetPixels(int points) const { return PointsToPixels(points, Column.GetResolution()); }
    // Each figure of a column is calculated once, for it is compared many times.
    int GetFault(CColumnFault* fault, const CTextColumnDocumentModelObject& column) const
    {
        const auto [entry, isNew] = faults.try_emplace({fault, column.GetId()});
        if (isNew)
            entry->second = fault(*this, column);
        return entry->second;
    }

private:
    mutable std::map<std::pair<CColumnFault*, int>, int> faults; // by the ids of the columns
};

// Judges two readings by one aspect.
using CColumnsComparatorBase = CSymmetricComparatorBase<const CColumnsComparisonContext&, CColumnsPair>;

// One of several that differ in what they look for.
template<class T>
class CColumnsComparatorOfKind : public CColumnsComparatorBase {
public:
    CColumnsComparatorOfKind(const CColumnsComparisonContext& context, T kind)
        : CColumnsComparatorBase(context), kind(kind)
    {
    }

protected:
    const T kind;
};

}
