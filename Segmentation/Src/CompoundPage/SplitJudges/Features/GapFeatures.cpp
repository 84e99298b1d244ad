/*
 * Turns the gap of a proposed page split into numbers: how wide it is against the height and
 * spacing of the text, whether rows or columns go on beside or across it, and how the texts around
 * it are placed. Lines are often projected on one axis, and the empty stretches that remain are
 * the gaps to compare. The functions keep no state and need no order of calls. Pixels are divided
 * by area.TextHeight or area.InterlineGap, which therefore have to be above 0.
 */
#include "CompoundPage/SplitJudges/Features/GapFeatures.h"

#include "CompoundPage/SplitJudges/Features/LineRows.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora::SplitFeatures {

namespace {

constexpr int maxGapInText = 3; // in text heights

// Capitals have no small letters, but tell how high these would be.
double getLettersHeight(const CWordFragment& word)
{
    constexpr double smallToCapital = 0.7;
    const int height = word.CalculateRoughKernelRect().Height();
    // A kernel that fills at least five sixths of the word's rectangle leaves hardly any room for
    // ascenders or descenders. Kernel 20 in a rectangle 24 high: 120 <= 120, so the result is 14;
    // in one 28 high it stays 20.
    const bool isInCapitals = 5 * word.GetRect().Height() <= 6 * height;
    return isInCapitals ? smallToCapital * height : height;
}

double getGapWidth(const CPageSimpleSplit& split)
{
    return split.GetGap().Length();
}

// The columns of a text that takes up these rows. Empty: it has several wide gaps, as rows of a table or the legend of
// a chart.
CSInterval findTextColumns(Vtl::CArray<CSRect> lines, CSInterval rows, int textHeight)
{
    constexpr int maxParts = 2;
    std::erase_if(lines, [=](const CSRect& line) { return !Contains(rows, GetRows(line)); });
    return CountGroups(lines, /*isVertical*/ false, maxGapInText * textHeight) <= maxParts
               ? GetColumns(GetBoundingRect(lines))
               : CSInterval();
}

}

double GetGapInTextHeights(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    return getGapWidth(split) / area.TextHeight;
}

double RelateGapToInterlineGap(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    return getGapWidth(split) / area.InterlineGap;
}

double RelateWhiteGapToInterlineGap(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const bool shouldIgnoreObjectsAcross = area.Context.IsSourceText();
    return static_cast<double>(split.GetWhiteGapWidth(shouldIgnoreObjectsAcross)) / area.InterlineGap;
}

double GetFilledShareOfGap(const CJudgedArea&, const CPageSimpleSplit& split)
{
    // A white gap of negative length counts as 0, which keeps the share from exceeding 1. Gap 40
    // with 30 of it white: 1 - 30 / 40 = 0.25.
    return 1 - std::max(split.GetWhiteGap().Length(), 0) / getGapWidth(split);
}

double GetElongation(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    return GetFilledExtent(area, split).Length() / getGapWidth(split);
}

double GetNearnessToAreaBorder(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    return (!RateDistanceToAreaBorder(area, split, 3)).ToDouble();
}

double RelateToGapsBetweenRows(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    if (!HasLinesOnBothSides(split))
        return 0;
    Vtl::CArray<int> gaps;
    for (const CSInterval gap : FindProjectionGaps(GetRects(area.GetTextLines()), /*isVertical*/ true))
        gaps.Add(gap.Length());
    // The median keeps one unusually wide gap from raising the measure: among 10, 12 and 40 the
    // usual gap is 12.
    return gaps.Size() < 2 ? 0 : getGapWidth(split) / GetMedian(gaps);
}

int CountWideGapsBetweenRows(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    Vtl::CArray<CSRect> kernels;
    for (const CLines& lines : {split.GetLinesBeforeCut(), split.GetLinesAfterCut()}) {
        for (const CLineFragment* line : lines)
            kernels.Add(line->CalculateRoughKernelRect());
    }
    // Kernels from both sides are projected together, so a gap counts only where no line on either
    // side covers it. With text height 20 and interline gap 12 it must be wider than 24.
    return FindWideGaps(kernels, /*isVertical*/ true, 2 * std::min(area.TextHeight, area.InterlineGap)).Size();
}

