/*
 * Rates two readings of a column by how they divide it into tables. Most measures pair a table
 * with the table structures that the other column has in its place; findParts returns these only
 * if all lie within the table, and the number of parts decides who goes on. Several parts lead to
 * the comparison with a merged table, exactly one to the check for an overbuilt table, and at
 * least one to that for an underbuilt table. Where a comparator has a kind, rate picks the sign to
 * look for. Some signs answer with a vote and others with a plain count, so their results aren't
 * on one scale.
 */
#include "TextColumnAnalysis/Comparators/ComparatorsByTables.h"

#include "Lines/LineTools.h"
#include "TableGrid/SplitPoints/MatchSplitPoints.h"
#include "Tables/Extraction/Comparison/ContinuationBonusCalculator.h"
#include "Tables/Extraction/Comparison/TableVotes.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

// None if one of them reaches beyond the table.
static CTableParts findParts(const CColumnsPair::CNeighbours& table)
{
    CTableParts parts;
    for (const auto& other : table.Others) {
        if (const CTableStructure* const part = GetTableStructure(*other)) {
            // A single structure that sticks out discards all parts, because the table then isn't
            // a union of them. Objects without a table structure are passed over.
            if (!Contains(GetTableStructure(table.Object)->GetRect(), part->GetRect()))
                return {};
            parts.Add(part);
        }
    }
    return parts;
}

// Merged tables

int CColumnsComparatorByMergedTables::measure(const CColumnsPair& pair) const
{
    int sum = 0;
    for (const CColumnsPair::CNeighbours& merged : pair.GetObjectsOfSecond()) {
        if (merged.Object.GetType() != DMOT_Table)
            continue;
        // A single part isn't a merger; CColumnsComparatorByOverbuiltTables deals with that.
        if (const CTableParts parts = findParts(merged); parts.Size() > 1)
            sum += rate(parts, *GetTableStructure(merged.Object));
    }
    return sum;
}

// The boundaries between columns that have no counterpart in the other table.
static Vtl::CArray<const CTableSplitPoint*> findMissedVertSplitPoints(
    const CTableStructure& table, const CTableStructure& other)
{
    const auto& others = other.GetGrid().GetVertical();
    Vtl::CArray<const CTableSplitPoint*> missed;
    for (const CTableSplitPoint* record : table.GetGrid().GetVertical()) {
        const CSInterval thickness = record->SplitPoint->GetExtentAcross();
        // Any overlap across the boundary makes a counterpart, so boundaries may differ in width
        // and still match.
        if (std::ranges::none_of(others, [&](const auto& counterpart) {
                return Intersects(counterpart->SplitPoint->GetExtentAcross(), thickness);
            }))
            missed.Add(record);
    }
    return missed;
}

// How wide they are: up to 10 for each.
static int rateMissedVertSplitPoints(const CTableStructure& part, const CTableStructure& merged)
{
    // A text height of -1 means there is none to measure gaps by.
    const int textHeight = part.GetTextHeight();
    if (textHeight == -1)
        return 0;
    int sum = 0;
    for (const CTableSplitPoint* missed : findMissedVertSplitPoints(part, merged)) {
        // With a text height of 20, a gap of 40 adds nothing and one of 80 adds the full 10.
        sum += InterpolateByQuality(
            0, 10, CalculateAscendingQuality(missed->SplitPoint->GetRect().Width(), 2 * textHeight, 4 * textHeight));
    }
    return sum;
}

static int rateInconsistency(const CTableStructure& a, const CTableStructure& b)
{
    int count = 0, differentCount = 0;
    MatchSplitPoints(a.GetGrid(), b.GetGrid(), /*isVertical*/ true,
        [&](const CTableSplitPoint* first, const CTableSplitPoint* second) {
            ++count;
            // A null on either side is a split point without a partner in the other grid.
            differentCount += first == nullptr || second == nullptr;
        });
    // Up to half without a partner is tolerated: of 6 split points, 3 such give nothing and 6 the
    // highest vote. Two grids without any vertical split points agree.
    return count == 0 ? 0 : ToVote(CalculateAscendingQuality(differentCount, count / 2, count));
}

