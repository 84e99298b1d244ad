#include "TableStructures/Generators/FilledLinesTableStructuresGenerator.h"

#include "TableGrid/Cells/ByWhiteGapTableCellsSplitter.h"
#include "TableGrid/Cells/TableCellsMerger.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableGrid/SplitPoints/TableSplitPointsFilter.h"
#include "TableStructures/Generators/SingleLineTableStructuresGenerator.h"
#include "TableStructures/TableStructureAcceptance.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

CFilledLinesTableStructuresGenerator::CFilledLinesTableStructuresGenerator(
    const CTableStructuresGeneratorsCommonParams& params)
    : params(params),
      splitPoints(CTableSplitPointsFilter(params, {.CheckShortExplicitHorz = true})
                      .Filter(params.HorzSplitPoints, params.VertSplitPoints)),
      header(FindTableHeader(params, splitPoints))
{
    if (header == nullptr)
        header = new CTableHeaderStructure;
}

CTableStructures CFilledLinesTableStructuresGenerator::Generate() const
{
    const int headerRowsCount = header->GetLevelsCount();
    if (splitPoints.Horizontal.empty() || splitPoints.Vertical.empty() ||
        (!params.IsAggressive &&
            !CSingleLineTableStructuresGenerator::AreAllRowsSingleLine(params, splitPoints, headerRowsCount)))
        return {};
    const CFilledRowsFinder finder(params, splitPoints, headerRowsCount);
    CTableStructures structures;
    Vtl::CArray<CFilledRows> tried; // of the modes that try both ways
    using enum TFilledRowsMode;
    for (const TFilledRowsMode mode : {AllColumns, AllButOneColumn, LikeFullestFirst, LikeFullestLast}) {
        const CFilledRows rows = finder.Find(mode);
        const auto isSame = [&](const CFilledRows& other) {
            return rows.Filled == other.Filled && rows.SubHeaders == other.SubHeaders;
        };
        if (rows.Filled.IsEmpty() || std::ranges::any_of(tried, isSame))
            continue;
        addStructures(mode, rows, structures);
        if (mode == AllColumns || mode == AllButOneColumn)
            tried.Add(rows);
    }
    return structures;
}

void CFilledLinesTableStructuresGenerator::addStructures(
    TFilledRowsMode mode, const CFilledRows& rows, CTableStructures& structures) const
{
    CSplitPoints columns, columnsInHeader;
    for (int i = 0; i < splitPoints.Vertical.Size(); ++i) {
        const auto& column = splitPoints.Vertical[i];
        if (rows.CrossedColumns.Has(i))
            continue;
        columns.Add(column);
        if (!header->IsSplitPointHidden(*column))
            columnsInHeader.Add(column);
    }
    const int bodyRowsCount = splitPoints.Horizontal.Size() + 1 - header->GetLevelsCount();
    if (columns.empty() || rows.Filled.Count() >= bodyRowsCount)
        return;

    struct CCandidate {
        bool IsFilledLineFirst;
        Vtl::CPtr<CTableStructure> Structure;
    };
    Vtl::CArray<CCandidate> candidates;
    const auto addCandidate = [&](bool isFilledLineFirst) {
        if (const auto structure = createStructure(columns, rows, isFilledLineFirst))
            candidates.Add({isFilledLineFirst, structure});
    };
    if (mode != TFilledRowsMode::LikeFullestLast)
        addCandidate(true);
    if (mode != TFilledRowsMode::LikeFullestFirst && !isFirstColumnInFilledRows(columns, rows))
        addCandidate(false);
    if (candidates.Size() == 2) {
        const int difference = countEmptyCells(*candidates[0].Structure) - countEmptyCells(*candidates[1].Structure);
        if (difference != 0)
            candidates.DeleteAt(difference > 0 ? 0 : 1);
    }

    for (const CCandidate& candidate : candidates)
        structures.Add(candidate.Structure);
    if (columnsInHeader.empty() || columnsInHeader.Size() == columns.Size())
        return;
    for (const CCandidate& candidate : candidates) {
        if (const auto structure = createStructure(columnsInHeader, rows, candidate.IsFilledLineFirst))
            structures.Add(structure);
    }
}

