/*
 * Decides which of two overlapping charts stays. SettleOverlaps sorts the charts by quality and
 * sets each against its nearest better rival until none overlap, with a comparison that the caller
 * passes in. IsMoreLikelyChart judges one pair: by quality alone within a type, otherwise by rules
 * for the two types, which look for telling signs first and fall back on weighted qualities. For a
 * graph against bars, one object measures both and is then asked whether either case is clear.
 */
#include "Charts/ChartConflicts.h"

#include "Charts/Bars/BarChartTools.h"
#include "Charts/Bars/BarOutline.h"
#include "Charts/FlowChart.h"
#include "Charts/GraphicChart.h"
#include "Platform/Vantle/Sort.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Rivals.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

namespace {

constexpr CQuality clearly(819); // above: no other reason is asked for

// Both are nearly the same rectangle.
bool coverEachOther(const CSRect& a, const CSRect& b)
{
    // The larger area sets the limit: 100 by 100 within 110 by 100 passes with 100000 against
    // 88000, but within 130 by 100 fails against 104000.
    return 10 * GetArea(a & b) > 8 * std::max(GetArea(a), GetArea(b));
}

// Around the large drawings of thin lines among the words.
template<class TWords>
CSRect getSparseWordsRect(const TWords& words, const CChartsArea& area)
{
    CSRect rect;
    for (const CWordFragment* word : words) {
        if (CGraphicChart::IsSparseWordFragment(*word, area.TextHeight))
            rect |= word->GetRect();
    }
    return rect;
}

// Shapes that the other chart has taken in weaken it.
bool isBetterThanHolder(const CFlowChart& flowChart, const CChart& other)
{
    // Each shape inside the other chart leaves seven eighths of that chart's quality. With two of
    // them a quality of 800 counts as about 612.
    constexpr CQuality penalty(896);
    CQuality share = CQuality::BestQuality;
    for (const auto& element : flowChart.GetElements()) {
        if (Contains(other.GetRect(), element->GetRect()))
            share = share * penalty;
    }
    return flowChart.GetQuality() > other.GetQuality() * share;
}

// A box of the flow chart may be the frame of the bar chart, or one of its bars. Without others there is no flow chart.
bool isMoreLikely(const CFlowChart& flowChart, const CBarChart& barChart, const CChartsArea& area)
{
    const CSRect& frame = barChart.GetFrame().Box.Rect;
    Vtl::CArray<const CFlowChartElement*> ownElements;
    for (const auto& element : flowChart.GetElements()) {
        const auto isElement = [&](const CSRect& rect) { return coverEachOther(rect, element->GetRect()); };
        const bool isOfBarChart = element->IsSeparatorsBox() && ((barChart.HasFrame() && isElement(frame)) ||
                                                                    std::ranges::any_of(barChart.GetBars(), isElement));
        if (!isOfBarChart)
            ownElements.Add(element);
    }
    if (ownElements.empty())
        return false;

    if (barChart.GetAxes().HasAnyAxis()) {
        const auto holdsScale = [&](const CFlowChartElement* element) {
            return element->IsSeparatorsBox() && std::ranges::any_of(AllSides, [&](TSide side) {
                const CChartAxis& axis = barChart.GetAxes()[side];
                return axis.IsPresent() && !axis.ScaleText.Rect.IsEmpty() &&
                       Contains(element->GetRect(), axis.ScaleText.Rect);
            });
        };
        // With axes the qualities aren't compared: the flow chart wins only if a box of its own
        // holds the whole scale of an axis and the bar chart has no frame.
        return !barChart.HasFrame() && std::ranges::any_of(ownElements, holdsScale);
    }
    if (barChart.HasFrame()) {
        // If all remaining shapes lie within the frame and a text height around it, they are taken
        // for its contents, whatever the qualities.
        const int margin = std::max(area.TextHeight, area.GetPixels(1));
        const CSRect widenedFrame = Inflated(frame, margin, margin);
        if (std::ranges::all_of(ownElements,
                [&](const CFlowChartElement* element) { return Contains(widenedFrame, element->GetRect()); }))
            return false;
    }
    return isBetterThanHolder(flowChart, barChart);
}

// A box with text that is mostly filled by a drawing of lines is the frame of a graph.
bool isMoreLikely(const CFlowChart& flowChart, const CGraphicChart& graph, const CChartsArea& area)
{
    const bool hasFramedGraph = std::ranges::any_of(flowChart.GetElements(), [&](const auto& element) {
        return element->IsSeparatorsBox() && !element->GetTexts().empty() &&
               GetArea(getSparseWordsRect(element->template GetObjects<CWordFragment>(), area)) >
                   element->GetArea() / 3;
    });
    return !hasFramedGraph && isBetterThanHolder(flowChart, graph);
}

// Weighs the bars of one chart against the drawn lines of the other.
class CBarsAgainstGraph {
public:
    CBarsAgainstGraph(const CGraphicChart& graph, const CBarChart& barChart, const CChartsArea& area);

