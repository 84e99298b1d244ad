#include "Charts/Bars/Finders/ThreeDimensionalBarsFinder.h"

#include "Charts/Bars/BarChartTools.h"
#include "Charts/Bars/Finders/BarsRestorer.h"
#include "Separators/CornersSeparatorsBoxesBuilder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

// A column in perspective shows its front, which has two upright edges and one on top, and on the right of it a side
// face, which adds one more upright edge. Where all columns stand in one row, their fronts end on one line. In a chart
// of several rows they are staggered, and little is seen of those behind.

namespace Velmora {

namespace {

class CFinder {
public:
    CFinder(const CChartsArea& area, const CBarChartFrame& frame)
        : content(area.GetContent()),
          textHeight(area.TextHeight),
          frame(frame.Box),
          inner(Inflated(frame.Box.GetInnerRect(), -1, -1))
    {
        Vtl::CheckInternal(frame.Kind == BCF_ThreeDimensional);
        if (inner.IsEmpty())
            return;
        horizontal = CollectSeparatorVariantsInRect(content, inner, /*isVertical*/ false, SK_Black | SK_Gradient);
        addShortLines();
        vertical = CollectSeparatorVariantsInRect(content, inner, /*isVertical*/ true, SK_Black | SK_Gradient);
        std::ranges::stable_sort(vertical, std::greater(), &CSeparatorVariant::GetRight);
    }

    CBarGroup Find()
    {
        if (horizontal.empty() || vertical.empty())
            return {};
        barWidth = estimateBarWidth();
        if (barWidth < 1)
            return {};
        Vtl::CArray<CSRect> bars = findFronts();
        if (bars.empty())
            return {};

        const auto [highest, lowest] = std::ranges::minmax(bars, {}, &CSRect::bottom);
        const int maxShift = barWidth / 10;
        const bool isStaggered = lowest.bottom - highest.bottom >= maxShift;
        const CBarsBase base{.BaseLine = lowest.bottom};
        Vtl::CArray<CSRect> others = isStaggered ? findFlatBars(bars) : findDrawnBars(base);
        DropCoveredBars(others, bars, /*isVertical*/ true);
        bars.AppendArray(others);
        if (isStaggered ? !std::ranges::all_of(bars, [&](const CSRect& bar) { return Contains(frame.Rect, bar); })
                        : !HasAlignedBars(bars, base, maxShift, 2 * textHeight))
            return {};
        addSideFaces(bars);
        return {base, std::move(bars), barWidth, isStaggered};
    }

private:
    void addShortLines();
    int estimateBarWidth() const;
    int getUsualLineWidth(int tolerance) const;
    Vtl::CArray<CSRect> findFronts() const;
    bool hasTop(const CSRect& front) const;
    Vtl::CArray<CSRect> findFlatBars(const Vtl::CArray<CSRect>& bars) const;
    Vtl::CArray<CSRect> findDrawnBars(const CBarsBase& base) const;
    void addSideFaces(Vtl::CArray<CSRect>& bars) const;

