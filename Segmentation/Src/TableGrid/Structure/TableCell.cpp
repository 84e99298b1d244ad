/*
 * A cell keeps its text lines together with what is derived from them: the rectangles around them
 * grow with each added line, and the two profiles are computed on demand and discarded whenever
 * the lines change. The occupied rectangle is set from outside and does not follow the lines.
 * Questions about a side are answered from the split point and the neighbours recorded for it,
 * which CTableCellsStructure can fill in as a friend.
 */
#include "TableGrid/Structure/TableCell.h"

#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

static Vtl::CArray<int> getLengths(const CIntervals& intervals)
{
    Vtl::CArray<int> lengths;
    for (const CSInterval interval : intervals)
        lengths.Add(interval.Length());
    return lengths;
}

static CCellContentsProfile createProfile(const CLines& lines, bool useKernels)
{
    CIntervals rows, columns;
    for (const CLineFragment* line : lines) {
        // A line without a rough kernel is represented by its whole rectangle, so it still makes a
        // row. The columns below use the whole rectangle in both modes.
        const CSRect kernel = useKernels ? line->CalculateRoughKernelRect() : CSRect();
        rows.Add(GetRows(kernel.IsEmpty() ? line->GetRect() : kernel));
        columns.Add(GetColumns(line->GetRect()));
    }
    CCellContentsProfile profile;
    if (rows.empty())
        return profile;
    // Uniting turns fragments that stand side by side into one row: 10 to 30 and 20 to 40 become
    // 10 to 40. Everything below counts these rows, not the line fragments.
    IntervalsSortAndUniteClose(rows, 0);
    IntervalsSortAndUniteClose(columns, 0);

    const Vtl::CArray<int> heights = getLengths(rows);
    profile.LinesCount = rows.Size();
    profile.MedianLineHeight = GetMedian(heights);
    profile.LineHeightDeviation = GetMeanAndDeviation(heights).Deviation;
    if (rows.Size() > 1) {
        const Vtl::CArray<int> gaps = getLengths(GetIntervalsGaps(rows));
        profile.MedianGap = GetMedian(gaps);
        profile.GapDeviation = GetMeanAndDeviation(gaps).Deviation;
    }
    // The columns are united over all rows, so a gap counts only if no line of the cell reaches
    // into it; a wide space in one row vanishes when another row has text there.
    for (const CSInterval gap : GetIntervalsGaps(columns))
        profile.MaxHorzGap = std::max(profile.MaxHorzGap, gap.Length());
    return profile;
}

bool CTableCell::HasLineFragment(const CLineFragment& line) const
{
    // Compares addresses: a line with the same content at another place is not found.
    return std::ranges::find(lines, &line) != lines.end();
}

bool CTableCell::HasInvertedText() const
{
    return std::ranges::any_of(lines, &CLineFragment::IsInverted);
}

const CCellContentsProfile& CTableCell::GetContentsProfile(bool useKernels) const
{
    // The two modes are cached separately. The returned reference holds only until a line is added
    // or the lines are taken.
    auto& profile = profiles[useKernels];
    if (!profile)
        profile = createProfile(lines, useKernels);
    return *profile;
}

CTableCell& CTableCell::GetSingleNeighbour(TSide side) const
{
    Vtl::CheckInternal(GetNeighboursCount(side) == 1);
    return *GetNeighbours(side)[0];
}

bool CTableCell::HasFittingNeighbour(TSide side) const
{
    const bool isVertical = IsVerticalSide(side);
    // The count is checked first, so the access to the first neighbour is valid. The extents must
    // be exactly equal; a single neighbour that is longer than this side does not fit.
    return GetNeighboursCount(side) == 1 &&
           GetExtentAlong(GetNeighbours(side)[0]->GetRect(), isVertical) == GetExtentAlong(GetRect(), isVertical);
}

bool CTableCell::IsSideOnSplitPointOfTypes(TSide side, CSplitPointTypes types, const Vtl::rational& share) const
{
    if (GetSplitPoint(side) == nullptr)
        return false;
    const CSplitPoint& splitPoint = *GetSplitPoint(side)->SplitPoint;
    const CSInterval extent = GetExtentAlong(GetRect(), IsVerticalSide(side));
    if (IsVerticalSide(side))
        return splitPoint.CoversInterval(extent.start, extent.end, share, types);
    // At least one pixel, so that a share of zero still needs a real overlap. For half of a side
    // 100 pixels long a piece must cover 50; two pieces of 30 do not add up.
    const int required = std::max(RoundRational(share * extent.Length()), 1);
    return std::ranges::any_of(splitPoint.GetPieces(), [&](const CSplitPointPiece& piece) {
        return piece.Type.HasAny(types) && GetOverlap(GetColumns(piece.Rect), extent) >= required;
    });
}

