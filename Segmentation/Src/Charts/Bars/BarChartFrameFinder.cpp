/*
 * Looks for the frame drawn around the bars: first the outline of a room in perspective, then a
 * flat box on the base line. Both searches share a list of places, which are big objects around
 * the bars and a margin around the chart. In perspective the smallest fitting place wins, while
 * among boxes the largest does. A frame of kind BCF_None means that nothing was found.
 */
#include "Charts/Bars/BarChartFrameFinder.h"

#include "Charts/Bars/BarChartTools.h"
#include "Separators/SeparatorsBoxesBuilder.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

namespace {

// Whether an end of the one comes so close to an end of the other, in both directions.
bool areJoined(const CSRect& horizontal, const CSRect& vertical, int maxGap)
{
    // Only ends are compared, so a vertical line that meets the middle of a long horizontal one
    // isn't joined to it. With columns 100 to 300 and 98 to 102 the nearest ends differ by 2.
    const auto areClose = [&](CSInterval a, CSInterval b) {
        return std::min({std::abs(a.start - b.start), std::abs(a.end - b.end), std::abs(a.start - b.end),
                   std::abs(a.end - b.start)}) <= maxGap;
    };
    return areClose(GetColumns(horizontal), GetColumns(vertical)) && areClose(GetRows(horizontal), GetRows(vertical));
}

// The outermost separators of a place, as the outline of a room in perspective:
//
//          ________      the top side ends at the right one,
//         |        |     which is as long as the left one, but higher up;
//       |          |     left and bottom side meet, too
//       |
//       |________
//
class COutline {
public:
    // Two separators in each direction are the least that can give opposite sides. With fewer, all
    // sides stay empty, and IsInPerspective refuses the outline by its left one.
    COutline(const CPageContent& content, const CSRect& place, int textHeight)
        : content(content), maxShift(4 * textHeight / 5), maxGap(textHeight / 4)
    {
        const CSeparatorVariants horizontal = collect(place, /*isVertical*/ false);
        if (horizontal.Size() < 2)
            return;
        const CSeparatorVariants vertical = collect(place, /*isVertical*/ true);
        if (vertical.Size() < 2)
            return;
        // The order must be that of TSide, since the sides are read by it later.
        sides = {*std::ranges::min_element(vertical, {}, &CSeparatorVariant::GetLeft),
            *std::ranges::min_element(horizontal, {}, &CSeparatorVariant::GetTop),
            *std::ranges::max_element(vertical, {}, &CSeparatorVariant::GetRight),
            *std::ranges::max_element(horizontal, {}, &CSeparatorVariant::GetBottom)};
    }

    bool IsInPerspective() const
    {
        if (sides[S_Left].IsEmpty())
            return false;
        const CSRect &left = sides[S_Left].GetRect(), &top = sides[S_Top].GetRect();
        const CSRect &right = sides[S_Right].GetRect(), &bottom = sides[S_Bottom].GetRect();
        const auto areAlike = [&](int a, int b) { return std::abs(a - b) <= maxShift; };
        // Opposite sides must be alike in length and shifted alike. The shift upwards is at most
        // two thirds of the left side: 200 for a height of 300. The bottom and right sides must
        // stay apart, which rules out a plain rectangle, whose corners all meet. The top and left
        // sides may meet only if the back wall shows an edge of its own.
        return areAlike(top.Width(), bottom.Width()) && areAlike(left.Height(), right.Height()) &&
               areAlike(GetHorzGap(top, left), GetHorzGap(right, bottom)) &&
               areAlike(GetVertGap(top, left), GetVertGap(right, bottom)) &&
               3 * GetVertGap(top, left) <= 2 * left.Height() && areJoined(bottom, left, maxShift) &&
               areJoined(top, right, maxGap) && !areJoined(bottom, right, maxGap) &&
               (!areJoined(top, left, maxGap) || hasOtherLeftEdge());
    }

    // Needs an outline that passed IsInPerspective; with empty sides there would be nothing to
    // span. The rectangle reaches from the outer edge of each side to that of the opposite one, so
    // it also covers the corners that the room leaves free.
    CBarChartFrame GetFrame() const
    {
        CBarChartFrame frame;
        frame.Kind = BCF_ThreeDimensional;
        frame.Box.Rect = {
            sides[S_Left].GetLeft(), sides[S_Top].GetTop(), sides[S_Right].GetRight(), sides[S_Bottom].GetBottom()};
        for (const TSide side : AllSides)
            frame.Box.Sides[side] = {sides[side].GetRect(), {sides[side]}};
        return frame;
    }

private:
    CSeparatorVariants collect(const CSRect& place, bool isVertical) const
    {
        return CollectSeparatorVariantsInRect(content, place, isVertical, SK_Black | SK_Gradient);
    }

