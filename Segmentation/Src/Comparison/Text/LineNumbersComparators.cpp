/*
 * Measures how far the judged instance damages a column of line numbers that the other one has
 * found. Both penalties look for the numbered page in the other instance first and give 0 without
 * it. Then they multiply the column's own quality by a rating of the damage, so a doubtful column
 * speaks less loudly. For a split, the rating comes from the rows that the judged blocks leave
 * uncovered within the column; for a merger, from a judged block that takes in the column's whole
 * width and from the texts that the numbered page has beside it.
 */
#include "Comparison/Text/LineNumbersComparators.h"

#include "Comparison/DocumentModelInstancesComparatorTools.h"
#include "Text/Lists/NumberingColumnDocumentModelObject.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

using CNumbers = CNumberingColumnDocumentModelObject;

// How sure it is that lines above and below a cut belong together.
CQuality rateCut(const CNumbers& numbers, int y)
{
    CSRect upper, lower;
    int upperCount = 0, lowerCount = 0;
    // A line that touches or crosses y belongs to neither part.
    for (const auto& line : numbers.GetLines()) {
        if (line->GetRect().bottom < y) {
            upper |= line->GetRect();
            ++upperCount;
        } else if (line->GetRect().top > y) {
            lower |= line->GetRect();
            ++lowerCount;
        }
    }
    if (upperCount == 0 || lowerCount == 0)
        return CQuality::WorstQuality;
    // With a median gap of 20, a gap of up to 20 between the parts gets full marks and one of 60
    // none; five lines in the smaller part are enough.
    const int width = std::min(upper.Width(), lower.Width()), gap = numbers.GetMedianLineGap();
    return CalculateAscendingQuality(GetHorzOverlap(upper, lower), width / 2, width) *
           CalculateAscendingQuality(std::min(upperCount, lowerCount), 0, 5) *
           CalculateDescendingQuality(GetVertGap(upper, lower), gap, 3 * gap);
}

CQuality rateSplitting(const CNumbers& numbers, const CFoundBlocks& blocks)
{
    CIntervals parts;
    for (const CFoundBlock* block : blocks) {
        if (!Intersects(block->GetRect(), numbers.GetRect()))
            continue;
        // The regions are intersected, not just the rectangles: a block with an irregular outline
        // may go round the numbers although its rectangle covers them.
        const CSRect part = GetRegionRect(*GetIntersection(block->GetRegion(), numbers.GetRegion()));
        if (!part.IsEmpty())
            parts.Add(GetRows(part));
    }
    IntervalsSortAndUniteClose(parts, 0);
    // The most convincing cut decides. If the blocks leave no gap between them, the rating stays
    // at the worst quality.
    CQuality quality = CQuality::WorstQuality;
    for (const CSInterval& gap : GetIntervalsGaps(parts))
        quality = std::max(quality, rateCut(numbers, GetCenter(gap)));
    return quality;
}

// By the texts that the instance itself has beside the numbers, where the other one has a block across both.
CQuality rateMerging(const CNumbers& numbers, const CFoundBlocks& ownBlocks, const CFoundBlocks& blocks)
{
    const CSRect& rect = numbers.GetRect();
    // Of several blocks that span the column's width, the tallest is taken.
    const CFoundBlock* merged = nullptr;
    for (const CFoundBlock* block : blocks) {
        if (Contains(GetColumns(block->GetRect()), GetColumns(rect)) && Intersects(block->GetRect(), rect) &&
            (merged == nullptr || block->GetRect().Height() > merged->GetRect().Height()))
            merged = block;
    }
    if (merged == nullptr)
        return CQuality::WorstQuality;
    // Subtract changes the region it is called on, so it works on a clone and leaves the block as
    // it is.
    const CRegionPtr besideNumbers = merged->GetRegion().Clone();
    besideNumbers->Subtract(numbers.GetRegion());
    int overlap = 0;
    // A text counts if about half of its area or more lies in what the merged block has besides
    // the numbers; the longest overlap in height is kept.
    for (const CFoundTextBlock* text : CollectFoundBlocks<CFoundTextBlock>(ownBlocks)) {
        if (text->Kind == FTK_Text && GetVertOverlap(text->GetRect(), rect) > overlap &&
            text->GetRegion().GetArea() / 2 <= besideNumbers->GetAreaInRegion(text->GetRegion()))
            overlap = GetVertOverlap(text->GetRect(), rect);
    }
    // Of 12 lines, up to 3 mixed ones do no harm and 10 bring the rating down to the worst. The
    // lower limit of 1 keeps the ends of the second ramp apart if the column is hardly higher than
    // a pixel.
    const int linesCount = numbers.GetLines().Size();
    return CalculateDescendingQuality(
               numbers.GetRecognitionResult().MixedLinesCount, linesCount / 3 - 1, 3 * linesCount / 4 + 1) *
           CalculateAscendingQuality(overlap, 0, std::max(4 * rect.Height() / 5, 1));
}

}

int PenalizeSplitLineNumbers(
    const CDocumentModelContext&, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const auto* page = FindNumberedPage(other);
    if (page == nullptr)
        return 0;
    const CNumbers& numbers = GetMainObject<CNumbers>(*page);
    return ToVote(numbers.GetQuality() * rateSplitting(numbers, judged.GetFoundLayout()->GetBlocks()));
}

int PenalizeMergedLineNumbers(
    const CDocumentModelContext&, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const auto* page = FindNumberedPage(other);
    if (page == nullptr)
        return 0;
    const CNumbers& numbers = GetMainObject<CNumbers>(*page);
    return ToVote(numbers.GetQuality() *
                  rateMerging(numbers, page->GetFoundLayout()->GetBlocks(), judged.GetFoundLayout()->GetBlocks()));
}

}
