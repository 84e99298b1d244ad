/*
 * Gives points to the first of two table heads at places where one head divides a cell and the
 * other keeps it whole. Merged cells are judged on the swapped pair, so the first head gains by
 * dividing; split cells are judged on the pair itself, so it gains by not dividing. Expanded cells
 * are compared two by two, and their points can also be negative. Qualities are multiplied where
 * several signs must come together, then turned into votes and added up.
 */
#include "TableHeaders/Comparators/ComparatorsByCuts.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableGrid/TableText.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

// The part of an interval along the split point that isn't drawn.
static CQuality getOpenShare(const CSplitPoint& splitPoint, CSInterval interval)
{
    return CalculateDescendingQuality(
        CalculateSplitPointLengthInRange(splitPoint, SPT_Explicit, interval), 0, interval.Length());
}

// Merged cells

int CTableHeaderComparatorByMergedCells::measure(const CTableHeaderStructuresPair& pair) const
{
    // Letters tell little about titles that branch.
    if (sign != TCutSign::WhiteGap && (pair.GetFirst().GetLevelsCount() > 1 || pair.GetSecond().GetLevelsCount() > 1))
        return 0;
    int points = 0;
    // After the swap, these are cells that only the second head has, each with a split point at
    // which the first head ends a cell. So a good cut speaks for the first head.
    for (const auto& [cell, splitPoint] : pair.GetSwapped().GetCellSplits())
        points += ToVote(rateCut(params.GetLines(cell.Rect), *params.VertSplitPoints[splitPoint]));
    return points;
}

// Whether a small mark stands at the bottom of the line, in the gap.
static CQuality rateAbbreviation(const CLineFragment& line, CSInterval gap)
{
    const CSRect& lineRect = line.GetRect();
    const CSInterval lowerHalf(lineRect.top + lineRect.Height() / 2, lineRect.bottom);
    CQuality best = CQuality::WorstQuality;
    for (const auto& word : line.GetWordFragments()) {
        const CSRect& rect = word->GetRect();
        const int height = std::min(rect.Height(), lowerHalf.Length());
        // More than half of the height must lie in the lower half of the line. Across, an overlap
        // of half the narrower of mark and gap is enough.
        const CQuality isInPlace =
            CalculateAscendingQuality(GetOverlap(GetRows(rect), lowerHalf), height / 2, height) *
            CalculateAscendingQuality(GetOverlap(GetColumns(rect), gap), 0, std::min(rect.Width(), gap.Length()) / 2);
        const CQuality isSmall = CalculateDescendingQuality(
            std::max(rect.Width(), rect.Height()), lineRect.Height() / 4, lineRect.Height() / 2);
        best = std::max(best, isInPlace * (word->PunctuationQuality * isSmall));
    }
    return best;
}

// Whether the first letter is higher than the others.
static CQuality rateCapital(const CWordFragment& word)
{
    if (word.RasterInfo == nullptr)
        return CQuality::WorstQuality;
    const auto& letters = word.RasterInfo->Components;
    Vtl::CArray<int> tops;
    for (const auto& letter : letters)
        tops.Add(letter->GetRect().top);
    const int firstTop = (*std::ranges::min_element(letters, ByLeft))->GetRect().top;
    const int height = word.GetRect().Height();
    // Rows are counted downwards, so a higher first letter has the smaller top. In a word 40 high
    // it must rise more than 5 above the median top, and 10 gives the best quality. A word whose
    // letters are equally high gets nothing.
    return CalculateAscendingQuality(GetMedian(std::move(tops)) - firstTop, height / 8, height / 4);
}

