#include "TableStructures/Generators/FilledRows.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

// Where the text of other lines runs across a boundary between columns, the boundary was only a gap between words.
// Without it more lines are filled, which may show that more boundaries are none.

namespace Velmora {

CFilledRowsFinder::CFilledRowsFinder(
    const CTableStructuresGeneratorsCommonParams& params, const CTableSplitPoints& splitPoints, int headerRowsCount)
    : params(params),
      splitPoints(splitPoints),
      headerRowsCount(headerRowsCount),
      rowLines(GetGridLines(splitPoints, params.TableRect, /*isVertical*/ false))
{
    const CPageContent& content = params.GetContent();
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, params.TableRect))
        addObject(word->GetRect(), words);
    for (const bool isVertical : {false, true}) {
        for (const auto* separator : CollectObjectsInRect(*content.DottedSeparators[isVertical], params.TableRect))
            addDots(*separator);
    }
}

// Objects that no row holds for the most part are left out.
void CFilledRowsFinder::addObject(const CSRect& rect, CObjects& objects) const
{
    const int y = GetCenterY(rect);
    if (y <= rowLines[headerRowsCount] || rowLines.back() <= y)
        return;
    const auto end = std::upper_bound(rowLines.begin() + headerRowsCount, rowLines.end(), y);
    if (GetOverlap(GetRows(rect), {end[-1], end[0]}) > 2 * rect.Height() / 3)
        objects.Add({static_cast<int>(end - rowLines.begin()) - 1 - headerRowsCount, GetColumns(rect)});
}

// Dots on a split point part cells, others fill them.
void CFilledRowsFinder::addDots(const CDottedSeparator& separator)
{
    const bool isVertical = separator.IsVertical;
    const auto holdsSeparator = [&](const auto& splitPoint) {
        return Contains(splitPoint->GetExtentAcross(), GetExtentAcross(separator.GetRect(), isVertical));
    };
    if (separator.Dots == nullptr || std::ranges::any_of(splitPoints.Get(isVertical), holdsSeparator))
        return;
    for (const auto& dot : *separator.Dots)
        addObject(dot->GetRect(), dots);
}

CFilledRows CFilledRowsFinder::Find(TFilledRowsMode mode) const
{
    CFilledRows rows = classify(mode, {});
    // The line above the first sub-header begins the body.
    if (!rows.Filled.IsEmpty() && !rows.SubHeaders.IsEmpty() && rows.SubHeaders.Next(-1) <= rows.Filled.Next(-1) &&
        !rows.SubHeaders.Has(headerRowsCount))
        rows.Filled.Set(headerRowsCount);
    while (addCrossedColumns(rows)) {
        CFilledRows more = classify(mode, rows.CrossedColumns);
        more.Filled -= rows.SubHeaders; // a line keeps its class
        more.SubHeaders -= rows.Filled;
        rows.Filled |= more.Filled;
        rows.SubHeaders |= more.SubHeaders;
    }
    return rows;
}

auto CFilledRowsFinder::calculateFilling(const Vtl::CDynamicBitSet& crossedColumns) const -> CFilling
{
    const int minOverlap = params.AverageLineHeight / 16 + 2;
    const Vtl::CArray<int> columnLines = GetGridLines(splitPoints, params.TableRect, /*isVertical*/ true);
    CFilling filling;
    for (int i = 0; i < columnLines.Size(); ++i) {
        if (!crossedColumns.Has(i - 1))
            filling.ColumnBounds.Add(columnLines[i]);
    }
    filling.Rows.SetSize(rowLines.Size() - 1 - headerRowsCount);
    for (const CObjects* objects : {&words, &dots}) {
        for (const CObject& object : *objects) {
            for (int i = 0; i < filling.GetColumnsCount(); ++i) {
                if (GetOverlap(object.Columns, {filling.ColumnBounds[i], filling.ColumnBounds[i + 1]}) >= minOverlap)
                    filling.Rows[object.Row].Set(i);
            }
        }
    }
    return filling;
}

