#pragma once

#include "TableGrid/Structure/TableCellsStructure.h"
#include "TableGrid/Structure/TableModels.h"
#include "Toolset/Src/Geometry/IrregularGrid.h"

namespace Velmora {

// Rows (y) and columns (x) of a table area that pictures fill: no boundary runs through them.
struct CPictureStripes {
    CIntervals Rows = {}, Columns = {};

    const CIntervals& Get(bool isVertical) const { return isVertical ? Columns : Rows; }
};

// How many rows and columns a table's heads take on each side.
struct CTableHeaderExtents {
    int LeftColumns = 0, TopRows = 0, RightColumns = 0, BottomRows = 0;
    bool operator==(const CTableHeaderExtents&) const = default;
};

// One possible structure of a table: its grid, its cells and its head. A generator makes it, mergers and splitters
// change the cells, and then it is only read.
//
//     const Vtl::CPtr<CTableStructure> structure =
//         new CTableStructure(rect, TM_General, textHeight, resolution, lines);
//     structure->SetGrid(splitPoints);
//     CEmptyTableCellsMerger(*structure).MergeCells();
class CTableStructure : public CRectangularObject {
public:
    // The lines are those of the table area, and are kept. Text height: the usual one in pixels, -1: unknown.
    CTableStructure(const CSRect& rect, TTableModel model, int textHeight, int resolution,
        const Vtl::CPtr<const CLineFragments>& lines, const CPictureStripes& pictureStripes = {});
    // A single cell with all lines that overlap the rectangle, for a table that nobody could divide.
    static Vtl::CPtr<CTableStructure> CreateOneCellTableStructure(const CSRect& rect, TTableModel model, int textHeight,
        int resolution, const Vtl::CPtr<const CLineFragments>& lines);

    int GetId() const { return id; }
    TTableModel GetModel() const { return model; }
    int GetTextHeight() const { return textHeight; }
    int GetResolution() const { return resolution; }
    const Vtl::CPtr<const CLineFragments>& GetLines() const { return lines; }
    const CPictureStripes& GetPictureStripes() const { return pictureStripes; }
    CQuality GetQuality() const { return quality; } // undefined until it is set
    void SetQuality(CQuality newQuality) { quality = newQuality; }

    // Lays a grid over the table and makes the cells anew. All that follows needs one: else it is an internal error.
    void SetGrid(const CTableSplitPoints& splitPoints);
    const CTableGridStructure& GetGrid() const;
    const CTableCellsStructure& GetCells() const;
    int GetRowsCount() const { return GetGrid().GetHorizontal().Size() + 1; }
    int GetColumnsCount() const { return GetGrid().GetVertical().Size() + 1; }
    bool HasMergedCells() const { return GetCells().GetCellsCount() != GetRowsCount() * GetColumnsCount(); }
    CCellRange GetCellRange(const CTableCell& cell) const; // the rows and columns that the cell spans

    // After changes of cells the grid's split points are to be told of them, and those that no cell ends at may go.
    CTableGridStructure& GetGridForChange();
    CTableCellsStructure& GetCellsForChange();
    void UpdateGridFromCells();
    void RemoveUnusedSplitPoints();

    TTableHeaderModel GetHeaderModel() const { return headerModel; }
    const CTableHeaderExtents& GetHeaderExtents() const { return headerExtents; }
    void SetHeader(TTableHeaderModel newModel, const CTableHeaderExtents& extents);
    const CSRect& GetBodyRect() const; // the table without its heads
    CSRect GetHeaderRect() const;      // above the body, as wide as the table; empty without a top head

    const CSRect& GetOccupiedRect() const; // around what was found in the cells, without the borders

    // Each split point that there is, without white pieces.
    bool IsFullyRuled() const { return getProperties().IsFullyRuled; }
    bool HasSingleLineCells() const { return getProperties().HasSingleLineCells; } // in its body
    bool IsUnruled() const { return getProperties().IsUnruled; }                   // no split point is drawn
    // The usual distance between words within its columns, in pixels.
    int CalculateWordSpacingFeature() const;
    int GetKernelHeight() const; // the usual one of the words in its lines, in pixels; -1: unknown

private:
    struct CProperties {
        bool IsFullyRuled = true, HasSingleLineCells = true, IsUnruled = true;
    };
    // What is derived from the grid, the cells and the head; kept until one of them changes.
    struct CDerived {
        std::optional<CSRect> OccupiedRect, BodyRect;
        std::optional<int> WordSpacing;
        std::optional<CProperties> Properties;
    };

    const CProperties& getProperties() const;
    CSRect calculateBodyRect() const;

    const int id;
    const TTableModel model;
    const int textHeight, resolution;
    const Vtl::CPtr<const CLineFragments> lines;
    const CPictureStripes pictureStripes;
    std::optional<CTableGridStructure> grid;
    std::optional<CTableCellsStructure> cells;
    TTableHeaderModel headerModel = THM_Empty;
    CTableHeaderExtents headerExtents;
    CQuality quality;
    mutable CDerived derived;
    mutable std::optional<int> kernelHeight; // kept for good, as the lines are
};

using CTableStructures = Vtl::CArray<Vtl::CPtr<CTableStructure>>;

}