// Whether a new title begins behind the gap.
static CQuality rateCapitalization(const CLineFragment& line, const CSplitPoint& splitPoint)
{
    const CWordFragment* first = nullptr;
    bool hasWordBefore = false;
    for (const auto& word : line.GetWordFragments()) {
        if (GetCenterX(word->GetRect()) < splitPoint.GetPosition())
            hasWordBefore = true;
        else if (first == nullptr || ByLeft(*word, *first))
            first = &*word;
    }
    // A capital at the start of the text says nothing about a cut, so a word before the split
    // point is needed too.
    if (first == nullptr || !hasWordBefore)
        return CQuality::WorstQuality;
    const CSRect& gap = splitPoint.GetRect();
    // A word that starts at the gap's right edge or behind it keeps its quality; the further it
    // reaches back into the gap, the more it loses.
    return rateCapital(*first) * CalculateAscendingQuality(first->GetRect().left, gap.left, gap.right);
}

CQuality CTableHeaderComparatorByMergedCells::rateCut(const CLines& lines, const CSplitPoint& splitPoint) const
{
    if (sign == TCutSign::WhiteGap)
        return CalculateBestWhiteGapQuality(splitPoint, CollectWhiteIntervals(lines, /*withLineGaps*/ true),
            3 * params.WordSpacing / 2, 3 * params.WordSpacing, params.TextHeight);
    // Marks and capitals are looked for in a single line; a cell with several lines or without
    // text gives no points.
    if (lines.Size() != 1)
        return CQuality::WorstQuality;
    return sign == TCutSign::Abbreviation ? rateAbbreviation(*lines[0], GetColumns(splitPoint.GetRect()))
                                          : rateCapitalization(*lines[0], splitPoint);
}

// Split cells

int CTableHeaderComparatorBySplittedCells::measure(const CTableHeaderStructuresPair& pair) const
{
    const int levelsCount = pair.GetFirst().GetLevelsCount();
    if (pair.GetSecond().GetLevelsCount() != levelsCount)
        return 0;
    int points = 0;
    for (const auto& [cell, index] : pair.GetCellSplits()) {
        const CSplitPoint& splitPoint = *params.VertSplitPoints[index];
        // The levels above those that the split point divides in the other head.
        const int hiddenLevelsCount = pair.GetSecond().GetHiddenLevelsCount(splitPoint);
        // The rows above the cut may hold a title common to both sides. With 2 hidden levels and a
        // cell in rows 1 to 2, that is row 1.
        if (cell.Range.FirstRow < hiddenLevelsCount)
            points += rateCommonTitle(cell.Range, index, hiddenLevelsCount, levelsCount);
        if (cell.Range.LastRow < levelsCount - 1)
            points += rateCrossingText(cell, splitPoint, hiddenLevelsCount) + rateEmptyPart(cell, index);
    }
    return points;
}

// Lines of text that the split point would cut.
int CTableHeaderComparatorBySplittedCells::rateCrossingText(
    const CTableHeaderCell& cell, const CSplitPoint& splitPoint, int hiddenLevelsCount) const
{
    const int x = splitPoint.GetPosition(), textHeight = params.TextHeight;
    // Text in the hidden levels isn't divided by the other head either, so the cut starts below
    // them: with 2 hidden levels, at horizontal split point 1.
    const int top =
        hiddenLevelsCount > 0 ? params.HorzSplitPoints[hiddenLevelsCount - 1]->GetPosition() : splitPoint.GetRect().top;
    const CSInterval cut(top, splitPoint.GetRect().bottom);
    // How far something reaches beyond the split point on both sides.
    const auto rateReach = [&](const CSRect& rect) {
        // The shorter side decides. At a text height of 20, a reach of 10 gives nothing and one of
        // 40 the best quality. Text that lies on one side of x has a negative reach and gives
        // nothing.
        return CalculateAscendingQuality(std::min(x - rect.left, rect.right - x), textHeight / 2, 2 * textHeight);
    };
    int points = 0;
    for (const CLineFragment* line : params.GetLines(cell.Rect)) {
        const CSRect& rect = line->GetRect();
        const int overlap = GetOverlap(GetRows(rect), cut);
        if (overlap == 0 || x < rect.left || rect.right <= x)
            continue;
        CQuality wordReach = CQuality::WorstQuality;
        for (const auto& word : line->GetWordFragments())
            wordReach = std::max(wordReach, rateReach(word->GetRect()));
        // The less the line looks like one text, the more a word counts that is cut.
        const int separate = rateSeparateTexts(cell, x, *line).Value();
        // An average with weights out of 1024. If separate is 256, the word's reach 0 and the
        // line's 1024, the result is 1024 * 768 / 1024 = 768.
        const CQuality isCrossing((wordReach.Value() * separate + rateReach(rect).Value() * (1024 - separate)) / 1024);
        points += ToVote(
            isCrossing * CalculateAscendingQuality(overlap, 0, textHeight) * getOpenShare(splitPoint, GetRows(rect)));
    }
    return points;
}