    const CPageContent& content;
    const int textHeight;
    const CSeparatorsBox& frame;
    const CSRect inner;
    Vtl::CArray<Vtl::CPtr<CBlackSeparator>> shortLines;
    CSeparatorVariants horizontal, vertical; // in the frame, the latter from right to left
    int barWidth = -1;
};

// The page has no separators on top of narrow columns. It may even take these lines for dashes.
void CFinder::addShortLines()
{
    const int maxThickness = PointsToPixels(2, content.GetResolution());
    for (const auto& image : {content.ExtendedImage, content.DrawnExtendedImage}) {
        for (const CRegionPtr& line : GetRegionParts(*GetLongRuns(*image->GetImage(), inner, textHeight))) {
            const CSRect rect = GetRegionRect(*line);
            const auto isThere = [&](CSeparatorVariant known) { return Intersects(known.GetRect(), rect); };
            if (rect.Height() > maxThickness || std::ranges::any_of(horizontal, isThere))
                continue;
            shortLines.Add(new CBlackSeparator(rect, /*isVertical*/ false, CQuality::BestQuality));
            horizontal.Add(&*shortLines.back());
        }
    }
}

// That of the boxes that stand on the floor, in front of the back wall.
int CFinder::estimateBarWidth() const
{
    const int tolerance = textHeight / 6;
    CSeparatorsBoxes boxes = CCornersSeparatorsBoxesBuilder(horizontal, vertical, tolerance, tolerance).BuildBoxes();
    const int backOfFloor = frame.Sides[S_Right].Rect.bottom, frontOfFloor = frame.Sides[S_Bottom].Rect.bottom;
    std::erase_if(boxes, [&](const CSeparatorsBox& box) {
        return box.Rect.bottom <= backOfFloor + tolerance || box.Rect.bottom > frontOfFloor;
    });
    if (!boxes.empty()) {
        const auto [narrowest, widest] =
            std::ranges::minmax(boxes, {}, [](const CSeparatorsBox& box) { return box.Rect.Width(); });
        if (widest.Rect.Width() - narrowest.Rect.Width() < tolerance)
            return boxes[0].Rect.Width();
    }
    return getUsualLineWidth(tolerance);
}

int CFinder::getUsualLineWidth(int tolerance) const
{
    Vtl::CArray<int> counts(std::ranges::max(horizontal, {}, &CSeparatorVariant::GetWidth).GetWidth() + 1, 0);
    for (const CSeparatorVariant line : horizontal)
        ++counts[line.GetWidth()];
    CalculateWindowSums(counts, tolerance);
    return HistogramFindMaximum(counts, 0, counts.Size());
}

Vtl::CArray<CSRect> CFinder::findFronts() const
{
    const int tolerance = barWidth / 12;
    Vtl::CArray<CSRect> fronts;
    for (int i = 0; i < vertical.Size(); ++i) {
        const CSRect& right = vertical[i].GetRect();
        for (int k = i + 1; k < vertical.Size(); ++k) {
            const CSRect& left = vertical[k].GetRect();
            const int width = right.right - left.left;
            if (width > barWidth + tolerance)
                break;
            if (width > barWidth - tolerance && 4 * GetVertOverlap(left, right) > right.Height())
                fronts.Add(left | right);
        }
    }
    std::erase_if(fronts, [&](const CSRect& front) { return !hasTop(front); });

    // Of several edges of one front the pairs that lie within others go.
    const int maxOverhang = barWidth / 10;
    for (int i = fronts.Size() - 1; i >= 0; --i) {
        const auto isAroundIt = [&](const CSRect& other) {
            return &other != &fronts[i] && Contains(Inflated(other, maxOverhang, maxOverhang), fronts[i]);
        };
        if (std::ranges::any_of(fronts, isAroundIt))
            fronts.DeleteAt(i);
    }
    return fronts;
}

// The line on top may end where the edges begin: crossing rules don't share their ink.
bool CFinder::hasTop(const CSRect& front) const
{
    const int tolerance = barWidth / 10;
    const CSInterval top(front.top - 1, front.top + tolerance);
    const CSInterval columns(front.left - tolerance, front.right + tolerance);
    return std::ranges::any_of(horizontal, [&](CSeparatorVariant line) {
        const CSRect& rect = line.GetRect();
        return Intersects(GetRows(rect), top) && Intersects(GetColumns(rect), GetColumns(front)) &&
               Contains(columns, GetColumns(rect));
    });
}

// Columns with hardly any height leave one line, as wide as a bar and level with the bottom of another one.
Vtl::CArray<CSRect> CFinder::findFlatBars(const Vtl::CArray<CSRect>& bars) const
{
    const int point = PointsToPixels(1, content.GetResolution());
    Vtl::CArray<CSRect> flatBars;
    for (const CSeparatorVariant line : horizontal) {
        const CSRect& rect = line.GetRect();
        if (std::abs(rect.Width() - barWidth) < barWidth / 20 &&
            std::ranges::none_of(bars, [&](const CSRect& bar) { return Intersects(bar, rect); }) &&
            std::ranges::any_of(bars,
                [&](const CSRect& bar) { return rect.top - point <= bar.bottom && bar.bottom < rect.bottom + point; }))
            flatBars.Add({rect.left, rect.top - textHeight / 2, rect.right, rect.bottom});
    }
    return flatBars;
}

// Filled columns may be one drawing. Without separators inside, it is cut evenly.
Vtl::CArray<CSRect> CFinder::findDrawnBars(const CBarsBase& base) const
{
    Vtl::CArray<CSRect> bars;
    for (const CWordFragment* fragment : CollectObjectsInRect(*content.WordFragments, inner)) {
        const CSRect& rect = fragment->GetRect();
        if (!IsLikeBarsOnBaseLine(rect, base, barWidth))
            continue;
        const Vtl::CArray<CSRect> restored = RestoreBarsInRect(content, rect, inner, base, barWidth);
        bars.AppendArray(restored);
        if (!restored.empty() || rect.top >= base.BaseLine)
            continue;
        for (int left = rect.left; left + barWidth <= rect.right; left += barWidth)
            bars.Add({left, rect.top, left + barWidth, base.BaseLine});
    }
    return bars;
}

void CFinder::addSideFaces(Vtl::CArray<CSRect>& bars) const
{
    CSeparatorVariants edges = vertical;
    std::erase_if(edges, [&](CSeparatorVariant edge) {
        return std::ranges::any_of(bars, [&](const CSRect& bar) {
            return Intersects(bar, edge.GetRect()) && Contains(GetRows(bar), GetRows(edge.GetRect()));
        });
    });
    for (CSRect& bar : bars) {
        CSRect face;
        for (const CSeparatorVariant edge : edges) {
            const CSRect& rect = edge.GetRect();
            if (rect.right < bar.right)
                break;
            if (5 * GetHorzGap(rect, bar) <= 4 * barWidth && rect.Height() > bar.Height() / 4 &&
                2 * GetVertOverlap(rect, bar) > rect.Height())
                face = rect;
        }
        bar |= face;
    }
}

}

CBarGroup FindThreeDimensionalBars(const CChartsArea& area, const CBarChartFrame& frame)
{
    return CFinder(area, frame).Find();
}

}
