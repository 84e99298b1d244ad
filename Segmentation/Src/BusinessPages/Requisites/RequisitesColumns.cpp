/*
 * Splits the print at the foot of a page into two columns and the text above, and measures the
 * result. FindRequisitesColumns makes the split from a profile of how low the print reaches; the
 * two Settle functions then correct it, moving lines back to the text above and lowering the band
 * to match. The rest only measures. Arrays must stay ordered by bottom, since the first line
 * stands for the top of a column and the last for the end of the text above.
 */
#include "BusinessPages/Requisites/RequisitesColumns.h"

#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/HistogramExtrema.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Raises the cells, one for each column of the region, to the bottom of the lowest object there. Where that one reaches
// the limit, none counts.
void raiseToLowestBottoms(const auto& objects, const CSRect& region, int limit, Vtl::CArray<int>& bottoms)
{
    constexpr int none = -1;
    Vtl::CArray<int> lowest(bottoms.size(), none);
    // Relies on the order by bottom: a later object lies at least as low and overwrites the cells
    // that it shares with earlier ones.
    for (const auto* object : objects) {
        const CSInterval columns = GetIntersection(GetColumns(object->GetRect()), GetColumns(region));
        std::fill_n(
            lowest.begin() + std::max(columns.start - region.left, 0), columns.Length(), object->GetRect().bottom);
    }
    for (int x = 0; x < bottoms.Size(); x++) {
        if (lowest[x] < limit)
            bottoms[x] = std::max(bottoms[x], lowest[x]);
    }
}

CSRect findBand(const CRequisitesPage& page, const CRequisitesPrint& print, int bottom)
{
    constexpr int none = -1;
    const CSRect& region = page.Context.GetRect();
    const int size = region.Width() + 1;
    Vtl::CArray<int> bottoms(size, none);
    raiseToLowestBottoms(print.Lines, region, bottom, bottoms);
    raiseToLowestBottoms(print.Rules, region, bottom, bottoms);

    const int first = HistogramFindFirstNotEqual(bottoms, 0, size, none);
    const int last = HistogramFindLastNotEqual(bottoms, first, size, none);
    if (first >= last)
        return {};
    // The band must lie in the middle half of the print: if that goes from 100 to 900, the valley
    // is sought between 300 and 700.
    const int quarter = (last - first) / 4;
    const auto valley = HistogramFindDeepestValley(bottoms, first + quarter, last - quarter);
    if (!valley)
        return {};
    const int ground = bottoms[valley->Position];
    // The band takes in the cells around the valley that have exactly its height.
    const int left = HistogramFindLastNotEqual(bottoms, valley->LeftPeak, valley->Position, ground) + 1;
    const int right = HistogramFindFirstNotEqual(bottoms, valley->Position, valley->RightPeak, ground);
    const int margin = PointsToPixels(2, page.Context.PageObjects->GetContent()->GetResolution());
    // Where no print counted, the band starts at the top of the region, and otherwise two points
    // clear of the print over it.
    return {region.left + left, ground == none ? region.top : ground + 1 + margin, region.left + right, bottom};
}

// Without rows in common the band is gone.
void lowerTop(CSRect& band, int top)
{
    band.top = std::max<int>(band.top, top);
    if (band.IsEmpty())
        band = {};
}

void moveLinesAbove(CRequisitesColumns& columns, int side, int count)
{
    // Each line goes in behind those with the same bottom, which keeps the text above in order.
    // The lines are deleted last, so that the indexes hold during the loop.
    CLines& lines = columns.Sides[side].Lines;
    for (int i = 0; i < count; i++) {
        CLines& above = columns.Above.Lines;
        above.insert(std::ranges::upper_bound(above, lines[i], ByBottom), lines[i]);
    }
    lines.DeleteAt(0, count);
}

// -1: one of both is missing.
int getGapAbove(const CRequisitesPrint& column, const CRequisitesPrint& above)
{
    constexpr int unknown = -1;
    const auto getGap = [&](const auto& objects) {
        return column.Lines.empty() || objects.empty()
                   ? unknown
                   : column.Lines[0]->GetRect().top - objects.back()->GetRect().bottom;
    };
    return MinIgnoringUndefined(getGap(above.Lines), getGap(above.Rules));
}

// The first row of what reaches into the gap between the text above and the columns.
int findSealsTop(int textBottom, int columnsTop, const CSealsAndSignatures& seals)
{
    // With text down to 500 and columns from 700, a seal from 600 to 900 gives 600, and one from
    // 450 to 900 gives 500.
    int top = columnsTop;
    for (const auto& seal : seals) {
        if (seal->GetRect().top < top && seal->GetRect().bottom > textBottom)
            top = std::max<int>(seal->GetRect().top, textBottom);
    }
    return top;
}

}

std::optional<CRequisitesColumns> FindRequisitesColumns(const CRequisitesPage& page, CRequisitesPrint print, int bottom)
{
    // Members in braces are initialised in order, so findBand reads the print before it is moved.
    CRequisitesColumns columns{findBand(page, print, bottom), {}, std::move(print)};
    if (columns.Band.IsEmpty())
        return std::nullopt;
    auto lines = TakeSidesOfBand(columns.Band, columns.Above.Lines);
    auto rules = TakeSidesOfBand(columns.Band, columns.Above.Rules);
    for (const int side : {0, 1})
        columns.Sides[side] = {std::move(lines[side]), std::move(rules[side])};
    return columns;
}

