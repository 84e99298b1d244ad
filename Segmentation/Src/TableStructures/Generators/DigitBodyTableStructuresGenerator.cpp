/*
 * Builds up to two table structures on the guess that the table is a block of figures with a head,
 * totals or row titles around it. The split points are filtered and merged, then the body is
 * bounded by a broad first column and, in the second variant, by drawn lines near the top and
 * bottom. Cheap tests for short words in every row and column come first, and only then does
 * CDigitBody refine the columns and judge the text. What passes becomes a grid whose cells are
 * merged, with everything outside the body set as the head.
 */
#include "TableStructures/Generators/DigitBodyTableStructuresGenerator.h"

#include "TableGrid/Cells/TableCellsMerger.h"
#include "TableGrid/Cells/TableRowsMerger.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableGrid/SplitPoints/SplitPointMerging.h"
#include "TableGrid/SplitPoints/TableSplitPointsFilter.h"
#include "TableGrid/TableText.h"
#include "TableStructures/Generators/DigitBody.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

CTableStructures CDigitBodyTableStructuresGenerator::Generate() const
{
    CTableSplitPoints splitPoints =
        CTableSplitPointsFilter(params).FilterWithoutBorders(params.HorzSplitPoints, params.VertSplitPoints);
    for (const bool isVertical : {false, true}) {
        // Split points closer than a quarter of a line height would leave slivers without words,
        // and one such strip is enough to fail haveShortWords.
        MergeSplitPoints(splitPoints.Get(isVertical), params.AverageLineHeight / 4);
        if (splitPoints.Get(isVertical).empty())
            return {};
    }
    // Columns don't depend on the choice of rows, so they are found and tested once for both
    // variants.
    const CStrips columns = findBodyColumns(splitPoints.Vertical);
    if (!haveShortWords(columns, true))
        return {};
    CTableStructures structures;
    // The first variant has no bounds, so all rows are body. The second may be missing, and each
    // can still fail on its own.
    for (const auto& rows : {std::optional(CStrips{splitPoints.Horizontal}), findBodyRows(splitPoints.Horizontal)}) {
        if (!rows || !haveShortWords(*rows, false))
            continue;
        if (const auto structure = createStructure(*rows, columns))
            structures.Add(structure);
    }
    return structures;
}

// Between the last drawn line in the upper quarter of the table and the first one in the lower quarter, few others are
// drawn. Beyond them white gaps part no rows. None: there is no such body.
auto CDigitBodyTableStructuresGenerator::findBodyRows(const CSplitPoints& rows) const -> std::optional<CStrips>
{
    const CSRect& table = params.TableRect;
    CTableSplitPoints inner{.Horizontal = rows};
    ExtractBorders(table, params.AverageLineHeight, false, inner.Horizontal, inner.Borders);
    CStrips strips;
    for (const auto& row : inner.Horizontal) {
        if (!row->IsExplicit())
            continue;
        // For a table from 100 to 500 the limits are 200 and 400. The start is overwritten by each
        // later line and the end is set only once, which gives the last upper and the first lower
        // line as long as the rows ascend.
        if (row->GetPosition() <= (3 * table.top + table.bottom) / 4)
            strips.BodyStart = row;
        else if (strips.BodyEnd == nullptr && row->GetPosition() >= (table.top + 3 * table.bottom) / 4)
            strips.BodyEnd = row;
    }
    // Without bounds all rows would be in the body, which Generate already tries as its first
    // variant.
    if (strips.BodyStart == nullptr && strips.BodyEnd == nullptr)
        return std::nullopt;

    int bodyCount = 0, explicitCount = 0;
    for (const auto& row : inner.Horizontal) {
        const bool isInBody = (strips.BodyStart == nullptr || row->GetPosition() > strips.BodyStart->GetPosition()) &&
                              (strips.BodyEnd == nullptr || row->GetPosition() < strips.BodyEnd->GetPosition());
        bodyCount += isInBody;
        explicitCount += isInBody && row->IsExplicit();
        if (isInBody || row->IsExplicit())
            strips.SplitPoints.Add(row);
    }
    // The bounds themselves don't count. At least 4 split points must lie between them, at most a
    // quarter of them drawn: with 8, 2 drawn ones pass and 3 fail.
    if (bodyCount < 4 || 4 * explicitCount > bodyCount)
        return std::nullopt;
    // The borders were taken out above and go back to the two ends, so the array stays in order
    // and callers can extract them again.
    if (const auto& top = inner.Borders[S_Top])
        strips.SplitPoints.insert(strips.SplitPoints.begin(), top);
    if (const auto& bottom = inner.Borders[S_Bottom])
        strips.SplitPoints.Add(bottom);
    return strips;
}