int CountGapsBetweenColumns(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    return HasLinesOnBothSides(split)
               ? FindWideGaps(GetRects(area.GetTextLines()), /*isVertical*/ false, area.TextHeight).Size()
               : 0;
}

int CountGapsOnBothSides(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const int minWidth = std::max(3 * area.TextHeight / 4, 1);
    const auto findGaps = [=](const CLines& lines) { return FindWideGaps(GetRects(lines), false, minWidth); };
    const CIntervals above = findGaps(split.GetLinesBeforeCut()), below = findGaps(split.GetLinesAfterCut());
    int count = 0;
    // Both lists run from left to right, and the gap that ends first can't meet anything further
    // on, so that list advances. One wide gap may count twice: with minWidth 15, 10-50 above
    // overlaps 0-25 and 35-60 below by 15 each.
    for (int i = 0, j = 0; i < above.Size() && j < below.Size();) {
        count += GetOverlap(above[i], below[j]) >= minWidth;
        ++(above[i].end < below[j].end ? i : j);
    }
    return count;
}

double GetShiftOfTexts(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const Vtl::CArray<CSRect> lines = GetRects(area.GetTextLines());
    CIntervals texts; // their rows; within a text the gaps are at most half as wide
    for (const CSRect& line : lines)
        texts.Add(GetRows(line));
    IntervalsSortAndUniteClose(texts, split.GetGap().Length() / 2);
    // Finds the first text that starts below the middle of the gap; the one before it is the upper
    // text. Both must exist, since below[-1] and *below are read next.
    const auto below = std::ranges::upper_bound(texts, GetCenter(split.GetGap()), {}, &CSInterval::start);
    if (below == texts.begin() || below == texts.end())
        return 0;

    const CSInterval upper = findTextColumns(lines, below[-1], area.TextHeight),
                     lower = findTextColumns(lines, *below, area.TextHeight);
    const double shorter = std::min(upper.Length(), lower.Length());
    // Upper columns 0-100 and lower ones 60-260 share 40 of the shorter 100, a shift of 0.6. An
    // empty interval from findTextColumns gives 0 here instead of a division by 0.
    return shorter <= 0 ? 0 : 1 - GetOverlap(upper, lower) / shorter;
}

double GetHeightOfTitleBelow(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    CLines lines = area.GetTextLines();
    std::erase_if(lines, [&](const CLineFragment* line) { return line->GetRect().top < GetCenter(split.GetGap()); });
    if (lines.empty())
        return 0;
    const auto getTop = [](const CLineFragment* line) { return line->GetRect().top; };
    const CSInterval row = GetRows((*std::ranges::min_element(lines, {}, getTop))->GetRect());
    // Whatever shares rows with the topmost line is kept, so that text far to its side shows up as
    // a second group and gives 0.
    std::erase_if(lines, [=](const CLineFragment* line) { return !Intersects(GetRows(line->GetRect()), row); });
    if (CountGroups(GetRects(lines), /*isVertical*/ false, maxGapInText * area.TextHeight) > 1)
        return 0;
    const CWordFragment* widest = nullptr; // beside it may stand a high icon
    for (const CLineFragment* line : lines) {
        for (const auto& word : line->GetWordFragments()) {
            if (widest == nullptr || word->GetRect().Width() > widest->GetRect().Width())
                widest = &*word;
        }
    }
    return getLettersHeight(*widest) / area.TextHeight;
}

double GetProbableContent(const CJudgedArea& area, const CPageSimpleSplit& split, TProbableContent content)
{
    const bool isByRows = !split.IsVertical();
    const Vtl::CArray<int>* const profile = area.GetProbabilityProfile(content, isByRows);
    if (profile == nullptr)
        return -1;
    // The profile is indexed from the start of the area, not of the page: in an area from 200 on,
    // a gap at 340-360 is looked up from 140 to 160.
    const int start = GetExtentAlong(area.GetRect(), isByRows).start;
    const CSInterval gap = GetExtentAlong(split.GetGapRect(), isByRows);
    const int emptiest = HistogramFindMinimum(*profile, gap.start - start, gap.end - start);
    return static_cast<double>((*profile)[emptiest]) / area.TextHeight;
}

}
