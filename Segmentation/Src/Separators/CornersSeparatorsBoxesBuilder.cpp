// Each corner proposes a box with every matching corner in its rows and every one in its columns. The sides of a
// proposal are the strips between its corners, with the separators that lie in them. Proposals are rated by how well
// these cover the sides, and taken from the best one down.

#include "Separators/CornersSeparatorsBoxesBuilder.h"

#include "Separators/RectsIndex.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Separators/SeparatorsCorners.h"

namespace Velmora {

namespace {

// Propose checks this limit before it adds each batch, so the list never grows beyond it.
constexpr int maxProposalsCount = 100000;
// A gap in a side costs more than separators that double each other or stick out.
constexpr int coverageWeight = 2, compactnessWeight = 1;

// The bits of a TCornerKind.
constexpr int atRight = CK_TopRight, atBottom = CK_BottomLeft;

// By TSide: where it starts and where it ends.
constexpr std::pair<TCornerKind, TCornerKind> cornersOfSides[] = {{CK_TopLeft, CK_BottomLeft},
    {CK_TopLeft, CK_TopRight}, {CK_TopRight, CK_BottomRight}, {CK_BottomLeft, CK_BottomRight}};

// What one corner and its partners suggest, before any separator is looked at. The corners are
// kept beside the rectangle because the thickness of each side comes from them.
struct CProposal {
    CSRect Rect;
    std::array<CSRect, 4> Corners; // by TCornerKind; one may be missing, which makes it empty

    CSRect GetSideRect(TSide side) const;
};

struct CRatedBox {
    CSeparatorsBox Box;
    CQuality Quality;
};

// The strip runs from the outer start of its first corner to the outer end of its last, and is as
// thick as both together. Corners {10, 10, 20, 14} and {100, 12, 112, 16} give the top side {10,
// 10, 112, 16}. If one is missing, the box's rectangle supplies that end, but not the thickness,
// which would otherwise become that of the whole box.
CSRect CProposal::GetSideRect(TSide side) const
{
    const bool isVertical = IsVerticalSide(side);
    const CSRect &first = Corners[cornersOfSides[side].first], &last = Corners[cornersOfSides[side].second];
    const int start = GetExtentAlong(first.IsEmpty() ? Rect : first, isVertical).start;
    const int end = GetExtentAlong(last.IsEmpty() ? Rect : last, isVertical).end;
    return MakeRect({start, end}, GetExtentAcross(first | last, isVertical), isVertical);
}

// Sorts the corners by kind into four indices and combines them into rectangles. A kind is used as
// two bits, so flipping one of them leads to the neighbour in the row or in the column, and
// flipping both to the opposite corner.
class CProposer {
public:
    CProposer(const Vtl::CArray<CSeparatorsCorner>& allCorners, int minSeparation);

    // One for each rectangle; none if there are too many.
    Vtl::CArray<CProposal> Propose() const;

private:
    Vtl::CArray<CSRect> findPartners(const CSRect& corner, int kind, int partnerKind, const Vtl::CRect& place) const;
    CProposal propose(const CSRect& corner, int kind, const CSRect& inRow, const CSRect& inColumn) const;

