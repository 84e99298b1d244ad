/*
 * Works out where two structures of one table agree and where they differ. Boundaries are compared
 * by walking both grids in step with MatchSplitPoints, which gives null for the side that lacks a
 * split point. Cells are compared by their rectangles, and those without a counterpart are then
 * searched for split points of the other grid. The split cells are kept in a slot that swapped
 * pairs share, always in the unswapped order.
 */
#include "TableStructures/Scoring/TableStructuresPair.h"

#include "TableGrid/SplitPoints/MatchSplitPoints.h"

namespace Velmora {

CSplitPoints CDifferentCell::GetHorzCuts() const
{
    CSplitPoints cuts;
    for (const CTableSplitPoint* record : HorzSplitPoints)
        cuts.Add(record->SplitPoint);
    return cuts;
}

CTableStructuresPair::CTableStructuresPair(
    Vtl::CPtr<const CTableStructure> first, Vtl::CPtr<const CTableStructure> second)
    : first(std::move(first)), second(std::move(second))
{
    Vtl::CheckInternal(this->first != nullptr && this->second != nullptr);
}

CTableStructuresPair CTableStructuresPair::GetSwapped() const
{
    CTableStructuresPair swapped = *this;
    std::swap(swapped.first, swapped.second);
    // The flag is flipped, not set, so that swapping twice restores the original order. The copy
    // shares the slot of split cells, so what either pair computes serves both.
    swapped.isSwapped = !isSwapped;
    return swapped;
}

bool CTableStructuresPair::HaveSameSplitPoints(bool isVertical) const
{
    bool areSame = true;
    MatchSplitPoints(first->GetGrid(), second->GetGrid(), isVertical,
        [&](const CTableSplitPoint* a, const CTableSplitPoint* b) { areSame &= a != nullptr && b != nullptr; });
    return areSame;
}

auto CTableStructuresPair::GetStrips(bool isVertical) const -> Vtl::CArray<CStrip>
{
    const CTableGridStructure &firstGrid = first->GetGrid(), &secondGrid = second->GetGrid();
    const TSide start = isVertical ? S_Left : S_Top, end = GetOppositeSide(start);
    Vtl::CArray<CStrip> strips;
    CStrip strip{{firstGrid.GetBorder(start)}, {secondGrid.GetBorder(start)}};
    const auto close = [&](const CTableSplitPoint* a, const CTableSplitPoint* b) {
        strip.First.End = a;
        strip.Second.End = b;
        // The boundary that ends one strip starts the next, whose inner lists begin empty. If the
        // first structure has boundaries at 10, 20, 30 and the second at 10, 30, the strips are
        // border to 10, 10 to 30 with 20 as an inner one of the first, and 30 to border.
        strips.Add(std::exchange(strip, {{a}, {b}}));
    };
    MatchSplitPoints(firstGrid, secondGrid, isVertical, [&](const CTableSplitPoint* a, const CTableSplitPoint* b) {
        if (a != nullptr && b != nullptr)
            close(a, b);
        else if (a != nullptr)
            strip.First.Inner.Add(a);
        else
            strip.Second.Inner.Add(b);
    });
    // The last strip has no common split point to end it. Without any common one, it is the whole
    // table.
    close(firstGrid.GetBorder(end), secondGrid.GetBorder(end));
    return strips;
}

auto CTableStructuresPair::GetRowBoundaries() const -> std::pair<CRowBoundaries, CRowBoundaries>
{
    CRowBoundaries ofFirst, ofSecond;
    MatchSplitPoints(first->GetGrid(), second->GetGrid(), /*isVertical*/ false,
        [&](const CTableSplitPoint* a, const CTableSplitPoint* b) {
            const bool isCommon = a != nullptr && b != nullptr;
            if (a != nullptr)
                (isCommon ? ofFirst.Common : ofFirst.Own).Add(a);
            if (b != nullptr)
                (isCommon ? ofSecond.Common : ofSecond.Own).Add(b);
        });
    return {ofFirst, ofSecond};
}

// The inner split points of a structure that part cells along more than half of the cell, which another structure has.
static Vtl::CArray<const CTableSplitPoint*> findCuts(
    const CTableCell& cell, const CTableStructure& other, bool isVertical)
{
    const CSInterval across = GetExtentAcross(cell.GetRect(), isVertical);
    const CSInterval along = GetExtentAlong(cell.GetRect(), isVertical);
    const auto& records = other.GetGrid().GetInner(isVertical);
    const auto position = [](const auto& record) { return record->GetPosition(); };
    Vtl::CArray<const CTableSplitPoint*> cuts;
    // The search starts beyond the cell's start and stops before its end, so a split point on the
    // cell's own edge isn't a cut. It relies on the records being sorted by position.
    for (auto record = std::ranges::upper_bound(records, across.start, {}, position);
         record != records.end() && position(*record) < across.end; ++record) {
        // For a cell 100 long, a gap of 51 makes a cut and one of 50 doesn't.
        if (2 * (*record)->GetGapLength(along) > along.Length())
            cuts.Add(*record);
    }
    return cuts;
}

static CDifferentCells findSplitCells(const CTableStructure& structure, const CTableStructure& other)
{
    CDifferentCells splitCells;
    for (const CTableCell* cell : FindOwnCells(structure, other)) {
        const CDifferentCell entry{cell, findCuts(*cell, other, false), findCuts(*cell, other, true)};
        // A cell that the other structure merely merges or shifts, without cutting it, is dropped
        // here.
        if (!entry.HorzSplitPoints.empty() || !entry.VertSplitPoints.empty())
            splitCells.Add(entry);
    }
    return splitCells;
}

auto CTableStructuresPair::getSplitCells() const -> const CSplitCells&
{
    if (!*splitCells) {
        // The swap is undone first, so slot 0 belongs to the original first structure whichever
        // pair asks first. The getters index with isSwapped to match this.
        const CTableStructure &a = isSwapped ? *second : *first, &b = isSwapped ? *first : *second;
        *splitCells = CSplitCells{findSplitCells(a, b), findSplitCells(b, a)};
    }
    return **splitCells;
}

CTableCells FindOwnCells(const CTableStructure& structure, const CTableStructure& other)
{
    Vtl::CHashTable<CSRect, CRectHash> othersRects;
    for (const CTableCell& cell : other.GetCells())
        othersRects.Add(cell.GetRect());
    CTableCells ownCells;
    for (const CTableCell& cell : structure.GetCells()) {
        // Only an equal rectangle counts as the same cell; one that differs by a pixel is the
        // structure's own.
        if (!othersRects.Has(cell.GetRect()))
            ownCells.Add(&cell);
    }
    return ownCells;
}

}
