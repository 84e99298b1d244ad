#include "Charts/AxisLocator.h"

#include "Charts/SideDistance.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

#include <climits>
#include <ranges>

// Numbers along an axis often make no line of text, or stand too far apart for one. So single words are taken that
// stand about as far from the chart as the nearest of them, unless they are a part of running text that only passes by.

namespace Velmora {

namespace {

// The mean over the words that are at most so far from the side, good ones first.
int getMeanDistance(const CWords& words, const CSRect& chart, TSide side, int maxDistance)
{
    long long sum = 0, weights = 0;
    for (const CWordFragment* word : words) {
        const int distance = GetNearDistance(chart, side, word->GetRect());
        if (distance <= maxDistance) {
            const long long weight = Vtl::RoundDiv(word->TextQuality.Value(), 256) + 1;
            sum += weight * distance;
            weights += weight;
        }
    }
    return static_cast<int>(Vtl::RoundDiv(sum, weights));
}

// Leaves the words that stand in one row, or column, with the nearest one, and returns its distance from the chart.
// There are none if the nearest word is too far away; those that touch the chart don't tell where the row is.
int keepNearestRow(CWords& words, const CSRect& chart, TSide side, int maxDistance, int textHeight)
{
    int nearest = INT_MAX;
    for (const CWordFragment* word : words) {
        const int distance = GetNearDistance(chart, side, word->GetRect());
        if (distance > 0)
            nearest = std::min(nearest, distance);
    }
    if (nearest > maxDistance) {
        words.clear();
        return 0;
    }
    const int mean = getMeanDistance(words, chart, side, nearest + textHeight);
    // Numbers beside a vertical axis differ in length, those under a horizontal one only in height.
    const int depth = IsVerticalSide(side) ? 2 * textHeight : textHeight;
    std::erase_if(words, [&](const CWordFragment* word) {
        return GetNearDistance(chart, side, word->GetRect()) > mean + depth / 2 ||
               GetFarDistance(chart, side, word->GetRect()) > mean + depth;
    });
    return mean;
}

bool addWords(CChart& chart, const CWords& words)
{
    bool wasAdded = false;
    for (const CWordFragment* word : words)
        wasAdded |= chart.AddTextLine(word);
    return wasAdded;
}

}

bool CAxisLocator::LocateVertAxisTexts(CChart& chart, bool isLeft) const
{
    const TSide side = isLeft ? S_Left : S_Right;
    const CSRect rect = chart.GetRect();
    const CSRect strip = getStrip(rect, side, 2 * area.TextHeight);
    CWords words = collectWords(strip);
    std::erase_if(words,
        [&](const CWordFragment* word) { return GetArea(word->GetRect() & strip) < GetArea(word->GetRect()) / 2; });
    keepNearestRow(words, rect, side, strip.Width(), area.TextHeight);
    return !isPartOfLongLine(GetBoundingRect(words), rect) && addWords(chart, words);
}

bool CAxisLocator::LocateHorzAxisTexts(CChart& chart, bool isTop) const
{
    const TSide side = isTop ? S_Top : S_Bottom;
    const CSRect rect = chart.GetRect();
    const int reach = 2 * (chart.GetTextHeight() != -1 ? chart.GetTextHeight() : area.TextHeight);
    CSRect strip = getStrip(Inflated(rect, area.TextHeight, 0), side, reach);
    if (options.StopAtSeparators)
        strip = cutAtSeparators(strip, side);
    CWords words = collectWords(strip);
    const int distance = keepNearestRow(words, rect, side, reach - 1, area.TextHeight);
    return !isPartOfOtherText(GetBoundingRect(words), distance, rect, side) && addWords(chart, words);
}

// What lies beside the rectangle, at most so far from it, and in the area.
CSRect CAxisLocator::getStrip(const CSRect& rect, TSide side, int reach) const
{
    const int own = GetSideCoordinate(rect, side), limit = GetSideCoordinate(area.Rect, side);
    return area.Rect &
           GetStripBeside(rect, side, IsStartSide(side) ? std::max(own - reach, limit) : std::min(own + reach, limit));
}

CSRect CAxisLocator::cutAtSeparators(const CSRect& strip, TSide side) const
{
    CSInterval rows = GetRows(strip);
    for (const CSeparatorVariant rule : CollectSeparatorVariantsInRect(area.GetContent(), strip, false, SK_Visible)) {
        const CSInterval rowsOfRule = GetRows(rule.GetRect());
        if (Contains(rows, rowsOfRule) && GetHorzOverlap(strip, rule.GetRect()) >= 2 * strip.Width() / 3)
            (side == S_Top ? rows.start : rows.end) = side == S_Top ? rowsOfRule.end : rowsOfRule.start;
    }
    return ReplaceAcross(strip, false, rows.start, rows.end);
}

// Those that may be numbers or letters of an axis.
CWords CAxisLocator::collectWords(const CSRect& strip) const
{
    const CQuality minQuality(128);
    CWords words = CollectObjectsInRect(*area.GetContent().WordFragments, strip);
    std::erase_if(words, [&](const CWordFragment* word) {
        const CSRect& rect = word->GetRect();
        return word->TextQuality < minQuality || std::max(rect.Width(), rect.Height()) < area.TextHeight / 4 ||
               !RegionContains(*area.Region, *word);
    });
    return words;
}

CLines CAxisLocator::collectLines(const CSRect& rect) const
{
    return area.Lines != nullptr ? CollectObjectsInRect(*area.Lines, rect) : CLines();
}

bool CAxisLocator::isPartOfLongLine(const CSRect& words, const CSRect& chart) const
{
    return std::ranges::any_of(collectLines(words), [&](const CLineFragment* line) {
        const CSRect& rect = line->GetRect();
        return !line->IsVertical && !Contains(words | chart, rect) && rect.Width() >= 10 * rect.Height();
    });
}

// Whether the words above or below the chart belong to its caption, or to text that isn't about it.
bool CAxisLocator::isPartOfOtherText(const CSRect& words, int distance, const CSRect& chart, TSide side) const
{
    CLines lines = collectLines(getStrip(chart, side, 3 * distance));
    std::erase_if(
        lines, [](const CLineFragment* line) { return line->GetRect().Width() < 3 * line->GetRect().Height(); });
    if (lines.empty())
        return false;

    const auto getGapToChart = [&](const CLineFragment* line) { return GetVertGap(line->GetRect(), chart); };
    // Of equally near lines the last one.
    const CLineFragment& nearest = **std::ranges::min_element(lines | std::views::reverse, {}, getGapToChart);
    const CSRect& rect = nearest.GetRect();
    const int gap = getGapToChart(&nearest);
    if (gap > distance)
        return false;
    if (rect.left + 3 * area.TextHeight < chart.left || rect.right - 3 * area.TextHeight > chart.right)
        return true;
    const bool isNearerToOtherLine = std::ranges::any_of(lines, [&](const CLineFragment* line) {
        return !Intersects(GetRows(line->GetRect()), GetRows(rect)) && GetVertGap(line->GetRect(), rect) < gap;
    });
    return isNearerToOtherLine || (Contains(Inflated(rect, area.GetPixels(1), 0), words) && isCaption(nearest, chart));
}

// A long line of good text close to the chart, whose words stand as close as in running text.
bool CAxisLocator::isCaption(const CLineFragment& line, const CSRect& chart) const
{
    const auto getLongerSide = [](const CSRect& rect) { return std::max(rect.Width(), rect.Height()); };
    const CSRect& rect = line.GetRect();
    if (3 * getLongerSide(rect) < 2 * getLongerSide(chart) || line.GetTextQuality() < CQuality(716) ||
        GetVertGap(rect, chart) >= area.TextHeight)
        return false;
    int proportions = 0; // widths of all words for a height of 1
    for (const auto& word : line.GetWordFragments())
        proportions += word->GetRect().Width() / word->GetRect().Height();
    const int height = line.HasKernel() ? line.GetKernelHeight() : rect.Height();
    return proportions == 0 || 5 * rect.Width() < 6 * height * proportions;
}

CAxisLines CAxisLocator::FindAxisLines(const CSRect& chart) const
{
    CAxisLines lines{findLeftAxis(chart), findHorzAxis(chart, true), findHorzAxis(chart, false)};
    const auto isLeftNearer = [&](const CBlackSeparator* horizontal) {
        return GetHorzGap(lines.Left->GetRect(), chart) <= GetVertGap(horizontal->GetRect(), chart);
    };
    // Axes that meet belong together. Of others only the nearest is sure.
    if (isCorner(lines.Bottom, lines.Left)) {
        lines.Top = nullptr;
    } else if (isCorner(lines.Top, lines.Left)) {
        lines.Bottom = nullptr;
    } else {
        for (const CBlackSeparator** horizontal : {&lines.Bottom, &lines.Top}) {
            if (*horizontal != nullptr && lines.Left != nullptr)
                (isLeftNearer(*horizontal) ? *horizontal : lines.Left) = nullptr;
        }
    }
    if (lines.Bottom != nullptr)
        lines.Top = nullptr;
    return lines;
}

// Those close enough to be an axis that lie wholly in the area.
Vtl::CArray<const CBlackSeparator*> CAxisLocator::collectRules(const CSRect& chart, bool isVertical) const
{
    const int reach = std::max(2 * area.TextHeight, area.GetResolution() / 30) + 2;
    auto rules = CollectObjectsInRect(*area.GetContent().BlackSeparators[isVertical], Inflated(chart, reach, reach));
    std::erase_if(rules, [&](const auto* rule) { return !Contains(area.Rect, rule->GetRect()); });
    return rules;
}

// The rule that runs along the whole left side, as far to the right as possible.
const CBlackSeparator* CAxisLocator::findLeftAxis(const CSRect& chart) const
{
    const int tolerance = std::max(area.GetResolution() / 30, 1);
    const CBlackSeparator* best = nullptr;
    int bestDistance = area.TextHeight + 1;
    for (const CBlackSeparator* rule : collectRules(chart, true)) {
        const CSRect& rect = rule->GetRect();
        const int distance = chart.left - GetCenterX(rect);
        if (rect.top <= chart.top + tolerance && rect.bottom >= chart.bottom - tolerance && -distance <= rect.Width() &&
            rect.Height() <= 16 * chart.Height() && distance < bestDistance) {
            best = rule;
            bestDistance = distance;
        }
    }
    return best;
}

// The nearest rule that runs along the whole top or bottom side, and not much farther.
const CBlackSeparator* CAxisLocator::findHorzAxis(const CSRect& chart, bool isTop) const
{
    const int tolerance = std::max(area.GetResolution() / 30, 1);
    const CBlackSeparator* best = nullptr;
    int bestDistance = 2 * area.TextHeight + 1;
    for (const CBlackSeparator* rule : collectRules(chart, false)) {
        const CSRect& rect = rule->GetRect();
        const int center = GetCenterY(rect), overhang = rect.Width() - chart.Width();
        const int distance = std::max(GetDistanceOutside(chart, isTop ? S_Top : S_Bottom, center), 0);
        if ((center < GetCenterY(chart)) == isTop && rect.left <= chart.left + tolerance &&
            rect.right >= chart.right - tolerance && overhang <= std::min(area.GetResolution(), chart.Width()) &&
            distance < bestDistance) {
            best = rule;
            bestDistance = distance;
        }
    }
    return best;
}

// Whether the left end of the horizontal line meets an end of the vertical one.
bool CAxisLocator::isCorner(const CBlackSeparator* horizontal, const CBlackSeparator* vertical) const
{
    if (horizontal == nullptr || vertical == nullptr)
        return false;
    const CSRect &row = horizontal->GetRect(), &column = vertical->GetRect();
    const int end = row.top < GetCenterY(column) ? column.top : column.bottom;
    const int tolerance = area.GetPixels(5);
    return std::abs(row.left - GetCenterX(column)) <= tolerance && std::abs(GetCenterY(row) - end) < tolerance;
}

}