    // The back wall has a left edge of its own, which may reach the top side.
    bool hasOtherLeftEdge() const
    {
        const CSRect& top = sides[S_Top].GetRect();
        // The edge must differ from the left side, lie in the left half of the top side and end
        // near one of its ends. The looser distance is used here, not the one for joined sides.
        return std::ranges::any_of(collect(Inflated(top, 0, maxShift), /*isVertical*/ true), [&](auto edge) {
            return edge.GetRect() != sides[S_Left].GetRect() && edge.GetCenterX() < GetCenterX(top) &&
                   areJoined(top, edge.GetRect(), maxShift);
        });
    }

    const CPageContent& content;
    const int maxShift;                     // between what is equally long, or equally far apart
    const int maxGap;                       // where two sides meet
    std::array<CSeparatorVariant, 4> sides; // by TSide; empty: there are too few
};

}

CBarChartFrame CBarChartFrameFinder::FindFrame(const CBarChart& chart) const
{
    // A chart that has a frame gets no second one, which SetFrame wouldn't accept.
    if (chart.HasFrame() || chart.GetBars().empty())
        return {};
    const CSRect bars = chart.GetBarsRect();
    const int margin = 4 * area.TextHeight;
    const Vtl::CArray<CSRect> places = getPlaces(bars, Inflated(chart.GetRect(), margin, margin));
    const CBarChartFrame frame = findInPerspective(places, bars);
    return frame.Kind != BCF_None ? frame : findBox(places, bars, GetBarsBase(chart));
}

// Only a room in perspective can be found here: a flat box is chosen by its distance to a base
// line, and a bare rectangle has none.
CBarChartFrame CBarChartFrameFinder::FindFrameAroundRect(const CSRect& rect) const
{
    if (rect.IsEmpty())
        return {};
    const int margin = 2 * area.TextHeight;
    return findInPerspective(getPlaces(rect, Inflated(rect, margin, margin)), rect);
}

Vtl::CArray<CSRect> CBarChartFrameFinder::getPlaces(const CSRect& inner, const CSRect& around) const
{
    const int overhang = area.TextHeight, margin = area.TextHeight / 3;
    Vtl::CArray<CSRect> places;
    // An object may fall short of the inner rectangle by one text height on each side. Its place
    // is then widened by a third of that, so that lines on its border are inside: with a text
    // height of 30 these are 30 and 10 pixels.
    for (const CSRect& object : bigObjects) {
        if (Contains(Inflated(object, overhang, overhang), inner))
            places.Add(Inflated(object, margin, margin));
    }
    // This place is added unconditionally, so the list is never empty.
    places.Add(around);
    // From small to large, as findInPerspective takes the first place that fits.
    std::ranges::stable_sort(places, {}, GetArea);
    return places;
}

CBarChartFrame CBarChartFrameFinder::findInPerspective(const Vtl::CArray<CSRect>& places, const CSRect& inner) const
{
    for (const CSRect& place : places) {
        const COutline outline(area.GetContent(), place, area.TextHeight);
        if (!outline.IsInPerspective())
            continue;
        const CBarChartFrame frame = outline.GetFrame();
        // There is no tolerance: an outline that cuts through the inner rectangle is passed over,
        // and the next larger place is tried.
        if (Contains(frame.Box.Rect, inner))
            return frame;
    }
    return {};
}

// The largest one that stands on the base line with the right side.
CBarChartFrame CBarChartFrameFinder::findBox(
    const Vtl::CArray<CSRect>& places, const CSRect& bars, const CBarsBase& base) const
{
    // What is drawn within the bars is no side of the frame.
    const CRegionPtr region = CreateRegionFromSRects(places);
    // One text height along the edges of the bars stays in the region, so a frame side that runs
    // close to them or on the base line can still be collected.
    region->SubtractRect(Inflated(bars, -area.TextHeight, -area.TextHeight));
    CSeparatorsBoxesBuilder builder(*region, area.GetResolution());
    builder.CollectSeparatorsInArea(area.GetContent(), SK_Black | SK_Gradient, TAreaFit::Inside);
    // Boxes that overlap or cross are kept, because the choice between them is made below. A frame
    // may also be open on one side.
    CSeparatorsBoxes boxes = builder.BuildBoxes(
        {.ShouldAllowMissingSide = true, .ShouldKeepOverlappingBoxes = true, .ShouldKeepCrossedBoxes = true});

    // This is 5 pixels at 144 dpi. With upright bars that rise from a base line at 500, a box
    // whose bottom is at 505 stays and one at 506 is dropped.
    const int tolerance = PointsToPixelsRational({5, 2}, area.GetResolution());
    std::erase_if(boxes, [&](const CSeparatorsBox& box) {
        return !Contains(Inflated(box.Rect, tolerance, tolerance), bars) || box.GetInnerRect().IsEmpty() ||
               base.GetDistanceToBaseLine(box.Rect) > tolerance;
    });
    // Without this the search for the largest box would have no element to point to.
    if (boxes.empty())
        return {};
    const auto largest =
        std::ranges::max_element(boxes, {}, [](const CSeparatorsBox& box) { return GetArea(box.Rect); });
    return {BCF_Box, *largest};
}

}
