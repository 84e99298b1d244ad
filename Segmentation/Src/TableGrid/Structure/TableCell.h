#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Vantle/List.h"
#include "TableGrid/Structure/TableGridStructure.h"

#include <optional>

namespace Velmora {

// The text of a cell as rows: line fragments that stand side by side make one. Pixels.
struct CCellContentsProfile {
    int LinesCount = 0;        // rows
    int MedianLineHeight = -1; // -1: no text
    double LineHeightDeviation = 0;
    int MedianGap = -1; // between rows; -1: fewer than two
    double GapDeviation = 0;
    int MaxHorzGap = 0; // the widest white column through the text
};

// A cell of a table: a box of its grid, or several that were merged. It knows its neighbours and what bounds it.
class CTableCell : public CRectangularArea, public Vtl::CListNode<CTableCell> {
public:
    // The text lines that reach into the cell, each once, in the order of adding. A line may belong to several cells.
    const CLines& GetLineFragments() const { return lines; }
    bool IsEmpty() const { return lines.empty(); }
    bool HasLineFragment(const CLineFragment& line) const;
    bool HasInvertedText() const;                                  // light on dark
    const CSRect& GetContentsRect() const { return contentsRect; } // around the lines
    const CSRect& GetKernelRect() const { return kernelRect; }     // around their rough kernels
    // By the lines' rough kernels, or by their rectangles. It is kept until the lines change.
    const CCellContentsProfile& GetContentsProfile(bool useKernels) const;

    // What the table's analysis found in the cell, drawings included; all zeros until it did.
    const CSRect& GetOccupiedRect() const { return occupiedRect; }
    void SetOccupiedRect(const CSRect& rect) { occupiedRect = rect; }

    // Null: the table ends here, without a split point.
    const CTableSplitPoint* GetSplitPoint(TSide side) const { return sides[side].SplitPoint; }
    bool IsAtBorder(TSide side) const { return sides[side].SplitPoint == nullptr || sides[side].SplitPoint->Index < 0; }
    // The cells across the side, in no particular order.
    const Vtl::CArray<CTableCell*>& GetNeighbours(TSide side) const { return sides[side].Neighbours; }
    int GetNeighboursCount(TSide side) const { return GetNeighbours(side).Size(); }
    CTableCell& GetSingleNeighbour(TSide side) const; // none, or several: internal error
    // A single one that is as long as the cell's side: both can become one cell.
    bool HasFittingNeighbour(TSide side) const;

    // Whether the split point on the side has pieces of these types along a share of the side, at least a pixel: a
    // horizontal one in a single piece, a vertical one in all together.
    bool IsSideOnSplitPointOfTypes(TSide side, CSplitPointTypes types, const Vtl::rational& share) const;
    bool IsSideOnExplicitSplitPoint(TSide side, const Vtl::rational& share) const
    {
        return IsSideOnSplitPointOfTypes(side, SPT_Explicit, share);
    }
    // The cell without the drawn lines around it; if nothing is left, the whole cell.
    CSRect GetInteriorRect() const;

    // The same rectangles and the same lines, in any order.
    bool IsEqualTo(const CTableCell& other) const;

private:
    friend class CTableCellsStructure;

    struct CSide {
        Vtl::CArray<CTableCell*> Neighbours;
        const CTableSplitPoint* SplitPoint = nullptr;
    };

    void addLineFragment(const CLineFragment* line);
    CLines takeLineFragments();
    bool reachesInto(const CLineFragment& line) const;

    CLines lines;
    CSRect contentsRect, kernelRect;
    CSRect occupiedRect;
    mutable std::optional<CCellContentsProfile> profiles[2]; // by useKernels
    std::array<CSide, 4> sides;                              // by TSide
};

}
