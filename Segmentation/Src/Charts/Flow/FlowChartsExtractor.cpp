/*
 * Turns the shapes that FindFlowShapes gives into flow charts and judges them afterwards.
 * CShapesJoiner moves each shape from its list into exactly one chart, and FindChartHypotheses
 * stores the result in charts, where FilterCharts then thins it out. The overrides for nearby
 * content, separators and qualities add rules for shapes and lines to the answers of
 * CSpecialChartsExtractor, while CanMergeCharts decides alone. The charts must be of the type
 * CFlowChart, as getElements and the quality methods cast to it.
 */
#include "Charts/Flow/FlowChartsExtractor.h"

#include "Charts/Flow/FlowChartQuality.h"
#include "Charts/Flow/FlowMarks.h"
#include "Charts/Flow/FlowShapes.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

// A flow chart begins with one shape. Shapes that overlap it join, then boxes that are close or that a line joins to
// it, and so on until there are no more.

namespace Velmora {

namespace {

class CShapesJoiner {
public:
    CShapesJoiner(const CChartsArea& area, Vtl::CArray<CFlowShape> allShapes)
        : area(area), content(area.GetContent()), shapes(std::move(allShapes))
    {
    }

    // Each shape goes into one chart.
    CCharts Join()
    {
        CCharts charts;
        while (!shapes.empty()) {
            const Vtl::CPtr<CFlowChart> chart = new CFlowChart;
            // The shape goes into the chart before DeleteAt, which ends the life of the reference
            // to shapes[0].
            addShape(*chart, shapes[0]);
            shapes.DeleteAt(0);
            // Overlaps are used up first, because they enlarge the rectangle that takeConnected
            // measures from. A newly connected box may overlap further shapes, so the inner loop
            // runs again after it. This ends, as a pass that returns true has removed at least one
            // shape.
            do {
                while (takeOverlapping(*chart))
                    ;
            } while (takeConnected(*chart));
            charts.Add(chart);
        }
        return charts;
    }

private:
    static void addShape(CFlowChart& chart, const CFlowShape& shape)
    {
        if (const auto* box = std::get_if<CSeparatorsBox>(&shape.Source))
            chart.AddElement(*box);
        else if (const auto* fragment = std::get_if<const CWordFragment*>(&shape.Source))
            chart.AddElement(**fragment);
        else
            chart.AddElement(*std::get<const CInvertedZone*>(shape.Source));
    }

    template<class TPredicate>
    bool takeShapes(CFlowChart& chart, const TPredicate& belongs)
    {
        // The predicate also does the work: it puts the shape into the chart while it is still in
        // the list, and its true result then erases it there.
        return std::erase_if(shapes, [&](const CFlowShape& shape) {
            const bool isTaken = belongs(shape);
            if (isTaken)
                addShape(chart, shape);
            return isTaken;
        }) > 0;
    }
    // Each one makes the chart larger for those after it.
    bool takeOverlapping(CFlowChart& chart)
    {
        return takeShapes(chart, [&](const CFlowShape& shape) { return Intersects(chart.GetRect(), shape.Rect); });
    }
    bool takeConnected(CFlowChart& chart)
    {
        // The rectangle is copied before the pass, so the boxes of one pass are measured from the
        // same chart, unlike in takeOverlapping. Drawn shapes and dark fields aren't taken here;
        // they join by overlap or begin a chart of their own.
        return takeShapes(chart, [&, rect = chart.GetRect()](const CFlowShape& shape) {
            return shape.IsBox() && isConnected(rect, shape.Rect);
        });
    }

    bool isConnected(const CSRect& chart, const CSRect& box) const
    {
        const int height = area.TextHeight;
        if (Intersects(Inflated(chart, height, height / 2), box))
            return true;
        // The line lies between both, or in the chart.
        CSRect bridge = chart | box;
        // Cuts the box off the common rectangle, so that the bridge ends at its near side. With a
        // chart at 0 to 100 and a box at 200 to 300, it reaches from 0 to 200. Where the gap is
        // small, the full extent of both stays.
        if (GetHorzGap(chart, box) >= height)
            (box.left > chart.left ? bridge.right : bridge.left) = box.left > chart.left ? box.left : box.right;
        if (GetVertGap(chart, box) >= height / 2)
            (box.top > chart.top ? bridge.bottom : bridge.top) = box.top > chart.top ? box.top : box.bottom;

        // A line must start at the chart, stay within the bridge and come near the box without
        // running through it. If reach is 8 pixels, it may stop 8 pixels before the box or go up
        // to 16 into it, which allows for thick frames.
        const int tolerance = height / 3, reach = area.GetPixels(4);
        const CSRect nearBridge = Inflated(bridge, tolerance, tolerance),
                     nearChart = Inflated(chart, tolerance, tolerance), nearBox = Inflated(box, reach, reach),
                     innerBox = Inflated(box, -2 * reach, -2 * reach);
        const auto joinsBoth = [&](const CSRect& line) {
            return Contains(nearBridge, line) && Intersects(nearChart, line) && !Intersects(innerBox, line);
        };
        for (const bool isVertical : {false, true}) {
            for (const CSeparatorVariant rule : CollectSeparatorVariantsInRect(content, nearBox, isVertical, SK_Ruled))
                if (joinsBoth(rule.GetRect()))
                    return true;
        }
        return std::ranges::any_of(CollectObjectsInRect(*content.WordFragments, nearBox),
            [&](const CWordFragment* fragment) { return joinsBoth(fragment->GetRect()) && isLine(*fragment); });
    }

