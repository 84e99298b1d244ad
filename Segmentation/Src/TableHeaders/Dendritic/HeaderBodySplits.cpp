/*
 * Rates the horizontal split points of a table as the place where the head ends. The constructor
 * measures them once, from the top down, and keeps the results by index, so Compare needs only two
 * indexes and no further look at the table. The ranking feeds these votes to RankChoices, which
 * gives one index or, in single table mode, all of them with penalties.
 */
#include "TableHeaders/Dendritic/HeaderBodySplits.h"

#include "TableHeaders/TableHeaderTools.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"

#include <numeric>

namespace Velmora {

// Where the drawn lines between columns end.
static Vtl::CArray<int> getColumnEnds(const CSplitPoints& vertSplitPoints)
{
    Vtl::CArray<int> ends;
    for (const auto& splitPoint : vertSplitPoints) {
        if (splitPoint->IsExplicit())
            ends.Add(splitPoint->GetPiecesRect(SPT_Explicit).bottom);
    }
    return ends;
}

static int getVoteByColumnEnds(const Vtl::CArray<int>& ends, int vertSplitPointsCount, CSInterval rows)
{
    const auto count = std::ranges::count_if(ends, [&](int end) { return rows.start <= end && end < rows.end; });
    // With 12 vertical split points enough is 5: two column lines that end here count nothing,
    // five count in full. Narrower tables need fewer.
    const int enough = std::min(vertSplitPointsCount, 5);
    return ToVote(CalculateAscendingQuality(static_cast<int>(count), enough / 2, enough));
}

static int getVoteByCutText(const CTableHeaderAnalysisCommonParams& params, const CSplitPoint& splitPoint)
{
    const int textHeight = params.Table.AverageLineHeight;
    int vote = 0;
    for (const CLineFragment* line : CollectObjectsInRect(*params.Table.Lines, splitPoint.GetRect())) {
        const int overlap = GetVertOverlap(line->GetRect(), splitPoint.GetRect());
        // At a text height of 20, a line that reaches 5 pixels into the split adds nothing, one
        // that reaches 20 adds a full vote.
        vote += ToVote(CalculateAscendingQuality(overlap, textHeight / 4, textHeight));
    }
    return std::min(vote, MaxHeaderVote);
}

CHeaderBodySplitsComparator::CHeaderBodySplitsComparator(const CTableHeaderAnalysisCommonParams& params)
    : tableWidth(params.Table.TableRect.Width())
{
    const Vtl::CArray<int> columnEnds = getColumnEnds(params.VertSplitPoints);
    Vtl::CArray<int> thicknesses;
    for (const auto& splitPoint : params.HorzSplitPoints) {
        CSplit split;
        split.IsRuled = IsRuledAcrossAllColumns(params, *splitPoint);
        // A running count that includes this split, which is why the splits must be visited from
        // the top down.
        split.RuledCount = (splits.empty() ? 0 : splits.back().RuledCount) + split.IsRuled;
        split.Merit = getVoteByColumnEnds(columnEnds, params.VertSplitPoints.Size(), GetRows(splitPoint->GetRect())) -
                      (split.IsRuled ? 0 : getVoteByCutText(params, *splitPoint));
        split.IsExplicit = splitPoint->IsExplicit();
        split.Thickness = splitPoint->GetRect().Height();
        split.ExplicitLength = CalculateExplicitLength(params, *splitPoint, GetColumns(params.Table.TableRect));
        splits.Add(split);
        thicknesses.Add(split.Thickness);
    }
    medianThickness = GetMedian(std::move(thicknesses));
}

int CHeaderBodySplitsComparator::Compare(int a, int b) const
{
    // The rest relies on a being the upper split; swapping and negating keeps both orders of the
    // arguments consistent.
    if (a > b)
        return -Compare(b, a);
    const CSplit &upper = splits[a], &lower = splits[b];
    // That one looks more like a boundary says less about splits that are far apart.
    const CQuality nearness = CalculateDescendingQuality(b - a, 5, 15);
    // Only length and thickness fade with distance: in full up to 5 splits apart, not at all from
    // 15 on.
    const auto voteByDifference = [&](int difference, int low, int high) {
        const int vote = ToVote(CalculateAscendingQuality(std::abs(difference), low, high) * nearness);
        return difference < 0 ? -vote : vote;
    };
    // Leaves out both ends. If splits 2, 3 and 5 are ruled, comparing 2 with 5 gives 3 - 1 - 1 =
    // 1, for split 3.
    const int ruledBetween = lower.RuledCount - lower.IsRuled - upper.RuledCount;
    // Ruled lines in between and sheer distance both speak for the upper split, so a head doesn't
    // grow without evidence.
    int vote = upper.Merit - lower.Merit + ToVote(CalculateAscendingQuality(ruledBetween, 0, 2)) +
               ToVote(CalculateAscendingQuality(b - a, 0, 10)) +
               voteByDifference(upper.ExplicitLength - lower.ExplicitLength, 0, tableWidth);
    if (!upper.IsExplicit || !lower.IsExplicit)
        vote += voteByDifference(upper.Thickness - lower.Thickness, medianThickness / 2, 2 * medianThickness);
    return LimitVote(vote);
}

CRankedChoices GenerateHeaderBodySplits(const CTableHeaderAnalysisCommonParams& params)
{
    if (params.HorzSplitPoints.empty())
        return {};
    // Ascending order matters: of equal splits RankChoices prefers the earlier, hence the upper
    // one.
    Vtl::CArray<int> candidates(params.HorzSplitPoints.size());
    std::iota(candidates.begin(), candidates.end(), 0);
    const CHeaderBodySplitsComparator comparator(params);
    return RankChoices(
        candidates, params.Table.IsSingleTableMode, [&](int a, int b) { return comparator.Compare(a, b); });
}

}
