/*
 * Finds CJK numerals that consist of one to three parallel strokes, and gathers them into lines.
 * The finder tests word fragments for the size and ink of a stroke and stacks matching strokes
 * into numerals. The builder then takes lines from the bottom up, and of overlapping lines keeps
 * the taller.
 */
#include "Lines/CjkNumerals.h"

#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

namespace {

constexpr int maxStrokesInNumeral = 3;

// From 1/12 to 1/3 of a character thick, from 3/5 of it to a whole one long.
bool hasSizeOfStroke(int length, int thickness, int characterSize)
{
    // Multiplied out to avoid rounding. For a character size of 30, a stroke is 3 to 10 thick and
    // 18 to 30 long, and at least three times as long as thick: at thickness 10 only length 30
    // passes.
    return 3 * thickness <= characterSize && characterSize <= 12 * thickness && 3 * characterSize <= 5 * length &&
           length <= characterSize && 3 * thickness <= length && length <= 15 * thickness;
}

// One piece of ink that fills a quarter of its rectangle, and that few rows cross more than twice.
bool hasInkOfStroke(const CWordFragment& word, int thickness)
{
    if (word.RasterInfo == nullptr || word.RasterInfo->Components.Size() != 1)
        return false;
    const int runs = word.IsVertical ? word.RasterInfo->VertRuns : word.RasterInfo->HorzRuns;
    // A stroke 4 thick may have up to 10 runs, which is 2.5 for each row on average.
    return GetArea(word.GetRect()) <= 4LL * word.RasterInfo->BlackPixels && 2 * runs <= 5 * thickness;
}

// Takes the last numeral out of the array, together with those whose middle half meets its third quarter.
CCjkNumeralLine takeLowestLine(Vtl::CArray<CCjkNumeral>& numerals)
{
    const auto upperQuarter = [](const CSRect& rect) { return (3 * rect.top + rect.bottom) / 4; };
    const auto lowerQuarter = [](const CSRect& rect) { return (rect.top + 3 * rect.bottom) / 4; };
    // For a numeral from 100 to 140 the band is 120 to 130. One from 96 to 136 has its quarters at
    // 106 and 126 and joins. One from 60 to 100 ends its middle half at 90 and stays.
    const int from = GetCenterY(numerals.back().Rect), to = lowerQuarter(numerals.back().Rect);

    CCjkNumeralLine line;
    for (int i = numerals.Size() - 1; i >= 0; --i) {
        const CSRect rect = numerals[i].Rect;
        // The first numeral is taken untested: at height 1 it would fail its own test, and the
        // loop in BuildLines would never end.
        if (line.Numerals.empty() || (upperQuarter(rect) < to && from <= lowerQuarter(rect))) {
            line.Rect |= rect;
            line.Numerals.Add(std::move(numerals[i]));
            numerals.DeleteAt(i);
        }
    }
    return line;
}

void removeOverlappingLines(Vtl::CArray<CCjkNumeralLine>& lines)
{
    for (int later = lines.Size() - 1; later > 0; --later) {
        for (int earlier = later - 1; earlier >= 0; --earlier) {
            if (GetVertOverlap(lines[later].Rect, lines[earlier].Rect) == 0)
                continue;
            // At equal height the one earlier in the array stays.
            if (lines[later].Rect.Height() <= lines[earlier].Rect.Height()) {
                lines.DeleteAt(later);
                break;
            }
            lines.DeleteAt(earlier);
            // The deletion moved the later line down by one place.
            --later;
        }
    }
}

}

bool CCjkNumeralsFinder::isNumeralStroke(const CWordFragment& word) const
{
    const int length = GetExtentAlong(word.GetRect(), isVerticalText).Length();
    const int thickness = GetExtentAcross(word.GetRect(), isVerticalText).Length();
    if (word.IsVertical != isVerticalText || !hasSizeOfStroke(length, thickness, characterSize) ||
        !hasInkOfStroke(word, thickness))
        return false;
    // One wider on each side, so that a separator that merely touches the stroke counts too.
    const CSRect surroundings = Inflated(word.GetRect(), 1, 1);
    return !HasObjectsInRect(*page.BlackSeparators[0], surroundings) &&
           !HasObjectsInRect(*page.BlackSeparators[1], surroundings);
}

Vtl::CArray<CCjkNumeral> CCjkNumeralsFinder::groupStrokes(Vtl::CArray<const CWordFragment*> strokes) const
{
    // For size 30: gaps up to 15, ends shifted by up to 6.
    const int maxGap = characterSize / 2, maxEndShift = characterSize / 5;
    // As if the text were horizontal.
    const auto placeOf = [&](const CWordFragment* stroke) {
        return isVerticalText ? Transposed(stroke->GetRect()) : stroke->GetRect();
    };
    Vtl::QuickSort(strokes, CCompareByRectStart{.IsVertical = !isVerticalText});

    Vtl::CArray<CCjkNumeral> numerals;
    while (!strokes.empty()) {
        CCjkNumeral numeral{.Rect = {}, .Strokes = {strokes.back()}};
        strokes.pop_back();
        for (int i = strokes.Size() - 1; i >= 0; --i) {
            const CSRect upper = placeOf(strokes[i]), lower = placeOf(numeral.Strokes.back());
            const int gap = lower.top - upper.bottom;
            if (gap > maxGap)
                break;
            // Strokes side by side have no positive gap. They are passed over and start numerals
            // of their own.
            if (gap > 0 && std::abs(upper.left - lower.left) <= maxEndShift &&
                std::abs(upper.right - lower.right) <= maxEndShift) {
                numeral.Strokes.Add(strokes[i]);
                strokes.DeleteAt(i);
            }
        }
        // A taller stack is dropped as a whole, as its strokes have already left the list.
        if (numeral.Strokes.Size() <= maxStrokesInNumeral) {
            numeral.Rect = GetBoundingRect(numeral.Strokes);
            numerals.Add(std::move(numeral));
        }
    }
    return numerals;
}

Vtl::CArray<CCjkNumeralLine> CCjkNumeralLinesBuilder::BuildLines(Vtl::CArray<CCjkNumeral> numerals)
{
    Vtl::QuickSort(numerals, [](const CCjkNumeral& a, const CCjkNumeral& b) { return ByTop(a.Rect, b.Rect); });
    Vtl::CArray<CCjkNumeralLine> lines;
    while (!numerals.empty())
        lines.Add(takeLowestLine(numerals));
    removeOverlappingLines(lines);
    return lines;
}

bool CCjkNumeralLinesBuilder::IsDenseLine(const CCjkNumeralLine& line)
{
    CIntervals columns;
    int smallestSize = INT_MAX;
    for (const CCjkNumeral& numeral : line.Numerals) {
        columns.Add(GetColumns(numeral.Rect));
        smallestSize = std::min(smallestSize, std::max(numeral.Rect.Width(), numeral.Rect.Height()));
    }
    IntervalsSortAndUniteClose(columns, -1);
    const CIntervals gaps = GetIntervalsGaps(columns);
    // One narrow gap is enough: between numerals of size 20, a gap of 15 makes the line dense and
    // 30 does not. A single numeral has no gaps and counts as dense.
    return gaps.empty() || std::ranges::any_of(gaps, [&](CSInterval gap) { return gap.Length() < smallestSize; });
}

}
