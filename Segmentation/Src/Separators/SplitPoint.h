#pragma once

#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// What speaks for a cut.
enum TSplitPointType {
    SPT_BlackSeparator,
    SPT_DottedSeparator,
    SPT_ObjectLine,        // the edge of an inverted zone
    SPT_GradientSeparator, // also the edge of a filled band
    SPT_WhiteGap,
    SPT_CellWhiteGap,   // found inside a table cell
    SPT_WhiteRectsGap,  // a vertical gap put together from white rectangles
    SPT_XYCutSeparator, // a drawn separator put together by the XY-cut
    SPT_Dash            // a short stroke that lies on a split point
};
using CSplitPointTypes = Vtl::CEnumSet<TSplitPointType>;
inline constexpr CSplitPointTypes SPT_Ruled{SPT_BlackSeparator, SPT_DottedSeparator};
// All that is drawn.
inline constexpr CSplitPointTypes SPT_Explicit =
    SPT_Ruled | CSplitPointTypes{SPT_ObjectLine, SPT_GradientSeparator, SPT_XYCutSeparator};

struct CSplitPointPiece {
    CSRect Rect;
    CSplitPointTypes Type; // normally one

    const CSRect& GetRect() const { return Rect; }
    bool operator==(const CSplitPointPiece&) const = default;
};
using CSplitPointPieces = Vtl::CArray<CSplitPointPiece>;

// The separator's rectangle with the type of its kind.
CSplitPointPiece CreateSplitPointPiece(CSeparatorVariant separator);

// A line along which a block or a table is cut, put together from pieces of evidence. A vertical one runs from top to
// bottom, and its position is an x. Its rectangle is the union of the pieces.
class CSplitPoint : public CRectangularObject {
public:
    CSplitPoint(bool isVertical, CSplitPointPieces pieces);
    CSplitPoint(bool isVertical, const CSplitPointPiece& piece) : CSplitPoint(isVertical, CSplitPointPieces(1, piece))
    {
    }
    CSplitPoint(bool isVertical, const CSRect& rect, CSplitPointTypes type)
        : CSplitPoint(isVertical, CSplitPointPiece{rect, type})
    {
    }
    bool operator==(const CSplitPoint& other) const;

    bool IsVertical() const { return isVertical; }
    // The centre of the explicit pieces, weighted by their lengths; without such, that of the rectangle.
    int GetPosition() const { return position; }
    CQuality GetQuality() const { return quality; } // the best, unless set
    CSInterval GetExtentAlong() const { return Velmora::GetExtentAlong(GetRect(), isVertical); }
    CSInterval GetExtentAcross() const { return Velmora::GetExtentAcross(GetRect(), isVertical); }
    // As long as the split point, and as thick as what all pieces have in common; all zeros if that is nothing.
    const CSRect& GetCommonRect() const { return commonRect; }

    const CSplitPointPieces& GetPieces() const { return pieces; } // by their start along the split point
    CSplitPointTypes GetTypeMask() const { return typeMask; }
    bool HasType(CSplitPointTypes mask) const { return typeMask.HasAny(mask); }
    bool IsExplicit() const { return HasType(SPT_Explicit); }

    // These four see only the pieces that have a type of the mask. Intervals lie along the split point.
    CSRect GetPiecesRect(CSplitPointTypes mask) const;          // all zeros without pieces
    CIntervals GetPiecesIntervals(CSplitPointTypes mask) const; // sorted, those that touch united
    bool HasPieceOutside(int from, int to, CSplitPointTypes mask) const;
    // Whether the pieces cover this share of the interval, and at least a pixel. Where they overlap, both count.
    bool CoversInterval(int from, int to, const Vtl::rational& share, CSplitPointTypes mask) const;

    void SetQuality(CQuality newQuality) { quality = newQuality; }
    void SetPosition(int newPosition) { position = newPosition; } // holds until the pieces change
    void AddPiece(const CSplitPointPiece& piece);
    // Takes over the pieces of a split point of the same direction. The qualities are weighted by length.
    void Merge(const CSplitPoint& other);
    void Offset(int dx, int dy);

private:
    void recalculate();
    int calculatePosition() const;
    CSRect calculateCommonRect() const;

    bool isVertical;
    CSplitPointPieces pieces;
    CSRect commonRect;
    CSplitPointTypes typeMask;
    int position = 0;
    CQuality quality = CQuality::BestQuality;
};

// Handed on sorted by position.
using CSplitPoints = Vtl::CArray<Vtl::CPtr<CSplitPoint>>;

// Ascending, for pointers of any kind: Vtl::QuickSort(splitPoints, ByPosition).
inline constexpr auto ByPosition = [](const auto& a, const auto& b) { return a->GetPosition() < b->GetPosition(); };

// Compares the split points, not the pointers.
bool AreSplitPointArraysEqual(const CSplitPoints& a, const CSplitPoints& b);

// The mean of the qualities, each weighted by the length of its rectangle.
CQuality CalculatePiecesQuality(
    bool isVertical, const Vtl::CArray<CQuality>& qualities, const Vtl::CArray<CSRect>& rects);

}
