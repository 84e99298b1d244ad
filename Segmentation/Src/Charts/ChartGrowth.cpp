// The chart looks a little beyond its sides, takes in what belongs to it there, and looks again from its new sides.
// Rules and loose words belong to it when they touch it, or almost touch something that it consists of. A line of text
// may stand farther off, but must be short of company: a column of lines is text beside the chart.

#include "Charts/ChartGrowth.h"

#include "Platform/Document/ObjectsExtraction.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// What the outer rectangle has beyond the inner one, which lies in it or is empty. The corners belong to two strips.
Vtl::CArray<CSRect> getStripsAround(const CSRect& inner, const CSRect& outer)
{
    if (inner.IsEmpty())
        return {outer};
    Vtl::CArray<CSRect> strips = {
        {outer.left, outer.top, outer.right, inner.top},
        {outer.left, inner.bottom, outer.right, outer.bottom},
        {outer.left, outer.top, inner.left, outer.bottom},
        {inner.right, outer.top, outer.right, outer.bottom},
    };
    std::erase_if(strips, [](const CSRect& strip) { return strip.IsEmpty(); });
    return strips;
}

class CChartGrowth {
public:
    CChartGrowth(CChart& chart, const CChartsArea& area, const CChartGrowthRules& rules)
        : chart(chart), area(area), content(area.GetContent()), rules(rules), textHeight(area.TextHeight)
    {
    }

    // Only what lies in the strips can be new.
    void TakeTexts(const Vtl::CArray<CSRect>& strips);
    void TakeSeparators(const CSRect& place);

private:
    bool isChartText(const CLineFragment& line) const;
    bool canAddLine(const CLineFragment& line) const;
    bool hasFewLinesBeyond(const CLineFragment& line) const;
    int countLinesBeyond(const CLineFragment& line, TSide side) const;
    bool canAddWord(const CWordFragment& word) const;
    bool coversOtherText(const CWordFragment& picture) const;
    bool touchesChart(const CSRect& rect) const;
    template<class T>
    bool hasObjectBeside(const CSRect& rect, int distance) const;
    template<class T>
    void takeSeparators(const Vtl::CPtr<T> (&separators)[2], const CSRect& place);

    CChart& chart;
    const CChartsArea& area;
    const CPageContent& content;
    const CChartGrowthRules& rules;
    const int textHeight;
};

void CChartGrowth::TakeTexts(const Vtl::CArray<CSRect>& strips)
{
    CLines lines;
    if (area.Lines != nullptr) {
        for (const CSRect& strip : strips)
            lines.AppendArray(CollectObjectsInRect(*area.Lines, strip));
    }
    std::erase_if(lines, [&](const CLineFragment* line) { return !isChartText(*line); });
    Vtl::CHashTable<const CWordFragment*> wordsOfLines;
    for (const CLineFragment* line : lines) {
        for (const auto& word : line->GetWordFragments())
            wordsOfLines.Add(word);
        if (!chart.ContainsLine(line) && canAddLine(*line))
            chart.AddLine(line);
    }

    for (const CSRect& strip : strips) {
        CWords words = CollectObjectsInRect(*content.WordFragments, strip);
        std::erase_if(words, [&](const CWordFragment* word) {
            return (word->HasShape() && !word->OwnRegion->IntersectsRect(strip)) || chart.HasObject(word) ||
                   wordsOfLines.Has(word) || !canAddWord(*word);
        });
        chart.AddObjects(words);
    }
}

// Lines of good text, near the usual height; many strokes speak for text, too.
bool CChartGrowth::isChartText(const CLineFragment& line) const
{
    constexpr CQuality minQuality(512), offHeight(896), manyStrokes(128);
    const int height = line.GetRect().Height();
    const CQuality heightQuality = CalculateAscendingQuality(height, 0, textHeight / 2) *
                                   CalculateDescendingQuality(height, 2 * textHeight, 8 * textHeight);
    int width = 0, runs = 0;
    for (const auto& word : line.GetWordFragments()) {
        if (word->RasterInfo != nullptr) {
            width += word->GetRect().Width();
            runs += word->RasterInfo->VertRuns;
        }
    }
    const CQuality quality =
        line.GetTextQuality() * line.GetWordFragmentsPositionQuality() * (heightQuality | offHeight);
    return (quality | CalculateAscendingQuality(runs, width, 5 * width / 4) * manyStrokes) >= minQuality;
}

bool CChartGrowth::canAddLine(const CLineFragment& line) const
{
    const CSRect& rect = line.GetRect();
    if (!area.Contains(rect) || !rules.CanAddLine(line))
        return false;
    if (Intersects(rect, chart.GetRect()))
        return true;
    const int distance = std::max(area.GetPixels(12), 2 * textHeight);
    return (hasObjectBeside<CBlackSeparator>(rect, distance) || hasObjectBeside<CWordFragment>(rect, distance) ||
               hasObjectBeside<CDottedSeparator>(rect, distance)) &&
           hasFewLinesBeyond(line);
}