CFilledRows CFilledRowsFinder::classify(TFilledRowsMode mode, const Vtl::CDynamicBitSet& crossedColumns) const
{
    const CFilling filling = calculateFilling(crossedColumns);
    const int columnsCount = filling.GetColumnsCount();
    switch (mode) {
    case TFilledRowsMode::AllColumns:
        return findFullRows(filling, columnsCount >= 7 ? columnsCount - 1 : columnsCount);
    case TFilledRowsMode::AllButOneColumn:
        return findFullRows(filling, columnsCount - 1);
    case TFilledRowsMode::LikeFullestFirst:
        return findRowsLikeFullest(filling, -1);
    default:
        return findRowsLikeFullest(filling, 1);
    }
}

static bool isOnlyFirstColumnFilled(const Vtl::CDynamicBitSet& columns)
{
    return columns.Has(0) && columns.Count() == 1;
}

CFilledRows CFilledRowsFinder::findFullRows(const CFilling& filling, int minColumnsCount) const
{
    CFilledRows rows;
    const auto isFilled = [&](int row) { return filling.Rows[row].Count() >= minColumnsCount; };
    for (int i = 0; i < filling.Rows.Size(); ++i) {
        if (isFilled(i))
            rows.Filled.Set(headerRowsCount + i);
        if (i + 1 < filling.Rows.Size() && isOnlyFirstColumnFilled(filling.Rows[i]) && isFilled(i + 1))
            rows.SubHeaders.Set(headerRowsCount + i);
    }
    const bool areSubHeaders =
        addIndentedSubHeaders(filling, rows.SubHeaders) || keepSubHeadersBelowWideGaps(rows.SubHeaders);
    if (!areSubHeaders || rows.SubHeaders.Count() >= 2 * rows.Filled.Count() / 3 + 1)
        rows.SubHeaders.DeleteAll();
    return rows;
}

// Where sub-headers begin further left or right than other lines, each line that stands alone in the first column is
// one.
bool CFilledRowsFinder::addIndentedSubHeaders(const CFilling& filling, Vtl::CDynamicBitSet& subHeaders) const
{
    const CSInterval firstColumn(filling.ColumnBounds[0], filling.ColumnBounds[1]);
    Vtl::CArray<int> lefts(filling.Rows.Size(), -1); // -1: no text in the first column
    for (const CObject& word : words) {
        if (Intersects(word.Columns, firstColumn))
            lefts[word.Row] = MinIgnoringUndefined(lefts[word.Row], word.Columns.start);
    }
    Vtl::CArray<int> leftsOfSubHeaders, otherLefts;
    for (int i = 0; i < lefts.Size(); ++i)
        (subHeaders.Has(headerRowsCount + i) ? leftsOfSubHeaders : otherLefts).Add(lefts[i]);
    const int minIndent = std::min(PointsToPixels(2, params.GetResolution()), params.AverageLineHeight / 2);
    if (leftsOfSubHeaders.Size() < 2 || otherLefts.Size() < 2 ||
        std::abs(GetMedian(leftsOfSubHeaders) - GetMedian(otherLefts)) < minIndent)
        return false;
    for (int i = 0; i < filling.Rows.Size(); ++i) {
        if (isOnlyFirstColumnFilled(filling.Rows[i]))
            subHeaders.Set(headerRowsCount + i);
    }
    return true;
}

// Otherwise more white must lie above sub-headers than above other lines. Whether any are left.
bool CFilledRowsFinder::keepSubHeadersBelowWideGaps(Vtl::CDynamicBitSet& subHeaders) const
{
    const CSplitPoints& horizontal = splitPoints.Horizontal;
    Vtl::CArray<int> gapsAboveSubHeaders, otherGaps;
    for (int i = headerRowsCount; i < horizontal.Size(); ++i)
        (subHeaders.Has(i + 1) ? gapsAboveSubHeaders : otherGaps).Add(horizontal[i]->GetRect().Height());
    if (gapsAboveSubHeaders.empty() || otherGaps.empty())
        return false;
    const int minGap = params.AverageLineHeight / 2 + GetMedian(otherGaps);
    if (GetQuantile(gapsAboveSubHeaders, {2, 3}) < minGap)
        return false;
    for (int i = headerRowsCount; i < horizontal.Size(); ++i) {
        if (horizontal[i]->GetRect().Height() < minGap)
            subHeaders.Clear(i + 1);
    }
    return !subHeaders.IsEmpty();
}

