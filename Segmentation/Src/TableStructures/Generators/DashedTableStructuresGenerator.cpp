/*
 * Generates structures for a single table whose rows are ruled with dashes. Generate filters the
 * split points, gives up unless HasDashesInColumns finds enough strokes, and then extracts row
 * candidates anew with dotted rows allowed. addStructures runs once with the head that was found,
 * if any, and once without a head. For each hypothesis about the body rows it builds a grid,
 * merges and splits its cells, and keeps the structure if its grid is new.
 */
#include "TableStructures/Generators/DashedTableStructuresGenerator.h"

#include "TableGrid/Cells/ByWhiteGapTableCellsSplitter.h"
#include "TableGrid/Cells/TableCellsMerger.h"
#include "TableGrid/SplitPoints/HorzTableSplitPointsExtractor.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableGrid/SplitPoints/SplitPointMerging.h"
#include "TableGrid/SplitPoints/TableSplitPointsFilter.h"
#include "TableStructures/Generators/DashTableHorzSplitsHypothesesGenerator.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

// A dashed rule is found as a row of short strokes, each in a column: separators, or flat words that are no text. Only
// where there are such strokes is it worth while to take all dots and dashes for boundaries, and to try which of them
// are.

namespace Velmora {

namespace {

using CParams = CTableStructuresGeneratorsCommonParams;

bool isPartOfLongerSeparator(const CParams& params, const CSRect& rect)
{
    // Looks one point above and below, so that a stroke slightly off the line still counts as part
    // of it.
    const CSRect band = Inflated(rect, 0, PointsToPixels(1, params.GetResolution()));
    return std::ranges::any_of(
        CollectSeparatorVariantsInRect(params.GetContent(), band, false, SK_Visible), [&](CSeparatorVariant separator) {
            const CSRect reach = Inflated(separator.GetRect(), params.AverageLineHeight / 2, 0);
            // A dash finds itself in the band, so an equal rect is passed over. The other
            // separator may fall short by half a line height at either end and still take the dash
            // in as its continuation.
            return separator.GetRect() != rect && Contains(GetColumns(reach), GetColumns(rect));
        });
}

int countSeparatorDashes(const CParams& params, const CSRect& column)
{
    const int point = PointsToPixels(1, params.GetResolution());
    const auto isDash = [&](CSeparatorVariant separator) {
        // A dash may stick out of its column by less than a point. With a point of 4, a column at
        // 100-200 accepts a dash at 97-203, but not one that starts at 96.
        return std::max({separator.GetRight() - column.right, column.left - separator.GetLeft(), 0}) < point &&
               !isPartOfLongerSeparator(params, separator.GetRect());
    };
    return static_cast<int>(
        std::ranges::count_if(CollectSeparatorVariantsInRect(params.GetContent(), column, false, SK_Visible), isDash));
}

bool isNearText(const CParams& params, const CSRect& rect)
{
    const int lineHeight = params.AverageLineHeight;
    // Reaches much further sideways than up and down: a stroke beside text is likely a hyphen or
    // dash of that text, while text in the next row must not rule it out.
    return std::ranges::any_of(CollectObjectsInRect(*params.Lines, Inflated(rect, lineHeight, lineHeight / 4)),
        [](const CLineFragment* line) { return line->GetTextQuality() > 102; });
}

int countWordDashes(const CParams& params, const CSRect& column)
{
    const auto isDash = [&](const CWordFragment* word) {
        const CSRect& rect = word->GetRect();
        // Flat means more than twice as wide as high: 21 by 10 passes, 20 by 10 does not.
        // Recognised text, strokes near text and parts of a longer separator are left out.
        return rect.Width() > 2 * rect.Height() && word->TextQuality < 102 && !isNearText(params, rect) &&
               !isPartOfLongerSeparator(params, rect);
    };
    return static_cast<int>(
        std::ranges::count_if(CollectObjectsInRect(*params.GetContent().WordFragments, column), isDash));
}

}

bool CDashedTableStructuresGenerator::HasDashesInColumns(
    const CSplitPoints& vertSplitPoints, const CTableStructuresGeneratorsCommonParams& params)
{
    // Sorted in a copy, since columns are taken between neighbours and Generate appends the
    // borders behind the inner split points.
    CSplitPoints sorted = vertSplitPoints;
    Vtl::QuickSort(sorted, ByPosition);
    int dashedColumnsCount = 0, separatorsCount = 0, wordsCount = 0;
    for (int i = 1; i < sorted.Size(); ++i) {
        const CSRect column(
            sorted[i - 1]->GetPosition(), params.TableRect.top, sorted[i]->GetPosition(), params.TableRect.bottom);
        const int separators = countSeparatorDashes(params, column), words = countWordDashes(params, column);
        separatorsCount += separators;
        wordsCount += words;
        // Adds 1 for a column with a dash of either kind, however many it has.
        dashedColumnsCount += separators + words > 0;
    }
    const int columnsCount = sorted.Size() - 1;
    // From three columns on, the dashes must be spread over at least two. The two kinds are not
    // added up: 1 separator and 3 words are too few. With fewer than two split points there are no
    // columns, both counts stay 0 and the answer is no.
    return (columnsCount < 3 || dashedColumnsCount >= 2) && (separatorsCount >= 2 || wordsCount >= 4);
}

CTableStructures CDashedTableStructuresGenerator::Generate() const
{
    if (!params.IsSingleTableMode)
        return {};
    CTableSplitPoints splitPoints =
        CTableSplitPointsFilter(params).Filter(params.HorzSplitPoints, params.VertSplitPoints);
    CSplitPoints columns = splitPoints.Vertical;
    // The borders close the outermost columns, which would otherwise not be searched; either may
    // be missing.
    for (const TSide side : {S_Left, S_Right}) {
        if (splitPoints.Borders[side] != nullptr)
            columns.Add(splitPoints.Borders[side]);
    }
    if (!HasDashesInColumns(columns, params))
        return {};

    // The filtered horizontal split points serve only for the head. Rows of the body are sought
    // again among the visible separators, with dots taken as rows.
    const CSplitPoints rowCandidates = CHorzTableSplitPointsExtractor(params.TableRect, params.GetContent(),
        *params.Lines, CollectSeparatorVariantsInRect(params.GetContent(), params.TableRect, false, SK_Visible),
        params.AverageLineHeight,
        {.IsDottedRowsMode = true, .IsSingleTableMode = true, .IsSourceText = params.IsSourceText()})
                                           .Extract();
    // The head is sought before close columns are united, as the merge changes the split points in
    // place.
    const auto header = FindTableHeader(params, splitPoints);
    MergeSplitPoints(splitPoints.Vertical, params.AverageLineHeight / 4);
    CTableStructures structures;
    // The head goes first: haveSameGrid does not compare heads, so of two structures with the same
    // grid the one with the head stays.
    if (header != nullptr)
        addStructures(*header, splitPoints, rowCandidates, structures);
    addStructures(CTableHeaderStructure(), splitPoints, rowCandidates, structures);
    return structures;
}

static bool haveSameGrid(const CTableStructure& a, const CTableStructure& b)
{
    const auto areCoincident = [](const CTableSplitPoint* first, const CTableSplitPoint* second) {
        return AreSplitPointsCoincident(*first->SplitPoint, *second->SplitPoint);
    };
    // The number of cells is compared first, which is cheap and also tells apart equal split
    // points with different merges, if the counts differ.
    return a.GetCells().GetCellsCount() == b.GetCells().GetCellsCount() &&
           std::ranges::equal(a.GetGrid().GetVertical(), b.GetGrid().GetVertical(), areCoincident) &&
           std::ranges::equal(a.GetGrid().GetHorizontal(), b.GetGrid().GetHorizontal(), areCoincident);
}

// The rows of the head are known already; what parts the body is tried.
void CDashedTableStructuresGenerator::addStructures(const CTableHeaderStructure& header,
    const CTableSplitPoints& splitPoints, const CSplitPoints& rowCandidates, CTableStructures& structures) const
{
    CSplitPoints headerRows = splitPoints.Horizontal;
    // The first split points are the boundaries of the head's levels; there may be fewer of them
    // than levels.
    headerRows.SetSize(std::min(header.GetLevelsCount(), headerRows.Size()));
    // With a last row that ends at 120, the limit is 121 and a candidate must start at 122 or
    // lower down. Without header rows the limit is -1, so candidates from 0 on pass.
    const int headerBottom = headerRows.empty() ? -1 : headerRows.back()->GetRect().bottom + 1;
    const CSplitPoints bodyCandidates = SelectSplitPoints(
        rowCandidates, [&](const CSplitPoint& candidate) { return candidate.GetRect().top > headerBottom; });

    for (const CSplitPoints& rows :
        CDashTableHorzSplitsHypothesesGenerator(params).GenerateHypotheses(bodyCandidates)) {
        const CTableSplitPoints grid = filterRows(headerRows, splitPoints, rows);
        // A grid needs at least one inner boundary in each direction.
        if (grid.Horizontal.empty() || grid.Vertical.empty())
            continue;
        const auto structure = createStructure(grid, header);
        if (std::ranges::none_of(structures, [&](const auto& other) { return haveSameGrid(*other, *structure); }))
            structures.Add(structure);
    }
}

CTableSplitPoints CDashedTableStructuresGenerator::filterRows(
    const CSplitPoints& headerRows, const CTableSplitPoints& splitPoints, const CSplitPoints& rows) const
{
    CSplitPoints candidates = rows;
    // With a head, the top border is filtered together with the body's rows, ahead of them.
    if (!headerRows.empty() && splitPoints.Borders[S_Top] != nullptr)
        candidates.insert(candidates.begin(), splitPoints.Borders[S_Top]);
    // Only rows are filtered here, as no vertical split points are passed. The columns and side
    // borders, filtered before, are therefore put back afterwards.
    CTableSplitPoints grid =
        CTableSplitPointsFilter(params, {.MergeBlackOnlySeparately = false}).Filter(candidates, {});
    grid.Borders[S_Left] = splitPoints.Borders[S_Left];
    grid.Borders[S_Right] = splitPoints.Borders[S_Right];
    grid.Vertical = splitPoints.Vertical;
    // Added after the filter, so that it cannot drop or merge the boundaries the head was found
    // with.
    grid.Horizontal.insert(grid.Horizontal.begin(), headerRows.begin(), headerRows.end());
    std::ranges::stable_sort(grid.Horizontal, ByPosition); // the top border may have merged with what lies below it
    return grid;
}

Vtl::CPtr<CTableStructure> CDashedTableStructuresGenerator::createStructure(
    const CTableSplitPoints& splitPoints, const CTableHeaderStructure& header) const
{
    const Vtl::CPtr<CTableStructure> structure = CreateTableStructure(params, TM_Dashed, splitPoints);
    structure->SetHeader(header.GetModel(), {.TopRows = header.GetLevelsCount()});
    // The head's own merges come first, so that the general mergers start from its cells. White
    // gaps are split last, on cells that are already merged.
    CTableCellsMergerByExistingStructure(*structure, header).MergeCells();
    CCommonTextTableCellsMerger(*structure, params.IsSourceText()).MergeCells();
    CEmptyTableCellsMerger(*structure).MergeCells();
    SplitTableCellsByWhiteGaps(*structure);
    return structure;
}

}