// A broad first column holds the titles of the rows.
auto CDigitBodyTableStructuresGenerator::findBodyColumns(const CSplitPoints& columns) const -> CStrips
{
    const int lineHeight = params.AverageLineHeight;
    CTableSplitPoints inner{.Vertical = columns};
    ExtractBorders(params.TableRect, lineHeight, true, inner.Vertical, inner.Borders);
    const Vtl::CArray<int> lines = GetGridLines(inner, params.TableRect, true);
    // At a line height of 20 the first column must be at least 160 wide. The check for emptiness
    // comes first, since without an inner split point there is neither a boundary to return nor a
    // second column.
    const bool hasTitles = !inner.Vertical.empty() && lines[1] - lines[0] >= 8 * lineHeight;
    // The boundary is the very object held in the columns, as AddWhiteGaps needs to replace it
    // there.
    return {columns, hasTitles ? inner.Vertical[0] : nullptr};
}

// In each row or column of the body.
bool CDigitBodyTableStructuresGenerator::haveShortWords(const CStrips& strips, bool isVertical) const
{
    constexpr int textureMargin = 4; // letters are larger on a textured ground
    const CSRect& table = params.TableRect;
    CTableSplitPoints inner;
    inner.Get(isVertical) = strips.SplitPoints;
    ExtractBorders(table, params.AverageLineHeight, isVertical, inner.Get(isVertical), inner.Borders);
    Vtl::CArray<int> lines = GetGridLines(inner, table, isVertical);
    // The bounds themselves stay, since they are the outer sides of the first and last strip to
    // test.
    std::erase_if(lines, [&](int line) {
        return (strips.BodyStart != nullptr && line < strips.BodyStart->GetPosition()) ||
               (strips.BodyEnd != nullptr && line > strips.BodyEnd->GetPosition());
    });
    const int margin = !isVertical && params.HasTextureArea ? textureMargin : 0;
    for (int i = 1; i < lines.Size(); ++i) {
        const CSInterval across(lines[i - 1] - margin, lines[i] + margin);
        // The strip runs through the whole table, so a short word in the head can serve a column
        // and one among the titles can serve a row.
        if (!hasShortWord(MakeRect(GetExtentAlong(table, isVertical), across, isVertical)))
            return false;
    }
    return true;
}

// Short means narrower than three and a half times the height: at a height of 20, up to 69 wide.
// The line must lie inside the strip, so one that runs across several columns vouches for none of
// them.
bool CDigitBodyTableStructuresGenerator::hasShortWord(const CSRect& strip) const
{
    const auto isShort = [](const auto& word) {
        return IsReliableWord(*word) && 2 * word->GetRect().Width() < 7 * word->GetRect().Height();
    };
    return std::ranges::any_of(CollectObjectsInside(*params.Lines, strip), [&](const CLineFragment* line) {
        return IsReliableLineOfHeight(*line, params.AverageLineHeight) &&
               std::ranges::any_of(line->GetWordFragments(), isShort);
    });
}