    bool AreBarsClear() const;
    bool IsGraphClear() const;

private:
    bool areAllBarsColoured() const;
    CQuality calculateGridQuality() const;
    int countGridLines(bool isVertical, int minLength) const;

    const CBarChart& barChart;
    const Vtl::CArray<CSRect>& bars;
    const CChartsArea& area;
    const CSRect drawingRect;
    // Calculated from drawingRect, which must therefore be declared before it.
    const long long drawingArea;
    CSRect barsRect;
    long long barsArea = 0;
    int lengthsSpread; // of the longest bar less that of the shortest
};

CBarsAgainstGraph::CBarsAgainstGraph(const CGraphicChart& graph, const CBarChart& barChart, const CChartsArea& area)
    : barChart(barChart),
      bars(barChart.GetBars()),
      area(area),
      drawingRect(getSparseWordsRect(graph.GetObjects<CWordFragment>(), area)),
      drawingArea(GetArea(drawingRect))
{
    Vtl::CArray<int> lengths;
    for (const CSRect& bar : bars) {
        barsRect |= bar;
        barsArea += GetArea(bar);
        lengths.Add(GetExtentAlong(bar, !barChart.IsHorizontal()).Length());
    }
    // Without a bar minmax would have no result, and IsGraphClear would divide by a count of zero.
    Vtl::CheckInternal(!lengths.empty());
    const auto [shortest, longest] = std::ranges::minmax(lengths);
    lengthsSpread = longest - shortest;
}

bool CBarsAgainstGraph::AreBarsClear() const
{
    const CQuality size = CalculateAscendingQuality(barsArea, 3 * drawingArea, 4 * drawingArea);
    // Coloured paths confirm the bars, so these may be equally long. Otherwise their lengths must
    // differ as well: at a text height of 20 a spread of 5 pixels rates worst and one of 10 best.
    if (area.Page->HasSourceObjects() && areAllBarsColoured())
        return size > clearly;
    return size * CalculateAscendingQuality(lengthsSpread, area.TextHeight / 4, area.TextHeight / 2) > clearly;
}

// A filled path of the source document is each of them.
bool CBarsAgainstGraph::areAllBarsColoured() const
{
    constexpr unsigned white = 0xFFFFFF;
    return std::ranges::all_of(bars, [&](const CSRect& bar) {
        return std::ranges::any_of(
            CollectObjectsInRect(*area.GetContent().VectorDrawings, bar), [&](const CVectorDrawing* drawing) {
                const CSRect& rect = drawing->GetRect();
                // The larger area counts, so a wide background doesn't pass for a bar: a path of
                // 4000 pixels behind a bar of 400 would need more than 3000 in common with it.
                return drawing->Color != white && GetArea(rect & bar) > 3 * std::max(GetArea(rect), GetArea(bar)) / 4;
            });
    });
}

// The drawing is much larger than the bars, or these are equally long: gaps between grid lines, or letters.
bool CBarsAgainstGraph::IsGraphClear() const
{
    const int barsCount = bars.Size();
    const long long squareOfWidth = 1LL * barChart.GetBarWidth() * barChart.GetBarWidth();
    const CQuality size = CalculateAscendingQuality(drawingArea, 3 * barsArea, 4 * barsArea);
    const CQuality equalBars = CalculateAscendingQuality(drawingArea, 2 * squareOfWidth, 3 * squareOfWidth) *
                               CalculateDescendingQuality(lengthsSpread, area.TextHeight / 4, area.TextHeight / 2);
    CQuality quality = equalBars | size;
    // Where the drawing and the bars share a place, the reasons above also need signs of a grid. A
    // drawing apart from the bars doesn't.
    if (Intersects(barsRect, drawingRect))
        quality = quality * calculateGridQuality();

    const CBarsBase base = GetBarsBase(barChart);
    const int closedCount = static_cast<int>(
        std::ranges::count_if(bars, [&](const CSRect& bar) { return IsFreeEndClosed(area, base, bar); }));
    // Of 6 bars, 2 with closed free ends still rate best for the graph, but 3 rate worst. With at
    // most 2 bars the ends don't matter.
    const CQuality openBars = CalculateDescendingQuality(Vtl::rational(closedCount, barsCount), {1, 3}, {1, 2});
    return (openBars | CalculateDescendingQuality(barsCount, 2, 8)) * quality > clearly;
}

CQuality CBarsAgainstGraph::calculateGridQuality() const
{
    const int vertical = countGridLines(/*isVertical*/ true, barChart.GetBarWidth());
    const int horizontal = countGridLines(/*isVertical*/ false, 4 * barChart.GetBarWidth());
    const int along = barChart.IsHorizontal() ? horizontal : vertical;
    const int across = barChart.IsHorizontal() ? vertical : horizontal;
    const int barsCount = bars.Size();
    // For 8 bars, up to 6 lines along them rate worst and 16 best. The ramp for lines across
    // starts at -1, so that even none rates above the worst, and with 3 bars or fewer no lines are
    // needed.
    return CalculateAscendingQuality(along, 3 * barsCount / 4, 2 * barsCount) |
           CalculateAscendingQuality(across, -1, 5) | CalculateDescendingQuality(barsCount, 3, 8);
}

// Lines whose places touch count as one.
int CBarsAgainstGraph::countGridLines(bool isVertical, int minLength) const
{
    CIntervals places;
    for (const CSeparatorVariant& separator :
        CollectSeparatorVariantsInRect(area.GetContent(), barsRect | drawingRect, isVertical, SK_Black | SK_Gradient)) {
        if (GetExtentAlong(separator.GetRect(), isVertical).Length() >= minLength)
            places.Add(GetExtentAcross(separator.GetRect(), isVertical));
    }
    // A line in several pieces, or found as more than one variant, would otherwise count several
    // times: places 10 to 12 and 11 to 13 become one.
    IntervalsSortAndUniteClose(places, 0);
    return places.Size();
}

bool isMoreLikely(const CGraphicChart& graph, const CBarChart& barChart, const CChartsArea& area)
{
    const CBarsAgainstGraph rivals(graph, barChart, area);
    // Asked first, so the bar chart wins where both cases are clear.
    if (rivals.AreBarsClear())
        return false;
    if (rivals.IsGraphClear())
        return true;
    const long long graphArea = GetArea(graph.GetRect()), barChartArea = GetArea(barChart.GetRect());
    if (IsMoreThanTwoAndHalfTimes(graphArea, barChartArea))
        return true;
    if (IsMoreThanTwoAndHalfTimes(barChartArea, graphArea))
        return false;
    const CQuality manyBars = CalculateAscendingQuality(barChart.GetBars().Size(), 3, 6);
    // Six bars or more lift the bar chart's side to at least a half, so a graph rated no higher
    // than that can't win.
    return graph.GetQuality() > (barChart.GetQuality() | manyBars * CQuality(512));
}

}

