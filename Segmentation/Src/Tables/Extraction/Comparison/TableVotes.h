#pragma once

#include "Tables/Extraction/AnalysedTable.h"
#include "Toolset/Src/DocumentModelObject.h"

// The votes on two tables that want the same place. Above 0: the first is the better one. Each turns its sign when the
// tables are exchanged.

namespace Velmora {

struct CTableVotesContext {
    const Corvaine::IPageObjects& Page;
    const CSRect RegionRect; // in which tables are sought
    const bool IsSelectionVariant;

    const CPageContent& GetContent() const { return *Page.GetContent(); }
    int GetPixels(int points) const;
};
using CTableVote = int (*)(const CTableVotesContext&, const CAnalysedTable& first, const CAnalysedTable& second);

// How well each table's edges fit the other's rows and columns.
int VoteByEdgesOnSplitPoints(const CTableVotesContext&, const CAnalysedTable& first, const CAnalysedTable& second);
// Whether the grid of the one table goes on in the other.
int VoteByContinuation(const CTableVotesContext&, const CAnalysedTable& first, const CAnalysedTable& second);
// Whether a table that lies in the other is parted from the rest by wide gaps.
int VoteByGapsAroundInnerTable(const CTableVotesContext&, const CAnalysedTable& first, const CAnalysedTable& second);
// Whether the rows that only one table has are ruled.
int VoteByOuterRowsRuling(const CTableVotesContext&, const CAnalysedTable& first, const CAnalysedTable& second);
// Whether a row that only one table has, or a text in its first row, is a caption.
int VoteByExtraTopRow(const CTableVotesContext&, const CAnalysedTable& first, const CAnalysedTable& second);
// Which table cuts off fewer words, and which leaves less text beside it.
int VoteByCutWords(const CTableVotesContext&, const CAnalysedTable& first, const CAnalysedTable& second);
int VoteBySideStrips(const CTableVotesContext&, const CAnalysedTable& first, const CAnalysedTable& second);

// Whether the second table is taken to lie in the first: its rules and its contents do.
bool IsTableInside(const CTableStructure& outer, const CTableStructure& inner);

// Whether the big table reaches beyond the small one, above and below (isVertical) or at the sides, without any rule that
// goes on there.
bool IsExtensionUnruled(const CTableStructure& big, const CTableStructure& small, bool isVertical);
// How much wider than usual the white at a split point is; null: 0.
int ScoreSplitPointGap(int usualGap, const CTableSplitPoint* splitPoint);

}
