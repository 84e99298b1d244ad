/*
 * Finds the column gap between keys and values as a valley in the profile that tells how much
 * covers each column of the text. The best valley on either side of the highest peak is rated, and
 * the better of the two is widened to a range of cells, then narrowed by the lines that reach into
 * it. What is left is judged by its place, by rival gaps and by rules and white gaps beside it.
 * Cells count from the left side of the text, so they are shifted to page coordinates for
 * rectangles and back again for the search for rivals.
 */
#include "BusinessPages/KeyValue/KeyValueGap.h"

#include "Platform/Vantle/Sort.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

namespace {

// Cells of a profile with the peaks on both sides; -1: there is no such valley.
struct CValley {
    // Indices into the profile. Bottom is the cell where the wide low run starts, seen from the
    // outer side: its first cell before the main peak, its last one after it.
    int LeftPeak = -1, Bottom = -1, RightPeak = -1;
};

// With a line height of 25 this is 12.5 cells for source text and 18.75 otherwise; the fraction is
// kept, so a width of 12 fails.
Vtl::rational getMinWidth(const CKeyValueText& text)
{
    return text.LineHeight * (text.Context.IsSourceText() ? Vtl::rational(1, 2) : Vtl::rational(6, 8));
}

// The deepest one, seen from the lower of its peaks, of those that are wide enough.
CValley findValleyBefore(int mainPeak, const Vtl::CArray<int>& profile, const Vtl::rational& minWidth)
{
    // With a main peak of 30, only cells below 20 can be a bottom.
    const int bottomLimit = RoundRational({2 * profile[mainPeak], 3});
    CValley valley;
    int depth = 0, peak = 0;
    for (int i = 0; i < mainPeak; ++i) {
        // The main peak is the maximum, so the highest cell on the way to it is the lower of the
        // two peaks, and the depth is measured from there.
        if (profile[i] > profile[peak])
            peak = i;
        // Only a greater depth replaces a valley, so of equal ones the outermost stays. The
        // initial depth of 0 also rules out the peak itself.
        if (profile[i] >= bottomLimit || profile[peak] - profile[i] <= depth)
            continue;
        // The run lasts until a cell is higher than this one; still lower cells belong to it. From
        // cell 10 with the first higher one at 31, the width counted is 20.
        if (HistogramFindFirstNotLess(profile, i, mainPeak, profile[i] + 1) - 1 - i >= minWidth) {
            valley = {peak, i, mainPeak};
            depth = profile[peak] - profile[i];
        }
    }
    return valley;
}

// Searches the reversed profile, where cell k becomes last - k. With 100 cells and the main peak
// at 60 the search runs up to 39, and a bottom found at 19 is cell 80.
CValley findValleyAfter(int mainPeak, const Vtl::CArray<int>& profile, const Vtl::rational& minWidth)
{
    const int last = profile.Size() - 1;
    const CValley mirrored =
        findValleyBefore(last - mainPeak, Vtl::CArray<int>(profile.rbegin(), profile.rend()), minWidth);
    // A missing valley is passed on as it is: mapped back, its -1 would become a cell behind the
    // profile.
    return mirrored.Bottom == -1 ? mirrored : CValley{mainPeak, last - mirrored.Bottom, last - mirrored.LeftPeak};
}

// Rules that run across the whole text also cross the gap.
CQuality rateValley(const CValley& valley, const Vtl::CArray<int>& profile, int rulesCount)
{
    if (valley.Bottom == -1)
        return CQuality::WorstQuality;
    // The profile counts a horizontal rule with 8 in each column it covers. With two rules the
    // rating of the bottom therefore falls between 49 and 90 instead of 33 and 74.
    const int bottom = profile[valley.Bottom], maxRulesWeight = 8 * rulesCount;
    const auto [lower, higher] = std::minmax(profile[valley.LeftPeak], profile[valley.RightPeak]);
    // The factors are multiplied, so a high peak on one side can't make up for a side that hardly
    // rises above the bottom.
    return CalculateAscendingQuality(higher - bottom, 3, 6) *
           CalculateDescendingQuality(bottom, maxRulesWeight + 33, maxRulesWeight + 74) *
           CalculateAscendingQuality(lower - bottom, 1, 3);
}

// Grows from the bottom to at most a line's height, over cells that are ever less empty.
CSInterval findValleyCells(int bottom, const Vtl::CArray<int>& profile, int lineHeight)
{
    // With a maximum of 60 the rise stays below 5, with a small one below 4.
    const int maxRise = std::max(*std::ranges::max_element(profile) / 12, 4);
    int start = bottom - 1, end = bottom + 1;
    // Each round steps one cell too far on both sides and comes back, so both ends are cells of
    // the valley. For the counts 8 3 1 1 2 9 and the bottom at cell 2, the rounds give 2 to 3, 2
    // to 4 and 1 to 4. The width is tested between rounds; one that has begun takes its whole
    // level.
    for (int rise = 0; rise < maxRise && end - start < lineHeight; ++rise) {
        while (start > 0 && profile[start] <= profile[bottom] + rise)
            --start;
        ++start;
        while (end < profile.Size() - 1 && profile[end] <= profile[bottom] + rise)
            ++end;
        --end;
    }
    return {start, end};
}

// Cuts off the parts that lines reach into, little by little, as long as the rest is wide enough.
CSRect narrowByLines(const CSRect& gap, const CKeyValueText& text)
{
    constexpr CQuality minTextQuality(682);
    // A little less than a valley needs, so that narrowing has some play: for a line height of 40
    // outside source text, 26.25 instead of 30.
    const Vtl::rational minWidth = getMinWidth(text) * Vtl::rational(7, 8);
    CLines lines = text.CollectLines(gap);
    // Lines that reach in least come first, so slight intrusions are cut off before a line that
    // would take too much ends the loop.
    Vtl::QuickSort(lines, [&](const CLineFragment* a, const CLineFragment* b) {
        return GetHorzOverlap(a->GetRect(), gap) < GetHorzOverlap(b->GetRect(), gap);
    });
    CSRect narrowed = gap;
    for (const CLineFragment* line : lines) {
        const CSRect& rect = line->GetRect();
        // Doubtful text is skipped before the width is tested, so it neither narrows the gap nor
        // stops the loop.
        if (line->GetTextQuality() < minTextQuality)
            continue;
        // Counts only what the line still covers of the narrowed gap: after a cut of 10, a line
        // that reaches in by 12 on the same side costs just 2 more.
        if (narrowed.Width() - GetHorzOverlap(rect, narrowed) < minWidth)
            break;
        if (rect.left > narrowed.left)
            narrowed.right = std::min(narrowed.right, rect.left);
        // The right side may have moved just now. For a line wholly inside the gap this test then
        // fails, and the part left of the line remains.
        if (rect.right < narrowed.right)
            narrowed.left = std::max(narrowed.left, rect.right);
    }
    return narrowed;
}

// Another deep valley, away from the gap: the page has several pairs of columns, or is a table.
bool hasRivalGap(CSInterval gap, const Vtl::CArray<int>& profile, int lineHeight)
{
    constexpr int minDepth = 24;
    // A wide gap is rivalled only by wide ones: with a line height of 40 and a gap of 200, by
    // those from 50 on.
    const int minWidth = std::max(lineHeight, gap.Length() / 4);
    Vtl::CArray<int> rightPeaks = profile; // the greatest count from the cell on
    for (int i = profile.Size() - 2; i >= 0; --i)
        rightPeaks[i] = std::max(rightPeaks[i], rightPeaks[i + 1]);
    int leftPeak = 0;
    for (int i = 0; i < profile.Size(); ++i) {
        leftPeak = std::max(leftPeak, profile[i]);
        // Both sides must rise: a cell with a count of 6 needs a count of 30 or more somewhere on
        // its left and on its right.
        if (std::min(leftPeak, rightPeaks[i]) - profile[i] < minDepth)
            continue;
        const int end = HistogramFindFirstNotLess(profile, i, profile.Size(), profile[i] + 1);
        // The distance keeps the gap itself and its own slopes from counting as a rival.
        if (end - i >= minWidth && GetGap({i, end}, gap) >= lineHeight)
            return true;
    }
    return false;
}

// Beside a column of check boxes or bullets a white gap is nothing special.
bool isBesideMarks(const CSRect& gap, const CKeyValueText& text)
{
    // Looks at a strip one line height wide at the left of the gap, over its full height.
    const CLines lines = text.CollectLines({gap.left - text.LineHeight, gap.top, gap.left, gap.bottom});
    return std::ranges::count_if(lines, [&](const CLineFragment* line) { return text.IsMark(*line); }) >= 2;
}

// An incut within two line heights explains a white gap beside it if they share enough rows. How
// many depends on the gap: for one 400 high, more than 1 pixel will do at the worst quality, but
// more than 301 are needed at the best, unless three quarters of the lower of both are shared.
bool isBesideIncut(const CSeparatorVariant gap, const CKeyValueText& text)
{
    const CSRect& rect = gap.GetRect();
    return std::ranges::any_of(text.Incuts, [&](const CTextColumnIncut& incut) {
        if (!Intersects(GetColumns(Inflated(rect, 2 * text.LineHeight, 0)), GetColumns(incut.Rect)))
            return false;
        const int overlap = GetVertOverlap(rect, incut.Rect);
        return overlap > 3 * std::min(rect.Height(), incut.Rect.Height()) / 4 ||
               overlap > InterpolateByQuality(0, 3 * rect.Height() / 4, gap.GetQuality()) + 1;
    });
}

// Keys take less room than values: a gap in the left third of the text is the best.
CQuality ratePosition(const CSRect& text, const CSRect& gap)
{
    // For a text from 0 to 900 the rating is best up to a center of 300 and falls until 450.
    // Joined with 768, the place alone never rules out a gap.
    return CalculateDescendingQuality(GetCenterX(gap), (2 * text.left + text.right) / 3, GetCenterX(text)) |
           CQuality(768);
}

// Rules and white gaps that run down beside the gap speak for columns of a table or a text.
CQuality rateColumnsBeside(const CSRect& keyValueGap, const CKeyValueText& text)
{
    const int lineHeight = text.LineHeight;
    // Leaves out a line height at both sides, so rules and gaps along the edges of the text don't
    // count.
    const CSRect inner(text.Rect.left + lineHeight, text.Rect.top, text.Rect.right - lineHeight, text.Rect.bottom);
    const int limit = text.Context.IsSourceText() ? 5 * text.Rect.Height() / 2 : 2 * text.Rect.Height();
    int length = 0; // of all that runs down, in sure pixels

    const auto isBesideGap = [&](const CSRect& rect, int margin) {
        return Contains(GetColumns(inner), GetColumns(rect)) &&
               !Intersects(GetColumns(Inflated(rect, margin, 0)), GetColumns(keyValueGap));
    };
    // A sure black rule counts twice its length. If it runs down the whole text, it alone reaches
    // the limit of two heights outside source text. The margin passes over black rules that stand
    // right at the gap.
    const struct {
        CSeparatorKinds Kind;
        int Margin, Weight;
    } ruleKinds[] = {{SK_Black, lineHeight / 8 + 1, 2}, {SK_Dotted, 0, 1}, {SK_Gradient, 0, 1}};
    for (const auto& [kind, margin, weight] : ruleKinds) {
        for (const CSeparatorVariant rule :
            CollectSeparatorVariantsInRect(text.GetContent(), inner, /*isVertical*/ true, kind)) {
            // Shortened by a line height at both ends, the rule must still meet the region, so one
            // that just reaches into it doesn't count.
            if (!isBesideGap(rule.GetRect(), margin) ||
                !text.Region->IntersectsRect(Inflated(rule.GetRect(), 0, -lineHeight)))
                continue;
            length += InterpolateByQuality(0, weight * GetVertOverlap(rule.GetRect(), inner), rule.GetQuality());
            if (length >= limit)
                return CQuality::WorstQuality;
        }
    }
    for (const CSeparatorVariant gap :
        CollectSeparatorVariantsInRect(text.GetContent(), inner, /*isVertical*/ true, SK_White)) {
        if (!isBesideGap(gap.GetRect(), 0) || isBesideMarks(gap.GetRect(), text) || isBesideIncut(gap, text))
            continue;
        // A doubtful gap rather speaks for text that isn't divided.
        const int overlap = GetVertOverlap(gap.GetRect(), inner), bias = overlap / 2;
        // A gap 600 high adds 600 if it is sure, nothing at a third of the best quality, and takes
        // away 300 at the worst.
        length += InterpolateByQuality(
                      0, overlap + bias, CalculateAscendingQuality(gap.GetWidth(), 0, lineHeight) * gap.GetQuality()) -
                  bias;
        // Tested after each gap, so doubtful ones that follow can't bring the sum back below the
        // limit.
        if (length >= limit)
            return CQuality::WorstQuality;
    }
    return CalculateDescendingQuality(length, 0, limit + 1);
}

}

