/*
 * Builds candidate structures for a table whose lines of text are its rows, from split points that
 * are filtered once in the constructor. If a head is found, the rows are combined with the columns
 * that show in it, and again with all columns if that left some out. Then, if the rows pass as
 * single lines, each of several column sets chosen without a head gives a further structure. All
 * candidates go through createStructure, which lays the grid and merges cells.
 */
#include "TableStructures/Generators/SingleLineTableStructuresGenerator.h"

#include "Platform/Language/LanguageGroup.h"
#include "TableGrid/Cells/TableCellsMerger.h"
#include "TableGrid/Cells/TableRowsMerger.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableGrid/SplitPoints/TableSplitPointsFilter.h"
#include "TableGrid/TableText.h"
#include "TableStructures/Generators/SiftedColumns.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

CSingleLineTableStructuresGenerator::CSingleLineTableStructuresGenerator(
    const CTableStructuresGeneratorsCommonParams& params)
    : params(params),
      splitPoints(CTableSplitPointsFilter(params).Filter(params.HorzSplitPoints, params.VertSplitPoints))
{
}

CTableStructures CSingleLineTableStructuresGenerator::Generate() const
{
    CTableStructures structures;
    if (const auto header = FindTableHeader(params, splitPoints))
        addStructuresWithHeader(*header, structures);
    // This runs even if a head was found, so its structures follow as further candidates.
    addStructuresWithoutHeader(structures);
    return structures;
}

// Columns that don't show in the head are likely gaps between words.
void CSingleLineTableStructuresGenerator::addStructuresWithHeader(
    const CTableHeaderStructure& header, CTableStructures& structures) const
{
    CSplitPoints rows;
    for (const auto& row : splitPoints.Horizontal) {
        // With a head of two levels the first two split points stay however short they are, so
        // that the top rows counted for the head below are bounded as they were when it was found.
        if (rows.Size() < header.GetLevelsCount() || !IsShortHorzSplitPoint(*row, params.TableRect))
            rows.Add(row);
    }
    const CSplitPoints columns = SelectSplitPoints(splitPoints.Vertical, [&](const CSplitPoint& column) {
        // A black separator of the best quality needs no support from the head.
        const bool isCertain = column.HasType(SPT_BlackSeparator) && column.GetQuality() == CQuality::BestQuality;
        return isCertain || !header.IsSplitPointHidden(column);
    });
    structures.Add(createStructure(rows, columns, header));
    // If no column was left out, a second structure would only repeat the first.
    if (columns.Size() < splitPoints.Vertical.Size())
        structures.Add(createStructure(rows, splitPoints.Vertical, header));
}

void CSingleLineTableStructuresGenerator::addStructuresWithoutHeader(CTableStructures& structures) const
{
    const CSplitPoints rows = SelectSplitPoints(
        splitPoints.Horizontal, [&](const CSplitPoint& row) { return !IsShortHorzSplitPoint(row, params.TableRect); });
    // The test gets the unfiltered split points but skips short ones itself, so it sees the same
    // rows as are used here.
    if (rows.empty() || !AreAllRowsSingleLine(params, splitPoints))
        return;
    for (const CSplitPoints& columns : collectColumnSets())
        structures.Add(createStructure(rows, columns, CTableHeaderStructure()));
}

// Texts side by side at different heights are a line as long as each of them overlaps what is left of it.
static bool isSingleLine(const CTableStructuresGeneratorsCommonParams& params, const CSRect& row)
{
    CLines lines = CollectObjectsInside(*params.Lines, row);
    // Only reliable lines count, so a row with one of them or none passes.
    std::erase_if(
        lines, [&](const CLineFragment* line) { return !IsReliableLineOfHeight(*line, params.AverageLineHeight); });
    Vtl::QuickSort(lines, ByLeft);

    const auto areApart = [](const CSRect& a, const CSRect& b) { return !Intersects(GetRows(a), GetRows(b)); };
    CSRect bounds;
    for (int i = 0; i < lines.Size(); ++i) {
        const CSRect& rect = lines[i]->GetRect();
        // The bounds grow from left to right, so heights 0-20, 15-35 and 30-50 pass although the
        // first and the last have none in common.
        if (!bounds.IsEmpty() && areApart(bounds, rect))
            return false;
        bounds |= rect;
        // The bounds alone would miss stacked lines beside a tall one: next to a text at 0-40,
        // lines at 0-15 and 25-40 both overlap it, yet they are two lines if they share columns.
        for (int k = 0; k < i; ++k) {
            const CSRect& other = lines[k]->GetRect();
            if (Intersects(GetColumns(other), GetColumns(rect)) && areApart(other, rect))
                return false;
        }
    }
    return true;
}

bool CSingleLineTableStructuresGenerator::AreAllRowsSingleLine(
    const CTableStructuresGeneratorsCommonParams& params, const CTableSplitPoints& splitPoints, int firstRow)
{
    const CSRect& table = params.TableRect;
    const Vtl::CArray<int> lines = GetGridLines(splitPoints, table, /*isVertical*/ false);
    // Row i begins at lines[i], and split point i lies at lines[i + 1], because the table's top
    // comes first. The first row may therefore be at most the number of horizontal split points.
    Vtl::CArray<int> bounds(1, lines[firstRow]);
    for (int i = firstRow; i < splitPoints.Horizontal.Size(); ++i) {
        // Skipping a short one joins the rows on both its sides. With lines at 0, 30, 60, 90 and
        // 120, a first row of 1 and a short split point at 60, the rows tested are 30-90 and
        // 90-120.
        if (!IsShortHorzSplitPoint(*splitPoints.Horizontal[i], table))
            bounds.Add(lines[i + 1]);
    }
    bounds.Add(lines.back());

    for (int i = 1; i < bounds.Size(); ++i) {
        const CSInterval row(bounds[i - 1], bounds[i]);
        // One stripe alone must cover more than half: in a row of length 40 the overlap has to
        // exceed 21.
        const bool isPicture = std::ranges::any_of(params.PictureStripes.Rows,
            [&](CSInterval stripe) { return GetOverlap(stripe, row) > row.Length() / 2 + 1; });
        if (!isPicture && !isSingleLine(params, {table.left, row.start, table.right, row.end}))
            return false;
    }
    return true;
}