// Whether the words on both sides of x are two texts: there is a wide gap between them, or the left ones keep to the
// left side of the cell.
CQuality CTableHeaderComparatorBySplittedCells::rateSeparateTexts(
    const CTableHeaderCell& cell, int x, const CLineFragment& line) const
{
    CSRect left, right;
    for (const auto& word : line.GetWordFragments())
        (GetCenterX(word->GetRect()) < x ? left : right) |= word->GetRect();
    if (left.IsEmpty())
        return CQuality::BestQuality;
    const Vtl::rational indent = CalculateIndent(GetColumns(left), {cell.Rect.left, x}, params.TextHeight);
    const CQuality quality = CalculateDescendingQuality(indent, Vtl::rational(3, 2), 3);
    if (right.IsEmpty())
        return quality;
    const int gap = right.left - left.right, wideGap = 3 * params.WordSpacing / 2;
    // At a word spacing of 10 the wide gap is 15. Below it, the gap weakens the sign given by the
    // indent; above it, the gap becomes a sign of its own, complete at 30. At 15 both branches
    // give the indent's quality, so there is no jump.
    return gap < wideGap ? quality * CalculateAscendingQuality(gap, 0, wideGap)
                         : quality | CalculateAscendingQuality(gap, wideGap, 3 * params.WordSpacing);
}

// A title that stands over the middle of what the split point divides below it.
int CTableHeaderComparatorBySplittedCells::rateCommonTitle(
    const CCellRange& cell, int splitPoint, int hiddenLevelsCount, int levelsCount) const
{
    const CSRect title =
        params.GetContentRect({cell.FirstRow, hiddenLevelsCount - 1, cell.FirstColumn, cell.LastColumn});
    const CSRect left = params.GetContentRect({hiddenLevelsCount, levelsCount - 1, cell.FirstColumn, splitPoint});
    const CSRect right = params.GetContentRect({hiddenLevelsCount, levelsCount - 1, splitPoint + 1, cell.LastColumn});
    if (title.IsEmpty() || left.IsEmpty() || right.IsEmpty())
        return 0;
    // The farther side counts, so the title must stand close to both.
    const int distance = std::max(GetVertGap(title, left), GetVertGap(title, right));
    return ToVote(CalculateDescendingQuality(distance, 0, params.TextHeight) *
                  CalculateDescendingQuality(GetHorzGap(left, right), params.WordSpacing, 3 * params.WordSpacing));
}

