#include "Charts/Bars/Finders/BarsBySeparatorsFinder.h"

#include "Charts/Bars/BarChartTools.h"
#include "Charts/Bars/BarOutline.h"
#include "Charts/Bars/Finders/Cells.h"
#include "Toolset/Src/Numbers/Statistics.h"

// Whatever stands on the base line is a solid bar, if it is a thick rule, or may be the side of an outlined bar. The
// usual thickness of the solid bars, or else the usual distance between sides, tells how thick a bar is. Then the area
// is read from its start to its end: a side makes a bar with one that lies that far before it.
//
// Where there are both, the solid bars may be all there is, or the outlines may be bars of another thickness. Both ways
// are tried, and the better covered bars win.

namespace Velmora {

namespace {

using CBars = Vtl::CArray<CSRect>;

// What the steps below know of the place. "Across" is the direction in which the bars follow each other.
struct CPlace {
    CPlace(const CChartsArea& area, const CBarArea& barArea);

    CSInterval GetAcross(const CSRect& rect) const { return GetExtentAcross(rect, IsVertical); }
    int GetCenter(const CSRect& rect) const { return Velmora::GetCenter(GetAcross(rect)); }
    int GetThickness(const CSRect& rect) const { return GetAcross(rect).Length(); }
    // The sides of a frame are no bars.
    bool IsOnFrame(const CSRect& separator) const;

    const CChartsArea& Area;
    const CPageContent& Content;
    const CBarArea& BarArea;
    const bool IsVertical;
    const int Point; // in pixels, as the others
    const int MinBarThickness;
    const int MaxShift; // between what belongs together

private:
    void findFrame();
    CSRect findFrameSide(TSide side) const;

    CSRect frameSides[2]; // parallel to the bars; empty: there is no frame
};

CPlace::CPlace(const CChartsArea& area, const CBarArea& barArea)
    : Area(area),
      Content(area.GetContent()),
      BarArea(barArea),
      IsVertical(barArea.IsVertical),
      Point(area.GetPixels(1)),
      MinBarThickness(area.TextHeight / 2),
      MaxShift(area.TextHeight / 4 + 1)
{
    findFrame();
}

bool CPlace::IsOnFrame(const CSRect& separator) const
{
    return std::ranges::any_of(
        frameSides, [&](const CSRect& side) { return !side.IsEmpty() && Contains(side, Inflated(separator, -1, -1)); });
}

// It has both sides that are parallel to the bars, and at least one of the others.
void CPlace::findFrame()
{
    const TSide start = IsVertical ? S_Left : S_Top, end = GetOppositeSide(start);
    const CSRect startSide = findFrameSide(start), endSide = findFrameSide(end);
    if (!startSide.IsEmpty() && !endSide.IsEmpty() &&
        (!findFrameSide(GetNextSide(start)).IsEmpty() || !findFrameSide(GetNextSide(end)).IsEmpty())) {
        frameSides[0] = startSide;
        frameSides[1] = endSide;
    }
}

CSRect CPlace::findFrameSide(TSide side) const
{
    const bool isVerticalSide = IsVerticalSide(side);
    const int depth = Area.TextHeight + Area.TextHeight / 2 + 1;
    const auto [start, end] = GetExtentAcross(BarArea.Rect, isVerticalSide);
    const CSRect strip = IsStartSide(side)
                             ? ReplaceAcross(BarArea.Rect, isVerticalSide, start, std::min<int>(end, start + depth))
                             : ReplaceAcross(BarArea.Rect, isVerticalSide, std::max<int>(start, end - depth), end);
    const int length = GetExtentAlong(strip, isVerticalSide).Length();
    const int minLength = std::max(3 * length / 4, length - 6 * Area.TextHeight);
    for (const CSeparatorVariant each :
        CollectSeparatorVariantsInRect(Content, strip, isVerticalSide, SK_Black | SK_Gradient)) {
        if (Contains(strip, each.GetRect()) && GetExtentAlong(each.GetRect(), isVerticalSide).Length() >= minLength)
            return each.GetRect();
    }
    return {};
}

// What stands on the base line, sorted across the bars.
struct CStanding {
    CBars Sides, SolidBars;
    int SolidBarWidth = -1;    // -1: there are none
    bool HasThinRules = false; // more of them than the solid bars can explain
};

CStanding collectStanding(const CPlace& place)
{
    const int tolerance = std::min(place.Area.GetPixels(2), place.Area.TextHeight / 4) + 1;
    const auto collect = [&](CSeparatorKinds kinds) {
        CBars rects;
        for (const CSeparatorVariant each :
            CollectSeparatorVariantsInRect(place.Content, place.BarArea.Rect, place.IsVertical, kinds)) {
            const CSRect& rect = each.GetRect();
            if (place.BarArea.GetDistanceToBaseLine(rect) < tolerance && Contains(place.Area.Rect, rect) &&
                !place.IsOnFrame(rect))
                rects.Add(rect);
        }
        return rects;
    };

    CStanding standing;
    const CBars rules = collect(SK_Black);
    Vtl::CArray<int> thicknesses;
    for (const CSRect& rule : rules) {
        if (place.GetThickness(rule) >= place.MinBarThickness)
            thicknesses.Add(place.GetThickness(rule));
    }
    if (thicknesses.Size() >= 2)
        standing.SolidBarWidth = GetMedian(thicknesses);
    const int maxDeviation = place.Point / 2;
    for (const CSRect& rule : rules) {
        const int excess = place.GetThickness(rule) - standing.SolidBarWidth;
        if (standing.SolidBarWidth == -1 || excess < -maxDeviation)
            standing.Sides.Add(rule);
        else if (excess <= maxDeviation)
            standing.SolidBars.Add(rule);
    }
    // Solid bars have edges between two tones, too, so these tell nothing.
    standing.HasThinRules = standing.Sides.Size() > standing.SolidBars.Size() + 1;
    standing.Sides.AppendArray(collect(SK_Gradient));
    SortBars(standing.Sides, place.IsVertical);
    SortBars(standing.SolidBars, place.IsVertical);
    return standing;
}

// The most frequent distance between neighbours.
int estimateBarWidth(const CPlace& place, const CBars& sides)
{
    const int count = place.GetThickness(place.BarArea.Rect) + 1;
    Vtl::CArray<int> distances(count, 0);
    for (int i = 1; i < sides.Size(); ++i) {
        const int distance = place.GetCenter(sides[i]) - place.GetCenter(sides[i - 1]);
        if (distance > place.MinBarThickness && distance < count / 2)
            ++distances[distance];
    }
    CalculateWindowSums(distances, place.Point + 1);
    return HistogramFindMaximum(distances, 0, count);
}

// Reads the area from its start to its end.
class CBarsBuilder {
public:
    CBarsBuilder(const CPlace& place, const CBars& sides, const CBars& solidBars, int barWidth, bool isFixedWidth)
        : place(place),
          sides(sides),
          solidBars(solidBars),
          firstWidth(barWidth),
          isFixedWidth(isFixedWidth),
          barWidth(barWidth)
    {
    }

