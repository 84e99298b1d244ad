// A best-first search. It starts from the rows where the head may end and decides on one vertical split point after
// another, from left to right, from which level on it divides cells. Each decision completes some cells, and what is
// wrong with them is its price. Cells that are still open cost at least what they would as parts of the widest possible
// ones, so the first head that is complete is the best of all.

#include "TableHeaders/Dendritic/DendriticStructuresGenerator.h"

#include "Platform/Tools/PriorityQueue.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableHeaders/Dendritic/HeaderBodySplits.h"
#include "TableHeaders/Dendritic/OffsetsGenerator.h"

namespace Velmora {

namespace {

// The cells that were completed at one place between columns, and all before them. Partial heads share them.
struct CCompletedCells : Vtl::CFastObject {
    CCompletedCells(int lastColumn, Vtl::CPtr<const CCompletedCells> previous)
        : LastColumn(lastColumn), Previous(std::move(previous))
    {
    }

    const int LastColumn; // of them all
    const Vtl::CPtr<const CCompletedCells> Previous;
    CTableHeaderCells Cells;
};

struct CPartialHeader {
    int LevelsCount = 0;
    Vtl::CArray<int> Offsets; // of the vertical split points decided upon, from the left
    Vtl::CPtr<const CCompletedCells> Completed;
    int Penalty = 0;     // of all decisions
    int OpenPenalty = 0; // that the open cells will cost at least

    int GetScore() const { return Penalty + OpenPenalty; }
};

struct CCompareByScore {
    bool operator()(const CPartialHeader* a, const CPartialHeader* b) const { return a->GetScore() < b->GetScore(); }
};

class CSearch {
public:
    // What isn't thorough in the parameters may be so in those of the context.
    CSearch(const CTableHeaderAnalysisCommonParams& params, const CTableHeaderContext& context,
        const COffsetsGenerator::CWhiteRects& whiteRects)
        : params(params), context(context), offsets(params, context.WordsGrid, whiteRects)
    {
    }

    CTableHeaderStructures Run() const;

private:
    using CPartialHeaders = Vtl::CPointerArray<CPartialHeader>;

    bool isComplete(const CPartialHeader& header) const
    {
        return header.Offsets.Size() == params.VertSplitPoints.Size();
    }
    CPartialHeaders createRoots() const;
    CPartialHeaders expand(const CPartialHeader& header) const;
    void completeCellsUpTo(int splitPoint, CPartialHeader& header) const;
    void calculateOpenPenalty(CPartialHeader& header) const;
    Vtl::CArray<CCellRange> divideAtRuledLines(CCellRange range) const;
    int calculatePenalty(const CTableHeaderCell& cell, const CPartialHeader& header) const;
    int calculateEmptyCellPenalty(const CTableHeaderCell& cell, const CPartialHeader& header) const;
    Vtl::CPtr<const CTableHeaderStructure> createStructure(const CPartialHeader& header) const;