static int countCrossedCells(const CTableStructure& part, const CTableStructure& merged)
{
    int count = 0;
    // The arguments are the other way round than in rateMissedVertSplitPoints: here the merged
    // table has the boundaries and the part lacks them.
    for (const CTableSplitPoint* missed : findMissedVertSplitPoints(merged, part)) {
        // Only pieces within the part count, since the same boundary may rightly divide other
        // parts.
        count += static_cast<int>(std::ranges::count_if(missed->SplitPoint->GetPieces(),
            [&](const CSplitPointPiece& piece) { return Contains(part.GetRect(), piece.Rect); }));
    }
    return count;
}

bool CColumnsComparatorByMergedTables::hasBoldHeader(const CTableStructure& table) const
{
    const auto& rows = table.GetGrid().GetHorizontal();
    // The header extent is limited to the rows of the grid, which keeps the iterator range below
    // valid.
    const int headerRowsCount = std::min(table.GetHeaderExtents().TopRows, rows.Size());
    // A head whose rows have at most one cell each looks like a title and says nothing about
    // columns.
    if (headerRowsCount == 0 || std::ranges::all_of(rows.begin(), rows.begin() + headerRowsCount,
                                    [](const auto& row) { return row->CellsBefore.Size() <= 1; }))
        return false;
    const auto measureBoldness = [&](const CSRect& rect) {
        return LineTools::CalculateMeanCharWidth(CollectObjectsInRect(*table.GetLines(), rect));
    };
    const int ofHeader = measureBoldness(table.GetHeaderRect()), ofBody = measureBoldness(table.GetBodyRect());
    // The head must exceed the body by more than a fifth: for a body of 10, 12 isn't enough and 13
    // is. Without the check for -1, a body that can't be measured would lose to any head.
    return ofBody != -1 && ofHeader >= params.GetPixels(1) && 10 * ofHeader > 12 * ofBody;
}

int CColumnsComparatorByMergedTables::rate(const CTableParts& parts, const CTableStructure& merged) const
{
    const auto sumUp = [&](int (*ratePart)(const CTableStructure& part, const CTableStructure& merged)) {
        int sum = 0;
        for (const CTableStructure* part : parts)
            sum += ratePart(*part, merged);
        return sum;
    };
    switch (kind) {
    case TSeparateTablesSign::MissedVertSplitPoints:
        return sumUp(rateMissedVertSplitPoints);
    case TSeparateTablesSign::VertSplitsInconsistency: {
        // The most similar neighbours decide, so one pair with equal columns is enough to spoil
        // the vote. There are at least two parts, so the starting value never remains.
        int least = 100;
        for (int i = 1; i < parts.Size(); ++i)
            least = std::min(least, rateInconsistency(*parts[i - 1], *parts[i]));
        return least;
    }
    case TSeparateTablesSign::VertDistance: {
        // Here one wide gap is enough. With a line height of 20, the vote rises between gaps of 40
        // and 200.
        int widestGap = 0;
        for (int i = 1; i < parts.Size(); ++i)
            widestGap = std::max(widestGap, GetVertGap(parts[i - 1]->GetRect(), parts[i]->GetRect()));
        return ToVote(CalculateAscendingQuality(widestGap, 2 * params.LineHeight, 10 * params.LineHeight));
    }
    case TSeparateTablesSign::CrossedCells:
        return sumUp(countCrossedCells);
    case TSeparateTablesSign::HeaderBoldness:
        // One part without a bold head brings the result to 0. Otherwise it is the number of
        // places where the merged table should be divided, 2 for three parts.
        return std::ranges::all_of(parts, [&](const CTableStructure* part) { return hasBoldHeader(*part); })
                   ? parts.Size() - 1
                   : 0;
    }
    // Reached only for a kind without a case above, so a new sign needs its own.
    Vtl::CheckInternal(false);
    return 0;
}