CSRect CDigitBodyTableStructuresGenerator::getBodyRect(const CStrips& rows, const CStrips& columns) const
{
    const CSRect& table = params.TableRect;
    return {columns.BodyStart != nullptr ? columns.BodyStart->GetPosition() : table.left,
        rows.BodyStart != nullptr ? rows.BodyStart->GetPosition() : table.top, table.right,
        rows.BodyEnd != nullptr ? rows.BodyEnd->GetPosition() : table.bottom};
}

// All outside the body is its head. A body of a row or two is none.
static void setHeaderAround(const CSRect& body, CTableStructure& structure)
{
    // Grid lines may lie a little off the body's edge, so a quarter of the text height is allowed.
    // With rows parted at 100, 200, 300 and 400, a body from 100 to 400 and a margin of 5, one row
    // is above, one below and three are in the body, just enough for a head.
    const int margin = structure.GetTextHeight() / 4;
    const auto countBefore = [&](bool isVertical, int limit) {
        return static_cast<int>(std::ranges::count_if(structure.GetGrid().GetInner(isVertical),
            [&](const CTableSplitPoint* record) { return record->GetPosition() < limit; }));
    };
    const int rowsCount = structure.GetRowsCount(), columnsCount = structure.GetColumnsCount();
    const CTableHeaderExtents extents{.LeftColumns = countBefore(true, body.left + margin),
        .TopRows = countBefore(false, body.top + margin),
        .RightColumns = columnsCount - 1 - countBefore(true, body.right - margin + 1),
        .BottomRows = rowsCount - 1 - countBefore(false, body.bottom - margin + 1)};
    if (rowsCount - extents.TopRows - extents.BottomRows >= 3 &&
        columnsCount - extents.LeftColumns - extents.RightColumns >= 1)
        structure.SetHeader(THM_Unmodeled, extents);
    else
        structure.SetHeader(THM_Empty, {});
}

// Null: the body holds more than figures.
Vtl::CPtr<CTableStructure> CDigitBodyTableStructuresGenerator::createStructure(
    const CStrips& rows, const CStrips& columns) const
{
    const CSRect bodyRect = getBodyRect(rows, columns);
    if (bodyRect.IsEmpty())
        return nullptr;
    const CDigitBody body(params, bodyRect);
    // The grid gets its own arrays, because the gaps added next belong to this variant alone and
    // the columns are used again for the other rows.
    CTableSplitPoints grid{.Horizontal = rows.SplitPoints, .Vertical = columns.SplitPoints};
    body.AddWhiteGaps(columns.BodyStart, grid.Vertical);
    const Vtl::CPtr<const CLineFragments> lines = body.SplitLines(grid.Vertical);
    // Borders are still among the split points here; HasDigits sorts out for itself which ones
    // bound the body.
    if (!body.HasDigits(*lines, grid.Horizontal, grid.Vertical))
        return nullptr;

    for (const bool isVertical : {false, true})
        ExtractBorders(params.TableRect, params.AverageLineHeight, isVertical, grid.Get(isVertical), grid.Borders);
    // The structure gets the cut lines, so that text running over several columns is spread over
    // their cells.
    const Vtl::CPtr<CTableStructure> structure = new CTableStructure(
        params.TableRect, TM_DigitBody, params.AverageLineHeight, params.GetResolution(), lines, params.PictureStripes);
    structure->SetGrid(grid);
    // Extents are counts of rows and columns, so they go stale once merging removes some. The
    // body's rectangle is in page coordinates and lets them be counted anew at the end.
    setHeaderAround(bodyRect, *structure);
    CIrregularTableCellsMerger(*structure).MergeCells();
    CCommonTextTableCellsMerger textMerger(*structure, params.IsSourceText());
    textMerger.MergeAboveBody = true;
    textMerger.MergeCells();
    MergeTableRows(*structure, params.IsSourceText());
    CEmptyTableCellsMerger(*structure).MergeCells();
    setHeaderAround(bodyRect, *structure); // the grid has changed
    return structure;
}

}
