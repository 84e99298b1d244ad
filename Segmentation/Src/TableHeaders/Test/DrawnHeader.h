#pragma once

#include "TableGrid/Structure/TableHeaderStructure.h"
#include "TableGrid/Test/DrawnTable.h"
#include "Toolset/Test/PlacedPage.h"

namespace Test {

// What is asked about the head of a drawn table. Its drawn lines are separators of the page, too.
inline Velmora::CTableHeaderAnalysisCommonParams DrawHeaderParams(
    const std::vector<std::string>& rows, bool isThorough = false, bool keepsAllCandidates = false)
{
    using namespace Velmora;
    const auto drawn = DrawTable(rows);
    const CTableSplitPoints splitPoints = drawn->GetGrid().GetSplitPoints();
    const CPlacedPage page;
    for (const bool isVertical : {false, true}) {
        for (const auto& splitPoint : splitPoints.Get(isVertical)) {
            for (const CSplitPointPiece& piece : splitPoint->GetPieces()) {
                if (piece.Type.Has(SPT_BlackSeparator))
                    page.Content->BlackSeparators[isVertical]->Add(
                        new CBlackSeparator(piece.Rect, isVertical, CQuality::BestQuality));
            }
        }
    }
    CTableStructuresComparatorCommonParams table;
    table.Page = page.Create();
    table.TableRect = drawn->GetRect();
    table.Lines = drawn->GetLines();
    table.AverageLineHeight = drawn->GetTextHeight();
    table.IsSingleTableMode = isThorough;
    return {table, splitPoints.Horizontal, splitPoints.Vertical, keepsAllCandidates};
}

// As DrawnTable.h draws the cells of a table.
inline std::vector<std::string> GetCellsPicture(const Velmora::CTableHeaderStructure& header, int columnsCount)
{
    Vtl::CArray<Velmora::CCellRange> cells;
    for (const Velmora::CTableHeaderCell& cell : header.GetCells())
        cells.Add(cell.Range);
    return GetCellsPicture(header.GetLevelsCount(), columnsCount, std::move(cells));
}

}
