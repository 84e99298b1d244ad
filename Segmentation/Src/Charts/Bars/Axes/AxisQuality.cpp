/*
 * Rates how well a supposed axis suits the bars of a chart, as a product of independent checks on
 * its scale, its length and its place. Extents are taken along and across the axis, so one set of
 * checks serves both directions. A line adds a check against the scale, a value axis one on the
 * spacing of its labels.
 */
#include "Charts/Bars/Axes/AxisQuality.h"

#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

// How much alike lengths or distances are.
struct CSpread {
    int Median = -1; // -1: too few values to tell
    CQuality Quality = CQuality::BestQuality;

    // Each value far from the median lowers the quality. With a median of 20 and no minimum, a
    // deviation of 10 is free and the ramp ends at 31; the added 1 keeps it from being empty when
    // the tolerance is 0.
    CSpread(const Vtl::CArray<int>& values, int minTolerance)
    {
        if (values.Size() < 2)
            return;
        Median = GetMedian(values);
        const int tolerance = std::max(Median / 2, minTolerance);
        for (const int value : values)
            Quality = Quality * CalculateDescendingQuality(std::abs(value - Median), tolerance, 3 * tolerance + 1);
    }
};

// Where an axis should meet the base line: with its end if it runs along the bars, else with the side that faces them.
int getDistanceToBaseLine(const CBarChart& chart, const CAxisHypothesis& axis)
{
    // With the base line at 100 and bars growing forward, a value axis from 100 to 400 is 0 away
    // by its start, and a category axis lying across 80 to 98 is 2 away by its end.
    const CSInterval extent = axis.IsValueAxis ? axis.Along : axis.Across;
    return std::abs(chart.GetBaseLine() - (axis.IsValueAxis == chart.GrowsForward() ? extent.start : extent.end));
}

CQuality rateFitOfScale(CSInterval scale, CSInterval line, int textHeight)
{
    // A scale longer than the line loses nothing here; sticking out is judged separately at each
    // end, where a negative difference means that the scale stops inside the line.
    const CQuality length = QualityOfRatio(std::min(scale.Length(), line.Length()), line.Length());
    const CQuality before = CalculateDescendingQuality(line.start - scale.start, textHeight, 5 * textHeight);
    const CQuality behind = CalculateDescendingQuality(scale.end - line.end, textHeight, 5 * textHeight);
    return behind * (before * (CQuality(307) | length));
}

// Numbers are about equally long and stand at equal distances, which are not much longer than the gaps.
CQuality rateRegularity(const CAxisSearch& search, const CAxisHypothesis& axis)
{
    constexpr CQuality minTextQuality(307), leastFactor(682);
    const int textHeight = search.Area.TextHeight;
    const CSRect& scale = axis.ScaleText.Rect;
    CIntervals labels;
    for (const CWordFragment* word : CollectObjectsInRect(*search.Area.GetContent().WordFragments, scale)) {
        const CSRect& rect = word->GetRect();
        if (word->TextQuality >= minTextQuality && rect.Height() >= textHeight / 3 && Contains(scale, rect))
            labels.Add(GetExtentAlong(rect, axis.IsVertical()));
    }
    // Words that overlap along the axis become one label. The sorting matters too, as gaps and
    // distances are taken between neighbours.
    IntervalsSortAndUniteClose(labels, 0);

    Vtl::CArray<int> gaps, lengths, distances;
    for (int i = 0; i < labels.Size(); ++i) {
        // Behind the last label, what is left of the scale counts as a gap, for instance where a
        // word was passed over above.
        const int next = i + 1 < labels.Size() ? labels[i + 1].start : GetExtentAlong(scale, axis.IsVertical()).end;
        if (labels[i].end < next)
            gaps.Add(next - labels[i].end);
        lengths.Add(labels[i].Length());
        if (i > 0)
            distances.Add(GetCenter(labels[i]) - GetCenter(labels[i - 1]));
    }
    const CSpread gapsSpread(gaps, 0), lengthsSpread(lengths, textHeight / 2),
        distancesSpread(distances, textHeight / 2);
    // Labels 10 long with gaps of 30 stand 40 apart, within twice the gap; labels 70 long with
    // gaps of 10 stand 80 apart, where the ramp ends. It takes three labels to have two distances,
    // and with fewer this stays neutral.
    const CQuality density =
        gapsSpread.Median == -1 || distancesSpread.Median == -1
            ? CQuality::BestQuality
            : CalculateDescendingQuality(distancesSpread.Median, 2 * gapsSpread.Median, 8 * gapsSpread.Median);
    return (leastFactor | gapsSpread.Quality) * density * (leastFactor | lengthsSpread.Quality) *
           (leastFactor | distancesSpread.Quality);
}

}

CQuality CalculateAxisQuality(const CAxisSearch& search, const CAxisHypothesis& axis)
{
    const int textHeight = search.Area.TextHeight;
    const CSInterval bars = GetExtentAlong(search.BarsRect, axis.IsVertical());
    const CSInterval scale = GetExtentAlong(axis.ScaleText.Rect, axis.IsVertical());
    const int length = axis.Along.Length(), thickness = axis.Across.Length();

    // Measured against the bars, so a scale that reaches beyond them isn't penalised.
    CQuality quality = CQuality(307) | QualityOfRatio(GetOverlap(scale, bars), bars.Length());
    quality = quality * (CQuality(716) | CalculateAscendingQuality(length, bars.Length() / 2, bars.Length()));
    quality = quality * CalculateAscendingQuality(length, 3 * thickness + 1, 8 * thickness + 1);
    // Without a line the place is less exact: at a text height of 20 the ramp runs from 40 to 120,
    // with a line from 0 to 70.
    quality = quality * CalculateDescendingQuality(getDistanceToBaseLine(search.Chart, axis),
                            axis.HasLine ? 0 : 2 * textHeight, axis.HasLine ? 7 * textHeight / 2 : 6 * textHeight);
    const int distanceToChart = GetGap(axis.Across, GetExtentAcross(search.Chart.GetRect(), axis.IsVertical()));
    quality = quality * CalculateDescendingQuality(distanceToChart, 0, 20 * textHeight);
    if (axis.HasLine)
        quality = quality * rateFitOfScale(scale, axis.Along, textHeight);
    return axis.IsValueAxis ? quality * rateRegularity(search, axis) : quality;
}

}