CSRect CTableCell::GetInteriorRect() const
{
    CSRect interior = GetRect();
    const auto forEachPiece = [&](TSide side, const auto& visit) {
        if (GetSplitPoint(side) == nullptr || !GetSplitPoint(side)->SplitPoint->IsExplicit())
            return;
        const bool isVertical = IsVerticalSide(side);
        // A drawn split point may contain white pieces as well, so each piece is tested again, and
        // only those beside this cell count.
        for (const CSplitPointPiece& piece : GetSplitPoint(side)->SplitPoint->GetPieces()) {
            if (piece.Type.HasAny(SPT_Explicit) &&
                Intersects(GetExtentAlong(piece.Rect, isVertical), GetExtentAlong(GetRect(), isVertical)))
                visit(piece.Rect);
        }
    };
    // Of all pieces on a side the one that takes the least away counts.
    std::optional<int> left, top, right, bottom;
    // If pieces on the left end at 12 and 15, 12 is taken, so the interior may still contain part
    // of the thicker one.
    forEachPiece(S_Left, [&](const CSRect& rect) { left = std::min<int>(left.value_or(rect.right), rect.right); });
    forEachPiece(S_Top, [&](const CSRect& rect) { top = std::min<int>(top.value_or(rect.bottom), rect.bottom); });
    forEachPiece(S_Right, [&](const CSRect& rect) { right = std::max<int>(right.value_or(rect.left), rect.left); });
    forEachPiece(S_Bottom, [&](const CSRect& rect) { bottom = std::max<int>(bottom.value_or(rect.top), rect.top); });
    // Limited by the cell itself: a piece that ends before the cell begins takes nothing away and
    // does not enlarge it.
    interior = {std::max<int>(interior.left, left.value_or(interior.left)),
        std::max<int>(interior.top, top.value_or(interior.top)),
        std::min<int>(interior.right, right.value_or(interior.right)),
        std::min<int>(interior.bottom, bottom.value_or(interior.bottom))};
    return interior.IsEmpty() ? GetRect() : interior;
}

bool CTableCell::IsEqualTo(const CTableCell& other) const
{
    // Lines are compared by address, so both cells must refer to the same line objects. Neighbours
    // and split points are not compared.
    return GetRect() == other.GetRect() && occupiedRect == other.occupiedRect && contentsRect == other.contentsRect &&
           kernelRect == other.kernelRect && std::ranges::is_permutation(lines, other.lines);
}

void CTableCell::addLineFragment(const CLineFragment* line)
{
    // Only the pointer is stored, so the line must outlive its use here. There is no search for
    // duplicates; the caller has to add each line once.
    lines.Add(line);
    contentsRect |= line->GetRect();
    kernelRect |= line->CalculateRoughKernelRect();
    profiles[false] = profiles[true] = std::nullopt;
}

CLines CTableCell::takeLineFragments()
{
    // Everything derived from the lines is reset with them, so the cell is empty afterwards and
    // can be filled anew. The occupied rectangle stays.
    contentsRect = kernelRect = {};
    profiles[false] = profiles[true] = std::nullopt;
    return std::exchange(lines, {});
}

// Only a line whose kernel reaches a good deal beyond the boundary belongs to the cells on both sides.
bool CTableCell::reachesInto(const CLineFragment& line) const
{
    const CSRect kernel = line.CalculateRoughKernelRect();
    const int width = kernel.Width(), height = kernel.Height();
    // The kernel is shrunk on each side before the test. One of 90 by 20 pixels loses min(31, 10)
    // = 10 at each end and min(7, 45) = 7 above and below, which leaves 70 by 6. Without the limit
    // by the height, a long line would lose a third of its length at each end and miss cells it
    // clearly enters.
    return Intersects(Inflated(kernel, -std::min(width / 3 + 1, height / 2), -std::min(height / 3 + 1, width / 2)),
        GetInteriorRect());
}

}
