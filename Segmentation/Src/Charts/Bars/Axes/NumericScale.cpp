/*
 * Picks from a window beside the bars the words that form the number scale of one axis, or gives
 * an empty text. The words are gathered first, then narrowed to one column where the axis is an
 * upright value axis, then to one usual height, and at last accepted or refused as a whole. Only
 * the geometry counts: what the words say is never looked at. The reader borrows the search and
 * the axis and lives for a single call.
 */
#include "Charts/Bars/Axes/AxisScale.h"
#include "Charts/Bars/Axes/TextBands.h"
#include "Charts/Bars/BarChartTools.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Statistics.h"

// Numbers along an axis are words of one height at regular distances, in one row or column, that don't reach across the
// axis. What looks so, but belongs to a paragraph, is none.

namespace Velmora {

namespace {

constexpr int minLabels = 3;

class CNumericScaleReader {
public:
    CNumericScaleReader(const CAxisSearch& search, const CAxisHypothesis& axis)
        : search(search),
          axis(axis),
          isSourceText(search.Area.IsSourceText()),
          heightTolerance(PointsToPixelsRational(
              axis.HasLine ? Vtl::rational(3, 2) : Vtl::rational(6, 5), search.Area.GetResolution())),
          point(search.Area.GetPixels(1))
    {
    }

    CChartAxisText Read(const CSRect& window) const;

private:
    CWords collectWords(const CSRect& window) const;
    bool areInParagraph(const CWords& words) const;
    void keepNearestColumn(CWords& words) const;
    CSInterval findUsualHeights(const CWords& words) const;
    bool isScale(const CWords& words, CSInterval heights) const;
    bool reachesIntoChart(const CSRect& label) const;
    bool isRegularRow(const CIntervals& labels, int height) const;
    bool isRegularColumn(const CIntervals& labels, CSInterval heights) const;
    bool keepsPitch(CSInterval label, CSInterval next, int pitch, int height) const;

    CSRect getRect(const CWordFragment* word) const
    {
        return isSourceText ? word->CalculateRoughKernelRect() : word->GetRect();
    }
    // Extents along the axis that are no farther apart than this count as one label.
    int getMaxLabelGap() const { return isSourceText ? 0 : point; } // inside of a label

