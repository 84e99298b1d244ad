#pragma once

#include "MultiColumn/ColumnedRegion.h"

namespace Velmora {

// The working rectangle of a region divided into cells of equal width, one for each column.
class CColumnCells {
public:
    // The region is lent. There are at least two columns, and each has some width.
    CColumnCells(const CColumnedRegion& region, int count);

    int GetCount() const { return count; }

    int FindCellAt(const CSRect& rect) const; // the one of its centre, which lies in the working rectangle
    // The cell that has the rectangle, give or take some white; -1: none.
    int FindCell(const CSRect& rect) const;
    // The same, if it also stands beside the columns, which may be a little lower.
    int FindCellBeside(const CSRect& rect, const CSRect& columnsRect) const;
    // Whether the rectangle stands in the columns of pixels of the cell, far enough from those beside it.
    bool IsInStrip(const CSRect& rect, int cell) const;
    // Whether it fills a cell as a column does: from the left edge to near the right one.
    bool FillsCell(const CSRect& rect) const;
    // Whether it reaches clearly from one cell into the next.
    bool CrossesBoundary(const CSRect& rect) const;

private:
    int getOffset(int x) const { return x - area.left; }

    const CSRect area;
    const int count, width, pitch;
    const int textHeight, spacing; // of the region
    const int margin, stripMargin;
};

}
