/*
 * Lets tests take parts of one drawing for tables of their own. The chosen cells are drawn again
 * by themselves, moved back to their place on the whole page and put into a new structure that
 * refers to the whole page's lines.
 */
#pragma once

#include "TableGrid/Test/DrawnTable.h"

namespace Test {

// A part of a drawing that is taken for a table.
struct CTablePart {
    // Right and bottom are excluded: {1, 0, 3, 2} takes columns 1 and 2 of rows 0 and 1.
    CSRect Cells; // in cells of the drawing
    int TextHeight = 10;
    bool HasRows = true, HasColumns = true; // else the boundaries are overlooked
    // Measured on the whole page, as merging follows the move; empty merges nothing.
    CSRect Merged = {};                     // in pixels
};

// A page, drawn as for DrawTable, in which tables of all sizes may be seen.
class CDrawnTables {
public:
    explicit CDrawnTables(const std::vector<std::string>& rows) : rows(rows), whole(DrawTable(rows)) {}

    const Vtl::CPtr<Velmora::CPageContent>& GetContent() const { return whole.Content; }

    Vtl::CPtr<Velmora::CTableStructure> Cut(const CTablePart& part) const
    {
        using namespace Velmora;
        const CSRect& cells = part.Cells;
        std::vector<std::string> cut;
        for (int row = cells.top; row < cells.bottom; ++row)
            cut.push_back(rows[row].substr(cells.left, cells.Width()));
        const auto drawn = DrawTable(cut).Structure;
        // A cell is 10 pixels wide and high, so a part from column 1 on moves right by 10.
        const int x = 10 * cells.left, y = 10 * cells.top;
        CTableSplitPoints splitPoints = drawn->GetGrid().GetSplitPoints();
        for (auto* const kind : {&splitPoints.Horizontal, &splitPoints.Vertical})
            for (const auto& splitPoint : *kind)
                splitPoint->Offset(x, y);
        // A border may be null, unlike the split points above.
        for (const auto& border : splitPoints.Borders) {
            if (border != nullptr)
                border->Offset(x, y);
        }
        if (!part.HasRows)
            splitPoints.Horizontal.DeleteAll();
        if (!part.HasColumns)
            splitPoints.Vertical.DeleteAll();

        const CSRect& rect = drawn->GetRect();
        const Vtl::CPtr<CTableStructure> table =
            new CTableStructure({rect.left + x, rect.top + y, rect.right + x, rect.bottom + y}, TM_General,
                part.TextHeight, 100, whole.Structure->GetLines());
        table->SetGrid(splitPoints);
        if (!part.Merged.IsEmpty()) {
            table->GetCellsForChange().MergeCellsInRect(part.Merged);
            table->UpdateGridFromCells();
        }
        // Comes last, so that merged cells get theirs, too.
        for (CTableCell& cell : table->GetCellsForChange())
            cell.SetOccupiedRect(cell.GetContentsRect());
        return table;
    }

private:
    const std::vector<std::string> rows;
    const CDrawnTable whole;
};

}