void SettleFirstLines(CRequisitesColumns& columns, const CRequisitesPage& page, const CSealsAndSignatures& seals)
{
    const int textHeight = page.TextHeight;
    // Measured before any line moves: one given back on the left would otherwise change the gap on
    // the right.
    const int gaps[] = {getGapAbove(columns.Sides[0], columns.Above), getGapAbove(columns.Sides[1], columns.Above)};
    const auto belongsAbove = [&](int side) {
        const CLines& lines = columns.Sides[side].Lines;
        return gaps[side] != -1 && gaps[side] < 2 * textHeight &&
               (lines.Size() == 1 || gaps[side] < lines[1]->GetRect().top - lines[0]->GetRect().bottom);
    };
    // If the left line belongs above but both begin at about one height, neither moves. With a
    // text height of 30, gaps of 20 and 25 are such a case: 20 is over 15, and the difference is
    // under 8.
    const bool beginTogether = gaps[0] > textHeight / 2 && std::abs(gaps[0] - gaps[1]) < textHeight / 4 + 1;
    if (!belongsAbove(0) || !beginTogether) {
        for (const int side : {0, 1}) {
            if (belongsAbove(side))
                moveLinesAbove(columns, side, 1);
        }
    }

    const CSRect& region = page.Context.GetRect();
    int columnsTop = region.bottom;
    for (const CRequisitesPrint& column : columns.Sides) {
        if (!column.Lines.empty())
            columnsTop = std::min<int>(columnsTop, column.Lines[0]->GetRect().top);
    }
    const int textBottom = columns.Above.Lines.empty() ? region.top : columns.Above.Lines.back()->GetRect().bottom;
    lowerTop(columns.Band, findSealsTop(std::max<int>(columns.Band.top, textBottom), columnsTop, seals));
}

void SettleUnpairedLines(CRequisitesColumns& columns)
{
    const CLines &left = columns.Sides[0].Lines, &right = columns.Sides[1].Lines;
    int i = 0, j = 0;
    // Passes whichever line ends above the other until two share rows. Left lines at 100-120 and
    // 140-160 against a right one at 142-160 stop at i = 1, j = 0, so one left line goes above.
    while (i < left.Size() && j < right.Size()) {
        const CSRect &first = left[i]->GetRect(), &second = right[j]->GetRect();
        if (second.top > first.bottom)
            i++;
        else if (first.top > second.bottom)
            j++;
        else
            break;
    }
    if (i == left.Size() || j == right.Size() || i + j == 0)
        return;
    moveLinesAbove(columns, 0, i);
    moveLinesAbove(columns, 1, j);
    // Both references see the shortened arrays, so these are now the lines of the first pair.
    lowerTop(columns.Band, std::min(left[0]->GetRect().top, right[0]->GetRect().top));
}

CSRect FindGapBetweenSides(
    const CRequisitesColumns& columns, const std::array<CSealsAndSignatures, 2>& seals, const CSRect& region, int top)
{
    // The white between what both sides have; the whole region without anything.
    const auto findGap = [&](const auto& left, const auto& right) {
        CSInterval gap = GetColumns(region);
        for (const auto& object : left)
            gap.start = std::max(gap.start, object->GetRect().right);
        for (const auto& object : right)
            gap.end = std::min(gap.end, object->GetRect().left);
        return gap;
    };
    const CSInterval ofLines = findGap(columns.Sides[0].Lines, columns.Sides[1].Lines);
    const CSInterval ofSeals = findGap(seals[0], seals[1]);
    const CSInterval ofBoth(std::max(ofLines.start, ofSeals.start), std::min(ofLines.end, ofSeals.end));
    // If the lines leave 400 to 600 white but a left seal reaches 620, there is no common gap, and
    // that of the lines is taken.
    for (const CSInterval gap : {ofBoth, ofLines, ofSeals}) {
        const CSRect band(gap.start, top, gap.end, columns.Band.bottom);
        // A side without objects leaves its end of the gap at the edge of the region, which is
        // refused here.
        if (!band.IsEmpty() && gap.start > region.left && gap.end < region.right)
            return band;
    }
    return {};
}

// Words of one row may have come as two lines.
int CountColumnRows(const CRequisitesPrint& column, const CSealsAndSignatures& seals, int textHeight)
{
    int count = 0;
    const CLineFragment* previous = nullptr; // unless it was in a seal
    for (const CLineFragment* line : column.Lines) {
        if (IsInsideSeal(line->GetRect(), seals)) {
            previous = nullptr;
            continue;
        }
        // With a text height of 30, an overlap of 16 joins two lines into one row, and one of 15
        // doesn't.
        if (previous == nullptr || GetVertOverlap(previous->GetRect(), line->GetRect()) <= textHeight / 2)
            count++;
        previous = line;
    }
    return count + static_cast<int>(std::ranges::count_if(column.Rules,
                       [&](const CBlackSeparator* rule) { return !IsInsideSeal(rule->GetRect(), seals); }));
}

bool HasSealsBesideBand(const CSRect& band, const CSealsAndSignatures& seals, const std::array<int, 2>& rowsCounts)
{
    bool hasSeals = false;
    std::array<int, 2> counts = rowsCounts;
    for (const auto& seal : seals) {
        const CSRect& rect = seal->GetRect();
        // A seal with half its height in the band's rows counts as a row of its side: counts of 3
        // and 0 with a seal on the right become 3 and 1, which is enough.
        if (GetVertOverlap(rect, band) >= rect.Height() / 2) {
            hasSeals = true;
            counts[GetCenterX(rect) >= GetCenterX(band)]++;
        }
    }
    return hasSeals && counts[0] > 0 && counts[1] > 0;
}

}