    const CTableHeaderAnalysisCommonParams& params;
    const CTableHeaderContext& context;
    const COffsetsGenerator offsets;
};

// Left of a split point each level is open back to the nearest one that divides it. Visits the blocks of levels, from
// the given one on, that have this in common: from the bottom up, as rows and the first column.
template<class TVisitor>
void forEachOpenBlock(const CPartialHeader& header, int splitPoint, int firstLevel, const TVisitor& visit)
{
    int end = header.LevelsCount;
    for (int column = splitPoint; end > firstLevel; --column) {
        const int start = std::max(column > 0 ? header.Offsets[column - 1] : 0, firstLevel);
        if (start < end) {
            visit(start, end - 1, column);
            end = start;
        }
    }
}

CTableHeaderStructures CSearch::Run() const
{
    constexpr int maxSteps = 10'000, maxCount = 20, maxScoreDifference = 80;

    CTableHeaderStructures found;
    Quillon::CPointerPriorityQueue<CPartialHeader, CCompareByScore> queue;
    CPartialHeaders next = createRoots();
    queue.PushAll(next);
    int bestScore = 0, lastScore = 0;
    for (int steps = 1; !queue.IsEmpty() && steps < maxSteps && found.Size() < maxCount;) {
        if (!params.KeepsAllCandidates && !found.empty() && lastScore > bestScore + maxScoreDifference)
            break;
        const Vtl::CPtrOwner<CPartialHeader> header = queue.Pop();
        lastScore = header->GetScore();
        if (isComplete(*header)) {
            if (found.empty())
                bestScore = lastScore;
            found.Add(createStructure(*header));
        } else {
            next = expand(*header);
            steps += next.Size();
            queue.PushAll(next);
        }
    }
    return found;
}

auto CSearch::createRoots() const -> CPartialHeaders
{
    CPartialHeaders roots;
    for (const auto& [lastRow, penalty] : GenerateHeaderBodySplits(params)) {
        CPartialHeader& root = *roots.emplace_back(new CPartialHeader);
        root.LevelsCount = lastRow + 1;
        root.Penalty = penalty;
        if (isComplete(root))
            completeCellsUpTo(0, root);
        else
            calculateOpenPenalty(root);
    }
    return roots;
}

auto CSearch::expand(const CPartialHeader& header) const -> CPartialHeaders
{
    CPartialHeaders children;
    const int splitPoint = header.Offsets.Size();
    for (const auto& [offset, penalty] : offsets.Generate(header.LevelsCount, splitPoint)) {
        CPartialHeader& child = *children.emplace_back(new CPartialHeader(header));
        child.Offsets.Add(offset);
        child.Penalty += penalty;
        completeCellsUpTo(splitPoint, child);
        if (isComplete(child))
            completeCellsUpTo(splitPoint + 1, child);
        else
            calculateOpenPenalty(child);
    }
    return children;
}

// The table's right side, which comes after all split points, divides all levels.
void CSearch::completeCellsUpTo(int splitPoint, CPartialHeader& header) const
{
    header.OpenPenalty = 0;
    const int offset = splitPoint < header.Offsets.Size() ? header.Offsets[splitPoint] : 0;
    const Vtl::CPtr<CCompletedCells> completed = new CCompletedCells(splitPoint, header.Completed);
    header.Completed = completed;
    forEachOpenBlock(header, splitPoint, offset, [&](int firstRow, int lastRow, int column) {
        for (const CCellRange& range : divideAtRuledLines({firstRow, lastRow, column, splitPoint})) {
            const CTableHeaderCell cell{context.WordsGrid.GetRangeRect(range), range};
            completed->Cells.Add(cell);
            header.Penalty += calculatePenalty(cell, header);
        }
    });
}

void CSearch::calculateOpenPenalty(CPartialHeader& header) const
{
    header.OpenPenalty = 0;
    forEachOpenBlock(header, header.Offsets.Size(), 0, [&](int firstRow, int lastRow, int column) {
        const CCellRange range{firstRow, lastRow, column, params.VertSplitPoints.Size()};
        header.OpenPenalty += calculateEmptyCellPenalty({context.WordsGrid.GetRangeRect(range), range}, header);
    });
}

// At horizontal split points that are drawn along more than half of the block; from the bottom up.
Vtl::CArray<CCellRange> CSearch::divideAtRuledLines(CCellRange range) const
{
    Vtl::CArray<CCellRange> parts;
    const CSInterval columns = GetColumns(context.WordsGrid.GetRangeRect(range));
    for (int row = range.LastRow - 1; row >= range.FirstRow; --row) {
        if (2 * CalculateSplitPointLengthInRange(*params.HorzSplitPoints[row], SPT_Explicit, columns) >
            columns.Length()) {
            parts.Add({row + 1, range.LastRow, range.FirstColumn, range.LastColumn});
            range.LastRow = row;
        }
    }
    parts.Add(range);
    return parts;
}

int CSearch::calculatePenalty(const CTableHeaderCell& cell, const CPartialHeader& header) const
{
    const CTableHeaderCellPenaltiesCalculator& penalties = context.CellPenalties;
    int penalty = calculateEmptyCellPenalty(cell, header) + ToVote(!penalties.GetUnsplitGapQuality(cell));
    if (IsStubCaption(cell, header.LevelsCount))
        penalty += ToVote(!penalties.GetStubCaptionQuality(cell));
    if (cell.Range.LastRow == header.LevelsCount - 1)
        return penalty;

    // The cells below it are complete, as none of them reaches further to the right.
    CQuality splitTextQuality = CQuality::BestQuality;
    const CCompletedCells* group = header.Completed;
    for (; group != nullptr && group->LastColumn >= cell.Range.FirstColumn; group = group->Previous) {
        for (const CTableHeaderCell& other : group->Cells) {
            if (other.Range.FirstRow == cell.Range.LastRow + 1)
                splitTextQuality = std::min(splitTextQuality, penalties.GetSplitTextQuality(cell, other));
        }
    }
    return penalty + ToVote(!penalties.GetUpperCellQuality(cell)) + ToVote(!splitTextQuality);
}

// The title of the first columns may be empty.
int CSearch::calculateEmptyCellPenalty(const CTableHeaderCell& cell, const CPartialHeader& header) const
{
    return IsStubCaption(cell, header.LevelsCount) ? 0 : ToVote(!context.CellPenalties.GetCellFillQuality(cell));
}

Vtl::CPtr<const CTableHeaderStructure> CSearch::createStructure(const CPartialHeader& header) const
{
    CTableHeaderCells cells;
    for (const CCompletedCells* group = header.Completed; group != nullptr; group = group->Previous)
        cells.insert(cells.begin(), group->Cells.begin(), group->Cells.end());
    return new CTableHeaderStructure(
        THM_Dendritic, S_Top, header.LevelsCount, std::move(cells), params.VertSplitPoints);
}

}

CTableHeaderStructures GenerateDendriticStructures(const CTableHeaderContext& context)
{
    const COffsetsGenerator::CWhiteRects whiteRects = FindWhiteRects(context.Words);
    CTableHeaderStructures found = CSearch(context.Params, context, whiteRects).Run();
    if (found.empty() && context.Params.Table.IsSingleTableMode) {
        // There were too many ways. With only the best choice at each step there is one.
        CTableHeaderAnalysisCommonParams params = context.Params;
        params.Table.IsSingleTableMode = false;
        found = CSearch(params, context, whiteRects).Run();
    }
    return found;
}

}