// A head that was split off

int CColumnsComparatorByTableHeaderFromBodySplit::measure(const CColumnsPair& pair) const
{
    int rowsCount = 0;
    for (const auto& [object, others] : pair.GetObjectsOfFirst()) {
        // Exactly one head and one body are expected; with a third object the place is passed
        // over.
        if (object.GetType() != DMOT_Table || others.size() != 2)
            continue;
        const CTableStructure *upper = GetTableStructure(*others[0]), *lower = GetTableStructure(*others[1]);
        if (upper == nullptr || lower == nullptr)
            continue;
        // The upper one must come first, as the checks below treat the two differently.
        if (upper->GetRect().top >= lower->GetRect().top)
            std::swap(upper, lower);
        const CSRect& body = lower->GetRect();
        const CTableSplitPoint* const border = lower->GetGrid().GetBorder(S_Top);
        // A drawn line along at least 7/10 of the body's top is taken as a real division. Without
        // a border there is none.
        const bool isRuled =
            border != nullptr && border->SplitPoint->CoversInterval(body.left, body.right, {7, 10}, SPT_Explicit);
        // The longer the body, the stronger the vote: a single row above a table of 12 rows adds
        // 12.
        if (!isRuled && upper->GetRowsCount() == 1)
            rowsCount += lower->GetRowsCount();
    }
    return rowsCount;
}

// Tall cells

static int countRowsThroughCells(const CTableStructure& agglomerate, const CTableStructure& table, int minGap)
{
    int count = 0;
    for (const CTableCell& cell : agglomerate.GetCells()) {
        for (const CTableSplitPoint* row : table.GetGrid().GetHorizontal()) {
            // The boundary must lie within the rows of the cell and be open for more than minGap
            // along its width. A boundary through three cells counts three times.
            count += Contains(GetRows(cell.GetRect()), row->SplitPoint->GetExtentAcross()) &&
                     row->GetGapLength(GetColumns(cell.GetRect())) > minGap;
        }
    }
    return count;
}

int CColumnsComparatorByAgglomeratesTallCells::measure(const CColumnsPair& pair) const
{
    const int tolerance = params.GetPixels(8);
    int sum = 0;
    for (const auto& [object, others] : pair.GetObjectsOfFirst()) {
        if (object.GetType() != DMOT_IndependentCellsAgglomerate)
            continue;
        const CTableStructure& agglomerate = *GetTableStructure(object);
        for (const auto& other : others) {
            const CTableStructure* const table = GetTableStructure(*other);
            if (table == nullptr ||
                !HaveSameEnds(agglomerate.GetRect(), table->GetRect(), /*isVertical*/ false, tolerance + 1) ||
                !HaveSameEnds(agglomerate.GetRect(), table->GetRect(), /*isVertical*/ true, tolerance + 1))
                continue;
            const int count = countRowsThroughCells(agglomerate, *table, tolerance);
            // Up to 5 crossings are ignored, and from 10 on they count in full.
            sum += InterpolateByQuality(0, count, CalculateAscendingQuality(count, 5, 10));
        }
    }
    // Negative, because the agglomerate is in the first column and the crossings speak against it.
    return -sum;
}

// Tables of different sizes

// Whether the table has drawn lines all around.
static CQuality rateRuling(const CTableStructure& table, int lineHeight)
{
    CQuality quality = CQuality::BestQuality;
    for (const TSide side : {S_Top, S_Left, S_Right, S_Bottom}) {
        const CTableSplitPoint* const border = table.GetGrid().GetBorder(side);
        if (border == nullptr)
            return CQuality::WorstQuality;
        // What the drawn lines leave open on this side. With a line height of 20, up to 20 is
        // forgiven and 60 makes the side worthless.
        const int missing = GetExtentAlong(table.GetRect(), border->SplitPoint->IsVertical()).Length() -
                            CalculateSplitPointLength(*border->SplitPoint, SPT_Explicit);
        // As a product, one open side outweighs three ruled ones.
        quality = quality * CalculateDescendingQuality(missing, lineHeight, 3 * lineHeight);
    }
    return quality;
}

