#include "Tables/Extraction/Comparison/TableHypothesesComparator.h"

#include "Tables/Extraction/Comparison/TableVotes.h"

namespace Velmora {

namespace {

using CContext = CTableVotesContext;

// What the qualities of both tables are apart, if the best one is worth so many votes.
int compareQualities(CQuality first, CQuality second, int votes)
{
    return InterpolateByQuality(0, votes, first) - InterpolateByQuality(0, votes, second);
}

int voteByCombinedQuality(const CContext&, const CAnalysedTable& first, const CAnalysedTable& second)
{
    return compareQualities(first.GetCombinedQuality(), second.GetCombinedQuality(), 100);
}

int voteByStructureQuality(const CContext&, const CAnalysedTable& first, const CAnalysedTable& second)
{
    return compareQualities(first.Structure->GetQuality(), second.Structure->GetQuality(), 20);
}

// Between tables of the same rows the columns count, and the other way round.
int voteByStripsQualities(const CContext&, const CAnalysedTable& first, const CAnalysedTable& second)
{
    const int tolerance = (first.Structure->GetTextHeight() + second.Structure->GetTextHeight()) / 4 + 1;
    const auto isNear = [&](TSide side) {
        return std::abs(GetSideCoordinate(first.GetRect(), side) - GetSideCoordinate(second.GetRect(), side)) <
               tolerance;
    };
    if (isNear(S_Top) && isNear(S_Bottom))
        return compareQualities(first.ColumnsQuality, second.ColumnsQuality, 64);
    if (isNear(S_Left) && isNear(S_Right))
        return compareQualities(first.RowsQuality, second.RowsQuality, 64);
    return compareQualities(first.RowsQuality * first.ColumnsQuality, second.RowsQuality * second.ColumnsQuality, 64);
}

// For each time that a table has the rows or columns of the other once more.
int voteByGridDensity(const CContext&, const CAnalysedTable& first, const CAnalysedTable& second)
{
    const auto countExtra = [](const CTableStructure& a, const CTableStructure& b) {
        return std::min(std::max(a.GetColumnsCount() / b.GetColumnsCount() - 1, 0) +
                            std::max(a.GetRowsCount() / b.GetRowsCount() - 1, 0),
            16);
    };
    return countExtra(*first.Structure, *second.Structure) - countExtra(*second.Structure, *first.Structure);
}

constexpr CTableVote votes[] = {voteByCombinedQuality, voteByStructureQuality, voteByStripsQualities, voteByGridDensity,
    VoteByEdgesOnSplitPoints, VoteByContinuation, VoteByGapsAroundInnerTable, VoteByOuterRowsRuling, VoteByExtraTopRow,
    VoteByCutWords, VoteBySideStrips};

}

CTableHypothesesComparator::CTableHypothesesComparator(
    const CPagePtr& page, const CSRect& regionRect, bool isSelectionVariant)
    : page(page), regionRect(regionRect), isSelectionVariant(isSelectionVariant)
{
}

bool CTableHypothesesComparator::IsFirstBetter(const CAnalysedTable& first, const CAnalysedTable& second) const
{
    const CContext context{*page, regionRect, isSelectionVariant};
    int sum = 0;
    for (const CTableVote vote : votes)
        sum += vote(context, first, second);
    return sum >= 0;
}

}