    const CAxisSearch& search;
    const CAxisHypothesis& axis;
    const bool isSourceText;
    // In pixels, and looser for an axis with a drawn line: 3/2 point, which is 3 at 144 dpi,
    // against 6/5 without one. The smallest accepted word size grows with it, too.
    const int heightTolerance;
    const int point;
};

CChartAxisText CNumericScaleReader::Read(const CSRect& window) const
{
    CWords words = collectWords(window);
    // An empty list must end here, since keepNearestColumn takes the first or last column without
    // asking whether there is one.
    if (words.empty() || (search.Chart.IsHorizontal() && areInParagraph(words)))
        return {};
    // This comes before the heights are counted: taller text in a farther column could otherwise
    // decide the usual height, and the real labels would be erased.
    if (axis.IsValueAxis && axis.IsVertical())
        keepNearestColumn(words);
    const CSInterval heights = findUsualHeights(words);
    // The end is exclusive. An empty interval lets no word stay, so without a usual height there
    // is no scale.
    std::erase_if(words, [&](const CWordFragment* word) {
        const int height = getRect(word).Height();
        return height < heights.start || heights.end <= height;
    });
    CChartAxisText scale;
    // Counted again after the erasing. It also ensures that isRegularRow has a first label to
    // read.
    if (words.Size() >= minLabels && isScale(words, heights)) {
        for (const CWordFragment* word : words)
            scale.AddWordFragment(word);
    }
    return scale;
}

// Keeps words that are big enough in both directions and touch neither the bars nor a drawn axis
// line. Touching the region of the area is enough for a raster word, but in source text the word
// must also lie wholly inside the area's rectangle.
CWords CNumericScaleReader::collectWords(const CSRect& window) const
{
    const CChartsArea& area = search.Area;
    const int minSize = search.GetMinSizeFactor() * heightTolerance;
    CWords words = CollectObjectsInRect(*area.GetContent().WordFragments, window);
    std::erase_if(words, [&](const CWordFragment* word) {
        const CSRect rect = getRect(word);
        return !RegionIntersects(*area.Region, *word) || std::min(rect.Width(), rect.Height()) < minSize ||
               Intersects(rect, search.BarsRect) || (axis.HasLine && Intersects(rect, axis.GetRect())) ||
               (isSourceText && !Contains(area.Rect, rect));
    });
    return words;
}

// Whether several lines of text go on beyond the words, away from the chart.
bool CNumericScaleReader::areInParagraph(const CWords& words) const
{
    constexpr int maxOtherRows = 2;
    CSRect place;
    for (const CWordFragment* word : words)
        place |= getRect(word);
    const bool isAbove = IsStartSide(axis.Side);
    const CSInterval outside = GetOuterInterval(
        axis.Side, isAbove ? search.BarsRect.top : search.BarsRect.bottom, 20 * search.Area.TextHeight);
    CIntervals bands = FindTextBands(search, axis, MakeRect(GetColumns(place), outside, false));
    // The nearest band comes first. Above the chart that is the lowest one, hence the negated
    // start.
    std::ranges::sort(bands, {}, [&](CSInterval band) { return isAbove ? -band.start : band.start; });
    const auto band = std::ranges::find_if(bands, [&](CSInterval each) { return Contains(each, GetRows(place)); });
    if (band == bands.end())
        return false;
    const CSRect text = MakeRect(GetColumns(place), *band, false);
    // The lines may be null, but then FindTextBands gave no bands and the method has already
    // returned.
    const CIntervals rows = GetTextRows(search, CollectObjectsInRect(*search.Area.Lines, text), isSourceText);
    return std::ranges::count_if(rows, [&](CSInterval row) { return Contains(*band, row); }) > maxOtherRows;
}

void CNumericScaleReader::keepNearestColumn(CWords& words) const
{
    CIntervals columns;
    for (const CWordFragment* word : words)
        columns.Add(GetColumns(word->GetRect()));
    IntervalsSortAndUniteClose(columns, point);
    // On the start side the chart lies to the right of the words, so the last column is the
    // nearest; on the other side it is the first.
    const CSInterval nearest = IsStartSide(axis.Side) ? columns.back() : columns.front();
    std::erase_if(words, [&](const CWordFragment* word) { return !Intersects(GetColumns(word->GetRect()), nearest); });
}

// The greatest height that at least three words have, give or take the tolerance. Empty: there is none.
CSInterval CNumericScaleReader::findUsualHeights(const CWords& words) const
{
    // How many words have each height; the index is the height in pixels.
    Vtl::CArray<int> counts;
    for (const CWordFragment* word : words) {
        const int height = getRect(word).Height();
        if (height >= counts.Size())
            counts.SetSize(height + 1);
        ++counts[height];
    }
    CalculateWindowSums(counts, heightTolerance);
    const int height = FindPlateauCenter(counts, minLabels);
    // With a centre of 30 and a tolerance of 6, heights from 24 to 35 pass and 36 doesn't.
    return height < 0 ? CSInterval() : CSInterval(std::max(height - heightTolerance, 0), height + heightTolerance);
}

bool CNumericScaleReader::isScale(const CWords& words, CSInterval heights) const
{
    CIntervals labels;
    for (const CWordFragment* word : words) {
        const CSRect rect = getRect(word);
        // A single word that reaches too far refuses the whole scale; it isn't just left out.
        if (reachesIntoChart(rect))
            return false;
        labels.Add(GetExtentAlong(rect, axis.IsVertical()));
    }
    // There may be fewer labels than words afterwards: on a vertical axis, words side by side in
    // one row share their extent and become one label.
    IntervalsSortAndUniteClose(labels, getMaxLabelGap());
    return axis.IsVertical() ? isRegularColumn(labels, heights) : isRegularRow(labels, GetCenter(heights));
}

bool CNumericScaleReader::reachesIntoChart(const CSRect& label) const
{
    // On the start side, with the inner edge at 200 and a point of 4 pixels, a label that ends at
    // 204 passes and one that ends at 205 doesn't.
    const CSInterval across = GetExtentAcross(label, axis.IsVertical());
    return IsStartSide(axis.Side) ? across.end - axis.GetInnerEdge() > point
                                  : axis.GetInnerEdge() - across.start > point;
}

Vtl::CArray<int> getGapLengths(const CIntervals& labels)
{
    Vtl::CArray<int> lengths;
    for (const CSInterval gap : GetIntervalsGaps(labels))
        lengths.Add(gap.Length());
    return lengths;
}

bool CNumericScaleReader::isRegularRow(const CIntervals& labels, int height) const
{
    // Two labels are needed to have a gap at all. With a height of 30 and a median gap of 50, a
    // gap of 320 still passes and 321 refuses the row. Beside a drawn line the gaps don't matter.
    if (!axis.HasLine && labels.Size() >= 2) {
        const Vtl::CArray<int> gaps = getGapLengths(labels);
        if (std::ranges::max(gaps) > 4 * (height + GetMedian(gaps)))
            return false;
    }
    // In a frame the first label belongs to its corner.
    return !search.Chart.HasFrame() ||
           labels[0].start <= search.Chart.GetFrame().Box.Rect.left + getMaxLabelGap() + 2 * search.Area.TextHeight;
}

bool CNumericScaleReader::isRegularColumn(const CIntervals& labels, CSInterval heights) const
{
    // The heights are checked once more because uniting may have changed them: two rows that touch
    // are now one label that is too high, though each word passed alone.
    if (labels.Size() < minLabels || std::ranges::any_of(labels, [&](CSInterval label) {
            return label.Length() < heights.start || heights.end <= label.Length();
        }))
        return false;
    if (axis.HasLine)
        return true;
    // From the start of one label to that of the next: a height of 30 and a median gap of 70 make
    // 100. The median stays right if a few labels are missing.
    const int height = GetCenter(heights), pitch = GetMedian(getGapLengths(labels)) + height;
    for (int i = 1; i < labels.Size(); ++i) {
        if (!keepsPitch(labels[i - 1], labels[i], pitch, height))
            return false;
    }
    return true;
}

// Labels may be missing, but not many: moved on by whole pitches, the first one must meet half of the next.
bool CNumericScaleReader::keepsPitch(CSInterval label, CSInterval next, int pitch, int height) const
{
    // With a pitch of 100, a height of 30 and no label gap the limit is 360. Two missing labels
    // leave a gap of 270, which passes; three leave 370, which doesn't.
    if (next.start - label.end > 3 * pitch + 2 * height + getMaxLabelGap())
        return false;
    // Take labels 30 high and a pitch of 100. A distance of 210 leaves a rest of 10 and an overlap
    // of 20, which is enough. A distance of 290 leaves 90, 10 short of a whole pitch, and overlaps
    // by 20 as well. A rest of 50 gives a negative overlap and fails.
    const int rest = (next.start - label.start) % pitch;
    const int overlap = rest <= label.Length() ? std::min(label.Length() - rest, next.Length())
                                               : std::min(label.Length(), next.Length() - (pitch - rest));
    return 2 * overlap >= height;
}

}

CChartAxisText ReadNumericScale(const CAxisSearch& search, const CAxisHypothesis& axis, const CSRect& window)
{
    return CNumericScaleReader(search, axis).Read(window);
}

}
