/*
 * Rates how well the lines and tinted zones on the page agree with the bars that were found. Each
 * public function takes the same judged chart, looks up separators, zones or components around its
 * bars and returns one quality; none needs another to run first. Several return the best quality
 * early where perspective, a frame or axes already speak for the chart, so that missing lines
 * count only where lines are to be expected.
 */
#include "Charts/Bars/BarOutline.h"
#include "Charts/Bars/Quality/JudgedBarChart.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Images/Regions.h"

#include <bitset>

namespace Velmora {

namespace {

// Accepted for the sides of bars and for the base line. Stray rules are sought among black ones
// only.
constexpr CSeparatorKinds sideKinds = SK_Black | SK_Gradient;

// By the sides that are drawn, or else by the ink in it.
CQuality rateOutline(const CJudgedBarChart& chart, const CSRect& bar)
{
    constexpr CQuality someSides(512), moreSides(256);
    const CPageContent& content = chart.Area.GetContent();
    const int margin = chart.TextHeight / 4 + 1;
    std::bitset<4> isDrawn; // by TSide
    for (const bool isVertical : {false, true}) {
        const CSInterval sides = GetExtentAcross(bar, isVertical);
        for (const CSeparatorVariant rule :
            CollectSeparatorVariantsInRect(content, Inflated(bar, margin, margin), isVertical, sideKinds)) {
            const CSInterval place = GetExtentAcross(rule.GetRect(), isVertical);
            // A rule along the bar that covers more than half of its thickness is the bar held as
            // a thick separator. For sides 20 apart an overlap of 11 isn't enough, 12 is.
            if (isVertical == chart.IsVertical && GetOverlap(place, sides) > sides.Length() / 2 + 1)
                return CQuality::BestQuality; // the bar itself
            if (IsOnSideOfBar(chart.Area, bar, rule)) {
                const TSide first = isVertical ? S_Left : S_Top;
                // The center decides the side: between 100 and 120, a rule at 102 is the first
                // side and one at 118 the opposite one. Pieces of a broken line set the same bit
                // and count once.
                isDrawn.set(GetCenter(place) < GetCenter(sides) ? first : GetOppositeSide(first));
            }
        }
    }
    // One side may be missing without loss, such as the one on the base line.
    if (isDrawn.count() >= 3)
        return CQuality::BestQuality;
    CQuality quality = isDrawn.any() ? someSides : CQuality::WorstQuality;
    if (isDrawn.count() == 2)
        quality = quality | moreSides;
    // Adds to the step above, so two opposite sides count more than two that meet in a corner.
    if ((isDrawn[S_Left] && isDrawn[S_Right]) || (isDrawn[S_Top] && isDrawn[S_Bottom]))
        quality = quality | moreSides;
    // Ink makes up for missing sides, as in filled bars. For an area of 400 the rating rises
    // between 1 and 101 black pixels.
    const int ink = ImageWrapper::CountBlackPixelsInRect(*content.ExtendedImage->GetImage(), bar);
    return quality | chart.RateCoverage(bar) | CalculateAscendingQuality(ink, 1, GetArea(bar) / 4 + 1);
}

// Whether the rule belongs to bars, frame or axes.
bool isExpected(const CJudgedBarChart& chart, CSeparatorVariant rule)
{
    const CSInterval length = chart.GetLength(rule.GetRect());
    int lengthOnBars = 0;
    for (const CSRect& bar : chart.Bars) {
        if (IsOnSideOfBar(chart.Area, bar, rule))
            lengthOnBars += GetOverlap(chart.GetLength(bar), length);
    }
    // Three quarters of the rule must run along bars. The overlaps are summed, so a line between
    // two touching bars counts for both: 40 on each is enough for a length of 100.
    return 4 * lengthOnBars >= 3 * length.Length() || chart.Chart.GetFrame().Box.HasSeparator(rule) ||
           std::ranges::any_of(AllSides, [&](TSide side) {
               const CChartAxis& axis = chart.Chart.GetAxes()[side];
               // The axis must run the same way and take in the whole thickness of the rule. Where
               // the rule lies along the axis isn't compared.
               return axis.IsPresent() && axis.IsVertical == chart.IsVertical &&
                      Contains(chart.GetThickness(axis.GetBoundingRect()), chart.GetThickness(rule.GetRect()));
           });
}

// Rows of dots run through zones that are a chart's tinted ground.
bool hasDottedRule(const CJudgedBarChart& chart, const CInvertedZone& zone)
{
    // Shrunk by a point, so that lines on the very edge of the zone don't count as dots inside it.
    const CSRect inside = Inflated(zone.GetRect(), -chart.Point, -chart.Point);
    return HasSeparatorsInRect(chart.Area.GetContent(), inside, false, SK_Dotted) ||
           HasSeparatorsInRect(chart.Area.GetContent(), inside, true, SK_Dotted);
}

}

CQuality RateOutlines(const CJudgedBarChart& chart)
{
    const CChartAxes& axes = chart.Chart.GetAxes();
    CQuality quality = CQuality::BestQuality;
    if (chart.Chart.Is3D || chart.Chart.HasFrame() ||
        (axes.HasAnyAxis() && Contains(axes.GetBoundingRect(), chart.BarsRect)))
        return quality;
    // The ratings are multiplied, so each poorly drawn bar lowers the result further.
    for (const CSRect& bar : chart.Bars)
        quality = quality * rateOutline(chart, bar);
    return quality;
}

CQuality RateStrayRules(const CJudgedBarChart& chart)
{
    if (chart.Chart.GetFrame().Kind == BCF_ThreeDimensional)
        return CQuality::BestQuality;
    const auto rules = CollectSeparatorVariantsInRect(chart.Area.GetContent(), chart.Rect, chart.IsVertical, SK_Black);
    const auto count = std::ranges::count_if(rules, [&](CSeparatorVariant rule) { return !isExpected(chart, rule); });
    // More bars allow more rules: with 5 bars the rating falls between 2 and 11 unexpected ones.
    // The 512 softens it, so that rules alone don't decide against a chart.
    return CalculateDescendingQuality(count, 2, 2 * chart.Bars.Size() + 1) | CQuality(512);
}

// Zones that are neither bars nor the ground of the whole chart.
CQuality RateInvertedZones(const CJudgedBarChart& chart)
{
    const long long area = GetArea(chart.Rect), letter = 1LL * chart.TextHeight * chart.TextHeight;
    CQuality quality = CQuality::BestQuality;
    for (const CInvertedZone* zone : CollectObjectsInRect(*chart.Area.GetContent().InvertedZones, chart.Rect)) {
        if (hasDottedRule(chart, *zone))
            continue;
        // A zone around the whole chart, give or take a text height, settles the rating at once
        // and drops what earlier zones have cost.
        if (Contains(Inflated(zone->GetRect(), chart.TextHeight, chart.TextHeight), chart.Rect))
            return CQuality::BestQuality;
        // Subtracting changes the region, so it is done on a copy and the zone of the page stays
        // whole. A zone that is itself a bar leaves next to nothing.
        const CRegionPtr besideBars = zone->GetRegion()->Clone();
        besideBars->Subtract(*CreateRegionFromSRects(chart.Bars));
        // For a chart area of 64000 and a text height of 20, the rating falls from 1000 pixels
        // beside the bars to the zone's own area plus 16000.
        quality = quality * CalculateDescendingQuality(besideBars->GetArea(), std::min(area / 64, 4 * letter),
                                GetArea(zone->GetRect()) + std::min(area / 4, 128 * letter));
    }
    return quality | CQuality(512);
}

// Lying bars without outlines and axis have a line that they start from.
CQuality RateDrawnBaseLine(const CJudgedBarChart& chart)
{
    if (chart.IsVertical || !chart.Chart.IsCompleted() || chart.Chart.GetAxes().HasVertAxis())
        return CQuality::BestQuality;
    const auto outlined =
        std::ranges::count_if(chart.Bars, [&](const CSRect& bar) { return IsAnyEndClosed(chart.Area, chart, bar); });
    // Closed ends show where bars start, so no line is needed. Exactly half isn't enough: of 6
    // bars it takes 4.
    if (2 * outlined > chart.Bars.Size())
        return CQuality::BestQuality;
    const int tolerance = chart.TextHeight / 2 + 1;
    const CSRect band =
        CSRect(chart.BaseLine - tolerance, chart.Rect.top, chart.BaseLine + tolerance, chart.Rect.bottom) &
        chart.Area.Rect;
    const CPageContent& content = chart.Area.GetContent();
    const CSInterval rows = GetRows(chart.BarsRect);
    CIntervals line;
    for (const CSeparatorVariant rule : CollectSeparatorVariantsInRect(content, band, true, sideKinds)) {
        // A rule may touch the band and still have its center outside.
        if (std::abs(rule.GetCenterX() - chart.BaseLine) <= tolerance)
            line.Add(GetRows(rule.GetRect()));
    }
    for (const auto& components : {content.NonTextComponents, content.DrawnComponents}) {
        for (const CRasterComponent* component : CollectObjectsInRect(*components, band)) {
            const CSRect& rect = component->GetRect();
            // The line may also be held as a component. It must lie wholly in the band and be
            // slender: at a width of 2 it takes a height of 10.
            if (Contains(band, rect) && rect.Height() > 4 * rect.Width() + 1)
                line.Add(GetRows(rect));
        }
    }
    // Clipped first, so that only rows beside the bars count, then united, so that a piece found
    // both as rule and as component counts once.
    ClipIntervals(rows, line);
    IntervalsSortAndUniteClose(line, 0);
    const int length = rows.Length();
    // Rated by the rows without a line: of 100 rows, the fall begins at 40 missing and ends at 80.
    return CalculateDescendingQuality(length - IntervalsTotalLength(line), 2 * length / 5, 4 * length / 5);
}

}
