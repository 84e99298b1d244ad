/*
 * Averages the widths of the white gaps between neighbouring words, weighted by how much each
 * looks like an ordinary space. The constructor finds the gaps once, so that Calculate can be
 * asked repeatedly with different split points. Each call drops the gaps that a split point runs
 * through and lets calculateQuality weigh the rest.
 */
#include "TableGrid/TableWordSpacingCalculator.h"

#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

constexpr int defaultTextHeight = 10; // points

// The gaps are found in the member, as the parameter of the same name has been moved from by then.
// This needs the words to be declared before the gaps, since members are initialized in the order
// of declaration.
CTableWordSpacingCalculator::CTableWordSpacingCalculator(
    const CSRect& tableRect, int textHeight, int resolution, Vtl::CArray<CSeparatedObject> words)
    : tableRect(tableRect),
      textHeight(textHeight != -1 ? textHeight : PointsToPixels(defaultTextHeight, resolution)),
      words(std::move(words)),
      gaps(FindWhiteRects(this->words))
{
    Vtl::CheckInternal(this->textHeight >= 1);
}

int CTableWordSpacingCalculator::Calculate(const CSplitPoints& vertSplitPoints) const
{
    // The left edge belongs to the gap, the right one doesn't: a gap from 40 to 60 holds a split
    // point at 40, but not one at 60.
    const auto isBetweenColumns = [&](const CSRect& gap) {
        return gap.bottom > tableRect.top && !gap.IsEmpty() &&
               std::ranges::any_of(vertSplitPoints, [&](const auto& splitPoint) {
                   return gap.left <= splitPoint->GetPosition() && splitPoint->GetPosition() < gap.right;
               });
    };
    long long weightedWidths = 0, weights = 0;
    for (const CGap& gap : gaps) {
        if (isBetweenColumns(gap.Rect))
            continue;
        // Weights run from 0 to 10. A gap of 6 pixels with weight 10 and one of 12 with weight 5
        // give 120 / 15 = 8.
        const int weight = InterpolateByQuality(0, 10, calculateQuality(gap));
        weightedWidths += 1LL * weight * gap.Rect.Width();
        weights += weight;
    }
    // If no gap has any weight, the answer is a guess from the text height: 13 pixels for a height
    // of 20.
    return weights > 0 ? static_cast<int>(weightedWidths / weights) : 2 * textHeight / 3;
}

// How surely a gap is a space between two words: not too narrow, not too wide, and beside no mark and no short word.
CQuality CTableWordSpacingCalculator::calculateQuality(const CGap& gap) const
{
    const int width = gap.Rect.Width();
    const int shorterWord = std::min(gap.Left->GetRect().Width(), gap.Right->GetRect().Width());
    // The worse neighbour decides, and an object without a word adds no doubt.
    CQuality punctuation = CQuality::WorstQuality;
    for (const CSeparatedObject* neighbour : {gap.Left, gap.Right}) {
        if (neighbour->Word != nullptr)
            punctuation = std::max(punctuation, neighbour->Word->PunctuationQuality);
    }
    // The factors are multiplied, so a single zero rules the gap out. For a text height of 20,
    // widths from 5 to 20 pixels are rated best and those from 40 on not at all.
    return CalculateAscendingQuality(width, 0, textHeight / 4) *
           CalculateDescendingQuality(width, textHeight, 2 * textHeight) *
           CalculateDescendingQuality(punctuation.Value(), 512, 1024) *
           CalculateAscendingQuality(shorterWord, textHeight / 2, textHeight);
}

}
