/*
 * Turns a drawn table into the parameters that the generators take, and generated structures into
 * short texts that tests can compare. Page, lines, rectangle and split points come from one
 * DrawTable result, so they agree with each other. Tests may still change the returned parameters
 * before they build a generator.
 */
#pragma once

#include "TableGrid/TableParams.h"
#include "TableGrid/Test/DrawnTable.h"

namespace Test {

// What generators are given for a drawn table: all its split points are candidates.
inline Velmora::CTableStructuresGeneratorsCommonParams MakeGeneratorsParams(const std::vector<std::string>& drawing)
{
    using namespace Velmora;
    const CDrawnTable table = DrawTable(drawing);
    CTableStructuresGeneratorsCommonParams params;
    params.Page = Corvaine::IPageObjects::Create(table.Content);
    params.Recognizer = new Corvaine::IRecognizer;
    params.TableRect = table.Structure->GetRect();
    params.Lines = table.Structure->GetLines();
    // Both heights are 10 pixels, the height of one drawing line. A drawing without text has no
    // line height, and -1 says so.
    params.AverageLineHeight = params.KernelHeight = params.Lines->IsEmpty() ? -1 : 10;
    for (const CTableSplitPoint* record : table.Structure->GetGrid().GetWithBorders(false))
        params.HorzSplitPoints.Add(record->SplitPoint);
    for (const CTableSplitPoint* record : table.Structure->GetGrid().GetWithBorders(true))
        params.VertSplitPoints.Add(record->SplitPoint);
    return params;
}

// Rows x columns, and how many cells that makes.
inline std::vector<std::string> Describe(const Velmora::CTableStructures& structures)
{
    std::vector<std::string> descriptions;
    for (const auto& structure : structures) {
        // Merged cells show as a count below rows times columns: "3x3:8" has one cell that spans
        // two places.
        descriptions.push_back(std::to_string(structure->GetRowsCount()) + "x" +
                               std::to_string(structure->GetColumnsCount()) + ":" +
                               std::to_string(structure->GetCells().GetCellsCount()));
    }
    return descriptions;
}

}
