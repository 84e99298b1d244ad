#pragma once

#include "TableGrid/TableParams.h"

namespace Velmora {

// What is asked about a head: a table area cut by its inner split points. n of them make n + 1 rows or columns.
struct CTableHeaderAnalysisCommonParams {
    // Sorts the split points by position. An unknown line height is an internal error: there are no heads without text.
    CTableHeaderAnalysisCommonParams(const CTableStructuresComparatorCommonParams& table, CSplitPoints horzSplitPoints,
        CSplitPoints vertSplitPoints, bool keepsAllCandidates = false);
    // Whether a search finds the same heads: split points are compared by value.
    bool IsEqualTo(const CTableHeaderAnalysisCommonParams& other) const;

    CTableStructuresComparatorCommonParams Table;
    CSplitPoints HorzSplitPoints, VertSplitPoints;
    bool KeepsAllCandidates; // not only the best one

    const CSplitPoints& GetSplitPoints(bool isVertical) const { return isVertical ? VertSplitPoints : HorzSplitPoints; }
};

// Some whole rows and columns of the grid.
struct CTableHeaderCell {
    CSRect Rect;
    CCellRange Range;

    const CSRect& GetRect() const { return Rect; }
    // Null: the cell ends with the table. Takes the table's horizontal split points.
    const CSplitPoint* GetLowerSplitPoint(const CSplitPoints& horzSplitPoints) const;
};
using CTableHeaderCells = Vtl::CArray<CTableHeaderCell>;

// One possible head of a table: the first rows (at the top) or columns (at the left), its levels, divided into cells.
// The split points that divide the levels are those across them: vertical ones at the top.
class CTableHeaderStructure : public Vtl::CFastObject {
public:
    CTableHeaderStructure(); // no head: at the top, without levels
    // At least one level. The split points are all inner ones of the table that could divide the levels.
    CTableHeaderStructure(
        TTableHeaderModel model, TSide side, int levelsCount, CTableHeaderCells cells, const CSplitPoints& splitPoints);

    int GetId() const { return id; }
    TTableHeaderModel GetModel() const { return model; }
    TSide GetSide() const { return side; }
    int GetLevelsCount() const { return levelsCount; }
    const CTableHeaderCells& GetCells() const { return cells; } // as they were found

    // In how many levels the split point runs through the inside of a cell; -1: it isn't one of the table's. An equal
    // split point does as well as the same. One of the wrong direction is an internal error.
    int GetHiddenLevelsCount(const CSplitPoint& splitPoint) const;
    // It divides no level.
    bool IsSplitPointHidden(const CSplitPoint& splitPoint) const
    {
        return GetHiddenLevelsCount(splitPoint) == levelsCount;
    }
    // Whether a cell in the levels of the range ends at the inner split point with the index.
    bool HasCellEndingAt(const CCellRange& range, int index) const;

private:
    bool isDividedVertically() const { return !IsVerticalSide(side); }

    const int id;
    const TTableHeaderModel model;
    const TSide side;
    const int levelsCount;
    const CTableHeaderCells cells;
    const CSplitPoints splitPoints;
    Vtl::CArray<int> hiddenLevelsCounts; // by split point
};
using CTableHeaderStructures = Vtl::CArray<Vtl::CPtr<const CTableHeaderStructure>>;

}