int CColumnsComparatorByOverbuiltTables::measure(const CColumnsPair& pair) const
{
    int sum = 0;
    for (const CColumnsPair::CNeighbours& larger : pair.GetObjectsOfSecond()) {
        if (larger.Object.GetType() != DMOT_Table)
            continue;
        // With several parts it would be a merger, which CColumnsComparatorByMergedTables rates.
        if (const CTableParts parts = findParts(larger); parts.Size() == 1)
            sum += rate(*parts[0], *GetTableStructure(larger.Object));
    }
    return sum;
}

int CColumnsComparatorByOverbuiltTables::rate(const CTableStructure& smaller, const CTableStructure& larger) const
{
    switch (kind) {
    case TOverbuiltTableSign::ExplicitBorders: {
        const int growth = larger.GetRect().Height() - smaller.GetRect().Height();
        // All three must hold: the larger table isn't ruled, the smaller one is, and the height
        // has grown. Growth in width alone gives nothing.
        return ToVote(!rateRuling(larger, params.LineHeight) * rateRuling(smaller, params.LineHeight) *
                      CalculateAscendingQuality(growth, 0, 4 * params.LineHeight));
    }
    case TOverbuiltTableSign::BlackToWhiteContinuation:
        return RateGapsAround(larger, smaller);
    case TOverbuiltTableSign::EmptyRow:
        // Judges the larger table alone; the smaller one plays no part in this sign.
        return ToVote(!CTableQualityCalculator(larger, params.Column.GetTableQualityParams())
                           .CalculateStripsEmptinessQualities()
                           .Rows);
    }
    Vtl::CheckInternal(false);
    return 0;
}

int CColumnsComparatorByUnderbuiltTables::measure(const CColumnsPair& pair) const
{
    int sum = 0;
    for (const CColumnsPair::CNeighbours& larger : pair.GetObjectsOfFirst()) {
        if (larger.Object.GetType() != DMOT_Table)
            continue;
        // The check for parts is a precondition of rate, whose bonus has no meaning without them.
        if (const CTableParts parts = findParts(larger); !parts.empty())
            sum += rate(*GetTableStructure(larger.Object), parts);
    }
    return sum;
}

int CColumnsComparatorByUnderbuiltTables::rate(const CTableStructure& larger, const CTableParts& parts) const
{
    CQuality isPartRuled = CQuality::WorstQuality;
    // The bonus starts at INT_MIN and not at 0 so that a negative one survives when no part has a
    // better one.
    int uncoveredHeight = larger.GetRect().Height(), bonus = INT_MIN;
    for (const CTableStructure* part : parts) {
        // One ruled part is enough to weaken either sign, as that part is then likely a complete
        // table.
        isPartRuled = isPartRuled | rateRuling(*part, params.LineHeight);
        uncoveredHeight -= part->GetRect().Height();
    }
    if (kind == TUnderbuiltTableSign::ExplicitBorders) {
        // A table of 400 with parts of 150 and 200 leaves 50 uncovered, halfway to the 100 that
        // count in full.
        return ToVote(!isPartRuled * rateRuling(larger, params.LineHeight) *
                      CalculateAscendingQuality(uncoveredHeight, 0, larger.GetRect().Height() / 4));
    }
    for (const CTableStructure* part : parts)
        bonus = std::max(bonus, CContinuationBonusCalculator(larger, *part).CalculateColumnsContinuation());
    // The best bonus shrinks the better a part is ruled, down to 0 for a perfect frame. 1LL keeps
    // the product from overflowing an int.
    return static_cast<int>(Vtl::RoundDiv(1LL * bonus * (!isPartRuled).Value(), CQuality::BestQuality.Value()));
}

}
