#include "Charts/AxisLocator.h"
#include "Charts/SideDistance.h"
#include "Platform/Vantle/Sort.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Statistics.h"

// The text beside a chart is cut into groups, going outwards: at the gaps that are much wider than usual, or else at
// all. The nearest group may be a scale: several numbers in one row that reaches along the axis. Behind it, or in its
// place, may stand a title, which is short and in the middle of the axis or farther along.

namespace Velmora {

namespace {

class CTextsBesideChart {
public:
    CTextsBesideChart(const CSRect& chart, TSide side, int textHeight)
        : chart(chart), side(side), isVertical(IsVerticalSide(side)), textHeight(textHeight)
    {
    }

    // From the chart outwards.
    Vtl::CArray<CLines> Group(CLines lines) const
    {
        Vtl::QuickSort(lines, [&](const auto* a, const auto* b) { return getDistance(*a) < getDistance(*b); });
        const Vtl::CArray<int> limits = chooseGapLimits(lines);
        Vtl::CArray<CLines> groups;
        for (int i = 0; i < lines.Size(); ++i) {
            const int limitsPassed = groups.Size() - 1;
            if (i == 0 || (limitsPassed < limits.Size() && areApart(*lines[i - 1], *lines[i]) &&
                              getGap(*lines[i - 1], *lines[i]) >= limits[limitsPassed]))
                groups.emplace_back();
            groups.back().Add(lines[i]);
        }
        return groups;
    }

    bool IsScale(const CLines& group) const
    {
        const CSRect rect = GetBoundingRect(group);
        const int length = getAlong(rect).Length(), chartLength = getAlong(chart).Length();
        const bool beginsWithAxis =
            isVertical ? rect.bottom <= chart.bottom + textHeight : rect.left >= chart.left - textHeight;
        return hasSeveralTexts(group) && length > (chartLength + 1) / 2 && length <= chartLength + textHeight &&
               GetNearDistance(chart, side, rect) < textHeight && beginsWithAxis && isOneRow(group);
    }

    bool IsTitle(const CLines& group) const
    {
        const CSRect rect = GetBoundingRect(group);
        const int length = getAlong(rect).Length();
        const bool isInMiddleOrBehind = isVertical || rect.left + length / 2 >= GetCenterX(chart);
        return length < (getAlong(chart).Length() + 1) / 2 && length >= getAcross(rect).Length() &&
               GetNearDistance(chart, side, rect) < 4 * textHeight && isInMiddleOrBehind &&
               Intersects(getAlong(rect), getAlong(chart));
    }

private:
    CSInterval getAlong(const CSRect& rect) const { return GetExtentAlong(rect, isVertical); }
    CSInterval getAcross(const CSRect& rect) const { return GetExtentAcross(rect, isVertical); }
    int getDistance(const CLineFragment& line) const { return GetNearDistance(chart, side, line.GetRect()); }
    bool areApart(const CLineFragment& a, const CLineFragment& b) const
    {
        return GetOverlap(getAcross(a.GetRect()), getAcross(b.GetRect())) == 0;
    }
    int getGap(const CLineFragment& a, const CLineFragment& b) const
    {
        return GetGap(getAcross(a.GetRect()), getAcross(b.GetRect()));
    }
    bool isOneRow(const CLines& group) const
    {
        return std::ranges::adjacent_find(group, [&](auto* a, auto* b) { return areApart(*a, *b); }) == group.end();
    }

    // The numbers along an axis may have been read as one line. They stand farther apart than words do.
    bool hasSeveralTexts(const CLines& group) const
    {
        const auto& words = group[0]->GetWordFragments();
        const int minGap = getAcross(group[0]->GetRect()).Length() / 2;
        return group.Size() > 1 || (words.Size() > 1 && std::ranges::adjacent_find(words, [&](auto& a, auto& b) {
            return GetGap(getAlong(a->GetRect()), getAlong(b->GetRect())) < minGap;
        }) == words.end());
    }

