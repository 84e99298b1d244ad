#include "TextColumnAnalysis/Paths/ArcEndsFinder.h"

#include "Toolset/Src/Numbers/QualityRamps.h"

// The candidates are ranked by five votes of each against each. Up to three of them are taken: the third one only if
// there was little to say for those before it.

namespace Velmora {

struct CArcEndsFinder::CEnd {
    int Index;
    bool IsHard;
    CQuality Quality;
    int Thickness;
    CQuality RuledShare;
    // These depend on where the bands begin.
    CQuality BestPassed; // of the cuts that a band to this one runs across
    CQuality TallBoxes;  // how few high boxes it holds
    // How well the cut parts the rows that the column fills from those where something stands beside it, up to 1.
    double Purity;
};

namespace {

constexpr int fullVote = 100;

int toVote(CQuality quality)
{
    return InterpolateByQuality(0, fullVote, quality);
}

// Twice as much is as good as any more. The first value is not less than the second.
CQuality getExcess(int a, int b)
{
    return CalculateAscendingQuality(a, b, 2 * b);
}

// Each vote is for the first end, or negative for the second one.

int voteByQuality(CQuality a, CQuality b)
{
    return a < b ? -voteByQuality(b, a) : toVote(getExcess(a.Value(), b.Value()));
}

// The thicker one is better, unless the other one is ruled.
template<class TEnd>
int voteByThickness(const TEnd& a, const TEnd& b)
{
    if (a.IsHard || b.IsHard)
        return 0;
    return a.Thickness < b.Thickness ? -voteByThickness(b, a)
                                     : toVote(!b.RuledShare * getExcess(a.Thickness, b.Thickness));
}

// Who goes on to the later one runs across the earlier one, and perhaps across a better one than ever before.
template<class TEnd>
int voteByPassedCuts(const TEnd& a, const TEnd& b)
{
    constexpr int notable = 512;
    return a.Index > b.Index ? -voteByPassedCuts(b, a)
                             : toVote(CalculateAscendingQuality(b.BestPassed.Value(),
                                   std::max(a.BestPassed.Value(), notable), CQuality::BestQuality.Value()));
}

int voteByPurity(double a, double b)
{
    const double difference = std::clamp((std::abs(a - b) - 0.2) * 5, 0., 1.);
    const int vote = toVote(CQuality(static_cast<int>(difference * 1024)));
    return a > b ? vote : -vote;
}

template<class TEnd>
int compareEnds(const TEnd& a, const TEnd& b)
{
    const int votes = voteByQuality(a.Quality, b.Quality) + voteByThickness(a, b) + voteByPassedCuts(a, b) +
                      toVote(a.TallBoxes) - toVote(b.TallBoxes) + voteByPurity(a.Purity, b.Purity);
    return std::clamp(votes, -fullVote, fullVote);
}

}

CArcEndsFinder::CArcEndsFinder(const CColumnContext& column, const CColumnSplitPoints& cuts)
    : cuts(cuts), columnWidth(column.GetRect().Width())
{
    constexpr int tallBoxInLines = 10;
    Vtl::CheckInternal(cuts.Size() >= 2 && cuts.front().IsHard && cuts.back().IsHard);
    for (const CSeparatorsBox& box : column.GetSeparatorsBoxes()) {
        if (box.Rect.Height() >= tallBoxInLines * column.GetTypicalLineHeight())
            tallBoxes.Add(GetRows(box.Rect));
    }
    IntervalsSortAndUniteClose(tallBoxes, 0);

    for (const CColumnSplitPoint& cut : cuts) {
        CIntervals rules;
        for (const CSeparatorVariant separator : cut.SeparatorsAlong)
            rules.Add(GetColumns(separator.GetRect()));
        IntervalsSortAndUniteClose(rules, 0);
        ruledShares.Add(CalculateAscendingQuality(IntervalsTotalLength(rules), 0, cut.Rect.Width()));
        positions.Add(cut.GetMiddle());
    }
    positions.Add(column.GetRect().bottom);

    CSRect rows = column.GetRect();
    long long area = 0;
    for (const int position : positions) {
        rows.bottom = static_cast<int16_t>(position);
        area += column.GetRegion()->GetAreaInRect(rows);
        areasAbove.Add(area);
        rows.top = rows.bottom;
    }
}

Vtl::CArray<int> CArcEndsFinder::Find(int from) const
{
    constexpr int maxEnds = 3;
    Vtl::CArray<CEnd> ends = createEnds(from);
    // The votes don't make an order, so the result is what exactly this way of sorting gives.
    for (auto end = ends.begin(); end != ends.end(); ++end) {
        for (auto moved = end; moved != ends.begin() && compareEnds(*moved, moved[-1]) > 0; --moved)
            std::swap(*moved, moved[-1]);
    }

    Vtl::CArray<int> found;
    int preference = 0;
    for (int i = 0; i < ends.Size() && i < maxEnds; ++i) {
        if (i > 0)
            preference += compareEnds(ends[i - 1], ends[i]);
        if (preference > fullVote)
            break;
        found.Add(ends[i].Index);
    }
    return found;
}

auto CArcEndsFinder::createEnds(int from) const -> Vtl::CArray<CEnd>
{
    Vtl::CArray<CEnd> ends;
    CQuality bestPassed = CQuality::WorstQuality;
    for (int i = from + 1; i < cuts.Size(); ++i) {
        const CColumnSplitPoint& cut = cuts[i];
        ends.Add({.Index = i,
            .IsHard = cut.IsHard,
            .Quality = cut.Quality,
            .Thickness = cut.Rows.Length(),
            .RuledShare = ruledShares[i],
            .BestPassed = bestPassed,
            .TallBoxes = rateTallBoxes({positions[from], positions[i]}),
            .Purity = cut.IsHard ? 0 : calculatePurity(from, i)});
        if (cut.IsHard)
            break;
        bestPassed = std::max(bestPassed, cut.Quality);
    }
    Vtl::CheckInternal(!ends.empty());
    return ends;
}

CQuality CArcEndsFinder::rateTallBoxes(CSInterval rows) const
{
    const auto first = std::ranges::lower_bound(tallBoxes, rows.start, {}, &CSInterval::start);
    const auto last = std::ranges::upper_bound(tallBoxes, rows.end, {}, &CSInterval::end);
    return CalculateDescendingQuality(static_cast<int>(last - first), 1, 3);
}

// The share of the impurity below the beginning of the band that the cut takes away.
double CArcEndsFinder::calculatePurity(int from, int to) const
{
    const int bottom = positions.Size() - 1;
    const double impurity = calculateImpurity(from, bottom);
    return impurity <= 0 ? 0 : 1 - (calculateImpurity(from, to) + calculateImpurity(to, bottom)) / impurity;
}

// How evenly pixels inside and outside the column are mixed in the rows, times the number of these.
double CArcEndsFinder::calculateImpurity(int from, int to) const
{
    const int height = positions[to] - positions[from];
    if (height <= 0)
        return 0;
    const double filledShare = 1. * (areasAbove[to] - areasAbove[from]) / (1. * height * columnWidth);
    return height * filledShare * (1 - filledShare);
}

}
