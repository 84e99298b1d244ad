/*
 * Rates two readings of a column by their charts, looking from the first column of the pair at
 * what the second has in the same place. One measure starts from a smaller chart in the first
 * column and, as kind says, looks for a frame or a paragraph that explains why the larger one is
 * wrong. The other starts from the larger chart and searches the strip that the smaller one leaves
 * out for ticks or a label. Ratings are mostly products of qualities, so one failed condition is
 * enough to spoil them.
 */
#include "TextColumnAnalysis/Comparators/ComparatorsByCharts.h"

#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

// How little the inner rectangle sticks out of the outer one.
static CQuality rateContainment(const CSRect& outer, const CSRect& inner, int tolerance)
{
    // An excess is negative where the inner side lies inside, which costs nothing; only sticking
    // out by up to the tolerance lowers the rate.
    const auto rate = [=](int excess) { return CalculateDescendingQuality(excess, 0, tolerance); };
    return rate(outer.left - inner.left) * rate(inner.right - outer.right) *
           (rate(outer.top - inner.top) * rate(inner.bottom - outer.bottom));
}

int CColumnsComparatorByOverbuiltCharts::measure(const CColumnsPair& pair) const
{
    int sum = 0;
    for (const auto& [object, others] : pair.GetObjectsOfFirst()) {
        if (object.GetType() != DMOT_Chart)
            continue;
        const CSRect smaller = *GetPictureLikeObjectRect(object);
        for (const auto& other : others) {
            if (other->GetType() != DMOT_Chart)
                continue;
            const CSRect larger = *GetPictureLikeObjectRect(*other);
            // Equal rects may pass here too, but they earn nothing: the area hasn't grown, and no
            // paragraph can touch one without the other.
            if (Contains(larger, smaller))
                sum += kind == TOverbuiltChartSign::SeparatorsBox ? rateFrames(smaller, larger)
                                                                  : rateMergedParagraphs(smaller, larger);
        }
    }
    return sum;
}

int CColumnsComparatorByOverbuiltCharts::rateFrames(const CSRect& smaller, const CSRect& larger) const
{
    // Growth counts in full from a quarter of the smaller area: for 400 x 300 that is 30000, as
    // with a larger chart of 400 x 375.
    const CQuality hasGrown = CalculateAscendingQuality(GetArea(larger) - GetArea(smaller), 0LL, GetArea(smaller) / 4);
    int sum = 0;
    // The frame has to lie between the two charts, with a line height of slack on each side. Votes
    // of several frames add up.
    for (const CSeparatorsBox& frame : params.Column.GetSeparatorsBoxes())
        sum += ToVote(rateContainment(larger, frame.Rect, params.LineHeight) *
                      rateContainment(frame.Rect, smaller, params.LineHeight) * hasGrown);
    return sum;
}

int CColumnsComparatorByOverbuiltCharts::rateMergedParagraphs(const CSRect& smaller, const CSRect& larger) const
{
    int best = 0;
    for (const auto& paragraph : params.Column.GetParagraphs()) {
        const CSRect& rect = paragraph->GetRect();
        // A paragraph that touches the smaller chart as well can't tell the readings apart.
        if (Intersects(rect, smaller) || !Intersects(rect, larger))
            continue;
        const CQuality isLong = CalculateAscendingQuality(paragraph->GetLines().Size(), 2, 5);
        const CQuality isMerged = CalculateAscendingQuality(GetArea(rect & larger), 0LL, GetArea(rect));
        // The best paragraph decides, so a large chart over many paragraphs gets no more than one
        // vote.
        best = std::max(best, ToVote(isLong * isMerged * paragraph->GetQuality()));
    }
    return best;
}