// One side of the split point would be an empty cell with a drawn line below it.
int CTableHeaderComparatorBySplittedCells::rateEmptyPart(const CTableHeaderCell& cell, int splitPoint) const
{
    const CQuality isOpen = getOpenShare(*params.VertSplitPoints[splitPoint], GetRows(cell.Rect));
    const CSplitPoint& bottom = *params.HorzSplitPoints[cell.Range.LastRow];
    CCellRange left = cell.Range, right = cell.Range;
    // Split point n lies behind column n, so that column is the last one on the left.
    left.LastColumn = splitPoint;
    right.FirstColumn = splitPoint + 1;
    int points = 0;
    for (const CCellRange& part : {left, right}) {
        if (!params.GetContentRect(part).IsEmpty())
            continue;
        const CSInterval columns = GetColumns(params.Context.WordsGrid.GetRangeRect(part));
        const int ruledLength = CalculateSplitPointLengthInRange(bottom, SPT_Explicit, columns);
        // In a part 300 wide, a line of 100 or less gives nothing and one of 300 the best quality.
        // Multiplying by 3 avoids rounding the third.
        points += ToVote(CalculateAscendingQuality(3 * ruledLength, columns.Length(), 3 * columns.Length()) * isOpen);
    }
    return points;
}

// Expanded cells

int CTableHeaderComparatorByExpandedCells::measure(const CTableHeaderStructuresPair& pair) const
{
    const int levelsCount = pair.GetFirst().GetLevelsCount();
    if (pair.GetSecond().GetLevelsCount() != levelsCount)
        return 0;
    int points = 0;
    for (const CTableHeaderCell& wide : pair.GetCellsOnlyInFirst()) {
        for (const CTableHeaderCell& narrow : pair.GetCellsOnlyInSecond()) {
            // The narrow cell must cover the wide one's rows and lie within its columns. With text
            // beside it, the wide cell would hold more than the narrow one, and the two would not
            // be rival places for one title.
            if (Contains(GetRows(narrow.Rect), GetRows(wide.Rect)) &&
                Contains(GetColumns(wide.Rect), GetColumns(narrow.Rect)) && wide.Rect.Width() > narrow.Rect.Width() &&
                !hasTextBeside(wide.Range, narrow.Range))
                points += ToVote(rateTitle(wide, levelsCount)) - ToVote(rateTitle(narrow, levelsCount));
        }
    }
    return points;
}

bool CTableHeaderComparatorByExpandedCells::hasTextBeside(const CCellRange& wide, const CCellRange& narrow) const
{
    CCellRange left = wide, right = wide;
    // If both cells start at the same column, this range runs backwards, and GetContentRect
    // returns an empty rectangle for it. The same holds for the right side.
    left.LastColumn = narrow.FirstColumn - 1;
    right.FirstColumn = narrow.LastColumn + 1;
    return !params.GetContentRect(left).IsEmpty() || !params.GetContentRect(right).IsEmpty();
}

// How well the text fits to that below it in the head: they are aligned, and no line between them is drawn along only a
// part of the text below.
CQuality CTableHeaderComparatorByExpandedCells::rateTitle(const CTableHeaderCell& cell, int levelsCount) const
{
    const auto [firstRow, lastRow, firstColumn, lastColumn] = cell.Range;
    const CSRect below = params.GetContentRect({lastRow + 1, levelsCount - 1, firstColumn, lastColumn});
    if (below.IsEmpty())
        return CQuality::BestQuality;
    const int textHeight = params.TextHeight, width = below.Width(), margin = std::min(textHeight, width / 2);
    const int ruledLength =
        CalculateSplitPointLengthInRange(*params.HorzSplitPoints[lastRow], SPT_Explicit, GetColumns(below));
    const CQuality isPartlyRuled = CalculateAscendingQuality(ruledLength, 0, margin) *
                                   CalculateDescendingQuality(ruledLength, width - margin, width);
    const CQuality isWhollyRuledOrNot = !isPartlyRuled;
    const CSRect text = params.GetContentRect(cell.Range);
    if (text.IsEmpty())
        return isWhollyRuledOrNot;
    // Alignment at the left, at the right or in the middle is enough, so the smallest shift
    // counts.
    const int shift = std::min({std::abs(GetCenterX(text) - GetCenterX(below)), std::abs(text.left - below.left),
        std::abs(text.right - below.right)});
    return CalculateDescendingQuality(shift, textHeight, 3 * textHeight) * isWhollyRuledOrNot;
}

}
