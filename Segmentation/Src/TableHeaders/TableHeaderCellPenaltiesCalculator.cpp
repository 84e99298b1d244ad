/*
 * Judges one cell of a possible head by where its text lies, what lies below it and how the two
 * are parted. A question goes through a public Get method to getOrCalculate, which returns a kept
 * answer or runs the matching calculate method and keeps its result. The text's rectangle is kept
 * in the same way and serves several of the calculations. Qualities are joined with | where one
 * sign is enough and with * where both are needed. Kept answers are not renewed, so the words and
 * parameters have to stay as they are once questions begin.
 */
#include "TableHeaders/TableHeaderCellPenaltiesCalculator.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableGrid/TableText.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

// The answer is held by reference while calculate runs, and calculate may enter other cells into
// the same map, so this relies on entries staying in place when the map grows.
template<class T, class TCalculate>
static const T& getOrCalculate(std::optional<T>& answer, const TCalculate& calculate)
{
    return answer ? *answer : answer.emplace(calculate());
}

CTableHeaderCellPenaltiesCalculator::CTableHeaderCellPenaltiesCalculator(
    const CTableHeaderAnalysisCommonParams& params, const CTableWordsGrid& words)
    : params(params), words(words), unit(params.Table.AverageLineHeight)
{
}

CQuality CTableHeaderCellPenaltiesCalculator::GetCellFillQuality(const CTableHeaderCell& cell) const
{
    return getOrCalculate(getAnswers(cell).Fill, [&] { return calculateFillQuality(cell); });
}

CQuality CTableHeaderCellPenaltiesCalculator::GetUpperCellQuality(const CTableHeaderCell& cell) const
{
    return getOrCalculate(getAnswers(cell).UpperCell, [&] { return calculateUpperCellQuality(cell); });
}

CQuality CTableHeaderCellPenaltiesCalculator::GetSplitTextQuality(
    const CTableHeaderCell& cell, const CTableHeaderCell& cellBelow) const
{
    // The cells must meet at one boundary, because the gap and the drawn line between the two
    // texts are measured there.
    Vtl::CheckInternal(cellBelow.Rect.top == cell.Rect.bottom);
    return getOrCalculate(getAnswers(cell).SplitText.GetOrCreate(cellBelow.Rect),
        [&] { return calculateSplitTextQuality(cell, cellBelow); });
}

CQuality CTableHeaderCellPenaltiesCalculator::GetUnsplitGapQuality(const CTableHeaderCell& cell) const
{
    if (cell.Range.FirstColumn == cell.Range.LastColumn)
        return CQuality::BestQuality;
    return getOrCalculate(getAnswers(cell).UnsplitGap, [&] { return calculateUnsplitGapQuality(cell); });
}

CQuality CTableHeaderCellPenaltiesCalculator::GetStubCaptionQuality(const CTableHeaderCell& cell) const
{
    if (cell.Range.FirstColumn != 0)
        return CQuality::WorstQuality;
    return getOrCalculate(getAnswers(cell).StubCaption, [&] { return calculateStubCaptionQuality(cell); });
}

const CSRect& CTableHeaderCellPenaltiesCalculator::getTextRect(const CTableHeaderCell& cell) const
{
    return getOrCalculate(getAnswers(cell).TextRect, [&] { return CalculateRangeContentRect(cell.Range, words); });
}

const CSplitPoint& CTableHeaderCellPenaltiesCalculator::getLowerSplitPoint(const CTableHeaderCell& cell) const
{
    const CSplitPoint* const splitPoint = cell.GetLowerSplitPoint(params.HorzSplitPoints);
    Vtl::CheckInternal(splitPoint != nullptr);
    return *splitPoint;
}

// How well one sees where the cell ends: by a thick white gap, or by a drawn line.
CQuality CTableHeaderCellPenaltiesCalculator::calculateLowerBoundaryQuality(const CTableHeaderCell& cell) const
{
    const CSplitPoint& boundary = getLowerSplitPoint(cell);
    // With a unit of 20, a gap of 20 pixels says nothing and one of 60 is enough by itself; so is
    // a line drawn along the whole width.
    const int ruledLength = CalculateSplitPointLengthInRange(boundary, SPT_Explicit, GetColumns(cell.Rect));
    return CalculateAscendingQuality(boundary.GetRect().Height(), unit, 3 * unit) |
           CalculateAscendingQuality(ruledLength, 0, cell.Rect.Width());
}

CQuality CTableHeaderCellPenaltiesCalculator::calculateFillQuality(const CTableHeaderCell& cell) const
{
    // Most cells are filled, and one column of a wide one is enough to tell.
    if (cell.Range.FirstColumn < cell.Range.LastColumn) {
        CCellRange column = cell.Range;
        column.LastColumn = column.FirstColumn;
        // Just the best answer settles it: anything less may mean that the text stands in later
        // columns, so the whole range is measured. The narrowed cell has one column, which ends
        // the recursion.
        if (GetCellFillQuality({words.GetRangeRect(column), column}) == CQuality::BestQuality)
            return CQuality::BestQuality;
    }
    long long area = 0;
    for (const CSeparatedObject* word : CalculateRangeObjects(cell.Range, words))
        area += GetArea(word->GetRect() & cell.Rect);
    // With a unit of 30, words that cover 300 pixels of the cell are enough.
    return CalculateAscendingQuality(area, 0LL, 1LL * unit * unit / 3);
}

