// Each line stands for the gap below it, which keeps its turn when the line grows. A gap that can't be closed is looked
// at again only when one of its two lines has changed.

#include "Lines/Kernels/LinesMerging.h"

#include "Lines/Kernels/SpuriousLines.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Sort.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/Statistics.h"

#include <numeric>
#include <set>

namespace Velmora::Kernels {

namespace {

constexpr int minQualityOfMeasuredWord = 205, qualityPerWeightUnit = 64;
constexpr int minQualityOfSureWord = 947, minQualityOfMark = 768, maxQualityOfMark = 896;

// Less than three words high in width: a few hieroglyphs, whose strokes make no even profile.
bool isTextNarrow(const CProfiledArea& area)
{
    Vtl::CArray<CWeightedValue> heights;
    CSRect text;
    for (const CWordFragment* word : area.Words) {
        // Poor words say nothing reliable about the size of the text. If none are left, the area
        // doesn't count as narrow.
        if (word->TextQuality < minQualityOfMeasuredWord)
            continue;
        // Better words weigh more: a quality of 205 gives a weight of 3, and 960 gives 15.
        const auto weight = Vtl::RoundDiv(word->TextQuality.Value(), qualityPerWeightUnit);
        heights.Add({word->GetRect().Height(), static_cast<int>(weight)});
        text |= word->GetRect() & area.Rect;
    }
    // With a median height of 40, text up to 119 wide is narrow.
    return !heights.empty() && text.Width() < 3 * GetWeightedMedian(std::move(heights));
}

// Decides whether two neighbouring lines are really one. It keeps no state between questions, so
// MergeLines can ask again about a line that has grown.
class CMergeTest {
public:
    explicit CMergeTest(const CProfiledArea& area)
        : area(area),
          isHieroglyphic(Glossaro::IsHieroglyphicLanguageGroup(area.LanguageGroup)),
          hasFewHieroglyphs(isHieroglyphic && isTextNarrow(area))
    {
    }

    bool CanMerge(const CProfileLine& upper, const CProfileLine& lower) const;

private:
    bool havePeaksAlike(const CProfileLine& upper, const CProfileLine& lower) const;
    bool isMarksLineAbove(const CProfileLine& upper, const CProfileLine& lower) const;
    bool hasWordsAcrossGap(const CProfileLine& upper, const CProfileLine& lower) const;

