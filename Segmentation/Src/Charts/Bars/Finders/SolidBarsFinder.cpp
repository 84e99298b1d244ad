/*
 * Collects components, rules and drawings near a base line and keeps those that agree in
 * thickness. FindSolidBars learns the thickness from the things themselves, FindSolidBarsAlongBase
 * takes it from a sample bar, and both end in makeGroup, which checks the alignment and builds the
 * group. RefindSolidBars takes thickness and base from a chart and returns only bars that the
 * chart lacks. Each call uses a CFinder of its own, which keeps references to the area and its
 * content.
 */
#include "Charts/Bars/Finders/SolidBarsFinder.h"

#include "Charts/Bars/BarChartTools.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

using CBars = Vtl::CArray<CSRect>;

class CFinder {
public:
    CFinder(const CChartsArea& area, const CBarsBase& base)
        : area(area), content(area.GetContent()), base(base), isVertical(base.IsVertical)
    {
    }

    CBarGroup FindInArea(const CSRect& barArea) const;
    CBarGroup FindLikeArea(const CSRect& barArea) const;
    CBars FindMissing(const CBarChart& chart) const;

private:
    CSRect getFoot(const CSRect& rect) const;
    template<class T>
    CBars collect(const CRectangularObjectsContainer<T>& objects, const CSRect& place) const;
    CBars collectRules(const CSRect& place) const;
    CBars collectFilledThings(const CSRect& place) const;

    CSInterval findUsualThickness(const CBars& bars) const;
    void keepThickness(CBars& bars, CSInterval thickness) const;
    void dropThinner(CBars& bars, int barWidth) const;
    CBarGroup makeGroup(CBars bars, CSInterval thickness) const;
    void extend(CBars& bars) const;

    int getThickness(const CSRect& bar) const { return GetBarThickness(bar, isVertical); }
    int getMaxShift() const { return area.GetPixels(2); } // of a bar from its base line

    const CChartsArea& area;
    const CPageContent& content;
    const CBarsBase base;
    const bool isVertical;
};

CBarGroup CFinder::FindInArea(const CSRect& barArea) const
{
    // What doesn't reach the foot can't stand on the base line. The foot may be longer than a low
    // area, so it is clipped.
    CBars bars = collectFilledThings(getFoot(barArea) & barArea);
    // This has to precede the call below, which takes the bars away.
    const CSInterval thickness = findUsualThickness(bars);
    return makeGroup(std::move(bars), thickness);
}

CBarGroup CFinder::FindLikeArea(const CSRect& barArea) const
{
    const auto [start, end] = GetExtentAcross(area.Rect, isVertical);
    // The foot of the sample is widened to the whole area across the bars, so that bars on either
    // side of it are found.
    const CSRect place = getFoot(ReplaceAcross(barArea, isVertical, start, end)) & area.Rect;
    CBars bars = collect(*content.NonTextComponents, place);
    bars.AppendArray(collectRules(place));
    // One sample says little about the others, so the tolerance is wide. With text 30 high, a
    // point of 4 pixels and a sample 40 thick it is 14, and thicknesses from 26 to 53 pass.
    const int tolerance = area.TextHeight / 3 + area.GetPixels(1), barWidth = getThickness(barArea);
    return makeGroup(std::move(bars), {barWidth - tolerance, barWidth + tolerance});
}

CBars CFinder::FindMissing(const CBarChart& chart) const
{
    // A third of the width limits the tolerance for narrow bars: for a width of 9 it is at most 3.
    const int barWidth = chart.GetBarWidth(), tolerance = std::min(area.GetPixels(3), barWidth / 3);
    CBars bars = collectFilledThings(chart.GetRect());
    keepThickness(bars, {barWidth - tolerance, barWidth + tolerance});
    // The chart must have bars, as minmax needs a range that isn't empty. The two extremes matter
    // because the chart's bars may not end exactly on one line; a new bar may be level with
    // either.
    const auto [first, last] =
        std::ranges::minmax(chart.GetBars(), {}, [&](const CSRect& bar) { return base.GetBaseEdge(bar); });
    const auto isLevelWith = [&](const CSRect& bar, const CSRect& other) {
        return std::abs(base.GetBaseEdge(bar) - base.GetBaseEdge(other)) <= getMaxShift();
    };
    const CSRect frame = Inflated(chart.GetFrame().Box.Rect, PointsToPixelsRational({5, 2}, area.GetResolution()), 0);
    std::erase_if(bars, [&](const CSRect& bar) {
        // What is no longer than the permitted shift can't be told from a bit of the axis.
        const bool isPieceOfBaseLine = GetBarLength(bar, isVertical) <= getMaxShift();
        return isPieceOfBaseLine || IsInPlaceOfBar(bar, chart.GetBars(), isVertical, barWidth) ||
               !(isLevelWith(bar, first) || isLevelWith(bar, last)) || (chart.HasFrame() && !Contains(frame, bar));
    });
    // Rivals among the new bars are settled first, then those that the chart has go. Extending
    // comes last, so that both steps judge the rectangles as they were found.
    dropThinner(bars, barWidth);
    DropCoveredBars(bars, chart.GetBars(), isVertical);
    extend(bars);
    return bars;
}

// What may be a bar

