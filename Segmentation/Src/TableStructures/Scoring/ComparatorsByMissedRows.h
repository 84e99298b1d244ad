#pragma once

#include "TableStructures/Scoring/TableStructuresPair.h"

// Comparators that find rows which one structure has missed, or made up.

namespace Velmora {

// What shows that a boundary between two rows of the other structure is right.
enum class TMissedHorzSplit {
    TextSeparatedFromEmptyArea,     // text on one side faces empty cells on the other
    TextNonOverlappingHorizontally, // the texts don't lie below each other
    NonSeparatedBoldSubHeaders      // a title in the first column, bolder than what follows
};

class CTableStructuresComparatorByMissedHorzSplits final : public CComparatorByDifferences {
public:
    CTableStructuresComparatorByMissedHorzSplits(
        const CTableStructuresComparisonContext& context, TMissedHorzSplit kind)
        : CComparatorByDifferences(context), kind(kind)
    {
    }

private:
    int measure(const CTableStructuresPair& pair) const override;
    CQuality rateBoundary(const CTableSplitPoint& boundary) const;
    CQuality rateEmptyAreas(const CTableSplitPoint& boundary) const;
    CQuality rateTextDistance(const CTableSplitPoint& boundary) const;
    CQuality rateSubHeader(const CTableSplitPoint& boundary) const;

    const TMissedHorzSplit kind;
};

// White boundaries between rows should be about as thick as those that both structures have.
class CTableStructuresComparatorBySplitPointsThickness final : public CTableStructuresComparatorBase {
public:
    using CTableStructuresComparatorBase::CTableStructuresComparatorBase;
    int Compare(const CTableStructuresPair& pair) const override;
};

// The side above or below at which a cell is open, while drawn lines or the table's end close the other three. None: it
// has another shape.
std::optional<TSide> FindOpenSide(const CTableCell& cell, const CSRect& tableRect);

enum class TEmptyCellKind {
    PossibleSmallObjects, // there is ink in it, but nothing that counts
    PureEmptiness
};

// Empty cells that are closed on three sides were mostly cut off.
class CTableStructuresComparatorByULikeEmptyCells final : public CTableStructuresComparatorBase {
public:
    CTableStructuresComparatorByULikeEmptyCells(const CTableStructuresComparisonContext& context, TEmptyCellKind kind)
        : CTableStructuresComparatorBase(context), kind(kind)
    {
    }
    int Compare(const CTableStructuresPair& pair) const override;

private:
    int penalize(const CTableStructure& structure, const Vtl::CArray<const CTableSplitPoint*>& ownBoundaries) const;
    bool isCandidate(const CTableCell& cell) const;
    int penalizeCell(const CTableCell& cell, const CTableStructure& structure) const;

    const TEmptyCellKind kind;
};

enum class TWhiteGapsPlace { InsideFirstColumn, InsideNotFirstColumn };

// Cells of the body shouldn't keep high white gaps where the other structure has row boundaries.
class CTableStructuresComparatorByVertWhiteGaps final : public CComparatorByDifferences {
public:
    CTableStructuresComparatorByVertWhiteGaps(const CTableStructuresComparisonContext& context, TWhiteGapsPlace place)
        : CComparatorByDifferences(context), place(place)
    {
    }

private:
    int measure(const CTableStructuresPair& pair) const override;
    int rateGaps(const CDifferentCell& different) const;

    const TWhiteGapsPlace place;
};

}
