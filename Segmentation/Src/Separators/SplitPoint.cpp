/*
 * Keeps the pieces of evidence for a cut and derives from them where the cut lies. The rectangle,
 * type mask, position and common rectangle are all cached results of recalculate, which has to
 * follow each change of the pieces. The quality is not derived there: it stays as set until a
 * merge combines it with another. Queries filter the pieces by a type mask and measure them along
 * the split point.
 */
#include "Separators/SplitPoint.h"

#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/Units.h"

#include <ranges>

namespace Velmora {

// The view is lazy and refers to the given array, so it must be used up while that array lives and
// is unchanged. A piece with several types passes if one of them is in the mask.
static auto piecesOfType(const CSplitPointPieces& pieces, CSplitPointTypes mask)
{
    return pieces | std::views::filter([mask](const CSplitPointPiece& piece) { return piece.Type.HasAny(mask); });
}

CSplitPointPiece CreateSplitPointPiece(CSeparatorVariant separator)
{
    const TSplitPointType type = separator.IsBlack()      ? SPT_BlackSeparator
                                 : separator.IsDotted()   ? SPT_DottedSeparator
                                 : separator.IsGradient() ? SPT_GradientSeparator
                                                          : SPT_WhiteGap;
    return {separator.GetRect(), type};
}

CSplitPoint::CSplitPoint(bool isVertical, CSplitPointPieces pieces) : isVertical(isVertical), pieces(std::move(pieces))
{
    recalculate();
}

bool CSplitPoint::operator==(const CSplitPoint& other) const
{
    // Position and quality are compared too, because both can be set by hand and need not follow
    // from the pieces.
    return isVertical == other.isVertical && position == other.position && quality == other.quality &&
           GetRect() == other.GetRect() && pieces == other.pieces;
}

CSRect CSplitPoint::GetPiecesRect(CSplitPointTypes mask) const
{
    CSRect bounds;
    for (const CSplitPointPiece& piece : piecesOfType(pieces, mask))
        bounds |= piece.Rect;
    return bounds;
}

CIntervals CSplitPoint::GetPiecesIntervals(CSplitPointTypes mask) const
{
    CIntervals intervals;
    for (const CSplitPointPiece& piece : piecesOfType(pieces, mask))
        intervals.Add(Velmora::GetExtentAlong(piece.Rect, isVertical));
    // Empty intervals go first, so that they cannot take part in the uniting. With a distance of
    // 0, 10-20 and 20-30 become 10-30.
    DeleteEmptyIntervals(intervals);
    UniteCloseIntervals(intervals, 0);
    return intervals;
}

bool CSplitPoint::HasPieceOutside(int from, int to, CSplitPointTypes mask) const
{
    return std::ranges::any_of(piecesOfType(pieces, mask), [&](const CSplitPointPiece& piece) {
        const CSInterval extent = Velmora::GetExtentAlong(piece.Rect, isVertical);
        // A piece that ends exactly at the limit is still inside; one that is only partly outside
        // counts as outside.
        return extent.start < from || extent.end > to;
    });
}

bool CSplitPoint::CoversInterval(int from, int to, const Vtl::rational& share, CSplitPointTypes mask) const
{
    int covered = 0;
    for (const CSplitPointPiece& piece : piecesOfType(pieces, mask)) {
        const CSInterval extent = Velmora::GetExtentAlong(piece.Rect, isVertical);
        // The lower bound of 0 keeps a piece beyond the interval from reducing the sum. For 0-100
        // and a share of 1/2, pieces at 0-30 and 10-40 add up to 60 and pass, though they cover
        // only 40 pixels.
        covered += std::max(std::min<int>(to, extent.end) - std::max<int>(from, extent.start), 0);
    }
    return covered > 0 && covered >= RoundRational(share * (to - from));
}

void CSplitPoint::AddPiece(const CSplitPointPiece& piece)
{
    pieces.Add(piece);
    recalculate();
}

void CSplitPoint::Merge(const CSplitPoint& other)
{
    Vtl::CheckInternal(isVertical == other.isVertical);
    // This must come before the pieces are taken over: recalculate enlarges the rectangle, and the
    // lengths would no longer be the weights of the two original split points.
    quality =
        CQuality::CombineQualities(quality, GetExtentAlong().Length(), other.quality, other.GetExtentAlong().Length());
    pieces.AppendArray(other.pieces);
    recalculate();
}

void CSplitPoint::Offset(int dx, int dy)
{
    for (CSplitPointPiece& piece : pieces) {
        const CSRect rect = piece.Rect;
        piece.Rect = {rect.left + dx, rect.top + dy, rect.right + dx, rect.bottom + dy};
    }
    // A position set by hand is not shifted but replaced by the calculated one.
    recalculate();
}

void CSplitPoint::recalculate()
{
    Vtl::QuickSort(pieces, CCompareByRectStart{isVertical});
    CSRect bounds;
    typeMask = {};
    for (const CSplitPointPiece& piece : pieces) {
        bounds |= piece.Rect;
        typeMask |= piece.Type;
    }
    // The rectangle has to be set before the two calculations below, which read it through the
    // extents.
    SetRect(bounds);
    position = calculatePosition();
    commonRect = calculateCommonRect();
}

int CSplitPoint::calculatePosition() const
{
    // Sums start + end, twice the centre, and halves only at the end to round once less. Pieces
    // across 10-12 and 20-22 with lengths 300 and 100 give 10800 / 400 / 2 = 13. Without explicit
    // pieces, or if their lengths are all zero, the centre of the rectangle serves.
    long long weightedEdges = 0, totalLength = 0;
    for (const CSplitPointPiece& piece : piecesOfType(pieces, SPT_Explicit)) {
        const long long length = Velmora::GetExtentAlong(piece.Rect, isVertical).Length();
        const CSInterval across = Velmora::GetExtentAcross(piece.Rect, isVertical);
        weightedEdges += length * (across.start + across.end);
        totalLength += length;
    }
    return totalLength == 0 ? GetCenter(GetExtentAcross()) : static_cast<int>(weightedEdges / totalLength / 2);
}

CSRect CSplitPoint::calculateCommonRect() const
{
    // Narrows the full thickness piece by piece: 10-14 and 12-18 leave 12-14, while 10-12 and
    // 20-22 leave nothing.
    CSInterval common = GetExtentAcross();
    for (const CSplitPointPiece& piece : pieces)
        common = GetIntersection(common, Velmora::GetExtentAcross(piece.Rect, isVertical));
    return common.IsEmpty() ? CSRect() : MakeRect(GetExtentAlong(), common, isVertical);
}

bool AreSplitPointArraysEqual(const CSplitPoints& a, const CSplitPoints& b)
{
    // Order matters, and arrays of different sizes are unequal. The pointers are dereferenced, so
    // none may be null.
    return std::ranges::equal(a, b, [](const auto& first, const auto& second) { return *first == *second; });
}

CQuality CalculatePiecesQuality(
    bool isVertical, const Vtl::CArray<CQuality>& qualities, const Vtl::CArray<CSRect>& rects)
{
    // The two arrays run in parallel: each quality belongs to the rectangle of the same number.
    Vtl::CheckInternal(qualities.Size() == rects.Size());
    Vtl::CArray<CQualityPerPiece> weighted;
    for (int i = 0; i < rects.Size(); ++i)
        weighted.Add({qualities[i], GetExtentAlong(rects[i], isVertical).Length()});
    return CQuality::CombineQualities(weighted);
}

}