int CColumnsComparatorByUnderbuiltCharts::measure(const CColumnsPair& pair) const
{
    const int tolerance = params.LineHeight / 2;
    int sum = 0;
    for (const auto& [object, others] : pair.GetObjectsOfFirst()) {
        if (object.GetType() != DMOT_Chart)
            continue;
        int best = 0;
        for (const auto& other : others) {
            // The other object needn't be a chart, only picture-like, hence the check of the
            // optional.
            const auto smaller = GetPictureLikeObjectRect(*other);
            if (smaller && Contains(Inflated(object.GetRect(), tolerance, tolerance), *smaller))
                best = std::max(best, ToVote(rateLostLines(*GetPictureLikeObjectRect(object), *smaller)));
        }
        // Each chart adds the vote of its best counterpart, so several pieces of one chart don't
        // count repeatedly.
        sum += best;
    }
    return sum;
}

// Looks at the lines that only the larger chart has, below the smaller one.
CQuality CColumnsComparatorByUnderbuiltCharts::rateLostLines(const CSRect& chart, const CSRect& smaller) const
{
    const CSRect lostStrip(chart.left, smaller.bottom, chart.right, chart.bottom);
    const CLineDocumentModelObject* previous = nullptr;
    CQuality best = CQuality::WorstQuality;
    for (const auto& line : params.Column.GetInitialLines().Lines) {
        const CSRect& rect = line->GetRect();
        // The line must lie in the strip as a whole; one that the smaller chart cuts through isn't
        // lost.
        if (Contains(lostStrip, rect)) {
            if (kind == TUnderbuiltChartSign::LostXTicks) {
                const int width = chart.Width();
                best = std::max(
                    best, rateTicks(*line) * CalculateAscendingQuality(rect.Width(), width / 3, 3 * width / 4));
            } else if (previous != nullptr && Contains(chart, previous->GetRect())) {
                // The ticks need only lie in the chart, not in the strip, so a label also counts
                // when the smaller chart has kept the ticks and lost just the title.
                best = std::max(best, rateLabel(chart, *previous, rect));
            }
        }
        // Updated for lines outside the strip too, since the ticks may be there. It relies on the
        // label coming right after them in the list.
        previous = &*line;
    }
    return best;
}

// At least three short texts in equal distances.
CQuality CColumnsComparatorByUnderbuiltCharts::rateTicks(const CLineDocumentModelObject& line) const
{
    CIntervals ticks;
    for (const auto& word : line.GetFragments())
        ticks.Add(GetColumns(word->GetRect()));
    // Words closer than a line height become one tick. Without this, a tick of two words would
    // spoil the equal steps.
    IntervalsSortAndUniteClose(ticks, params.LineHeight);
    const int stepsCount = ticks.Size() - 1;
    // Also stops an empty line, where stepsCount is -1, before front and back are used and the
    // division is made.
    if (stepsCount < 2)
        return CQuality::WorstQuality;
    // Centres at 100, 200 and 310 give a mean step of 105 and a deviation of 5. With a line height
    // of 20, steps are rated from 40 to 120 and deviations from 10 to 30.
    const int meanStep = (GetCenter(ticks.back()) - GetCenter(ticks.front())) / stepsCount;
    int deviation = 0;
    for (int i = 0; i < stepsCount; ++i)
        deviation = std::max(deviation, std::abs(GetCenter(ticks[i + 1]) - GetCenter(ticks[i]) - meanStep));
    const int height = params.LineHeight;
    return CalculateAscendingQuality(meanStep, 2 * height, 6 * height) * CalculateAscendingQuality(ticks.Size(), 2, 5) *
           CalculateDescendingQuality(deviation, height / 2, 3 * height / 2);
}

// A narrow line in the middle below the chart, or below its ticks.
CQuality CColumnsComparatorByUnderbuiltCharts::rateLabel(
    const CSRect& chart, const CLineDocumentModelObject& ticks, const CSRect& label) const
{
    const auto rateCentring = [&](const CSRect& above) {
        return CalculateDescendingQuality(std::abs(GetCenterX(above) - GetCenterX(label)), 0, 2 * params.LineHeight);
    };
    // Being centred below either of the two will do, as the middle of the ticks may differ from
    // that of the chart.
    return CalculateDescendingQuality(label.Width(), chart.Width() / 3, chart.Width()) * rateTicks(ticks) *
           (rateCentring(chart) | rateCentring(ticks.GetRect()));
}

}