    CBars Build()
    {
        if (barWidth < place.MinBarThickness)
            return {};
        for (const CSRect& solidBar : solidBars) {
            addSidesBefore(place.GetCenter(solidBar));
            addSolidBar(solidBar);
            takeEdgesOfLast();
        }
        addSidesBefore(INT_MAX);
        return std::move(bars);
    }

private:
    void addSidesBefore(int position);
    void addSolidBar(const CSRect& bar);
    void takeEdgesOfLast();
    void addSide(const CSRect& side);
    void addOutlinedBar(const CSRect& farSide);
    std::optional<CSRect> makeBar(const CSRect& farSide) const;

    int getEndOfLast() const { return place.GetAcross(bars.back()).end; }

    const CPlace& place;
    const CBars &sides, &solidBars;
    const int firstWidth;
    const bool isFixedWidth; // else it follows the bars that were found
    int barWidth;
    int next = 0; // the first of the sides that weren't read yet
    CBars bars;
    int outlinedWidths = 0; // of the bars that were made of two sides, together
};

void CBarsBuilder::addSidesBefore(int position)
{
    for (; next < sides.Size() && place.GetCenter(sides[next]) < position; ++next)
        addSide(sides[next]);
}

void CBarsBuilder::addSolidBar(const CSRect& bar)
{
    if (bars.empty() || std::abs(place.GetCenter(bar) - place.GetCenter(bars.back())) > place.MaxShift)
        bars.Add(bar);
}

// The edges of a solid bar are among the sides. Whatever lies between them is skipped.
void CBarsBuilder::takeEdgesOfLast()
{
    for (; next < sides.Size() && place.GetCenter(sides[next]) <= getEndOfLast() + place.MaxShift; ++next) {
        if (place.GetCenter(sides[next]) >= getEndOfLast() - place.MaxShift)
            bars.back() |= sides[next];
    }
}

void CBarsBuilder::addSide(const CSRect& side)
{
    const int gap = bars.empty() ? INT_MAX : place.GetCenter(side) - getEndOfLast();
    if (gap >= barWidth + place.MaxShift) {
        addOutlinedBar(side);
    } else if (std::abs(gap) < place.MaxShift) {
        bars.back() |= side;
    } else if (gap > barWidth - place.MaxShift) {
        // Either a gap as wide as a bar, or a bar that shares a side with the last one.
        const CSRect bar = ReplaceAcross(side, place.IsVertical, getEndOfLast(), place.GetAcross(side).end);
        if (AreBothEndsCrossed(place.Area, place.BarArea, bar) || (isFixedWidth && IsMostlyCovered(place.Content, bar)))
            bars.Add(bar);
    }
}

void CBarsBuilder::addOutlinedBar(const CSRect& farSide)
{
    const std::optional<CSRect> bar = makeBar(farSide);
    if (!bar)
        return;
    bars.Add(*bar);
    outlinedWidths += place.GetThickness(*bar);
    if (!isFixedWidth)
        barWidth = (firstWidth + outlinedWidths) / (bars.Size() + 1);
}

std::optional<CSRect> CBarsBuilder::makeBar(const CSRect& farSide) const
{
    const int expected = place.GetCenter(farSide) - barWidth;
    for (int i = next - 1; i >= 0 && place.GetCenter(sides[i]) >= expected - place.MaxShift; --i) {
        if (place.GetCenter(sides[i]) <= expected + place.MaxShift)
            return sides[i] | farSide;
    }

    // One that doesn't stand on the base line, as when a label covers its foot.
    const int start = place.GetAcross(farSide).end - barWidth, reach = place.Area.TextHeight / 8 + 1;
    const CSRect band = ReplaceAcross(farSide, place.IsVertical, start - reach, start + reach) & place.BarArea.Rect;
    if (band.IsEmpty())
        return {};
    const CSInterval length = GetExtentAlong(farSide, place.IsVertical);
    for (const CSeparatorVariant each :
        CollectSeparatorVariantsInRect(place.Content, band, place.IsVertical, SK_Black | SK_Gradient)) {
        const CSRect& rect = each.GetRect();
        const CSInterval otherLength = GetExtentAlong(rect, place.IsVertical);
        if (!place.IsOnFrame(rect) &&
            4 * GetOverlap(length, otherLength) > std::max(length.Length(), otherLength.Length())) {
            const CSRect bar = rect | farSide;
            const bool isBehindLast = bars.empty() || place.GetAcross(bar).start > place.GetAcross(bars.back()).start;
            return isBehindLast ? std::optional(bar) : std::nullopt;
        }
    }
    return {};
}

// Which of two rows of bars fits the ink better

struct CCoverage {
    long long CoveredInside = 0, FreeBetween = 0; // pixels
};

CCoverage measureCoverage(const CPlace& place, const CBars& bars)
{
    CCoverage coverage;
    for (int i = 0; i < bars.Size(); ++i) {
        coverage.CoveredInside += GetCoveredArea(place.Content, bars[i]);
        if (i == 0)
            continue;
        const CSRect between = GetRectBetween(bars[i - 1], bars[i], place.IsVertical);
        if (!between.IsEmpty())
            coverage.FreeBetween += std::max(GetArea(between) - GetCoveredArea(place.Content, between), 0LL);
    }
    return coverage;
}

bool isFirstBetter(const CPlace& place, const CBars& first, const CBars& second)
{
    if (first.Size() > 2 * second.Size() || second.Size() > 2 * first.Size())
        return first.Size() > second.Size();
    const CCoverage a = measureCoverage(place, first), b = measureCoverage(place, second);
    // What the first has more, in shares of both.
    const auto getLead = [](long long x, long long y) { return static_cast<double>(x - y) / (x + y + 1); };
    return getLead(a.CoveredInside, b.CoveredInside) + getLead(a.FreeBetween, b.FreeBetween) >= 0;
}

CBarGroup makeGroup(const CPlace& place, CBars bars, int barWidth)
{
    CBarGroup group{place.BarArea, std::move(bars), barWidth};
    return group.Bars.empty() || AreCells(place.Area, group) ? CBarGroup() : group;
}

CBarGroup chooseBars(const CPlace& place, const CStanding& standing)
{
    CBars bars =
        CBarsBuilder(place, standing.Sides, standing.SolidBars, standing.SolidBarWidth, /*isFixedWidth*/ true).Build();
    CBars sides = standing.Sides;
    sides.AppendArray(standing.SolidBars);
    SortBars(sides, place.IsVertical);
    const int sidesDistance = estimateBarWidth(place, sides);
    if (bars.empty() || sidesDistance <= standing.SolidBarWidth)
        return makeGroup(place, std::move(bars), standing.SolidBarWidth);

    // The solid bars are only thick sides of wider ones.
    CBars outlined = CBarsBuilder(place, sides, {}, sidesDistance, /*isFixedWidth*/ true).Build();
    int outlinedWidth = sidesDistance;
    CBars wider =
        CBarsBuilder(place, sides, {}, sidesDistance + standing.SolidBarWidth, /*isFixedWidth*/ false).Build();
    if (!wider.empty() && isFirstBetter(place, wider, outlined)) {
        outlinedWidth = 0;
        for (const CSRect& bar : wider)
            outlinedWidth += place.GetThickness(bar);
        outlinedWidth /= wider.Size();
        outlined = std::move(wider);
    }
    return isFirstBetter(place, bars, outlined) ? makeGroup(place, std::move(bars), standing.SolidBarWidth)
                                                : makeGroup(place, std::move(outlined), outlinedWidth);
}

}

CBarGroup FindBarsBySeparators(const CChartsArea& area, const CBarArea& barArea)
{
    const CPlace place(area, barArea);
    const CStanding standing = collectStanding(place);
    const CBars &sides = standing.Sides, &solidBars = standing.SolidBars;
    if (!solidBars.empty() && standing.HasThinRules)
        return chooseBars(place, standing);
    const int barWidth = solidBars.empty() ? estimateBarWidth(place, sides) : standing.SolidBarWidth;
    return makeGroup(place, CBarsBuilder(place, sides, solidBars, barWidth, /*isFixedWidth*/ true).Build(), barWidth);
}

}
