#include "Charts/Graphic/GraphicChartHypotheses.h"

#include "Charts/Graphic/GraphicChartQuality.h"
#include "Platform/Vantle/Sort.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

// How the quality of text tells drawings from words. In special languages good words are often doubted.
struct CTextLimits {
    CQuality NoText;          // only what lies below may be a drawing
    CQuality LikelyNoText;    // below it the shape decides, too
    CQuality Text;            // from here on it is text,
    CQuality MaxClearDrawing; // and up to here surely none
    int MaxTextShare;         // of text against clear drawings, by area
};
constexpr CTextLimits usualLimits{CQuality(14), CQuality(949), CQuality(963), CQuality(443), 5};
constexpr CTextLimits specialLimits{CQuality(640), CQuality(384), CQuality(682), CQuality(341), 1};

class CDrawingsExpert {
public:
    explicit CDrawingsExpert(const CChartsArea& area)
        : area(area), content(area.GetContent()), limits(area.IsSpecialLanguage() ? specialLimits : usualLimits)
    {
    }

    bool IsDrawing(const CWordFragment& fragment) const
    {
        const CSRect& rect = fragment.GetRect();
        const int sum = rect.Width() + rect.Height();
        if (sum < 5 * area.TextHeight || std::min(rect.Width(), rect.Height()) < 2 * area.TextHeight ||
            fragment.TextQuality >= limits.NoText)
            return false;
        // Hardly anywhere two strokes above each other: a curve.
        if (!area.IsSourceText() && sum > 16 * area.TextHeight && fragment.RasterInfo &&
            fragment.RasterInfo->VertRuns < 5 * rect.Width() / 4)
            return true;
        if (fragment.TextQuality >= limits.LikelyNoText)
            return false;
        if (area.IsSourceText())
            return !fragment.IsXPicture() && !isCoveredByXPicture(rect);
        return CalculateDrawnStrokesQuality(fragment, area.GetPixels(8) + 1) >= CQuality(512) ||
               isCrossedByRule(fragment);
    }

    bool IsDrawing(const CRasterComponent& component) const
    {
        return !HasObjectsInRect(*content.InvertedZones, component.GetRect()) &&
               (isDrawingWithoutRules(component) || hasTicks(component.GetRect()) ||
                   (isSparse(component, component.GetRect()) && isMostlyDrawn(component)));
    }

private:
    bool isCoveredByXPicture(const CSRect& rect) const
    {
        const int margin = area.GetPixels(1);
        return std::ranges::any_of(CollectObjectsInRect(*content.WordFragments, rect), [&](const CWordFragment* other) {
            return other->IsXPicture() && Contains(Inflated(other->GetRect(), margin, margin), rect);
        });
    }

    // By a rule that reaches far out of it, as axes do.
    bool isCrossedByRule(const CWordFragment& fragment) const
    {
        return fragment.RasterInfo && std::ranges::any_of(collectRules(fragment.GetRect()), [&](const auto* rule) {
            const CSInterval extent = GetExtentAlong(rule->GetRect(), rule->IsVertical);
            const int inside = GetOverlap(extent, GetExtentAlong(fragment.GetRect(), rule->IsVertical));
            return extent.Length() - inside > area.TextHeight;
        });
    }

    Vtl::CArray<const CBlackSeparator*> collectRules(const CSRect& rect) const
    {
        auto rules = CollectObjectsInRect(*content.BlackSeparators[false], rect);
        rules.AppendArray(CollectObjectsInRect(*content.BlackSeparators[true], rect));
        return rules;
    }

    // A few pixels of ink for each column and row, but by far not full of it.
    static bool isSparse(const CRasterCounts& ink, const CSRect& rect)
    {
        return 2 * ink.BlackPixels >= 7 * (rect.Width() + rect.Height()) && 5LL * ink.BlackPixels <= GetArea(rect) &&
               ink.VertRuns <= 6 * rect.Width();
    }

    // Whether enough is left when the axes and grid lines are taken out, and no table's grid.
    bool isDrawingWithoutRules(const CRasterComponent& component) const
    {
        const CSRect& rect = component.GetRect();
        CRasterCounts rest = component;
        int rulesCount = 0;
        for (const CBlackSeparator* rule : collectRules(rect)) {
            const bool isVertical = rule->IsVertical;
            if (!rule->RasterInfo ||
                !Contains(GetExtentAcross(rect, isVertical), GetExtentAcross(rule->GetRect(), isVertical)))
                continue;
            ++rulesCount;
            const CSInterval extent = GetExtentAlong(rule->GetRect(), isVertical);
            const int inside = GetOverlap(extent, GetExtentAlong(rect, isVertical));
            const auto getShareInside = [&](int count) { return Vtl::MulDiv(inside, count, extent.Length()); };
            const CRasterCounts& ink = *rule->RasterInfo;
            rest.BlackPixels -= getShareInside(ink.BlackPixels);
            rest.HorzRuns -= isVertical ? getShareInside(ink.HorzRuns) : ink.HorzRuns;
            rest.VertRuns -= isVertical ? ink.VertRuns : getShareInside(ink.VertRuns);
        }
        return isSparse(rest, rect) && rest.VertRuns >= rect.Width() / 2 && rest.HorzRuns >= rect.Height() &&
               (rest.HoleCount <= std::min(rect.Width(), rect.Height()) / 4 || rulesCount >= 8);
    }

