/*
 * Finds heads whose first row holds column numbers. If that row is closed off by a ruled line and
 * its text is narrow enough, the row is taken off a copy of the parameters, dendritic heads are
 * generated for the rest, and the row is put back on top of each. The table must have a horizontal
 * split point, as the check reads the first one at once.
 */
#include "TableHeaders/RowOfColumnNumbers.h"

#include "Platform/Language/LanguageGroup.h"
#include "TableHeaders/TableHeaderStructuresGenerator.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

static bool isColumnNumber(const CLineFragment& line, int languageGroup)
{
    // A number is surer to be text than a drawing, and less sure than a word.
    const int maxTextQuality = Glossaro::IsSpecialLanguageGroup(languageGroup) ? 512 : 1020;
    const CSRect& rect = line.GetRect();
    return line.GetWordFragments().Size() <= 1 && 2 * rect.Width() <= 5 * rect.Height() &&
           line.GetTextQuality() <= maxTextQuality;
}

static bool hasRowOfColumnNumbers(const CTableHeaderAnalysisCommonParams& params)
{
    const CSplitPoint& end = *params.HorzSplitPoints[0];
    // Four vertical split points mean at least five columns.
    if (params.VertSplitPoints.Size() < 4 || !IsRuledAcrossAllColumns(params, end))
        return false;
    CSRect firstRow = params.Table.TableRect;
    firstRow.bottom = static_cast<int16_t>(end.GetPosition());
    const int languageGroup = params.Table.GetLanguageGroup();
    return std::ranges::all_of(CollectObjectsInRect(*params.Table.Lines, firstRow),
        [&](const CLineFragment* line) { return isColumnNumber(*line, languageGroup); });
}

// The numbers stand on top of the columns that the head below them has.
static Vtl::CPtr<const CTableHeaderStructure> addRowOfColumnNumbers(
    const CTableHeaderContext& context, const CTableHeaderStructure& header)
{
    const CSplitPoints& splitPoints = context.Params.VertSplitPoints;
    CTableHeaderCells cells;
    // Runs one past the last split point, since the last column has none on its right. With four
    // split points and the second hidden, the cells cover columns 0, 1 to 2, 3 and 4.
    for (int first = 0, last = 0; last <= splitPoints.Size(); ++last) {
        if (last < splitPoints.Size() && header.IsSplitPointHidden(*splitPoints[last]))
            continue;
        const CCellRange range{0, 0, first, last};
        cells.Add({context.WordsGrid.GetRangeRect(range), range});
        first = last + 1;
    }
    // These ranges count from the row below the numbers, so each moves down by one: rows 0 to 1
    // become 1 to 2.
    for (CTableHeaderCell cell : header.GetCells()) {
        ++cell.Range.FirstRow;
        ++cell.Range.LastRow;
        cells.Add(cell);
    }
    return new CTableHeaderStructure(
        THM_WithRowOfColumnNumbers, S_Top, header.GetLevelsCount() + 1, std::move(cells), splitPoints);
}

CTableHeaderStructures GenerateStructuresWithRowOfColumnNumbers(const CTableHeaderContext& context)
{
    if (!hasRowOfColumnNumbers(context.Params))
        return {};
    // The context keeps the whole table, which addRowOfColumnNumbers needs for the rectangles of
    // the first row. The top and the split points must change together, or row indexes would no
    // longer match the area.
    CTableHeaderAnalysisCommonParams paramsBelow = context.Params;
    paramsBelow.Table.TableRect.top = static_cast<int16_t>(paramsBelow.HorzSplitPoints[0]->GetPosition());
    paramsBelow.HorzSplitPoints.DeleteAt(0);
    CTableHeaderStructures found;
    for (const auto& header : CTableHeaderStructuresGenerator(paramsBelow, THM_Dendritic).GenerateStructures())
        found.Add(addRowOfColumnNumbers(context, *header));
    return found;
}

}