// The lines next to filled ones, on the given side, belong to other rows: they may have text in one column only.
CFilledRows CFilledRowsFinder::findRowsLikeFullest(const CFilling& filling, int nextRow) const
{
    const Vtl::CDynamicBitSet& fullest =
        *std::ranges::max_element(filling.Rows, {}, [](const auto& columns) { return columns.Count(); });
    if (fullest.IsEmpty() || fullest.Count() < (filling.GetColumnsCount() + 1) / 2)
        return {};
    const auto isLikeFullest = [&](const Vtl::CDynamicBitSet& columns) {
        Vtl::CDynamicBitSet missing = fullest;
        missing -= columns;
        return missing.Count() < 2;
    };
    CFilledRows rows;
    for (int i = 0; i < filling.Rows.Size(); ++i) {
        if (!isLikeFullest(filling.Rows[i]))
            continue;
        const int next = i + nextRow;
        if (0 <= next && next < filling.Rows.Size() && !isLikeFullest(filling.Rows[next]) &&
            filling.Rows[next].Count() > 1)
            return {};
        rows.Filled.Set(headerRowsCount + i);
    }
    return rows;
}

// Drawn boundaries stay, whatever crosses them. Whether there are new ones.
bool CFilledRowsFinder::addCrossedColumns(CFilledRows& rows) const
{
    bool areNew = false;
    for (int i = 0; i < splitPoints.Vertical.Size(); ++i) {
        const CSplitPoint& column = *splitPoints.Vertical[i];
        if (!rows.CrossedColumns.Has(i) && !column.HasType({SPT_BlackSeparator, SPT_ObjectLine}) &&
            isCrossed(column, rows)) {
            rows.CrossedColumns.Set(i);
            areNew = true;
        }
    }
    return areNew;
}

// In many rows, however the other lines are shared out among the filled ones: those above them, or those below.
bool CFilledRowsFinder::isCrossed(const CSplitPoint& column, const CFilledRows& rows) const
{
    const int x = column.GetPosition();
    const std::span<const int> inner(rowLines.data() + 1, rowLines.size() - 2);
    Vtl::CDynamicBitSet crossedLines;
    for (const CLineFragment* line :
        CollectObjectsInRect(*params.Lines, {x - 1, column.GetRect().top, x + 1, column.GetRect().bottom})) {
        const CSRect& rect = line->GetRect();
        if (!Intersects(rect, params.TableRect) || x < rect.left || rect.right <= x)
            continue;
        const auto first = std::ranges::lower_bound(inner, rect.top) - inner.begin();
        const auto last = std::ranges::upper_bound(inner, rect.bottom) - inner.begin();
        crossedLines.SetRange(static_cast<int>(first), static_cast<int>(last - first) + 1);
    }
    if (crossedLines.Count() < 2)
        return false;

    const auto countCrossedRows = [&](bool endsWithFilled) {
        int count = 0;
        bool isCounted = false; // the current row
        for (int i = headerRowsCount; i < splitPoints.Horizontal.Size(); ++i) {
            if (!endsWithFilled && rows.Filled.Has(i))
                isCounted = false;
            if (crossedLines.Has(i) && !rows.SubHeaders.Has(i) && !isCounted) {
                isCounted = true;
                ++count;
            }
            if (endsWithFilled && rows.Filled.Has(i))
                isCounted = false;
        }
        return count;
    };
    return std::min(countCrossedRows(true), countCrossedRows(false)) > rows.Filled.Count() / 10 + 1;
}

}