void SettleOverlaps(CCharts& charts, const std::function<bool(const CChart& first, const CChart& second)>& isBetter)
{
    Vtl::QuickSort(charts, [](const auto& a, const auto& b) { return a->GetQuality() > b->GetQuality(); });
    // Each pass but the last removes a chart, so the loop ends, and a pass without a removal shows
    // that no two overlap.
    for (int lastCount = -1; lastCount != charts.Size();) {
        lastCount = charts.Size();
        for (int i = charts.Size() - 1; i >= 0; --i) {
            int rival = i - 1; // the nearest better one
            while (rival >= 0 && !Intersects(charts[rival]->GetRect(), charts[i]->GetRect()))
                --rival;
            // If the rival goes, the winner moves down to i - 1, where the next step sets it
            // against the better ones that remain. Of three overlapping charts rated 900, 800 and
            // 700, the last may beat the second and then faces the first.
            if (rival >= 0)
                charts.DeleteAt(isBetter(*charts[i], *charts[rival]) ? rival : i);
        }
    }
}

bool IsMoreLikelyChart(const CChart& first, const CChart& second, const CChartsArea& area)
{
    Vtl::CheckInternal(first.GetType() != CT_Unknown && second.GetType() != CT_Unknown);
    if (first.GetType() == second.GetType())
        return first.GetQuality() > second.GetQuality();
    const auto* flowChart = dynamic_cast<const CFlowChart*>(&first);
    const auto* graph = dynamic_cast<const CGraphicChart*>(&first);
    const auto* barChart = dynamic_cast<const CBarChart*>(&second);
    if (flowChart != nullptr && barChart != nullptr)
        return isMoreLikely(*flowChart, *barChart, area);
    if (flowChart != nullptr)
        return isMoreLikely(*flowChart, *Vtl::CheckedCast<CGraphicChart>(&second), area);
    if (graph != nullptr && barChart != nullptr)
        return isMoreLikely(*graph, *barChart, area);
    // The remaining pairs are those above in reverse order, so the swapped call finds its case and
    // doesn't swap again. As the rules ask for strictly more, a tie in quality goes to the graph
    // against a flow chart, and to the bar chart against both.
    return !IsMoreLikelyChart(second, first, area);
}

}
