#include "MultiColumn/StructureFinder/FullIncuts.h"

#include "MultiColumn/DivisionGraph/FullIncutPathFinder.h"
#include "MultiColumn/StructureFinder/SideContours.h"

#include <climits>

namespace Velmora {

namespace {

constexpr int none = -1;

// What crosses the column at one height: the gap in one contour, and in the other its gap or its path there.
struct CInterruption {
    int Left = none, Right = none; // pieces of the contours; none: the column has no such contour
    bool IsOpenAtTop = false, IsOpenAtBottom = false;
};
using CInterruptions = Vtl::CArray<CInterruption>;

struct CExtent {
    int Top, Bottom;
};

bool isGap(const CContourPiece& piece)
{
    return piece.Kind == CContourPiece::K_Gap;
}
bool isLast(const CSideContour& contour, int index)
{
    return index == contour.Size() - 1;
}
// The first piece reaches up to the top of the area, the last one down to its bottom.
CExtent getExtent(const CSideContour& contour, int index)
{
    return {index == 0 ? INT_MIN : contour[index].From->Point.y,
        isLast(contour, index) ? INT_MAX : contour[index].To->Point.y};
}

// Whether the same thing may have interrupted both contours: both gaps reach the same ends of the area, and where one
// begins or ends further inside than the other, the path beside it covers the difference.
bool doGapsFit(const CSideContour& left, int leftGap, const CSideContour& right, int rightGap)
{
    if ((leftGap == 0) != (rightGap == 0) || isLast(left, leftGap) != isLast(right, rightGap))
        return false;
    const CExtent a = getExtent(left, leftGap), b = getExtent(right, rightGap);
    const auto getPathBeside = [&](bool isLeft, int step) {
        return isLeft ? getExtent(left, leftGap + step) : getExtent(right, rightGap + step);
    };
    return (leftGap == 0 || getPathBeside(a.Top > b.Top, -1).Top <= std::min(a.Top, b.Top)) &&
           (isLast(left, leftGap) || getPathBeside(a.Bottom < b.Bottom, 1).Bottom >= std::max(a.Bottom, b.Bottom));
}

// The first path that runs past the whole gap.
int findPathBeside(const CExtent& gap, const CSideContour& contour)
{
    for (int i = 0; i < contour.Size(); ++i) {
        const CExtent path = getExtent(contour, i);
        if (contour[i].Kind == CContourPiece::K_Path && path.Top <= gap.Top && path.Bottom >= gap.Bottom)
            return i;
    }
    return none;
}

// None: a gap has no counterpart on the other side.
std::optional<CInterruptions> findInterruptions(const CSideContour& left, const CSideContour& right)
{
    CInterruptions interruptions;
    const auto add = [&](const CSideContour& contour, int gap, int leftPiece, int rightPiece) {
        interruptions.Add({leftPiece, rightPiece, gap == 0, isLast(contour, gap)});
    };
    Vtl::CHashTable<int> pairedGaps; // of the right contour
    for (int i = 0; i < left.Size(); ++i) {
        if (!isGap(left[i]))
            continue;
        const CExtent gap = getExtent(left, i);
        int other = none;
        for (int j = 0; j < right.Size() && other == none; ++j) {
            const CExtent rightGap = getExtent(right, j);
            if (isGap(right[j]) && !pairedGaps.Has(j) && gap.Top < rightGap.Bottom && rightGap.Top < gap.Bottom)
                other = j;
        }
        if (other != none) {
            if (!doGapsFit(left, i, right, other))
                return {};
            pairedGaps.Add(other);
        } else if (!right.empty()) {
            other = findPathBeside(gap, right);
            if (other == none)
                return {};
        }
        add(left, i, i, other);
    }
    for (int i = 0; i < right.Size(); ++i) {
        if (!isGap(right[i]) || pairedGaps.Has(i))
            continue;
        const int other = findPathBeside(getExtent(right, i), left);
        if (other == none && !left.empty())
            return {};
        add(right, i, other, i);
    }
    return interruptions;
}

// Finds the cut above an interruption, or else the one below it, and ends the paths of the contours there. Empty: there
// is none.
CDivisionPath cutBeside(
    const CInterruption& interruption, bool isAbove, const CColumnsArea& area, CColumnBounds& column)
{
    // The paths that lead to the interruption, or past it. Null: the column ends with the area.
    const auto findPath = [&](CSideContour& contour, int index) -> CContourPiece* {
        return index == none ? nullptr : &contour[isGap(contour[index]) ? index + (isAbove ? -1 : 1) : index];
    };
    CContourPiece* const left = findPath(column.LeftContour, interruption.Left);
    CContourPiece* const right = findPath(column.RightContour, interruption.Right);
    const auto describe = [&](const CSideContour& contour, const CContourPiece* piece) {
        return piece == nullptr ? CColumnSidePath()
                                : CColumnSidePath{piece->Path, piece == &(isAbove ? contour.back() : contour.front())};
    };
    const bool isOpenBeyond = isAbove ? interruption.IsOpenAtBottom : interruption.IsOpenAtTop;
    const CDivisionPath cut =
        FindFullIncutPath(*area.Graph, describe(column.LeftContour, left), describe(column.RightContour, right),
            {.LineHeight = area.WordHeight,
                .LineGap = area.KernelGap,
                .LanguageGroup = area.Page->GetLanguageInfo()->GetLanguageGroup(),
                .Resolution = area.GetContent().GetResolution(),
                .IsFromBottom = isAbove,
                .BorderInterval = isOpenBeyond ? CSInterval(column.Left, column.Right) : CSInterval()});
    if (cut.empty())
        return {};

    const auto endPath = [&](const CSideContour& contour, int index, CContourPiece* piece,
                             const CDivisionGraphNode& node) {
        return piece == nullptr || !isGap(contour[index]) || CutPathAt(node, isAbove, piece->Path);
    };
    const bool arePathsLeft = endPath(column.LeftContour, interruption.Left, left, cut.front()->GetSource()) &&
                              endPath(column.RightContour, interruption.Right, right, cut.back()->GetTarget());
    return arePathsLeft ? cut : CDivisionPath();
}

}

bool CutFullIncuts(const CColumnsArea& area, CColumnBounds& column)
{
    const auto interruptions = findInterruptions(column.LeftContour, column.RightContour);
    if (!interruptions)
        return false;
    for (const CInterruption& interruption : *interruptions) {
        for (const bool isAbove : {true, false}) {
            if (isAbove ? interruption.IsOpenAtTop : interruption.IsOpenAtBottom)
                continue;
            const CDivisionPath cut = cutBeside(interruption, isAbove, area, column);
            if (cut.empty())
                return false;
            (isAbove ? column.CutsFromAbove : column.CutsFromBelow).Add(cut);
        }
    }
    return true;
}

}