    // A thin line that may bend, but doesn't come back.
    bool isLine(const CWordFragment& fragment) const
    {
        if (!fragment.RasterInfo)
            return false;
        const CRasterCounts& ink = *fragment.RasterInfo;
        const int width = fragment.GetRect().Width(), height = fragment.GetRect().Height();
        // In a width of 40 pixels there may be 80 vertical runs, but in one direction at least the
        // limit is one and a half per line, here 60. A closed outline has about two in both
        // directions and fails.
        return ink.BlackPixels <= area.GetPixels(3) * (width + height) && ink.HoleCount < 2 &&
               ink.VertRuns <= 2 * width && ink.HorzRuns <= 2 * height &&
               (ink.VertRuns <= (3 * width + 1) / 2 || ink.HorzRuns <= (3 * height + 1) / 2);
    }

    const CChartsArea& area;
    const CPageContent& content;
    Vtl::CArray<CFlowShape> shapes; // that are in no chart yet
};

const Vtl::CPointerArray<CFlowChartElement>& getElements(const CChart& chart)
{
    return Vtl::CheckedCast<CFlowChart>(&chart)->GetElements();
}

}

void CFlowChartsExtractor::FindChartHypotheses()
{
    charts = CShapesJoiner(area, FindFlowShapes(area)).Join();
}

void CFlowChartsExtractor::FilterCharts(bool beforeTexts)
{
    // A chart with one element stays if that element is a drawn fragment, which may hold a whole
    // chart, or if the chart has two or more black separators.
    std::erase_if(charts, [](const auto& chart) {
        const auto& elements = getElements(*chart);
        const bool isOneDrawing = elements.Size() == 1 && elements[0]->GetWordFragment() != nullptr;
        return elements.Size() <= 1 && !isOneDrawing && chart->template GetObjects<CBlackSeparator>().Size() <= 1;
    });
    CSpecialChartsExtractor::FilterCharts(beforeTexts);
}

bool CFlowChartsExtractor::HasContentNearRect(const CChart& chart, const CSRect& rect) const
{
    const CSRect around = Inflated(rect, area.TextHeight / 2, area.TextHeight / 2);
    return std::ranges::any_of(getElements(chart), [&](const auto& element) {
        return Intersects(element->GetRect(), around);
    }) || CSpecialChartsExtractor::HasContentNearRect(chart, rect);
}

// Parts of one chart may lie far apart, but no text between them.
bool CFlowChartsExtractor::CanMergeCharts(const CChart& first, const CChart& second) const
{
    const CSRect &a = first.GetRect(), &b = second.GetRect();
    const int height = area.TextHeight;
    // With a text height of 20, charts up to 80 pixels apart sideways and 40 vertically merge
    // whatever lies between them. Up to 160 pixels, the words decide; beyond that they never
    // merge.
    if (Intersects(Inflated(a, 4 * height, 2 * height), b))
        return true;
    if (!Intersects(Inflated(a, 8 * height, 8 * height), b))
        return false;
    const CSRect both = a | b;
    return std::ranges::none_of(
        CollectObjectsInRect(*area.GetContent().WordFragments, both), [&](const CWordFragment* word) {
            // A word that sticks out of one chart counts as lying between them too, since neither
            // contains it.
            const CSRect& rect = word->GetRect();
            return word->TextQuality > CQuality(384) && Contains(both, rect) && !Contains(a, rect) &&
                   !Contains(b, rect);
        });
}

Vtl::CArray<CSRect> CFlowChartsExtractor::CollectSeparatorRects(const CChart& chart) const
{
    Vtl::CArray<CSRect> rects;
    for (const auto& element : getElements(chart)) {
        const CSRect& rect = element->GetRect();
        // Each side of an element acts as a separator, even where no rule is drawn, as with dark
        // fields. The strip reaches one pixel outwards: a left side at 100 gives 99, a right side
        // at 200 gives 201.
        for (const TSide side : AllSides)
            rects.Add(GetStripBeside(rect, side, GetSideCoordinate(rect, side) + (IsStartSide(side) ? -1 : 1)));
    }
    rects.AppendArray(CSpecialChartsExtractor::CollectSeparatorRects(chart));
    return rects;
}

CQuality CFlowChartsExtractor::CalculateChartQuality(const CChart& chart) const
{
    return RateFlowChart(
        *Vtl::CheckedCast<CFlowChart>(&chart), area, CSpecialChartsExtractor::CalculateChartQuality(chart));
}

CQuality CFlowChartsExtractor::CalculateWordFragmentQuality(const CWordFragment& word, const CChart& chart) const
{
    // A mark can only raise the quality of the word, so the costly search for lines is left out
    // when it is already the best.
    const CQuality quality = CSpecialChartsExtractor::CalculateWordFragmentQuality(word, chart);
    return quality == CQuality::BestQuality
               ? quality
               : std::max(quality, CalculateFlowMarkQuality(word, *Vtl::CheckedCast<CFlowChart>(&chart), area));
}

}
