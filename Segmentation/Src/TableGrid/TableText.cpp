/*
 * Judges words and lines by their text quality, their height and their likeness to punctuation,
 * and derives measures of the text from those that pass. A line of several words is judged through
 * its words, one of a single word more strictly. The mean and median heights build on
 * IsReliableLine, while the text bounds and the gap between lines build on IsTextLine. The
 * functions share no state, and the -1 that the height measures give without suitable lines is a
 * valid "unknown" for the text tests.
 */
#include "TableGrid/TableText.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/WhiteRects.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

// Null both for a line of several words and for one without words, so IsReliableLine accepts
// either.
static const CWordFragment* getOnlyWord(const CLineFragment& line)
{
    return line.GetWordFragments().Size() == 1 ? static_cast<const CWordFragment*>(line.GetWordFragments()[0])
                                               : nullptr;
}

bool IsTextLine(const CLineFragment& line, int height, const CTextWordLimits& limits)
{
    if (line.GetTextQuality() > 896)
        return true;
    // An unknown height becomes 0 here. The upper limit below is then 0 too, so only the quality
    // test above can accept a line.
    const int usualHeight = std::max(height, 0), ownHeight = line.GetRect().Height();
    // With a usual height of 20, lines of 10 to 59 pixels go on to the test of their words.
    if (ownHeight < usualHeight / 2 || ownHeight >= 3 * usualHeight)
        return false;
    if (const CWordFragment* word = getOnlyWord(line))
        return IsTextWord(*word, true, usualHeight, limits);
    // One word that looks like text is enough, so marks beside it don't spoil the line.
    return std::ranges::any_of(
        line.GetWordFragments(), [&](const auto& word) { return IsTextWord(*word, false, usualHeight, limits); });
}

bool IsTextWord(const CWordFragment& word, bool isOnlyWord, int height, const CTextWordLimits& limits)
{
    // Within a longer line punctuation is normal, so this applies only to a word that stands
    // alone.
    if (isOnlyWord && word.PunctuationQuality >= 512)
        return false;
    // The comparison is strict: a word of exactly 896 is still judged by its height under the
    // default limits.
    if (word.TextQuality > limits.MaxDoubtful)
        return true;
    // The less it looks like letters, the lower it must be.
    return word.TextQuality >= limits.MinDoubtful &&
           word.GetRect().Height() < InterpolateByQuality(0, 3 * std::max(height, 0), word.TextQuality);
}

bool IsFilledSquareMark(const CWordFragment& word, int height)
{
    // The sides may differ by a quarter of the shorter one: 20 by 16 pixels passes (80 <= 80), 20
    // by 15 doesn't (80 > 75). At least two thirds of the area must be black, thus 96 of the 144
    // pixels of a 12 by 12 mark. Without raster data a word is no mark.
    const int width = word.GetRect().Width(), ownHeight = word.GetRect().Height();
    return word.RasterInfo != nullptr && (height == -1 || ownHeight >= height / 3) && 4 * width <= 5 * ownHeight &&
           4 * ownHeight <= 5 * width && word.RasterInfo->Components.Size() == 1 &&
           3LL * word.RasterInfo->BlackPixels >= 2 * GetArea(word.GetRect());
}

bool IsReliableWord(const CWordFragment& word)
{
    return word.TextQuality >= 945 && word.PunctuationQuality <= 512;
}

bool IsReliableLine(const CLineFragment& line)
{
    const CWordFragment* const word = getOnlyWord(line);
    return word == nullptr || IsReliableWord(*word);
}

bool IsReliableLineOfHeight(const CLineFragment& line, int height)
{
    // The kernel is the better measure where there is one. For a height of 12 it may be 4 to 120
    // pixels, while the whole line, if it has no kernel height, may be 6 to 192. A height of -1
    // fits no line.
    const int kernelHeight = line.GetKernelHeight(), ownHeight = line.GetRect().Height();
    const bool hasLikelyHeight = kernelHeight == -1 ? height <= 2 * ownHeight && ownHeight <= 16 * height
                                                    : height <= 3 * kernelHeight && kernelHeight <= 10 * height;
    return hasLikelyHeight && IsReliableLine(line);
}

