/*
 * Lets tests write tables and heads as rows of characters. DrawHeaderParams turns a picture into
 * the parameters of a head search, with page, lines, text height and split points all taken from
 * one drawn table, so that they agree. GetCellsPicture goes the other way and draws the cells of a
 * found head, to be compared with an expected picture.
 */
#pragma once

#include "TableGrid/Structure/TableHeaderStructure.h"
#include "TableGrid/Test/DrawnTable.h"

namespace Test {

// What is asked about the head of a drawn table.
inline Velmora::CTableHeaderAnalysisCommonParams DrawHeaderParams(
    const std::vector<std::string>& rows, bool isThorough = false, bool keepsAllCandidates = false)
{
    using namespace Velmora;
    const auto [content, drawn] = DrawTable(rows);
    const CTableSplitPoints splitPoints = drawn->GetGrid().GetSplitPoints();
    CTableStructuresComparatorCommonParams table;
    table.Page = Corvaine::IPageObjects::Create(content);
    table.TableRect = drawn->GetRect();
    table.Lines = drawn->GetLines();
    table.AverageLineHeight = drawn->GetTextHeight();
    table.IsSingleTableMode = isThorough;
    return {table, splitPoints.Horizontal, splitPoints.Vertical, keepsAllCandidates};
}

// As DrawnTable.h draws the cells of a table.
inline std::vector<std::string> GetCellsPicture(
    const Velmora::CTableHeaderStructure& header, const Velmora::CTableHeaderAnalysisCommonParams& params)
{
    const bool isAtTop = header.GetSide() == Velmora::S_Top;
    // Levels are rows for a head at the top and columns for one at the left, so the two counts
    // change places below. The other count is one more than the split points: two of them part
    // three columns.
    const int levelsCount = header.GetLevelsCount(), acrossCount = params.GetSplitPoints(isAtTop).Size() + 1;
    Vtl::CArray<Velmora::CCellRange> cells;
    for (const Velmora::CTableHeaderCell& cell : header.GetCells())
        cells.Add(cell.Range);
    return isAtTop ? GetCellsPicture(levelsCount, acrossCount, std::move(cells))
                   : GetCellsPicture(acrossCount, levelsCount, std::move(cells));
}

}
