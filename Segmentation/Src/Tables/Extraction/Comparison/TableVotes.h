#pragma once

#include "Tables/Extraction/AnalysedTable.h"
#include "Toolset/Src/DocumentModelObject.h"

#include <cstdlib>

// The votes on two tables that want the same place. Above 0: the first is the better one. When the tables are
// exchanged, a vote turns its sign, unless both lie in nearly the same place.

namespace Velmora {

struct CTableVotesContext {
    const Corvaine::IPageObjects& Page;
    const CSRect RegionRect; // in which tables are sought
    const bool IsInTextColumn;

    const CPageContent& GetContent() const { return *Page.GetContent(); }
    int GetPixels(int points) const;
};
using CTableVote = int(const CTableVotesContext&, const CAnalysedTable& first, const CAnalysedTable& second);

// Each table by itself. Between tables of the same rows the quality of the columns counts, and the other way round.
CTableVote VoteByCombinedQuality, VoteByStructureQuality, VoteByStripsQualities;
// For each time that a table has the rows or columns of the other once more.
CTableVote VoteByGridDensity;
// How well each table's edges fit the other's rows and columns.
CTableVote VoteByEdgesOnSplitPoints;
// Whether the grid of the one table goes on in the other.
CTableVote VoteByContinuation;
// Whether a table that lies in the other is parted from the rest by wide gaps.
CTableVote VoteByGapsAroundInnerTable;
// Whether the rows that only one table has are ruled.
CTableVote VoteByOuterRowsRuling;
// Whether a row that only one table has, or a text in its first row, is a caption.
CTableVote VoteByExtraTopRow;
// Which table cuts off fewer words, and, in a text column, which leaves less text beside it.
CTableVote VoteByCutWords, VoteBySideStrips;

inline constexpr CTableVote* TableVotes[] = {VoteByCombinedQuality, VoteByStructureQuality, VoteByStripsQualities,
    VoteByGridDensity, VoteByEdgesOnSplitPoints, VoteByContinuation, VoteByGapsAroundInnerTable, VoteByOuterRowsRuling,
    VoteByExtraTopRow, VoteByCutWords, VoteBySideStrips};

// What speaks against a big table whose rest is parted from the small one inside it by gaps, without any rule.
int RateGapsAround(const CTableStructure& big, const CTableStructure& small);

// Whether two rectangles begin and end less than the tolerance apart, in y (isVertical) or in x.
inline bool HaveSameEnds(const CSRect& a, const CSRect& b, bool isVertical, int tolerance)
{
    const CSInterval first = GetExtentAlong(a, isVertical), second = GetExtentAlong(b, isVertical);
    return std::abs(first.start - second.start) < tolerance && std::abs(first.end - second.end) < tolerance;
}

}