    // Whether short strokes stand along the inner sides of the frame, both across and upright, as those of scales do.
    // All that it holds besides may be a few dots.
    bool hasTicks(const CSRect& frame) const
    {
        constexpr int minTicks = 3, minTicksTogether = 10;
        int counts[2] = {}; // on the fuller one of the horizontal sides, and of the vertical ones
        for (const TSide side : AllSides) {
            const Vtl::CArray<int> ticks = findTicks(frame, side);
            if (isScale(ticks, frame, side))
                return true;
            counts[IsVerticalSide(side)] = std::max(counts[IsVerticalSide(side)], ticks.Size());
        }
        return std::min(counts[0], counts[1]) >= minTicks && counts[0] + counts[1] >= minTicksTogether;
    }

    // Their places along the side.
    Vtl::CArray<int> findTicks(const CSRect& frame, TSide side) const
    {
        const bool isVertical = IsVerticalSide(side);
        const int border = GetSideCoordinate(frame, side);
        const int inner = border + area.GetPixels(2) * (IsStartSide(side) ? 1 : -1);
        Vtl::CArray<int> ticks;
        for (const CRasterComponent* component : CollectObjectsInRect(*content.RasterComponents,
                 ReplaceAcross(frame, isVertical, std::min(border, inner), std::max(border, inner)))) {
            const CSInterval along = GetExtentAlong(component->GetRect(), isVertical);
            const int length = GetExtentAcross(component->GetRect(), isVertical).Length();
            if (length < area.TextHeight && length > along.Length() && Contains(frame, component->GetRect()))
                ticks.Add(GetCenter(along));
        }
        return ticks;
    }

    // At equal steps, with a number beside nearly each of them: the axis of a chart whose bars may be too pale to see.
    bool isScale(Vtl::CArray<int> ticks, const CSRect& frame, TSide side) const
    {
        constexpr int minTicks = 3;
        if (ticks.Size() < minTicks)
            return false;
        std::ranges::sort(ticks);
        int shortest = INT_MAX, longest = 0;
        for (int i = 1; i < ticks.Size(); ++i) {
            shortest = std::min(shortest, ticks[i] - ticks[i - 1]);
            longest = std::max(longest, ticks[i] - ticks[i - 1]);
        }
        const int tolerance = area.GetPixels(1) + 1;
        if (longest - shortest > tolerance || shortest < area.TextHeight / 2)
            return false;
        const int border = GetSideCoordinate(frame, side), reach = 2 * area.TextHeight;
        const CSRect beside = GetStripBeside(frame, side, IsStartSide(side) ? border - reach : border + reach);
        const auto words = CollectObjectsInRect(*content.WordFragments, beside);
        const auto labelled = std::ranges::count_if(ticks, [&](int tick) {
            return std::ranges::any_of(words, [&](const CWordFragment* word) {
                return std::abs(GetCenter(GetExtentAlong(word->GetRect(), IsVerticalSide(side))) - tick) <=
                       area.TextHeight / 4 + 1;
            });
        });
        return 4 * labelled >= 3 * ticks.Size();
    }

    // Whether the words in it are few against the drawings.
    bool isMostlyDrawn(const CRasterComponent& component) const
    {
        const CSRect around = Inflated(component.GetRect(), area.TextHeight, area.TextHeight);
        long long text = 0, drawings = 0, clearDrawings = 0;
        for (const CWordFragment* fragment : CollectObjectsInRect(*content.WordFragments, component.GetRect())) {
            const CSRect& rect = fragment->GetRect();
            if (!Contains(around, rect))
                continue;
            if (fragment->TextQuality >= limits.Text) {
                text += GetArea(rect);
            } else if (std::max(rect.Width(), rect.Height()) >= area.TextHeight) {
                drawings += GetArea(rect);
                if (fragment->TextQuality <= limits.MaxClearDrawing)
                    clearDrawings += GetArea(rect);
            }
        }
        return drawings > 0 && text <= limits.MaxTextShare * clearDrawings;
    }

    const CChartsArea& area;
    const CPageContent& content;
    const CTextLimits& limits;
};

}

CCharts FindGraphicChartHypotheses(const CChartsArea& area, Vtl::CArray<const CRasterComponent*> bigComponents)
{
    const CDrawingsExpert expert(area);
    CCharts charts;
    for (const CWordFragment* fragment : CollectObjectsInRect(*area.GetContent().WordFragments, area.Rect)) {
        if (expert.IsDrawing(*fragment) && area.Contains(fragment->GetRect())) {
            charts.Add(new CGraphicChart);
            charts.back()->AddObject(fragment);
        }
    }

    // Of components that overlap each other the smallest one is taken, and none inside a drawing that is there already.
    Vtl::QuickSort(
        bigComponents, [](const auto* a, const auto* b) { return GetArea(a->GetRect()) < GetArea(b->GetRect()); });
    CCharts fromComponents;
    for (const CRasterComponent* component : bigComponents) {
        const CSRect& rect = component->GetRect();
        const bool isTaken =
            std::ranges::any_of(charts, [&](const auto& chart) { return Contains(chart->GetRect(), rect); }) ||
            std::ranges::any_of(fromComponents, [&](const auto& chart) { return Intersects(chart->GetRect(), rect); });
        if (!isTaken && area.Contains(rect) && expert.IsDrawing(*component)) {
            fromComponents.Add(new CGraphicChart);
            fromComponents.back()->SetRect(rect);
        }
    }
    charts.AppendArray(fromComponents);
    return charts;
}

}
