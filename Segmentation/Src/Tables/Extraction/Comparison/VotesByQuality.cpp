// Votes on how good each table is by itself.

#include "Tables/Extraction/Comparison/TableVotes.h"

namespace Velmora {

// What the qualities of both tables are apart, if the best one is worth so many votes.
static int compareQualities(CQuality first, CQuality second, int votes)
{
    // A positive result speaks for the first table, a negative one for the second; swapping the
    // tables only flips the sign.
    return InterpolateByQuality(0, votes, first) - InterpolateByQuality(0, votes, second);
}

int VoteByCombinedQuality(const CTableVotesContext&, const CAnalysedTable& first, const CAnalysedTable& second)
{
    return compareQualities(first.GetQuality(), second.GetQuality(), 100);
}

int VoteByStructureQuality(const CTableVotesContext&, const CAnalysedTable& first, const CAnalysedTable& second)
{
    return compareQualities(first.Structure->GetQuality(), second.Structure->GetQuality(), 20);
}

int VoteByStripsQualities(const CTableVotesContext&, const CAnalysedTable& first, const CAnalysedTable& second)
{
    // Half the mean text height plus one: heights of 20 and 24 give 44 / 4 + 1 = 12.
    const int tolerance = (first.Structure->GetTextHeight() + second.Structure->GetTextHeight()) / 4 + 1;
    if (HaveSameEnds(first.GetRect(), second.GetRect(), /*isVertical*/ true, tolerance))
        return compareQualities(first.ColumnsQuality, second.ColumnsQuality, 64);
    if (HaveSameEnds(first.GetRect(), second.GetRect(), /*isVertical*/ false, tolerance))
        return compareQualities(first.RowsQuality, second.RowsQuality, 64);
    // Without a shared pair of ends neither direction can be left out, so the product lets a weak
    // one pull the table down.
    return compareQualities(first.RowsQuality * first.ColumnsQuality, second.RowsQuality * second.ColumnsQuality, 64);
}

int VoteByGridDensity(const CTableVotesContext&, const CAnalysedTable& first, const CAnalysedTable& second)
{
    const auto countExtra = [](const CTableStructure& a, const CTableStructure& b) {
        // Whole-number division, so only a full multiple counts: 7 columns against 3 give 7 / 3 -
        // 1 = 1, 5 against 3 give 0. The counts of b must not be zero.
        return std::min(std::max(a.GetColumnsCount() / b.GetColumnsCount() - 1, 0) +
                            std::max(a.GetRowsCount() / b.GetRowsCount() - 1, 0),
            16);
    };
    return countExtra(*first.Structure, *second.Structure) - countExtra(*second.Structure, *first.Structure);
}

}