    const CProfiledArea& area;
    const bool isHieroglyphic, hasFewHieroglyphs;
};

bool CMergeTest::CanMerge(const CProfileLine& upper, const CProfileLine& lower) const
{
    // The gap must be clearly smaller than the higher line: with a height of 20, a gap of 13
    // passes as 19, and one of 14 fails as 21.
    if (GetGapBetween(upper, lower) * 3 / 2 >= std::max(upper.GetHeight(), lower.GetHeight()))
        return false;
    if (!havePeaksAlike(upper, lower) && !isMarksLineAbove(upper, lower))
        return false;
    // In a narrow area of hieroglyphs, words that bridge the gap are enough. Otherwise the rows
    // between the lines decide: a quality at or above the limit keeps them apart.
    return (hasFewHieroglyphs && hasWordsAcrossGap(upper, lower)) ||
           CalculateInterlineQuality(area, upper, lower) < GetMergeLimit(area);
}

bool CMergeTest::havePeaksAlike(const CProfileLine& upper, const CProfileLine& lower) const
{
    const auto areAlike = [&](int a, int b, int numerator, int denominator) {
        const auto [less, more] = std::minmax(a, b);
        // With a ratio of 3 to 2, peaks of 10 and 14 are alike (28 < 30), but 10 and 15 are not.
        // Hieroglyphs ignore the ratio and allow anything less than double. Two zeros are not
        // alike.
        return isHieroglyphic ? more < 2 * less : more * denominator < less * numerator;
    };
    return areAlike(upper.PeakRuns, lower.PeakRuns, 3, 2) || areAlike(upper.MaxPixels, lower.MaxPixels, 5, 3);
}

// The upper line holds small marks, and besides them only a few sure words that reach down into the lower one.
bool CMergeTest::isMarksLineAbove(const CProfileLine& upper, const CProfileLine& lower) const
{
    const CWords words = area.FindWords(upper.Top, upper.Bottom);
    int maxHeight = 0;
    // The greatest height must be known first, because both kinds of words are measured against
    // half of it.
    for (const CWordFragment* word : words)
        maxHeight = std::max(maxHeight, word->GetRect().Height());
    int marks = 0, spanning = 0;
    for (const CWordFragment* word : words) {
        const CSRect& rect = word->GetRect();
        const CQuality quality = word->TextQuality;
        // A word that reaches into the lower line must be sure and at least half as high as the
        // highest; one that stays above must be small and of middling quality. A single word that
        // is neither ends the test.
        if (rect.bottom > lower.Top) {
            if (quality < minQualityOfSureWord || 2 * rect.Height() < maxHeight)
                return false;
            ++spanning;
        } else {
            if (quality < minQualityOfMark || quality > maxQualityOfMark || 2 * rect.Height() > maxHeight)
                return false;
            ++marks;
        }
    }
    // Three marks allow two spanning words, and two marks allow one.
    return 2 * marks >= 3 * spanning;
}

// More words bridge the gap than one of the lines has to itself.
bool CMergeTest::hasWordsAcrossGap(const CProfileLine& upper, const CProfileLine& lower) const
{
    int across = 0, coveringUpper = 0, coveringLower = 0;
    // One row of each line is included, so that the search has rows even where the lines touch.
    for (const CWordFragment* word : area.FindWords(upper.Bottom - 1, lower.Top + 1)) {
        const CSInterval rows = GetRows(word->GetRect());
        if (Contains(rows, {upper.Bottom, lower.Top}))
            ++across;
        else if (Contains(rows, {upper.Top, upper.Bottom}))
            ++coveringUpper;
        else if (Contains(rows, {lower.Top, lower.Bottom}))
            ++coveringLower;
    }
    // The smaller count is what matters: two words across are enough against one in the upper line
    // and five in the lower.
    return across > std::min(coveringUpper, coveringLower);
}

// For each line, when the gap below it has its turn.
Vtl::CArray<int> rankGaps(const CProfileLines& lines)
{
    // Needs at least one line. The last one has no gap below and keeps turn 0.
    Vtl::CArray<int> order(lines.Size() - 1), turns(lines.Size());
    std::iota(order.begin(), order.end(), 0);
    const auto gapBelow = [&](int i) { return GetGapBetween(lines[i], lines[i + 1]); };
    Vtl::QuickSort(order, [&](int a, int b) { return gapBelow(a) < gapBelow(b); });
    for (int turn = 0; turn < order.Size(); ++turn)
        turns[order[turn]] = turn;
    return turns;
}

// The top stays, so the rows must be added from above to below without leaving any out. Peaks take
// the maximum, while pixels add up.
void extendLine(CProfileLine& line, const CProfileLine& rowsBelow)
{
    line.Bottom = rowsBelow.Bottom;
    line.MaxPixels = std::max(line.MaxPixels, rowsBelow.MaxPixels);
    line.PeakRuns = std::max(line.PeakRuns, rowsBelow.PeakRuns);
    line.PixelSum += rowsBelow.PixelSum;
}

}

CProfileLines MergeLines(const CProfiledArea& area, CProfileLines lines)
{
    if (lines.Size() < 2)
        return lines;
    // Ranked before any line is dropped. A gap keeps this turn even if its lower neighbour is
    // dropped or merged, though CanMerge measures the lines as they stand now.
    const Vtl::CArray<int> turns = rankGaps(lines);
    // Burmese has whole rows of marks, which must not draw lines together.
    const Vtl::CArray<bool> isDropped =
        area.LanguageGroup == Glossaro::LG_Burmese ? FindSatelliteLines(area, lines) : Vtl::CArray<bool>(lines.Size());

    std::set<int> standing;                // indices of lines
    std::set<std::pair<int, int>> waiting; // turn and index
    for (int i = 0; i < lines.Size(); ++i) {
        if (!isDropped[i]) {
            standing.insert(standing.end(), i);
            waiting.emplace(turns[i], i);
        }
    }

    const CMergeTest test(area);
    while (!waiting.empty()) {
        // The narrowest waiting gap comes first. Its line is sure to be standing, since a line
        // that is merged away leaves both sets.
        const auto upper = standing.find(waiting.begin()->second), lower = std::next(upper);
        // The lowest standing line has nothing below it and is struck off here.
        if (lower == standing.end() || !test.CanMerge(lines[*upper], lines[*lower])) {
            waiting.erase(waiting.begin());
            continue;
        }
        CProfileLine& line = lines[*upper];
        // The rows between come first, as they start at the old bottom of the line. They include
        // those of a dropped line, whose ink thus counts in the merged one.
        extendLine(line, MeasureRows(area, line.Bottom, lines[*lower].Top));
        extendLine(line, lines[*lower]);
        // Must come before the erasure from standing, which makes the iterator invalid. The entry
        // of the upper line stays, so the gap below the grown line is tested too.
        waiting.erase({turns[*lower], *lower});
        standing.erase(lower);
        // The line above has a changed neighbour, so its gap waits again even if it was refused
        // before; if it is still waiting, the set ignores the second entry. The loop ends because
        // each merge removes a line.
        if (upper != standing.begin())
            waiting.emplace(turns[*std::prev(upper)], *std::prev(upper));
    }

    CProfileLines merged;
    // Indices in the set ascend, so the lines come out from top to bottom, without the dropped
    // ones.
    for (const int i : standing)
        merged.Add(lines[i]);
    return merged;
}

}