// The end on the base line, as long as text is high.
CSRect CFinder::getFoot(const CSRect& rect) const
{
    const auto [start, end] = GetExtentAlong(rect, isVertical);
    const CSInterval length =
        base.GrowsForward ? CSInterval(start, start + area.TextHeight) : CSInterval(end - area.TextHeight, end);
    return MakeRect(length, GetExtentAcross(rect, isVertical), isVertical);
}

template<class T>
CBars CFinder::collect(const CRectangularObjectsContainer<T>& objects, const CSRect& place) const
{
    CBars rects;
    for (const T* object : CollectObjectsInRect(objects, place))
        rects.Add(object->GetRect());
    return rects;
}

CBars CFinder::collectRules(const CSRect& place) const
{
    // The index picks rules that run along the bars, as a thick rule may itself be a bar.
    CBars rules = collect(*content.BlackSeparators[isVertical], place);
    rules.AppendArray(collect(*content.DottedSeparators[isVertical], place));
    return rules;
}

CBars CFinder::collectFilledThings(const CSRect& place) const
{
    constexpr CQuality maxTextQuality(512);
    CBars things = collect(*content.DrawnComponents, place);
    things.AppendArray(collectRules(place));
    for (const CWordFragment* fragment : CollectObjectsInRect(*content.WordFragments, place)) {
        // Fragments that read well as text are left out; the rest may be drawings.
        if (fragment->TextQuality <= maxTextQuality)
            things.Add(fragment->GetRect());
    }
    return things;
}

// Which of them are bars

// The greatest that several have in common; empty: there is none.
CSInterval CFinder::findUsualThickness(const CBars& bars) const
{
    constexpr int minBars = 4;
    Vtl::CArray<int> counts;
    for (const CSRect& bar : bars) {
        // The thickness is the index, so the list must reach one beyond it.
        counts.SetSize(std::max(counts.Size(), getThickness(bar) + 1));
        ++counts[getThickness(bar)];
    }
    const int tolerance = area.GetPixels(1);
    CalculateWindowSums(counts, tolerance);
    // After the window sums an entry counts the bars within the tolerance of its thickness, so the
    // minimum of 4 applies to similar bars, not identical ones.
    const int usual = FindPlateauCenter(counts, minBars);
    return usual == -1 ? CSInterval() : CSInterval(usual - tolerance, usual + tolerance);
}

void CFinder::keepThickness(CBars& bars, CSInterval thickness) const
{
    // The end is excluded: 36 to 44 keeps 36 up to 43. An empty interval therefore drops every
    // bar.
    std::erase_if(bars,
        [&](const CSRect& bar) { return getThickness(bar) < thickness.start || getThickness(bar) >= thickness.end; });
}

void CFinder::dropThinner(CBars& bars, int barWidth) const
{
    DropOverlappingBars(bars, isVertical, barWidth,
        [&](const CSRect& first, const CSRect& second) { return getThickness(first) > getThickness(second); });
}

CBarGroup CFinder::makeGroup(CBars bars, CSInterval thickness) const
{
    keepThickness(bars, thickness);
    std::erase_if(bars, [&](const CSRect& bar) { return base.GetDistanceToBaseLine(bar) > getMaxShift(); });
    // Things of the wrong thickness or away from the base line are gone by now, so they can't
    // displace a real bar that they overlap.
    dropThinner(bars, GetCenter(thickness));
    if (!HasAlignedBars(bars, base, getMaxShift(), 2 * area.TextHeight))
        return {};
    // The free ends are extended only once the group has passed, as the alignment is judged on
    // what was found.
    extend(bars);

    CSRect bounds;
    int thicknesses = 0;
    for (const CSRect& bar : bars) {
        bounds |= bar;
        thicknesses += getThickness(bar);
    }
    // The width is the mean of the actual bars, rounded down: 38, 40 and 41 give 39. The division
    // relies on the alignment check above to turn away an empty list.
    const int barWidth = thicknesses / bars.Size();
    // The base line comes from the common bounds, so it is the outermost of the bars' base edges:
    // of 500 and 502 at the bottom, 502.
    return {{isVertical, base.GrowsForward, base.GetBaseEdge(bounds)}, std::move(bars), barWidth};
}

// A pattern or a label may have hidden the free end.
void CFinder::extend(CBars& bars) const
{
    for (CSRect& bar : bars) {
        // Unless the page has source text, a bar that isn't mostly covered keeps the length it was
        // found with.
        if (area.IsSourceText() || IsMostlyCovered(content, bar))
            bar = ExtendAlongSeparators(content, bar, base);
    }
}

}

CBarGroup FindSolidBars(const CChartsArea& area, const CBarArea& barArea)
{
    return CFinder(area, barArea).FindInArea(barArea.Rect);
}

CBarGroup FindSolidBarsAlongBase(const CChartsArea& area, const CBarArea& barArea)
{
    return CFinder(area, barArea).FindLikeArea(barArea.Rect);
}

Vtl::CArray<CSRect> RefindSolidBars(const CChartsArea& area, const CBarChart& chart)
{
    // A chart in perspective is turned away before its base is asked for.
    return chart.Is3D ? CBars() : CFinder(area, GetBarsBase(chart)).FindMissing(chart);
}

}
