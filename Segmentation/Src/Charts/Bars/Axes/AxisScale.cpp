#include "Charts/Bars/Axes/AxisScale.h"

#include "Platform/Document/ObjectsExtraction.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

// A drawn axis has its labels close beside its line, along its whole length. Without a line there is a white gap
// between bars and labels, and how far these reach along it is found by trying: the window grows while that brings in
// more of the bars or more labels, and shrinks again by half steps when it has grown into something else.

namespace Velmora {

namespace {

// Lying bars that grow to the right have their names on the left.
bool hasCategoryLabels(const CAxisSearch& search, const CAxisHypothesis& axis)
{
    return axis.Side == S_Left && search.Chart.IsHorizontal() && search.Chart.GrowsForward();
}

CChartAxisText readScale(const CAxisSearch& search, const CAxisHypothesis& axis, const CSRect& window)
{
    return hasCategoryLabels(search, axis) ? ReadCategoryLabels(search, axis, window)
                                           : ReadNumericScale(search, axis, window);
}

CChartAxisText readBesideLine(const CAxisSearch& search, const CAxisHypothesis& axis)
{
    const int depth = (axis.IsVertical() ? 5 : 3) * search.Area.TextHeight / 2;
    const CSInterval across = GetOuterInterval(axis.Side, axis.GetOuterEdge(), depth);
    return readScale(search, axis, MakeRect(axis.Along, across, axis.IsVertical()) & search.Area.Rect);
}

// Moves the start or the end of the window along the axis.
CChartAxisText readBestWindow(
    const CAxisSearch& search, const CAxisHypothesis& axis, const CSRect& firstWindow, bool movesStart)
{
    const bool isVertical = axis.IsVertical();
    const int minLength = GetExtentAlong(firstWindow, isVertical).Length();
    const int minStep = search.Area.GetPixels(1);

    CChartAxisText best;
    std::pair bestScore(0, 0); // how much of the bars it covers, then the number of labels
    int step = minLength;
    bool hasOverrun = false;
    for (CSRect window = firstWindow; GetExtentAlong(window, isVertical).Length() >= minLength;) {
        CChartAxisText text = readScale(search, axis, window);
        const std::pair score(
            GetOverlap(GetExtentAlong(text.Rect, isVertical), GetExtentAlong(search.BarsRect, isVertical)),
            text.Lines.Size() + text.WordFragments.Size());
        const bool isBetter = score > bestScore;
        if (!isBetter && score == bestScore && score.second > 0)
            break;
        if (isBetter) {
            best = std::move(text);
            bestScore = score;
        } else {
            hasOverrun = true;
        }
        if (hasOverrun && (step /= 2) <= minStep)
            break;

        const CSInterval along = GetExtentAlong(window, isVertical);
        const int move = isBetter == movesStart ? -step : step;
        const CSInterval moved =
            movesStart ? CSInterval(along.start + move, along.end) : CSInterval(along.start, along.end + move);
        const CSRect next = MakeRect(moved, GetExtentAcross(window, isVertical), isVertical) & search.Area.Rect;
        if (next == window)
            break;
        window = next;
    }
    return best;
}

CChartAxisText readAroundGap(const CAxisSearch& search, const CAxisHypothesis& axis)
{
    const int textHeight = search.Area.TextHeight;
    const int depth = axis.Across.Length() / 2 + (hasCategoryLabels(search, axis) ? 4 * textHeight : textHeight / 2);
    const CSRect window = MakeRect(GetExtentAlong(search.Chart.GetRect() | search.BarsRect, axis.IsVertical()),
                              GetOuterInterval(axis.Side, GetCenter(axis.Across), depth), axis.IsVertical()) &
                          search.Area.Rect;
    // The scale of a value axis begins at the base line and goes on with the bars.
    const bool growsForward = search.Chart.GrowsForward();
    CChartAxisText scale;
    if (!axis.IsValueAxis || !growsForward)
        scale.Add(readBestWindow(search, axis, window, true));
    if (!axis.IsValueAxis || growsForward)
        scale.Add(readBestWindow(search, axis, window, false));
    return scale;
}

// Whole lines take the place of their words.
void addLines(const CAxisSearch& search, CChartAxisText& scale)
{
    constexpr CQuality minQuality(512);
    if (search.Area.Lines == nullptr)
        return;
    for (const CLineFragment* line : CollectObjectsInRect(*search.Area.Lines, scale.Rect)) {
        if (Contains(search.Area.Rect, line->GetRect()) && line->GetTextQuality() >= minQuality)
            scale.AddLine(line);
    }
}

bool fitsBars(const CAxisSearch& search, const CAxisHypothesis& axis, const CSRect& scale)
{
    const CSInterval along = GetExtentAlong(scale, axis.IsVertical());
    const CSInterval bars = GetExtentAlong(search.BarsRect, axis.IsVertical());
    if (2 * GetOverlap(along, bars) < bars.Length() && along.Length() < search.Chart.GetBarWidth() + bars.Length())
        return false;
    if (!axis.IsVertical() || hasCategoryLabels(search, axis))
        return true;
    return scale.Width() <= (axis.IsValueAxis ? 10 : 16) * search.Area.TextHeight;
}

// The words that continue a row of labels to the left and to the right, at about the same distances.
CWords findNextLabels(const CAxisSearch& search, const CChartAxisText& scale)
{
    const int textHeight = search.Area.TextHeight;
    CIntervals labels;
    for (const auto& line : scale.Lines)
        labels.Add(GetColumns(line->GetRect()));
    for (const auto& word : scale.WordFragments)
        labels.Add(GetColumns(word->GetRect()));
    IntervalsSortAndUniteClose(labels, 0);
    const int count = labels.Size();
    if (count < 2 || scale.Rect.Height() > 3 * textHeight)
        return {};
    const int labelsLength = IntervalsTotalLength(labels);
    const int gap = (scale.Rect.Width() - labelsLength) / (count - 1), length = labelsLength / count;

    const auto getPlace = [&](int reach) { return Inflated(scale.Rect, reach, textHeight / 2) & search.Area.Rect; };
    const auto findWords = [&](const CSRect& place) {
        CWords words = CollectObjectsInRect(*search.Area.GetContent().WordFragments, place);
        std::erase_if(words, [&](const CWordFragment* word) {
            return !Contains(search.Area.Rect, word->GetRect()) || Contains(scale.Rect, word->GetRect());
        });
        return words;
    };
    const auto findHigherWord = [](const CWords& words, const CSRect& place) {
        return std::ranges::find_if(
            words, [&](const CWordFragment* word) { return !Contains(GetRows(place), GetRows(word->GetRect())); });
    };

    const CSRect place = getPlace(gap + 2 * length);
    CWords words = findWords(place);
    std::erase_if(words, [&](const CWordFragment* word) {
        return 2 * GetOverlap(GetRows(word->GetRect()), GetRows(place)) < textHeight;
    });
    const auto higher = findHigherWord(words, place);
    if (higher == words.end())
        return words;
    // Something else stands there: what is nearer may be labels all the same.
    const int pitch = gap + length;
    if (GetHorzGap((*higher)->GetRect(), scale.Rect) <= pitch)
        return {};
    const CSRect nearPlace = getPlace(pitch);
    words = findWords(nearPlace);
    return findHigherWord(words, nearPlace) == words.end() ? words : CWords();
}

}

CChartAxisText FindAxisScale(const CAxisSearch& search, const CAxisHypothesis& axis)
{
    CChartAxisText scale = axis.HasLine ? readBesideLine(search, axis) : readAroundGap(search, axis);
    if (scale.Rect.IsEmpty())
        return {};
    addLines(search, scale);
    if (!fitsBars(search, axis, scale.Rect))
        return {};
    if (!axis.IsVertical()) {
        for (CWords next = findNextLabels(search, scale); !next.empty(); next = findNextLabels(search, scale)) {
            for (const CWordFragment* word : next)
                scale.AddWordFragment(word);
        }
    }
    return scale;
}

}