bool HasLineWithTextQualityAtLeast(const CLines& lines, CQuality quality)
{
    return std::ranges::any_of(lines, [&](const CLineFragment* line) { return line->GetTextQuality() >= quality; });
}

int CalculateMeanLineHeight(const CLines& lines, int minHeight)
{
    // Total area over total length weighs each line by its length. A line of 100 by 10 and one of
    // 300 by 20 give 7000 / 400 = 17.5, rounded to 18, where the plain mean would be 15. The sums
    // are 64 bits wide because areas add up quickly.
    long long area = 0, length = 0;
    for (const CLineFragment* line : lines) {
        if (IsReliableLine(*line) && line->GetRect().Height() >= minHeight) {
            area += GetArea(line->GetRect());
            length += GetExtentAlong(line->GetRect(), line->IsVertical).Length();
        }
    }
    // Half of the divisor is added so that the division rounds to the nearest. The test for 0
    // keeps lines without length from causing a division by zero.
    const long long height = length == 0 ? 0 : (area + length / 2) / length;
    return height == 0 ? -1 : static_cast<int>(height);
}

int CalculateMedianKernelHeight(const CLines& lines)
{
    Vtl::CArray<CWeightedValue> heights;
    for (const CLineFragment* line : lines) {
        if (!IsReliableLine(*line))
            continue;
        // Each word votes with its own kernel height, weighted by its length along the line. Words
        // without a kernel are left out and don't pull the median down.
        for (const auto& word : line->GetWordFragments()) {
            if (word->HasKernel())
                heights.Add({word->GetKernelHeight(), GetExtentAlong(word->GetRect(), line->IsVertical).Length()});
        }
    }
    return heights.empty() ? -1 : GetWeightedMedian(std::move(heights));
}

CSRect GetTextLinesRect(const CLines& lines, int height)
{
    CSRect bounds;
    for (const CLineFragment* line : lines) {
        // An unknown height counts as 1 here, so lines below 3 pixels can still be judged by their
        // words.
        if (IsTextLine(*line, std::max(height, 1)))
            bounds |= line->GetRect();
    }
    return bounds;
}

int GetMaxInterlineGap(const CLines& lines, int height)
{
    const CSRect bounds = GetTextLinesRect(lines, height);
    CIntervals rows;
    for (const CLineFragment* line : lines) {
        if (Contains(bounds, line->GetRect()) && IsTextLine(*line, height))
            rows.Add(GetRows(line->GetRect()));
    }
    DeleteEmptyIntervals(rows);
    // The scan below relies on sorted rows that don't overlap. Rows 0-20, 15-30 and 50-70 become
    // 0-30 and 50-70, so the gap is 20.
    IntervalsSortAndUniteClose(rows, 0);
    int gap = -1, end = bounds.top;
    for (const CSInterval row : rows) {
        if (row.start > end)
            gap = std::max(gap, row.start - end);
        end = row.end;
    }
    return gap;
}

Vtl::CPtr<const CLineFragments> SelectLinesInTableRect(const Vtl::CPtr<const CLineFragments>& lines, const CSRect& rect)
{
    const auto found = lines->GetMapBody().FindOverlapping(rect);
    if (std::ssize(found) == lines->Size())
        return lines;
    const Vtl::CPtr<CLineFragments> selected = new CLineFragments;
    // If nothing overlaps, the answer is an empty collection, not null.
    for (const int index : found)
        selected->Add((*lines)[index]);
    return selected;
}

CIntervals CollectWhiteIntervals(const CLines& lines, bool withLineGaps)
{
    CIntervals gaps;
    // Each line is projected on its own, so a gap between its words counts even where other lines
    // have text above or below it.
    for (const CLineFragment* line : lines)
        gaps.AppendArray(FindProjectionGaps(GetRects(line->GetWordFragments()), /*isVertical*/ false));
    const Vtl::CArray<CSRect> rects = GetRects(lines);
    for (const auto& white : FindMaximalWhiteRects(rects))
        gaps.Add(GetColumns(white.Rect));
    // These gaps are the strictest kind: no line at all may cover the place.
    if (withLineGaps)
        gaps.AppendArray(FindProjectionGaps(rects, /*isVertical*/ false));
    return gaps;
}

}