// Needs a profile that isn't empty and whose first cell is the column at text.Rect.left.
std::optional<CKeyValueGap> FindKeyValueGap(const CKeyValueText& text)
{
    constexpr CQuality minQuality(256), sufficientQuality(896), rivalPenalty(819);
    const Vtl::CArray<int>& profile = text.ColumnsProfile;
    const int mainPeak = HistogramFindMaximum(profile, 0, profile.Size());
    const CValley left = findValleyBefore(mainPeak, profile, getMinWidth(text));
    const CValley right = findValleyAfter(mainPeak, profile, getMinWidth(text));
    const CQuality leftQuality = rateValley(left, profile, text.Rules.Size());
    const CQuality rightQuality = rateValley(right, profile, text.Rules.Size());
    const CQuality valleyQuality = std::max(leftQuality, rightQuality);
    if (valleyQuality < minQuality)
        return std::nullopt;

    // Past the limit above, the better valley exists, since a missing one has the worst quality.
    // If both are equal, the left one is taken.
    const CSInterval cells =
        findValleyCells((leftQuality >= rightQuality ? left : right).Bottom, profile, text.LineHeight);
    const CSRect gap = narrowByLines(
        {text.Rect.left + cells.start, text.Rect.top, text.Rect.left + cells.end, text.Rect.bottom}, text);
    // Checked after narrowing, because lines may have moved a side of the gap inwards by then.
    if (gap.left < text.Rect.left + text.LineHeight || gap.right > text.Rect.right - text.LineHeight)
        return std::nullopt;

    const bool hasRival =
        hasRivalGap({gap.left - text.Rect.left, gap.right - text.Rect.left}, profile, text.LineHeight);
    // A valley that just reaches the minimum gets the worst quality here and is dropped below; one
    // of 576 lies halfway up the ramp.
    const CKeyValueGap found{.Rect = gap,
        .Quality = CalculateAscendingQuality(valleyQuality.Value(), minQuality.Value(), sufficientQuality.Value()),
        .PlaceQuality = (hasRival ? rivalPenalty : CQuality::BestQuality) * ratePosition(text.Rect, gap) *
                        rateColumnsBeside(gap, text)};
    return found.GetTotalQuality() > CQuality::WorstQuality ? std::optional(found) : std::nullopt;
}

}
