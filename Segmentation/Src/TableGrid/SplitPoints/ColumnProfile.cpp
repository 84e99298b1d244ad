#include "TableGrid/SplitPoints/ColumnProfile.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/HistogramExtrema.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

#include <numeric>

// Ragged columns give a profile with many small peaks and valleys. A peak goes, with one of its valleys, if it is low,
// close to that valley and rises little above it; a valley goes, with one of its peaks, if it is hardly lower. What
// stays are the gaps between columns.

namespace Velmora {

CColumnProfile::CColumnProfile(const CColumnsSearch& search, const CSeparatorVariants& dots)
    : search(search), unit(search.IsSourceText ? search.KernelHeight : search.LineHeight)
{
    CProfileBuilder profile(GetColumns(search.TableRect));
    addText(profile);
    for (const CSeparatorVariant separator : dots) {
        const auto& components = separator.GetDottedSeparator().Dots;
        if (components && Contains(GetColumns(search.TableRect), GetColumns(separator.GetRect()))) {
            for (const auto& dot : *components)
                profile.Add(GetColumns(dot->GetRect()), dot->GetRect().Height());
        }
    }
    cells = profile.Build();
    for (int pass = 0; pass < 4; ++pass)
        HistogramSmooth(cells, (search.LineHeight + 9) / 10);
}

void CColumnProfile::addText(CProfileBuilder& profile) const
{
    for (const CLineFragment* line : CollectObjectsInRect(search.Lines, search.TableRect)) {
        const CSRect kernel = line->CalculateRoughKernelRect() & search.TableRect;
        if (kernel.IsEmpty() || isNoise(*line))
            continue;
        if (!search.IsWordProfileMode) {
            profile.Add(GetColumns(kernel), kernel.Height());
            continue;
        }
        for (const auto& word : line->GetWordFragments()) {
            const CSRect rect = word->GetRect() & kernel;
            profile.Add(GetColumns(rect), rect.Height());
        }
    }
}

// A doubtful stub with nothing above or below it.
bool CColumnProfile::isNoise(const CLineFragment& line) const
{
    const CSInterval along = GetExtentAlong(line.GetRect(), line.IsVertical);
    if (2 * along.Length() > GetExtentAcross(line.GetRect(), line.IsVertical).Length() || line.GetTextQuality() > 512)
        return false;
    return (line.IsVertical ? CollectObjectsInHorzStrip(search.Lines, along.start, along.end)
                            : CollectObjectsInVertStrip(search.Lines, along.start, along.end))
               .Size() < 2;
}

CIntervals CColumnProfile::FindGaps() const
{
    CPlateaus plateaus = findPlateaus();
    const Vtl::rational meanPeak = getMeanPeak(plateaus);
    removeWeakPeaks(plateaus);
    removeWeakValleys(meanPeak, plateaus);

    const CSRect& table = search.TableRect;
    CIntervals gaps;
    for (int i = 1; i < plateaus.Size(); i += 2) {
        const CPlateau &left = plateaus[i - 1], &valley = plateaus[i], &right = plateaus[i + 1];
        const int limit = (std::min(left.Value, right.Value) + 4 * valley.Value) / 5 + 1;
        const CSInterval gap(
            table.left + HistogramFindLastNotLess(cells, left.Columns.end, valley.Columns.start, limit) + 1,
            table.left + HistogramFindFirstNotLess(cells, valley.Columns.end, right.Columns.end, limit));
        if (gap.start > table.left && gap.end < table.right)
            gaps.Add(snapToTableColumns(gap));
    }
    return gaps;
}

CColumnProfile::CPlateaus CColumnProfile::findPlateaus() const
{
    const int size = cells.Size();
    CPlateaus plateaus;
    for (const auto& [position, kind] :
        HistogramFindMonotoneRuns(cells, 0, size, TExtremum::Maximum, TExtremum::Maximum)) {
        const int value = cells[position];
        plateaus.Add({{HistogramFindLastNotEqual(cells, 0, position, value) + 1,
                          HistogramFindFirstNotEqual(cells, position, size, value)},
            value});
    }
    return plateaus;
}

Vtl::rational CColumnProfile::getMeanPeak(const CPlateaus& plateaus)
{
    long long sum = 0;
    for (int i = 0; i < plateaus.Size(); i += 2)
        sum += plateaus[i].Value;
    return {sum, plateaus.Size() / 2 + 1};
}

void CColumnProfile::removeWeakPeaks(CPlateaus& plateaus) const
{
    const auto isWeak = [&](const CPlateau& peak, const CPlateau& valley) {
        return valley.Columns.Length() < unit && isWeakPeak(peak, valley);
    };
    for (int i = plateaus.Size() - 3; i > 0; i -= 2) {
        CPlateau &left = plateaus[i - 1], &right = plateaus[i + 1];
        // The higher valley goes with the peak, of equal ones the narrower one.
        const bool isLeftKept =
            std::pair(left.Value, right.Columns.Length()) <= std::pair(right.Value, left.Columns.Length());
        CPlateau &kept = isLeftKept ? left : right, &removed = isLeftKept ? right : left;
        if (!isWeak(plateaus[i], removed))
            continue;
        const CSInterval both(left.Columns.start, right.Columns.end);
        if (both.Length() < unit && (kept.Value == removed.Value || 3 * kept.Value > 2 * removed.Value))
            kept.Columns = both;
        plateaus.DeleteAt(isLeftKept ? i : i - 1, 2);
    }
    if (plateaus.Size() > 1 && isWeak(plateaus[0], plateaus[1]))
        plateaus.DeleteAt(0, 2);
    if (plateaus.Size() > 1 && isWeak(plateaus.back(), plateaus[plateaus.Size() - 2]))
        plateaus.DeleteAt(plateaus.Size() - 2, 2);
}

static CQuality rateDistance(CSInterval a, CSInterval b, const Vtl::rational& farDistance)
{
    return CalculateAscendingQuality(std::abs(GetCenter(a) - GetCenter(b)), 0, RoundRational(farDistance));
}

bool CColumnProfile::isWeakPeak(const CPlateau& peak, const CPlateau& valley) const
{
    const int x = search.TableRect.left + GetCenter(peak.Columns);
    const Vtl::rational minShare = isInTableColumn(x) ? Vtl::rational(13, 100) : Vtl::rational(1, 4);
    const int clearRise = std::max(RoundRational(minShare * peak.Value), RoundRational({11 * unit, 4}));
    return CalculateAscendingQuality(peak.Value - valley.Value, 0, clearRise) *
               rateDistance(peak.Columns, valley.Columns, {3 * unit, 5}) *
               CalculateAscendingQuality(peak.Value, 0, 2 * unit) <
           512;
}

// Whether table columns take up most of the table's height there.
bool CColumnProfile::isInTableColumn(int x) const
{
    CIntervals rows;
    for (const CTableColumn& column : search.TableColumns) {
        if (column.Rect.left <= x && x < column.Rect.right)
            rows.Add(GetRows(column.Rect));
    }
    IntervalsSortAndUniteClose(rows, 0);
    return 2 * IntervalsTotalLength(rows) > search.TableRect.Height();
}

void CColumnProfile::removeWeakValleys(const Vtl::rational& meanPeak, CPlateaus& plateaus) const
{
    for (int i = plateaus.Size() - 2; i > 0; i -= 2) {
        const CPlateau &left = plateaus[i - 1], &right = plateaus[i + 1];
        // The lower peak goes with the valley, of equal ones the narrower one.
        const bool isLeftRemoved =
            std::pair(left.Value, left.Columns.Length()) < std::pair(right.Value, right.Columns.Length());
        if (isWeakValley(plateaus[i], isLeftRemoved ? left : right, meanPeak))
            plateaus.DeleteAt(isLeftRemoved ? i - 1 : i, 2);
    }
}

bool CColumnProfile::isWeakValley(const CPlateau& valley, const CPlateau& peak, const Vtl::rational& meanPeak) const
{
    const Vtl::rational lowShare = hasWhiteSeparators(valley.Columns) ? Vtl::rational(71, 100) : Vtl::rational(1, 2);
    return CalculateDescendingQuality(valley.Value, 0, RoundRational(2 * meanPeak)) *
               (rateDistance(valley.Columns, peak.Columns, {9 * unit, 10}) *
                   CalculateDescendingQuality(valley.Value, RoundRational(lowShare * peak.Value), peak.Value)) <
           491;
}

// Whether they are together longer than a quarter of the table's height.
bool CColumnProfile::hasWhiteSeparators(CSInterval columns) const
{
    const CSRect& table = search.TableRect;
    const CSRect strip(table.left + columns.start, table.top, table.left + columns.end, table.bottom);
    int length = 0;
    for (const CSeparatorVariant separator : search.WhiteSeparators) {
        if (Intersects(separator.GetRect(), strip))
            length += separator.GetHeight();
    }
    return length > table.Height() / 4;
}

// A gap that begins in one column of the table and ends in the next becomes the space between them.
CSInterval CColumnProfile::snapToTableColumns(CSInterval gap) const
{
    const auto next = std::ranges::find_if(
        search.TableColumns, [&](const CTableColumn& column) { return column.Rect.right > gap.start; });
    if (search.TableColumns.end() - next < 2)
        return gap;
    const CSRect &left = next[0].Rect, &right = next[1].Rect;
    const bool isFromLeftToRight = left.left < gap.start && right.left < gap.end && gap.end < right.right;
    return isFromLeftToRight && right.left - left.right > search.LineHeight / 2 ? CSInterval(left.right, right.left)
                                                                                : gap;
}

}
