#pragma once

#include "Platform/Objects/ObjectsSet.h"
#include "Platform/Vantle/Array.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Geometry/Rects.h"

// Which objects lie in which cells of a grid with lines at any places, such as a table's.

namespace Velmora {

// Counted from 0; the last ones belong to the range.
struct CCellRange {
    int FirstRow = 0, LastRow = 0, FirstColumn = 0, LastColumn = 0;
    bool operator==(const CCellRange&) const = default;
};

// The grid with its objects as numbers. A range outside the grid, or an empty one, is an internal error.
class CIrregularGridBody {
public:
    // The inner lines, ascending: n of them make n + 1 rows or columns.
    CIrregularGridBody(const CSRect& bounds, Vtl::CArray<int> horzLines, Vtl::CArray<int> vertLines);

    // The cells that the rectangle overlaps; for what lies outside the bounds, the nearest ones.
    CCellRange GetCellRange(const CSRect& rect) const;
    // The cells that make up the rectangle. Sides inside the bounds that lie on no line are an internal error.
    CCellRange GetAlignedCellRange(const CSRect& rect) const;
    CSRect GetRangeRect(const CCellRange& range) const;

    bool IsEmptyRange(const CCellRange& range) const;
    CObjectsSet GetObjectsSet(const CCellRange& range) const; // numbered in the order of adding

protected:
    void add(int number, const CSRect& rect);

private:
    // Ranges of rows or columns are pairs of the first and the last.
    struct CAxis {
        CSInterval Bounds;
        Vtl::CArray<int> Lines;

        std::pair<int, int> GetRange(CSInterval extent) const;
        std::pair<int, int> GetAlignedRange(CSInterval extent) const;
        CSInterval GetExtent(int first, int last) const;
        int FindLine(int place) const;
        void Check(int first, int last) const;
    };

    template<class TVisitor>
    void forEachCell(const CCellRange& range, const TVisitor& visit) const;

    const CAxis rows, columns;
    Vtl::CArray<CObjectsSet> cells; // row by row
};

// The objects have GetRect and are lent.
template<class T>
class CIrregularGrid : public CIrregularGridBody {
public:
    using CIrregularGridBody::CIrregularGridBody;

    void Add(const T& object)
    {
        add(objects.Size(), GetRectOf(object));
        objects.Add(&object);
    }
    // Each once, in the order of adding.
    Vtl::CArray<const T*> GetObjects(const CCellRange& range) const
    {
        const CObjectsSet set = GetObjectsSet(range);
        Vtl::CArray<const T*> found;
        for (int i = set.FindFirstElement(); i >= 0; i = set.FindNextElement(i))
            found.Add(objects[i]);
        return found;
    }

private:
    Vtl::CArray<const T*> objects;
};

}
