/*
 * Builds the lines of a region and judges from them whether what stands beyond a gap is notes in a
 * margin. The lines are made once, by the constructor, and joined only over small spaces, so that
 * a note isn't merged with the text beside it. RateNotes splits the region at the gap, gathers the
 * rows next to it on both sides and multiplies three ratings: how little text the notes have, how
 * clearly each is separate from the body, and whether each has text beside it. To test for
 * separation, lines are built again with wider spaces allowed.
 */
#include "PageModels/MarginText/MarginLines.h"

#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

#include <ranges>

namespace Velmora {

namespace {

Vtl::CPtr<CLineFragments> buildLines(
    const CPageContent& content, const CWords& words, const CSRect& rect, const Vtl::rational& maxGap)
{
    // Vertical separators, black or white, keep words on their two sides from being joined,
    // however close they are.
    CObstacles obstacles;
    for (const CSeparatorVariant separator :
        CollectSeparatorVariantsInRect(content, rect, /*isVertical*/ true, SK_Black | SK_White))
        obstacles.Add(&separator.GetSeparator());
    return Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
        ->BuildLines(words, obstacles, {.MaxGap = maxGap});
}

// Narrower than the gaps between notes and text.
Vtl::CPtr<CLineFragments> buildRegionLines(const CDocumentModelContext& context)
{
    const CPageContent& content = *context.PageObjects->GetContent();
    const CWords words = CollectObjectsInside(*content.WordFragments, context.GetRect(), *context.GetRegion());
    return buildLines(content, words, context.GetRect(), /*maxGap*/ {6, 10});
}

bool areInOneRow(const CSRect& a, const CSRect& b)
{
    const int common = GetVertOverlap(a, b);
    // Side by side, any common height will do. One above the other, they must share more than half
    // the height of the higher: for 30 and 40 pixels, more than 20. Thus lines that merely touch
    // stay two rows.
    return common > 0 && (GetHorzOverlap(a, b) == 0 || common > std::max(a.Height(), b.Height()) / 2);
}

CIntervals getSpaces(const CLineFragment& line)
{
    CIntervals words;
    for (const CWordFragment* word : line.GetWordFragments())
        words.Add(GetColumns(word->GetRect()));
    // Words that overlap or touch become one interval, so that only real white is left between the
    // intervals.
    IntervalsSortAndUniteClose(words, 0);
    return GetIntervalsGaps(words);
}

}

CMarginLines::CMarginLines(const CDocumentModelContext& context) : context(context), lines(buildRegionLines(context)) {}

int CMarginLines::GetMedianHeight(const CSRect& rect) const
{
    Vtl::CArray<CWeightedValue> heights;
    // Weighted by width, so that a few long lines outweigh many specks and page marks. Callers
    // must expect -1 where there are no lines.
    for (const CLineFragment* line : CollectObjectsInRect(*lines, rect))
        heights.Add({line->GetRect().Height(), line->GetRect().Width()});
    return heights.empty() ? -1 : GetWeightedMedian(std::move(heights));
}

CQuality CMarginLines::RateNotes(CSInterval gap, bool isLeft) const
{
    constexpr CQuality alone(819), singleLine(921);
    // The gap itself goes to neither side.
    CSRect marginRect = context.GetRect(), bodyRect = marginRect;
    if (isLeft) {
        marginRect.right = gap.start;
        bodyRect.left = gap.end;
    } else {
        marginRect.left = gap.end;
        bodyRect.right = gap.start;
    }
    // Both calls look at the edge next to the gap: for a left margin, the right edge of the notes
    // and the left edge of the body.
    const CLines notes = collectEdgeLines(marginRect, /*isRightEdge*/ isLeft);
    const CLines body = collectEdgeLines(bodyRect, /*isRightEdge*/ !isLeft);
    if (notes.empty())
        return CQuality::WorstQuality;

    // From half as much text as the body has, they look like a column beside it.
    const int bodyLineHeight = GetMedianHeight(bodyRect);
    const int notesHeight = notes.Size() * GetMedianHeight(marginRect), bodyHeight = body.Size() * bodyLineHeight;
    // Free up to half the body's height and worthless from three quarters: beside 40 body lines of
    // 40 pixels, 1600 in all, notes may take up 800, and 1200 are too many.
    const CQuality amount = CalculateDescendingQuality(4 * notesHeight, 2 * bodyHeight, 3 * bodyHeight);
    if (amount == CQuality::WorstQuality)
        return amount;

    Vtl::CArray<CQualityPerPiece> separations, neighbourhoods;
    for (const CLineFragment* line : notes) {
        const CSRect& rect = line->GetRect();
        // Allows a whole line of shift, twice what the test for separation does, as here it
        // matters only that there is text nearby.
        const bool hasText = findFacingLine(rect, std::max(bodyLineHeight, rect.Height()), isLeft) != nullptr;
        separations.Add({rateSeparation(rect, isLeft), 1});
        neighbourhoods.Add({hasText ? CQuality::BestQuality : alone, 1});
    }
    const CQuality separation = CQuality::CombineQualities(separations);
    const CQuality quality = separation * amount * CQuality::CombineQualities(neighbourhoods);
    // A single line is easily a stray piece of the body, so it pays extra unless it is perfectly
    // separate.
    return notes.Size() == 1 && separation < CQuality::BestQuality ? quality * singleLine : quality;
}

// The lines near that edge of the rectangle, and those in their columns: one a row, the nearest to the edge. By top.
CLines CMarginLines::collectEdgeLines(const CSRect& rect, bool isRightEdge) const
{
    // Two inches.
    const int maxDistance = 2 * context.PageObjects->GetContent()->GetResolution();
    CLines inside = CollectObjectsInside(*lines, rect);
    CSRect bounds;
    for (const CLineFragment* line : inside) {
        const CSRect& place = line->GetRect();
        // Only lines near the edge widen the bounds. Others are kept if they meet these, but don't
        // widen them further, or a second column could be drawn in step by step.
        if ((isRightEdge ? rect.right - place.right : place.left - rect.left) <= maxDistance)
            bounds |= place;
    }
    std::erase_if(inside, [&](const CLineFragment* line) { return !Intersects(line->GetRect(), bounds); });
    // The loop below compares a line only with the last row, so the lines must come from top to
    // bottom.
    Vtl::QuickSort(inside, ByTop);

    CLines rows;
    for (const CLineFragment* line : inside) {
        // Of a row only the line nearest to the edge stays: at a right edge the one with the
        // greater left, at a left edge the one with the smaller.
        if (rows.empty() || !areInOneRow(line->GetRect(), rows.back()->GetRect()))
            rows.Add(line);
        else if ((line->GetRect().left > rows.back()->GetRect().left) == isRightEdge)
            rows.back() = line;
    }
    return rows;
}

// The next line towards the body in the rows of this one, give or take the shift; of several the lowest on the left,
// the highest on the right. Null: there is none.
const CLineFragment* CMarginLines::findFacingLine(const CSRect& line, int maxShift, bool isLeft) const
{
    CSRect place = Inflated(line, 0, maxShift);
    if (isLeft) {
        place.left = line.right;
        place.right = context.GetRect().right;
    } else {
        place.right = line.left;
        place.left = context.GetRect().left;
    }
    const CLines facing = place.IsEmpty() ? CLines() : CollectObjectsInside(*lines, place);
    if (facing.empty())
        return nullptr;
    // Both algorithms keep the first of equal elements; the reversed view makes it the last one on
    // the left side.
    return isLeft ? *std::ranges::min_element(facing | std::views::reverse, ByLeft)
                  : *std::ranges::max_element(facing, ByLeft);
}

// A note that stands as close to the text beside it as a word, at the same height and as large, may be a part of it.
CQuality CMarginLines::rateSeparation(const CSRect& line, bool isLeft) const
{
    constexpr CQuality least(341);
    const CLineFragment* facingLine = findFacingLine(line, line.Height() / 2, isLeft);
    if (facingLine == nullptr)
        return CQuality::BestQuality;
    const CSRect& facing = facingLine->GetRect();
    const auto [lower, higher] = std::minmax({line.Height(), facing.Height()});
    const int gap = GetHorzGap(line, facing);
    if (gap >= 3 * higher)
        return CQuality::BestQuality;

    const auto rateShift = [&](int shift) {
        return CalculateDescendingQuality(std::abs(shift), higher / 4, 3 * higher / 4);
    };
    // All must hold for the note to be a part of the line: a gap that is small or like a space,
    // tops and bottoms level, sizes alike. For a height of 40, a shift of 10 is still level and
    // one of 30 isn't; a line half as high as the other is no part of it.
    const CQuality isPart = (CalculateDescendingQuality(gap, 0, 3 * higher / 2) | rateSpace(line, facing)) *
                            rateShift(line.top - facing.top) * rateShift(line.bottom - facing.bottom) *
                            CalculateDescendingQuality(Vtl::rational(higher, lower), {3, 2}, 2);
    // Even a perfect match leaves a little, as the layout alone can't prove that it is no note.
    return (!isPart) | least;
}

// How much the gap between both looks like the other spaces in the line that they make together.
CQuality CMarginLines::rateSpace(const CSRect& line, const CSRect& facing) const
{
    // They overlap in x, so there is no gap to measure; that counts as no separation at all.
    if (line.right >= facing.left && facing.right >= line.left)
        return CQuality::BestQuality;
    const CSInterval gap =
        line.right < facing.left ? CSInterval(line.right, facing.left) : CSInterval(facing.right, line.left);
    const CSRect both = line | facing;
    const CPageContent& content = *context.PageObjects->GetContent();
    CWords words = CollectObjectsInHorzStrip(*content.WordFragments, both.top, both.bottom);
    std::erase_if(words, [&](const CWordFragment* word) {
        return !Contains(context.GetRect(), word->GetRect()) || !RegionContains(*context.GetRegion(), *word);
    });

    // Wider spaces are allowed than for the stored lines, which have already been split at this
    // gap.
    const auto joined = buildLines(content, words, GetBoundingRect(words), /*maxGap*/ 1);
    const auto whole = std::ranges::find_if(
        *joined, [&](const CLineFragment* candidate) { return Contains(candidate->GetRect(), both); });
    // The words don't join into one line even so, hence the gap is no space between words.
    if (whole == joined->end())
        return CQuality::WorstQuality;

    int maxInside = 0, maxOther = 0, othersCount = 0;
    for (const CSInterval space : getSpaces(**whole)) {
        // Spaces within the gap are compared with the widest of the rest of the line.
        if (Contains(gap, space)) {
            maxInside = std::max(maxInside, space.Length());
        } else {
            maxOther = std::max(maxOther, space.Length());
            othersCount++;
        }
    }
    // One other space is too little to compare with. If the widest other is 20 pixels, a gap of 20
    // looks just like a space and one of 30 not at all.
    return othersCount <= 1 ? CQuality::WorstQuality
                            : CalculateDescendingQuality(maxInside, maxOther, 3 * maxOther / 2);
}

}