CSplitPointSets CSingleLineTableStructuresGenerator::collectColumnSets() const
{
    const CSplitPoints& all = splitPoints.Vertical;
    CSplitPointSets sets;
    const auto addSet = [&](const CSplitPoints& set) {
        if (!set.empty())
            sets.Add(set);
    };
    // This set is added even if it is empty, which gives a structure of one column. Without any
    // vertical split points there are no sets at all, and so no structures without a head.
    if (!all.empty()) { // but perhaps none of them is reliable
        sets.Add(SelectSplitPoints(
            all, [&](const CSplitPoint& column) { return !isDoubtful(column, column.HasType(SPT_WhiteRectsGap)); }));
    }
    const bool isHieroglyphic = Glossaro::IsHieroglyphicLanguageGroup(params.GetLanguageGroup());
    const CSplitPoints drawn = SelectSplitPoints(all, [](const CSplitPoint& column) { return column.IsExplicit(); });
    // Drawn ones alone are tried only if that leaves something out and they are more than a
    // quarter: of 9 columns at least 3, but a single one is enough for hieroglyphic text.
    if (drawn.Size() < all.Size() && drawn.Size() > (isHieroglyphic ? 0 : all.Size() / 4))
        sets.Add(drawn);

    addSet(selectConfirmedColumns());
    if (params.IsAggressive) {
        addSet(SelectSplitPoints(all, [&](const CSplitPoint& column) { return isClearOfText(column); }));
        if (isHieroglyphic && params.AverageLineHeight > 0) {
            addSet(SelectSplitPoints(all, [&](const CSplitPoint& column) {
                return column.GetCommonRect().Width() >= 3 * params.AverageLineHeight / 2;
            }));
        }
    }
    return sets;
}

// White gaps that are as wide and as good as most, and what confirms them. None if that is all, or if no white gap is
// left.
CSplitPoints CSingleLineTableStructuresGenerator::selectConfirmedColumns() const
{
    CSiftedColumns columns{splitPoints.Vertical};
    // Milder than in collectColumnSets: a gap of white rectangles that has another type as well is
    // not doubted for leading nowhere.
    columns.DropIf(
        [&](const CSplitPoint& column) { return isDoubtful(column, column.GetTypeMask() == SPT_WhiteRectsGap); });
    // Taken after the first sifting, so that doubtful columns don't shift the median.
    const CWhiteGapLimits limits(columns.Kept, params.AverageLineHeight / 2, 4);
    columns.DropIf([&](const CSplitPoint& column) { return limits.IsWeakWhiteGap(column); });
    // Must be asked before restoring, which merges boundaries and can bring white gaps back.
    const bool hasWhiteGap =
        std::ranges::any_of(columns.Kept, [](const auto& column) { return IsPlainWhiteGap(*column); });
    columns.RestoreConfirmed(params.AverageLineHeight);
    return hasWhiteGap && !columns.Dropped.empty() ? columns.Kept : CSplitPoints();
}

// A gap that was put together from white rectangles is good only if it leads out of the table.
bool CSingleLineTableStructuresGenerator::isDoubtful(const CSplitPoint& column, bool isWhiteRectsGap) const
{
    return (isWhiteRectsGap && Contains(GetRows(params.TableRect), GetRows(column.GetRect()))) ||
           CTableSplitPointsFilter::IsUnreliableSplitPoint(column);
}

bool CSingleLineTableStructuresGenerator::isClearOfText(const CSplitPoint& column) const
{
    // A line within the column's rect does no harm as long as it stays beside the columns of the
    // common rect.
    return std::ranges::none_of(CollectObjectsInRect(*params.Lines, column.GetRect()), [&](const CLineFragment* line) {
        return Intersects(GetColumns(line->GetRect()), GetColumns(column.GetCommonRect()));
    });
}

Vtl::CPtr<CTableStructure> CSingleLineTableStructuresGenerator::createStructure(
    const CSplitPoints& rows, const CSplitPoints& columns, const CTableHeaderStructure& header) const
{
    const Vtl::CPtr<CTableStructure> structure =
        CreateTableStructure(params, TM_SingleLine, {splitPoints.Borders, rows, columns});
    // The grid exists by now, and the head is set before any cells are merged, since the first
    // merger works from it.
    structure->SetHeader(header.GetModel(), {.TopRows = header.GetLevelsCount()});
    CTableCellsMergerByExistingStructure(*structure, header).MergeCells();
    CIrregularTableCellsMerger(*structure).MergeCells();
    CCommonTextTableCellsMerger(*structure, params.IsSourceText()).MergeCells();
    MergeTableRows(*structure, params.IsSourceText());
    CEmptyTableCellsMerger(*structure).MergeCells();
    return structure;
}

}