// Then the first column names the rows, and each begins with its name.
bool CFilledLinesTableStructuresGenerator::isFirstColumnInFilledRows(
    const CSplitPoints& columns, const CFilledRows& rows) const
{
    const Vtl::CArray<int> rowLines = GetGridLines(splitPoints, params.TableRect, /*isVertical*/ false);
    const int firstRow = header->GetLevelsCount();
    const int left = GetGridLines(splitPoints, params.TableRect, /*isVertical*/ true)[0];
    const CSRect firstColumn(left, rowLines[firstRow], columns[0]->GetPosition(), rowLines.back());
    return rows.Filled.Has(firstRow) &&
           std::ranges::all_of(CollectObjectsInside(*params.Lines, firstColumn), [&](const CLineFragment* line) {
               const auto end = std::upper_bound(rowLines.begin() + 1, rowLines.end() - 1, GetCenterY(line->GetRect()));
               return rows.Filled.Has(static_cast<int>(end - rowLines.begin()) - 1);
           });
}

// Each row has one filled line, the first or the last, and each group of sub-headers is a row. Null: a drawn line would
// have to run through a row.
Vtl::CPtr<CTableStructure> CFilledLinesTableStructuresGenerator::createStructure(
    const CSplitPoints& columns, const CFilledRows& rows, bool isFilledLineFirst) const
{
    const CSplitPoints& lines = splitPoints.Horizontal;
    const auto firstLine = lines.begin() + header->GetLevelsCount();
    CTableSplitPoints grid{splitPoints.Borders, CSplitPoints(lines.begin(), firstLine), columns};
    Vtl::CDynamicBitSet subHeaders; // as rows of the grid
    for (int i = header->GetLevelsCount(); i <= lines.Size(); ++i) {
        const bool isSubHeader = rows.SubHeaders.Has(i);
        if (isSubHeader)
            subHeaders.Set(grid.Horizontal.Size());
        if (i == lines.Size())
            break;
        const bool isBoundary = isSubHeader || rows.SubHeaders.Has(i + 1)
                                    ? isSubHeader != rows.SubHeaders.Has(i + 1)
                                    : rows.Filled.Has(isFilledLineFirst ? i + 1 : i);
        if (isBoundary)
            grid.Horizontal.Add(lines[i]);
        else if (CalculateSplitPointLength(*lines[i], SPT_Explicit) >= params.TableRect.Width() / 4)
            return nullptr;
    }

    const Vtl::CPtr<CTableStructure> structure = CreateTableStructure(params, TM_FilledLines, grid);
    structure->SetHeader(header->GetModel(), {.LeftColumns = 1, .TopRows = header->GetLevelsCount()});
    mergeSubHeaders(subHeaders, *structure);
    CTableCellsMergerByExistingStructure(*structure, *header).MergeCells();
    CCommonTextTableCellsMerger(*structure, params.IsSourceText()).MergeCells();
    SplitTableCellsByWhiteGaps(*structure);
    return structure;
}

// A sub-header has a single cell behind the first column, unless a drawn line runs through it.
void CFilledLinesTableStructuresGenerator::mergeSubHeaders(
    const Vtl::CDynamicBitSet& subHeaders, CTableStructure& structure) const
{
    const auto isDivided = [&](CSInterval rows) {
        return std::ranges::any_of(structure.GetGrid().GetVertical(), [&](const CTableSplitPoint* column) {
            return std::ranges::any_of(column->SplitPoint->GetPieces(), [&](const CSplitPointPiece& piece) {
                return piece.Type.HasAny(SPT_Explicit) && Intersects(GetRows(piece.Rect), rows);
            });
        });
    };
    CTableCellsStructure& cells = structure.GetCellsForChange();
    for (CTableCell& cell : cells) {
        const CTableSplitPoint *left = cell.GetSplitPoint(S_Left), *top = cell.GetSplitPoint(S_Top);
        const bool isInSecondColumn = left != nullptr && left->Index == 0;
        if (!isInSecondColumn || !subHeaders.Has(top != nullptr ? top->Index + 1 : 0) ||
            isDivided(GetRows(cell.GetRect())))
            continue;
        while (cell.HasFittingNeighbour(S_Right))
            cells.MergeWithNeighbour(cell, S_Right);
    }
}

int CFilledLinesTableStructuresGenerator::countEmptyCells(CTableStructure& structure) const
{
    FindOccupiedRects(structure, *params.Page);
    return static_cast<int>(std::ranges::count_if(
        structure.GetCells(), [](const CTableCell& cell) { return cell.GetOccupiedRect().IsEmpty(); }));
}

}
