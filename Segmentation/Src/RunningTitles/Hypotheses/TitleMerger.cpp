/*
 * Turns pieces of a header or footer that stand in one row into a single title. The constructor
 * gathers the upright white gaps once, and they later lower the quality of titles joined across
 * them. Inverted titles first take on the bar around them, then the list is sorted by left edge
 * and neighbours are joined from right to left. The list shrinks in place.
 */
#include "RunningTitles/Hypotheses/TitleMerger.h"

#include "Platform/Vantle/Sort.h"
#include "RunningTitles/Hypotheses/TitleMeasures.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

// Only rectangle and lines are taken over; the neighbour's Quality and HasEnclosingZone are not.
static void merge(CRunningTitleHypothesis& title, const CRunningTitleHypothesis& neighbour)
{
    title.SetRect(title.GetRect() | neighbour.GetRect());
    title.Lines.AppendArray(neighbour.Lines);
}

CTitleMerger::CTitleMerger(const CRunningTitlesArea& area) : area(area)
{
    // In hieroglyphic text a few are columns, many only the usual spaces between characters.
    constexpr int maxCountInHieroglyphicText = 10;
    Vtl::CArray<const CWhiteSeparator*> separators =
        CollectObjectsInRect(*area.GetContent().WhiteSeparators[true], area.Rect);
    std::erase_if(separators, [&](const CWhiteSeparator* separator) {
        const CSRect& rect = separator->GetRect();
        return 10 * rect.Width() > 11 * rect.Height() || 4 * area.Region->GetAreaInRect(rect) < 3 * GetArea(rect);
    });
    // The list then stays empty, so that merging costs no quality in such text.
    if (area.IsHieroglyphic && separators.Size() > maxCountInHieroglyphicText)
        return;
    for (const CWhiteSeparator* separator : separators)
        whiteSeparators.Add(separator);
}

void CTitleMerger::MergeNeighbours(CRunningTitleHypotheses& titles) const
{
    // Bars come first because they change the rectangles from which gaps and overlaps are measured
    // below.
    for (const auto& title : titles) {
        if (title->IsInverted)
            attachInvertedZone(*title);
    }
    Vtl::QuickSort(titles, ByLeft);
    // Going from the right lets a chain collapse in one pass: with three pieces, the third joins
    // the second, and the result is then compared with the first. Deleting at i does not shift the
    // entries still to be visited.
    for (int i = titles.Size() - 1; i > 0; --i) {
        CRunningTitleHypothesis& title = *titles[i - 1];
        if (!canMerge(title, *titles[i]))
            continue;
        // Must precede the merge, which would stretch the title's rectangle over the gap to be
        // examined.
        penalizeByWhiteSeparators(title, *titles[i]);
        merge(title, *titles[i]);
        titles.DeleteAt(i);
    }
}

// A bar across the page with nothing but the title in it belongs to the title, unless it reaches into the body.
void CTitleMerger::attachInvertedZone(CRunningTitleHypothesis& title) const
{
    const CSRect& rect = title.GetRect();
    Vtl::CArray<const CInvertedZone*> zones;
    area.GetContent().InvertedZones->GetMap().GetObjectsAtPoint({GetCenterX(rect), GetCenterY(rect)}, zones);
    if (zones.Size() != 1 || !Contains(zones[0]->GetRect(), rect))
        return;
    const CSRect& zone = zones[0]->GetRect();
    const int maxMargin = area.ToPixels(4) + 1;
    const int margin = title.Side == S_Top ? zone.bottom - rect.bottom : rect.top - zone.top;
    const auto isForeign = [&](const CLineFragment* line) { return !Contains(rect, line->GetRect()); };
    // A line that is not wholly within the title's rectangle blocks the bar, so a bar holding two
    // separate pieces is attached to neither.
    if (margin < maxMargin && std::ranges::none_of(CollectObjectsInRect(*area.Lines, zone), isForeign)) {
        title.SetRect(zone);
        title.HasEnclosingZone = true;
    }
}

bool CTitleMerger::canMerge(const CRunningTitleHypothesis& a, const CRunningTitleHypothesis& b) const
{
    const int maxGapInLineHeights = area.IsSourceText ? 5 : 3;
    const int heightOfA = a.GetMeanLineHeight(), heightOfB = b.GetMeanLineHeight();
    const int height = std::min(heightOfA, heightOfB);
    // For line heights of 20 and 24 the pieces must share at least 15 rows and be at most 60
    // apart, or 100 in source text.
    return a.IsInverted == b.IsInverted && 4 * GetVertOverlap(a.GetRect(), b.GetRect()) >= 3 * height &&
           GetHorzGap(a.GetRect(), b.GetRect()) <= maxGapInLineHeights * height &&
           !(area.IsSourceText && AreHeightsTooDifferent(heightOfA, heightOfB)) &&
           !HasObjectsInRect(*area.GetContent().BlackSeparators[true], GetGapRect(a.GetRect(), b.GetRect()));
}

// Gaps between both pieces speak against one title, the more so the more lines it has.
void CTitleMerger::penalizeByWhiteSeparators(
    CRunningTitleHypothesis& title, const CRunningTitleHypothesis& neighbour) const
{
    if (title.IsInverted)
        return;
    // The ramp runs from 1/2 to 3/2 for one line, to 1 for two and to 3/4 for four. A perfect
    // separator is thus only halfway along it for a single line, but at its end from two lines on.
    // The title must have a line, or the division fails.
    const Vtl::rational low(1, 2), high = low + Vtl::rational(1, title.Lines.Size());
    for (const CWhiteSeparator* separator :
        CollectObjectsInRect(whiteSeparators, GetGapRect(title.GetRect(), neighbour.GetRect()))) {
        const Vtl::rational quality(separator->Quality.Value(), CQuality::BestQuality.Value());
        title.Quality = title.Quality * CalculateDescendingQuality(quality, low, high);
    }
}

}