    // How wide the gap must be that ends the first group, the second and so on.
    Vtl::CArray<int> chooseGapLimits(const CLines& lines) const
    {
        Vtl::CArray<int> gaps;
        for (int i = 1; i < lines.Size(); ++i) {
            const int gap = getGap(*lines[i - 1], *lines[i]);
            if (areApart(*lines[i - 1], *lines[i]) && gap <= 4 * textHeight)
                gaps.Add(gap);
        }
        if (gaps.empty())
            return {};
        Vtl::CArray<int> wideGaps = gaps;
        std::erase_if(wideGaps, [limit = 2 * GetMedian(gaps)](int gap) { return gap <= limit; });
        const auto widerThanFirst = std::ranges::count_if(gaps, [&](int gap) { return gap > gaps[0]; });
        return !wideGaps.empty() && 4 * widerThanFirst <= gaps.Size() ? wideGaps : Vtl::CArray<int>(gaps.size(), 0);
    }

    const CSRect chart;
    const TSide side;
    const bool isVertical;
    const int textHeight;
};

CChartAxisText createText(const CLines& lines)
{
    CChartAxisText text;
    for (const CLineFragment* line : lines)
        text.AddLine(line);
    return text;
}

}

bool CAxisLocator::AssignAxisTexts(CGraphicChart& chart) const
{
    // All are found before any is added, which would change the sides of the chart.
    struct CSideTexts {
        TSide Side;
        CChartAxisText Scale, Title;
    };
    Vtl::CArray<CSideTexts> texts;
    for (const TSide side : {S_Bottom, S_Top, S_Right, S_Left}) {
        const CTextsBesideChart beside(chart.GetRect(), side, area.TextHeight);
        const Vtl::CArray<CLines> groups = beside.Group(collectLinesBeside(chart, side));
        CSideTexts& found = texts.emplace_back(side);
        int next = 0;
        if (!groups.empty() && beside.IsScale(groups[0]))
            found.Scale = createText(groups[next++]);
        if (next < groups.Size() && beside.IsTitle(groups[next]))
            found.Title = createText(groups[next]);
    }

    bool isComplete = true;
    for (const auto& [side, scale, title] : texts) {
        for (const auto& line : scale.Lines)
            chart.AddLine(line);
        // What stands above or below may also be a caption, so only the search for loose words decides on it.
        if (IsVerticalSide(side)) {
            for (const auto& line : title.Lines)
                chart.AddLine(line);
        }
        isComplete &= !scale.Lines.empty() && !title.Lines.empty();
        chart.SetAxisTexts(side, scale, title);
    }
    return isComplete;
}

// The lines that stick out of the chart on this side. Where it has an axis, a long rule behind that ends the search.
CLines CAxisLocator::collectLinesBeside(const CGraphicChart& chart, TSide side) const
{
    const CSRect& rect = chart.GetRect();
    const bool isVertical = IsVerticalSide(side);
    const CSInterval along = GetExtentAlong(rect, isVertical), across = GetExtentAcross(rect, isVertical);
    const CSRect base = InflatedAlong(rect, isVertical, along.Length() / 3, 0);
    int reach = INT16_MAX;
    if (isVertical ? chart.GetAxes().HasVertAxis() : chart.GetAxes().HasHorzAxis()) {
        for (const auto* rule :
            CollectObjectsInRect(*area.GetContent().BlackSeparators[isVertical], getStrip(base, side, reach))) {
            const CSRect& ruleRect = rule->GetRect();
            if (GetGap(GetExtentAcross(ruleRect, isVertical), across) >= area.TextHeight / 2 &&
                GetOverlap(GetExtentAlong(ruleRect, isVertical), along) > 3 * along.Length() / 4)
                reach = std::min(reach, GetNearDistance(rect, side, ruleRect));
        }
    }
    CLines lines = collectLines(getStrip(base, side, reach));
    std::erase_if(lines, [&](const CLineFragment* line) {
        return !area.Contains(line->GetRect()) || GetFarDistance(rect, side, line->GetRect()) <= 0 ||
               !Intersects(GetExtentAlong(line->GetRect(), isVertical), along);
    });
    return lines;
}

}