CQuality CTableHeaderCellPenaltiesCalculator::calculateUpperCellQuality(const CTableHeaderCell& cell) const
{
    const CSRect& text = getTextRect(cell);
    if (text.IsEmpty())
        return CQuality::BestQuality;
    const Vtl::rational indent = CalculateIndent(GetColumns(text), GetColumns(cell.Rect), unit);
    // Centred text has an indent of 1 and text at the left has less, so both are best. From 3 on,
    // the lower boundary alone can speak for the cell.
    return calculateLowerBoundaryQuality(cell) | CalculateDescendingQuality(indent, Vtl::rational(3, 2), 3);
}

// It goes on if the text below is aligned with it, close to it, and not parted from it by a drawn line.
CQuality CTableHeaderCellPenaltiesCalculator::calculateSplitTextQuality(
    const CTableHeaderCell& cell, const CTableHeaderCell& cellBelow) const
{
    const CSRect& text = getTextRect(cell);
    if (text.IsEmpty() || !Contains(GetColumns(cellBelow.Rect), GetColumns(text)))
        return CQuality::BestQuality;
    const CSRect& textBelow = getTextRect(cellBelow);
    if (textBelow.IsEmpty())
        return CQuality::BestQuality;

    // The smaller shift counts, since lines of one text may share their left edge or their centre.
    // With a unit of 20, a shift of up to 10 is aligned and one of 40 is not.
    const int shift =
        std::min(std::abs(text.left - textBelow.left), std::abs(GetCenterX(text) - GetCenterX(textBelow)));
    const int ruledLength = CalculateExplicitLength(params, getLowerSplitPoint(cell), GetColumns(textBelow));
    return (!CalculateDescendingQuality(shift, unit / 2, 2 * unit)) |
           CalculateAscendingQuality(textBelow.top - text.bottom, unit / 2, unit) |
           CalculateAscendingQuality(ruledLength, 0, textBelow.Width() / 2);
}

CQuality CTableHeaderCellPenaltiesCalculator::calculateUnsplitGapQuality(const CTableHeaderCell& cell) const
{
    const int size = params.Table.GetTextSize();
    const CIntervals gaps = CollectWhiteIntervals(CollectObjectsInRect(*params.Table.Lines, cell.Rect), true);
    CQuality best = CQuality::WorstQuality;
    // Split point i lies at the right end of column i, so a cell of columns 1 to 3 is tested at
    // points 1 and 2. One wide gap is enough to spoil it.
    for (int i = cell.Range.FirstColumn; i < cell.Range.LastColumn; ++i)
        best = std::max(best, CalculateBestWhiteGapQuality(*params.VertSplitPoints[i], gaps, size, 3 * size, size));
    return !best;
}

CQuality CTableHeaderCellPenaltiesCalculator::calculateStubCaptionQuality(const CTableHeaderCell& cell) const
{
    const auto [firstRow, lastRow, firstColumn, lastColumn] = cell.Range;

    // A title of several columns doesn't start in a later one.
    const CSRect& text = getTextRect(cell);
    CQuality placeQuality = CQuality::BestQuality;
    // The place is weighed when the text starts beyond the first column; otherwise it stays the
    // best.
    if (!text.IsEmpty() && lastColumn > firstColumn &&
        params.VertSplitPoints[firstColumn]->GetPosition() <= text.left) {
        // At least one pixel on each side keeps the ratio defined when the text touches an edge.
        // White of 60 on the left and 30 on the right gives 2, midway between best and worst.
        const int left = std::max(text.left - cell.Rect.left, 1), right = std::max(cell.Rect.right - text.right, 1);
        placeQuality = CalculateDescendingQuality(Vtl::rational(left, right), 1, 3);
    }

    const CSRect textBelow = CalculateRangeContentRect({lastRow + 1, lastRow + 1, firstColumn, lastColumn}, words);
    CQuality bodyQuality = CalculateAscendingQuality(GetArea(textBelow), 0LL, 1LL * unit * unit / 2);
    // Without text the rectangle is all zeros, so its left edge would tell nothing; the quality is
    // the worst already.
    if (!textBelow.IsEmpty())
        bodyQuality =
            bodyQuality * CalculateDescendingQuality(textBelow.left - params.Table.TableRect.left, unit, 3 * unit);
    // Text below or a clear boundary is enough, but a badly placed title outweighs both.
    return (bodyQuality | calculateLowerBoundaryQuality(cell)) * placeQuality;
}

}
