/*
 * Carries split points on to a table structure: a head is sought among them, lines of text are cut
 * along them, and the grid is laid from them. CreateTableStructure cuts and lays the grid by the
 * same split points, so that the pieces of text fit the cells. The other functions only measure
 * split points and leave them as they are.
 */
#include "TableStructures/Generators/StructureCreation.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableGrid/TableLinesSplitter.h"
#include "TableGrid/TableText.h"
#include "TableHeaders/TableHeaderStructuresGenerator.h"

namespace Velmora {

Vtl::CArray<int> GetGridLines(const CTableSplitPoints& splitPoints, const CSRect& tableRect, bool isVertical)
{
    const auto getEnd = [&](TSide side) {
        const auto& border = splitPoints.Borders[side];
        return border != nullptr ? border->GetPosition() : GetSideCoordinate(tableRect, side);
    };
    // For n split points there are n + 2 lines, so split point i is at index i + 1 and row or
    // column i lies between lines i and i + 1.
    Vtl::CArray<int> lines(1, getEnd(isVertical ? S_Left : S_Top));
    for (const auto& splitPoint : splitPoints.Get(isVertical))
        lines.Add(splitPoint->GetPosition());
    lines.Add(getEnd(isVertical ? S_Right : S_Bottom));
    return lines;
}

bool IsLongDrawnSplitPoint(
    const CTableStructuresGeneratorsCommonParams& params, const CSplitPoint& splitPoint, const CSplitPoints& crossing)
{
    const bool isVertical = splitPoint.IsVertical();
    const int lineHeight = std::max(params.AverageLineHeight, 0);
    const int covered = CalculateSplitPointLength(splitPoint, splitPoint.GetTypeMask());
    // Multiplied rather than divided, so nothing is rounded away: in a table 100 long, 33 is too
    // short and 34 is enough.
    if (3 * covered >= GetExtentAlong(params.TableRect, isVertical).Length())
        return true;
    CSplitPointTypes solid{SPT_BlackSeparator, SPT_ObjectLine};
    if (isVertical)
        solid |= SPT_Dash;
    const int tolerance = static_cast<int>(Vtl::RoundDiv(lineHeight, 4));
    // A solid line between rows needs at least three crossing split points; one between columns
    // can do with a length of four line heights instead.
    return splitPoint.HasType(solid) &&
           ((isVertical && covered >= 4 * lineHeight) || CountCrossingSplitPoints(splitPoint, crossing, tolerance) > 2);
}

Vtl::CPtr<const CTableHeaderStructure> FindTableHeader(
    const CTableStructuresGeneratorsCommonParams& params, const CTableSplitPoints& splitPoints)
{
    if (params.AverageLineHeight < 1 || splitPoints.Horizontal.empty())
        return nullptr;
    const CTableHeaderAnalysisCommonParams headerParams(params, splitPoints.Horizontal, splitPoints.Vertical);
    const CTableHeaderStructures headers = CTableHeaderStructuresGenerator(headerParams).GenerateStructures();
    // Only the first of the heads generated is used.
    return headers.empty() ? nullptr : headers[0];
}

Vtl::CPtr<CTableStructure> CreateTableStructure(
    const CTableStructuresGeneratorsCommonParams& params, TTableModel model, const CTableSplitPoints& splitPoints)
{
    const Vtl::CPtr<const CLineFragments> lines =
        SplitLinesBySplitPoints(SelectLinesInTableRect(params.Lines, params.TableRect), params.TableRect,
            params.AverageLineHeight, splitPoints.Horizontal, splitPoints.Vertical);
    const Vtl::CPtr<CTableStructure> structure = new CTableStructure(
        params.TableRect, model, params.AverageLineHeight, params.GetResolution(), lines, params.PictureStripes);
    // Callers set the head and merge cells afterwards, on this grid.
    structure->SetGrid(splitPoints);
    return structure;
}

}
