/*
 * Compares two candidate structures by the shapes of their rows and cells. Two measures take the
 * pair in one direction and ask what in one structure makes the other look wrong: slices too thin
 * for a line, or a bottom head that is really many rows. The other comparators put the same
 * question to both structures and set the answers against each other. Measured sizes and counts
 * become votes through quality ramps, which stay at nothing up to a lower bound and are full from
 * an upper one.
 */
#include "TableStructures/Scoring/ComparatorsByShape.h"

#include "Platform/Language/LanguageGroup.h"
#include "TableGrid/TableText.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

// The lowest cell with a single line of text, but at most three lines high. -1: there is no such cell.
static int getSingleLineCellHeight(const CTableStructure& structure, int lineHeight)
{
    int height = -1;
    for (const CTableCell& cell : structure.GetCells()) {
        if (cell.GetContentsProfile(/*useKernels*/ false).LinesCount == 1)
            height = MinIgnoringUndefined(height, cell.GetRect().Height());
    }
    // The cap keeps a table of tall cells from raising the limits derived from this: with lines of
    // 20, a lowest cell of 90 counts as 60.
    return height == -1 ? -1 : std::min(height, 3 * lineHeight);
}

static bool hasInnerSplitPointAt(const CTableStructure& structure, const CTableSplitPoint* splitPoint)
{
    // Looked up by position, as the boundary comes from the other structure. The binary search
    // relies on horizontal boundaries sorted by position. Null counts as not found.
    return splitPoint != nullptr &&
           std::ranges::binary_search(structure.GetGrid().GetHorizontal(), splitPoint->GetPosition(), {},
               [](const auto& record) { return record->GetPosition(); });
}

// The smallest distance from a cut in the cell's inside to its top or bottom; -1: there is none.
static int getThinnestSlice(const CDifferentCell& different, int margin)
{
    const CSRect cell = different.Cell->GetRect(), interior = different.Cell->GetInteriorRect();
    int thinnest = -1;
    for (const CTableSplitPoint* cut : different.HorzSplitPoints) {
        const CSInterval band = cut->SplitPoint->GetExtentAcross();
        // Cuts close to the cell's own borders are no real slices. With an interior from 100 to
        // 160 and a margin of 8, a cut has to lie within 108 to 152.
        if (interior.top + margin > band.start || band.end > interior.bottom - margin)
            continue;
        // A cell from 100 to 160 cut at 112 has slices of 12 and 48, so 12 is taken.
        for (const int slice : {cut->GetPosition() - cell.top, cell.bottom - cut->GetPosition()}) {
            if (slice > 0)
                thinnest = MinIgnoringUndefined(thinnest, slice);
        }
    }
    return thinnest;
}

int CTableStructuresComparatorByFalseHorzSplitDivisionProportion::measure(const CTableStructuresPair& pair) const
{
    if (params.Table.AverageLineHeight == -1)
        return 0;
    const int rowHeight = getSingleLineCellHeight(pair.GetFirst(), params.Table.AverageLineHeight);
    if (rowHeight == -1)
        return 0;
    const int margin = PointsToPixels(2, params.Table.GetResolution());
    // Starts at the best, so that without a suitable cell there is nothing to object to. The
    // factors multiply: one slice that is far too thin is enough for the full vote.
    CQuality quality = CQuality::BestQuality;
    for (const CDifferentCell& different : pair.GetSplitCellsOfFirst()) {
        const CTableCell& cell = *different.Cell;
        // The cell must be without readable text, and its top and bottom must be row boundaries in
        // the second structure too. Otherwise the rows were moved rather than this cell divided.
        if (different.HorzSplitPoints.empty() ||
            HasLineWithTextQualityAtLeast(cell.GetLineFragments(), CQuality(102)) ||
            !hasInnerSplitPointAt(pair.GetSecond(), cell.GetSplitPoint(S_Top)) ||
            !hasInnerSplitPointAt(pair.GetSecond(), cell.GetSplitPoint(S_Bottom)))
            continue;
        // For a row height of 50, a slice up to 10 is as bad as can be and one from 25 is fine.
        if (const int slice = getThinnestSlice(different, margin); slice != -1)
            quality = quality * CalculateAscendingQuality(slice, rowHeight / 5, rowHeight / 2);
    }
    return ToVote(!quality);
}

int CTableStructuresComparatorByLargeFalseBottomHeader::measure(const CTableStructuresPair& pair) const
{
    const CTableStructure& second = pair.GetSecond();
    if (second.GetHeaderExtents().BottomRows == 0)
        return 0;
    CSRect header = second.GetRect();
    header.top = second.GetBodyRect().bottom;
    const auto areInside = [&](const CTableCells& cells) {
        return std::ranges::all_of(cells, [&](const CTableCell* cell) { return Contains(header, cell->GetRect()); });
    };
    const auto boundariesCount =
        std::ranges::count_if(pair.GetFirst().GetGrid().GetHorizontal(), [&](const CTableSplitPoint* boundary) {
            return boundary->GetPosition() >= header.top && areInside(boundary->CellsBefore) &&
                   areInside(boundary->CrossingCells);
        });
    // Boundaries plus one make rows: 2 boundaries are 3 rows and give no vote yet, 9 are 10 rows
    // and give the full one.
    return ToVote(CalculateAscendingQuality(static_cast<int>(boundariesCount) + 1, 3, 10));
}

bool IsSingleIdeograph(const CTableCell& cell)
{
    if (cell.GetLineFragments().Size() != 1 || cell.GetLineFragments()[0]->GetWordFragments().Size() != 1)
        return false;
    const CSRect word = cell.GetLineFragments()[0]->GetWordFragments()[0]->GetRect();
    // The longer side must stay below 1.2 times the shorter: 40 by 46 passes, as the limit is 48,
    // but 40 by 50 doesn't. A word without width or height fails.
    const auto [shorter, longer] = std::minmax({word.Width(), word.Height()});
    return longer < shorter * 12 / 10;
}

static int countSingleIdeographs(const CTableStructure& structure)
{
    return static_cast<int>(std::ranges::count_if(structure.GetCells(), IsSingleIdeograph));
}

int CTableStructuresComparatorBySingleHieroglyphInCell::Compare(const CTableStructuresPair& pair) const
{
    if (!Glossaro::IsHieroglyphicLanguageGroup(params.Table.GetLanguageGroup()))
        return 0;
    // A surplus in the second structure speaks for the first. The vote grows with the surplus and
    // is full at 60 cells.
    const int lead = countSingleIdeographs(pair.GetSecond()) - countSingleIdeographs(pair.GetFirst());
    const int vote = ToVote(CalculateAscendingQuality(std::abs(lead), 0, 60));
    return lead > 0 ? vote : -vote;
}

bool CTableStructuresComparatorByTableSimplicity::isSimple(const CTableStructure& structure) const
{
    // The answer is a plain yes or no, so two simple structures tie just as two complex ones do.
    switch (simplicity) {
    case TTableSimplicity::RegularStructure:
        return !structure.HasMergedCells();
    case TTableSimplicity::AllCellsHaveText:
        return std::ranges::all_of(structure.GetCells(), [](const CTableCell& cell) {
            return HasLineWithTextQualityAtLeast(cell.GetLineFragments(), CQuality(820));
        });
    case TTableSimplicity::PureExplicitTable:
        return structure.IsFullyRuled();
    }
    Vtl::CheckInternal(false);
    return false;
}

}