    CRectsIndex corners[4]; // by TCornerKind
    const int minSeparation;
};

CProposer::CProposer(const Vtl::CArray<CSeparatorsCorner>& allCorners, int minSeparation) : minSeparation(minSeparation)
{
    for (const CSeparatorsCorner& corner : allCorners)
        corners[corner.GetKind()].Add(corner.GetRect());
}

Vtl::CArray<CProposal> CProposer::Propose() const
{
    Vtl::CArray<CProposal> proposals;
    // Each kind has its turn as the starting corner, because a box with a missing corner is found
    // only from the one opposite to the gap, which has partners both in its row and in its column.
    // A complete box may thus be proposed several times; the duplicates go below.
    for (const int kind : {CK_TopLeft, CK_TopRight, CK_BottomLeft, CK_BottomRight}) {
        for (int i = 0; i < corners[kind].Size(); ++i) {
            const CSRect& corner = corners[kind][i];
            const auto row = findPartners(corner, kind, kind ^ atRight, {INT_MIN, corner.top, INT_MAX, corner.bottom});
            const auto column =
                findPartners(corner, kind, kind ^ atBottom, {corner.left, INT_MIN, corner.right, INT_MAX});
            // Tested before the batch is built, as the product can be large: 400 partners in the
            // row and 300 in the column would make 120000 proposals. The result is then empty
            // rather than cut short, so that it doesn't depend on which corners came first.
            if (proposals.size() + row.size() * column.size() > maxProposalsCount)
                return {};
            for (const CSRect& inRow : row)
                for (const CSRect& inColumn : column)
                    proposals.Add(propose(corner, kind, inRow, inColumn));
        }
    }
    // Sorting by all four sides puts equal rectangles next to each other, which std::unique needs.
    constexpr CCompareBySides<&CSRect::left, &CSRect::top, &CSRect::right, &CSRect::bottom> byAllSides;
    Vtl::QuickSort(proposals, [&](const CProposal& a, const CProposal& b) { return byAllSides(a.Rect, b.Rect); });
    // Running backwards, std::unique gathers the kept proposals at the end of the array, and
    // base() points to the first of them. Of A A B the last two stay, and the leading A is erased.
    const auto firstKept = std::unique(
        proposals.rbegin(), proposals.rend(), [](const CProposal& a, const CProposal& b) { return a.Rect == b.Rect; });
    proposals.erase(proposals.begin(), firstKept.base());
    return proposals;
}

// Those in the place that are far enough from the corner, and on the side of it where their kind belongs.
Vtl::CArray<CSRect> CProposer::findPartners(
    const CSRect& corner, int kind, int partnerKind, const Vtl::CRect& place) const
{
    // Two kinds on the same side in this direction, such as both at the top, need no distance
    // here. Otherwise the gap is measured from the left or top one to the other and must exceed
    // the minimum: if a left corner ends at 20 and the minimum is 30, its right partner starts at
    // 51 or later.
    const auto isApart = [&](const CSRect& partner, int bit) {
        if ((kind & bit) == (partnerKind & bit))
            return true;
        const CSInterval own = GetExtentAlong(corner, bit == atBottom),
                         other = GetExtentAlong(partner, bit == atBottom);
        return ((kind & bit) != 0 ? own.start - other.end : other.start - own.end) > minSeparation;
    };
    Vtl::CArray<CSRect> partners;
    for (const int i : corners[partnerKind].Find(place))
        if (const CSRect& partner = corners[partnerKind][i]; isApart(partner, atRight) && isApart(partner, atBottom))
            partners.Add(partner);
    return partners;
}

CProposal CProposer::propose(const CSRect& corner, int kind, const CSRect& inRow, const CSRect& inColumn) const
{
    CProposal proposal;
    proposal.Corners[kind] = corner;
    proposal.Corners[kind ^ atRight] = inRow;
    proposal.Corners[kind ^ atBottom] = inColumn;
    const int oppositeKind = kind ^ atRight ^ atBottom;
    // The opposite corner has to lie in the columns of the row partner and in the rows of the
    // column partner. The first one found is taken; with none, the entry stays empty and three
    // corners make the box.
    const auto opposite =
        findPartners(corner, kind, oppositeKind, {inRow.left, inColumn.top, inRow.right, inColumn.bottom});
    if (!opposite.empty())
        proposal.Corners[oppositeKind] = opposite[0];
    proposal.Rect = GetBoundingRect(proposal.Corners);
    return proposal;
}

// With the separators that keep within the strip and have more than a third of their length in it.
CSeparatorsBoxSide buildSide(
    const CSRect& strip, bool isVertical, const CSeparatorVariants& separators, const CRectsIndex& index)
{
    // The index must hold the rectangles of these same separators in the same order, since one
    // number is used for both.
    CSeparatorsBoxSide side{strip, {}};
    for (const int i : index.Find(strip)) {
        const CSInterval along = GetExtentAlong(index[i], isVertical);
        // Across the strip the separator has to fit in completely, along it it may stick out. Of
        // one that is 90 long, more than 30 must lie in the strip.
        if (Contains(GetExtentAcross(strip, isVertical), GetExtentAcross(index[i], isVertical)) &&
            3 * GetOverlap(GetExtentAlong(strip, isVertical), along) > along.Length())
            side.Separators.Add(separators[i]);
    }
    return side;
}

// Best when the separators cover the extent and are together no longer than it.
CQuality rateSide(const CSeparatorsBoxSide& side, CSInterval extent, bool isVertical)
{
    // Both shares are divided by the length of the extent, so it must not be empty.
    CIntervals covered;
    for (const CSeparatorVariant separator : side.Separators)
        covered.Add(GetExtentAlong(separator.GetRect(), isVertical));
    const int length = extent.Length();
    // Taken before clipping and uniting, which would hide overlaps and overhangs. For an extent of
    // 0 to 100 and separators at 0 to 60 and 40 to 110, the sum is 130 and the excess 30, while
    // the covered part comes to 100 afterwards. The clamp keeps the share between 0 and 1.
    const int excess = std::clamp(IntervalsTotalLength(covered) - length, 0, length);
    ClipIntervals(extent, covered);
    IntervalsSortAndUniteClose(covered, 0);

    const auto rateShare = [length](int part) {
        return CQuality(static_cast<int>(part * (1.0 / length) * CQuality::BestQuality.Value()));
    };
    return CQuality::CombineQualities(
        rateShare(IntervalsTotalLength(covered)), coverageWeight, rateShare(length - excess), compactnessWeight);
}

CQuality rateBox(const CSeparatorsBox& box)
{
    Vtl::CArray<CQualityPerPiece> qualities;
    for (const TSide side : AllSides) {
        const bool isVertical = IsVerticalSide(side);
        // The extent is that of the whole box. Each side has the same weight, however long it is.
        qualities.Add({rateSide(box.Sides[side], GetExtentAlong(box.Rect, isVertical), isVertical), 1});
    }
    return CQuality::CombineQualities(qualities);
}

bool shareSeparator(const CSeparatorsBoxSide& a, const CSeparatorsBoxSide& b)
{
    const auto getRect = &CSeparatorVariant::GetRect;
    // Separators count as the same if their rectangles are equal. The strips must meet too, so a
    // long separator that serves two boxes lying apart along it doesn't set them against each
    // other.
    return Intersects(a.Rect, b.Rect) &&
           std::ranges::find_first_of(a.Separators, b.Separators, {}, getRect, getRect) != a.Separators.end();
}

bool shareSeparator(const CSeparatorsBox& a, const CSeparatorsBox& b)
{
    // Opposite sides are compared as well, because the right side of one box may be the left side
    // of its neighbour. Horizontal sides are not compared with vertical ones.
    return std::ranges::any_of(AllSides, [&](TSide side) {
        return shareSeparator(a.Sides[side], b.Sides[side]) ||
               shareSeparator(a.Sides[side], b.Sides[GetOppositeSide(side)]);
    });
}

CSeparatorsBoxes selectBest(Vtl::CArray<CRatedBox> candidates)
{
    Vtl::QuickSort(candidates, [](const CRatedBox& a, const CRatedBox& b) { return a.Quality < b.Quality; });
    CSeparatorsBoxes boxes;
    CRectsIndex index;
    for (int i = candidates.Size() - 1; i >= 0; --i) {
        CSeparatorsBox& box = candidates[i].Box;
        // Only better boxes are in the index by now. Its numbers are also positions in the array
        // of boxes, so both must grow together.
        if (std::ranges::none_of(
                index.Find(box.Rect), [&](int better) { return shareSeparator(box, boxes[better]); })) {
            index.Add(box.Rect);
            boxes.Add(std::move(box));
        }
    }
    // They were gathered from the best down, but are returned with the worst first.
    std::ranges::reverse(boxes);
    return boxes;
}

}

CSeparatorsBoxes CCornersSeparatorsBoxesBuilder::BuildBoxes() const
{
    const auto& [horizontal, vertical] = separators;
    const CProposer proposer(FindSeparatorsCorners(horizontal, vertical, maxCornerDistance), minCornerSeparation);
    // In the same order as the separators, horizontal before vertical, so that isVertical selects
    // from both arrays.
    const CRectsIndex indices[] = {{horizontal, &CSeparatorVariant::GetRect}, {vertical, &CSeparatorVariant::GetRect}};

    Vtl::CArray<CRatedBox> candidates;
    for (const CProposal& proposal : proposer.Propose()) {
        CSeparatorsBox box;
        box.Rect = proposal.Rect;
        for (const TSide side : AllSides) {
            const bool isVertical = IsVerticalSide(side);
            box.Sides[side] =
                buildSide(proposal.GetSideRect(side), isVertical, separators[isVertical], indices[isVertical]);
        }
        if (box.GetSidesCount() == std::ssize(AllSides)) {
            const CQuality quality = rateBox(box);
            candidates.Add({std::move(box), quality});
        }
    }
    // The selection still works with the rectangles around the corners; they are replaced only
    // afterwards and so have no influence on which boxes stay.
    CSeparatorsBoxes boxes = selectBest(std::move(candidates));
    // Less than the rectangle around the corners if a very thick separator reaches out beyond the opposite side.
    for (auto& [rect, sides] : boxes)
        rect = {sides[S_Left].Rect.left, sides[S_Top].Rect.top, sides[S_Right].Rect.right, sides[S_Bottom].Rect.bottom};
    return boxes;
}

}
