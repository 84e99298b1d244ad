/*
 * Supplies the rules by which pieces of a rule are ordered, reached and joined. Sorting goes first
 * by the position across the direction, so reach is measured across too, and TryMerge then decides
 * by both gaps.
 */
#include "Toolset/Src/Separators/MergedSeparator.h"

#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

void CMergedSeparatorBuilder::Prepare(Vtl::CArray<CMergedSeparator>& pieces) const
{
    if (isVertical)
        Vtl::QuickSort(pieces, ByLeftThenTop);
    else
        Vtl::QuickSort(pieces, ByTopThenLeft);
}

bool CMergedSeparatorBuilder::IsInForwardReach(const CMergedSeparator& grown, const CMergedSeparator& next) const
{
    // Negative if the pieces overlap across, which is in reach. With maxGapAlong 20 and a grown
    // piece ending at 14, a next one starting at 34 is in reach, one at 35 isn't.
    return getAcross(next).start - getAcross(grown).end <= maxGapAlong;
}

bool CMergedSeparatorBuilder::IsInBackwardReach(const CMergedSeparator& grown, const CMergedSeparator& previous) const
{
    return IsInForwardReach(previous, grown);
}

bool CMergedSeparatorBuilder::TryMerge(CMergedSeparator& grown, CMergedSeparator& candidate) const
{
    if (GetGap(getAcross(grown), getAcross(candidate)) > maxGapAcross ||
        GetGap(getAlong(grown), getAlong(candidate)) > maxGapAlong)
        return false;
    // Later candidates are measured against the enlarged rectangle. HasSeed needs no update, as
    // the grown piece already has it.
    grown.SetRect(grown.GetRect() | candidate.GetRect());
    grown.HasOtherPiece |= candidate.HasOtherPiece;
    return true;
}

CSInterval CMergedSeparatorBuilder::getAlong(const CMergedSeparator& piece) const
{
    return GetExtentAlong(piece.GetRect(), isVertical);
}

CSInterval CMergedSeparatorBuilder::getAcross(const CMergedSeparator& piece) const
{
    return GetExtentAcross(piece.GetRect(), isVertical);
}

}
