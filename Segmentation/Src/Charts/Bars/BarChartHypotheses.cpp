/*
 * Gathers rival bar charts by running several independent searches over one area: by rasters,
 * separators, solid bars, perspective frames and optimal bars. The raster search works on merged
 * component rectangles, while the others start from bar areas that are found once and shared.
 * Every group goes through one lambda, which refuses groups without bars and tells whether a chart
 * was added. Nothing is ranked or compared between searches here, so the list is simply in the
 * order of the searches.
 */
#include "Charts/Bars/BarChartHypotheses.h"

#include "Charts/Bars/BarAreasFinder.h"
#include "Charts/Bars/BarChartFrameFinder.h"
#include "Charts/Bars/BarChartTools.h"
#include "Charts/Bars/Finders/BarsByRasterFinder.h"
#include "Charts/Bars/Finders/BarsBySeparatorsFinder.h"
#include "Charts/Bars/Finders/OptimalBarsFinder.h"
#include "Charts/Bars/Finders/SolidBarsFinder.h"
#include "Charts/Bars/Finders/ThreeDimensionalBarsFinder.h"
#include "Toolset/Src/Images/RunLists.h"

namespace Velmora {

namespace {

// Whether the rectangle is nothing but one black bar: two thirds of it are black, and few rows have a margin.
bool isSolid(const CChartsArea& area, const CSRect& rect)
{
    const auto reader = QueryRleImageReader(*area.GetContent().ExtendedImage->GetImage());
    // At a text height of 20 this gives 10, so a row counts as having a margin when its outer 11
    // pixels on that side hold no ink.
    const int maxMargin = area.TextHeight / 2;
    long long black = 0;
    int leftMargins = 0, rightMargins = 0;
    for (int y = rect.top; y < rect.bottom; ++y) {
        const CSInterval* const row = reader->GetRow(y);
        black += IntervalsCoverage(row, rect.left, rect.right);
        // The window is cut at the far side of the rectangle, so that ink of a neighbour never
        // fills the margin of a narrow one.
        leftMargins += IntervalsCoverage(row, rect.left, std::min(rect.left + maxMargin + 1, +rect.right)) == 0;
        rightMargins += IntervalsCoverage(row, std::max(rect.right - maxMargin - 1, +rect.left), rect.right) == 0;
        reader->ReleaseRow(y);
    }
    // Rounded down and applied to each side alone: 40 rows allow 10 with a left and 10 with a
    // right margin, 3 rows allow none.
    const int maxRows = rect.Height() / 4;
    return 3 * black >= 2 * GetArea(rect) && leftMargins <= maxRows && rightMargins <= maxRows;
}

// Only grid lines hold the columns of a chart together: where one touches a line on both sides of a gap, the chart
// falls into components that overlap.
Vtl::CArray<CSRect> getPlaces(const Vtl::CArray<const CRasterComponent*>& components)
{
    Vtl::CArray<CSRect> places;
    for (const CRasterComponent* component : components) {
        CSRect place = component->GetRect();
        // A rectangle inside another is not merged, so a small chart within a big component keeps
        // a place of its own.
        const auto isOtherPart = [&](const CSRect& other) {
            return Intersects(place, other) && !Contains(place, other) && !Contains(other, place);
        };
        // The search starts anew after each union, since the grown place may now cut rectangles it
        // missed before. With columns 0-10 and 20-30 stored, a new 5-25 first becomes 0-25, and
        // only then 0-30.
        for (auto part = std::ranges::find_if(places, isOtherPart); part != places.end();
             part = std::ranges::find_if(places, isOtherPart)) {
            place |= *part;
            places.erase(part);
        }
        places.Add(place);
    }
    return places;
}

// Frames drawn in perspective around bar areas. Areas may share one.
Vtl::CArray<CBarChartFrame> findFramesInPerspective(
    const CChartsArea& area, const CBarAreas& barAreas, const Vtl::CArray<const CRasterComponent*>& bigComponents)
{
    Vtl::CArray<CSRect> bigRects;
    for (const CRasterComponent* component : bigComponents)
        bigRects.Add(component->GetRect());
    const CBarChartFrameFinder finder(area, std::move(bigRects));
    Vtl::CArray<CBarChartFrame> frames;
    for (const CBarArea& barArea : barAreas) {
        // An area inside a frame found earlier would share that frame, so the search is spared.
        if (std::ranges::any_of(
                frames, [&](const CBarChartFrame& frame) { return Contains(frame.Box.Rect, barArea.Rect); }))
            continue;
        const CBarChartFrame frame = finder.FindFrameAroundRect(barArea.Rect);
        // Two areas may lead to the same frame without either lying inside it, hence the
        // comparison with those already kept.
        if (frame.Kind != BCF_None && area.Contains(frame.Box.Rect) && std::ranges::find(frames, frame) == frames.end())
            frames.Add(frame);
    }
    return frames;
}

}

Vtl::CArray<Vtl::CPtr<CBarChart>> FindBarChartHypotheses(const CChartsArea& area,
    const Vtl::CArray<const CRasterComponent*>& bigComponents,
    const Vtl::CArray<const CRasterComponent*>& mediumComponents)
{
    const CBarAreas barAreas = FindBarAreas(area);
    Vtl::CArray<Vtl::CPtr<CBarChart>> charts;
    // False: there are no bars to make a chart of.
    const auto addChart = [&](const CSRect& place, const CBarGroup& group) {
        // The callers set flags on charts.back(), which is the new chart only when this lambda
        // returned true.
        if (!group.Bars.empty())
            charts.Add(CreateBarChart(place, group));
        return !group.Bars.empty();
    };

    // The two lists are merged separately: a medium component that cuts a big one does not enlarge
    // its place.
    for (const auto* components : {&bigComponents, &mediumComponents}) {
        for (const CSRect& place : getPlaces(*components)) {
            for (const CBarGroup& group : FindBarsByRaster(area, place)) {
                if (addChart(place, group))
                    charts.back()->IsFromRaster = true;
            }
        }
    }
    for (const CBarArea& barArea : barAreas) {
        if (addChart(barArea.Rect, FindBarsBySeparators(area, barArea)))
            charts.back()->HasSeparatorBars = true;
    }
    for (const CBarArea& barArea : barAreas) {
        // The search along the base is a fallback: it runs only where the usual one gave no bars
        // and the area is black nearly throughout.
        if (!addChart(barArea.Rect, FindSolidBars(area, barArea)) && isSolid(area, barArea.Rect))
            addChart(barArea.Rect, FindSolidBarsAlongBase(area, barArea));
    }
    // The frame's box serves as the place, so the chart's rectangle takes in the whole box even if
    // the bars fill a part of it.
    for (const CBarChartFrame& frame : findFramesInPerspective(area, barAreas, bigComponents)) {
        if (addChart(frame.Box.Rect, FindThreeDimensionalBars(area, frame)))
            charts.back()->SetFrame(frame);
    }
    for (const CBarArea& barArea : barAreas) {
        for (const CBarGroup& group : FindOptimalBars(area, barArea))
            addChart(barArea.Rect, group);
    }
    return charts;
}

}