template<class T>
bool CChartGrowth::hasObjectBeside(const CSRect& rect, int distance) const
{
    const CSRect reach = Inflated(rect, distance, 0);
    return std::ranges::any_of(
        chart.GetObjects<T>(), [&](const T* object) { return Intersects(object->GetRect(), reach); });
}

constexpr int maxLinesBeyond = 3;

bool CChartGrowth::hasFewLinesBeyond(const CLineFragment& line) const
{
    const TSide start = line.IsVertical ? S_Left : S_Top;
    return countLinesBeyond(line, start) + countLinesBeyond(line, GetOppositeSide(start)) <= maxLinesBeyond;
}

// Those that stand in one column with the line, each near the one before it. It stops counting when they are too many.
int CChartGrowth::countLinesBeyond(const CLineFragment& line, TSide side) const
{
    const int step = std::max(area.GetPixels(16), 2 * textHeight) * (IsStartSide(side) ? -1 : 1);
    const auto isBeyond = [&](int a, int b) { return IsStartSide(side) ? a < b : a > b; };
    const auto isOfColumn = [&](const CLineFragment* other, int end) {
        const CSRect& rect = other->GetRect();
        const CSInterval across = GetExtentAcross(rect, line.IsVertical);
        const CSInterval own = GetExtentAcross(line.GetRect(), line.IsVertical);
        const int tolerance = across.Length() / 3;
        const bool isInSameRow = across.end > own.start + tolerance && across.start < own.end - tolerance;
        return other != &line && other->IsVertical == line.IsVertical && !isInSameRow &&
               Intersects(GetExtentAlong(rect, line.IsVertical), GetExtentAlong(line.GetRect(), line.IsVertical)) &&
               !isBeyond(GetCenter(across), end + step) && !Intersects(rect, chart.GetRect());
    };

    int count = 0;
    CSRect last = line.GetRect();
    while (count <= maxLinesBeyond) {
        const int end = GetSideCoordinate(last, side) + step;
        if (!isBeyond(GetSideCoordinate(area.Rect, side), end))
            break;
        CLines lines = CollectObjectsInRect(*area.Lines, GetStripBeside(last, side, end));
        std::erase_if(lines, [&](const CLineFragment* other) { return !isOfColumn(other, end); });
        if (lines.empty())
            break;
        count += lines.Size();
        last = GetBoundingRect(lines);
    }
    return count;
}

bool CChartGrowth::canAddWord(const CWordFragment& word) const
{
    const CQuality textQuality(area.IsSpecialLanguage() ? 682 : 943);
    return word.TextQuality < textQuality && area.Contains(word.GetRect()) && touchesChart(word.GetRect()) &&
           (chart.GetType() != CT_Bar || !word.IsXPicture() || !coversOtherText(word));
}

// Whether text that has nothing to do with the chart lies on a picture of the source document.
bool CChartGrowth::coversOtherText(const CWordFragment& picture) const
{
    constexpr CQuality sureText(768);
    return area.Lines == nullptr ||
           std::ranges::any_of(CollectObjectsInRect(*area.Lines, picture.GetRect()), [&](const CLineFragment* line) {
               return Contains(picture.GetRect(), line->GetRect()) && line->GetTextQuality() >= sureText &&
                      !Intersects(line->GetRect(), chart.GetRect());
           });
}

bool CChartGrowth::touchesChart(const CSRect& rect) const
{
    return Intersects(Inflated(rect, textHeight / 8, textHeight / 8), chart.GetRect()) || rules.HasContentNear(rect);
}

void CChartGrowth::TakeSeparators(const CSRect& place)
{
    takeSeparators(content.BlackSeparators, place);
    takeSeparators(content.DottedSeparators, place);
}

template<class T>
void CChartGrowth::takeSeparators(const Vtl::CPtr<T> (&separators)[2], const CSRect& place)
{
    auto found = CollectObjectsInRect(*separators[0], place);
    found.AppendArray(CollectObjectsInRect(*separators[1], place));
    std::erase_if(found, [&](const auto* separator) {
        return chart.HasObject(separator) || !area.Contains(separator->GetRect()) ||
               !touchesChart(separator->GetRect());
    });
    chart.AddObjects(found);
}

}

bool GrowChart(CChart& chart, const CChartsArea& area, const CChartGrowthRules& rules)
{
    const int reach = area.GetPixels(1) + 1;
    const CSRect original = chart.GetRect();
    CChartGrowth growth(chart, area, rules);
    CSRect searched, last;
    do {
        last = chart.GetRect();
        const CSRect place = Inflated(last, reach, reach);
        growth.TakeTexts(getStripsAround(searched, place));
        growth.TakeSeparators(place);
        // Texts don't belong to the chart for the mere reason that a long rule has enclosed them.
        searched = place | chart.GetRect();
    } while (chart.GetRect() != last);
    return chart.GetRect() != original;
}

}
