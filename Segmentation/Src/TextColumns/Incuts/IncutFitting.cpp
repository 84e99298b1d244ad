/*
 * Builds an incut around a rectangle that is no text, and tells whether such a rectangle is only a
 * part of the text. Fitting first finds the free band between the lines above and below, then
 * takes in vertical separators and pieces of ink inside it. The side is chosen from the grown
 * rectangle, not from the given one, as growing may reach the edge or cover words that stood
 * beside it. At last the result is stretched to the edge of the area and its width is checked.
 */
#include "TextColumns/Incuts/IncutFitting.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

#include <array>

namespace Velmora {

namespace {

// Growing

// Up to the next lines above and below, less a pixel.
CSRect getBandBetweenLines(const CIncutSearch& search, const CSRect& rect)
{
    int above = search.Rect.top, below = search.Rect.bottom;
    const auto limit = [&](const CSRect& object) {
        if (GetHorzOverlap(object, rect) == 0)
            return;
        // Strictly above or below: an object that touches or overlaps the rows of the rectangle
        // sets no limit.
        if (object.bottom < rect.top)
            above = std::max(above, +object.bottom);
        if (object.top > rect.bottom)
            below = std::min(below, +object.top);
    };
    for (const CLineDocumentModelObject* line : CollectObjectsInVertStrip(search.Lines, rect.left, rect.right))
        limit(line->GetRect());
    for (const auto& dropCap : search.Extracted->DropCaps)
        limit(dropCap->GetRect());
    // Never smaller than the rectangle. For rows 100 to 150 between a line ending at 80 and one
    // starting at 180 the band is 81 to 179; a rectangle at the top of the area keeps its own top.
    return {rect.left, std::min(+rect.top, above + 1), rect.right, std::max(+rect.bottom, below - 1)};
}

CSRect addSeparators(const CIncutSearch& search, const CSRect& rect)
{
    CSRect result = rect;
    for (const CBlackSeparator* separator : CollectObjectsInRect(*search.Content.BlackSeparators[true], rect)) {
        const CSRect& own = separator->GetRect();
        // Compared with the given rectangle and not with the growing result, so that the order of
        // the separators doesn't matter and one can't pull in the next.
        if (Contains(search.Rect, own) && GetVertOverlap(own, rect) >= own.Height() / 2)
            result |= own;
    }
    return result;
}

// By TSide: the edges between two tones that frame the rectangle. Empty: that side has none.
std::array<CSRect, 4> findFrame(const CIncutSearch& search, const CSRect& rect)
{
    const int tolerance = search.PointsToPixels(1);
    std::array<CSRect, 4> frame;
    // One side of each direction is enough, as the same edges are then tried at the opposite side.
    // An edge near both is taken for the left or top one.
    for (const TSide side : {S_Left, S_Top}) {
        const bool isVertical = IsVerticalSide(side);
        for (const auto* edge : CollectObjectsInRect(*search.Content.GradientSeparators[isVertical], rect)) {
            const int length = GetExtentAlong(edge->GetRect(), isVertical).Length();
            if (length < 3 * GetExtentAlong(rect, isVertical).Length() / 4)
                continue;
            const auto isAt = [&](TSide place) {
                const int position = GetSideCoordinate(rect, place);
                const CSInterval extent = GetExtentAcross(edge->GetRect(), isVertical);
                // The distance is 0 while the position lies within the thickness of the edge.
                return std::max({extent.start - position, position - extent.end, 0}) < tolerance;
            };
            const TSide opposite = GetOppositeSide(side);
            if (!isAt(side) && !isAt(opposite))
                continue;
            CSRect& longest = frame[isAt(side) ? side : opposite];
            if (length > GetExtentAlong(longest, isVertical).Length())
                longest = edge->GetRect();
        }
    }
    return frame;
}

// Only long lines of good quality count, at least 300 wide for a height of 30, so that short or
// doubtful ones don't hold back ink.
bool isCrossedByLongLine(const CIncutSearch& search, const CSRect& rect, const CSRect& surroundings)
{
    constexpr CQuality minQuality{820};
    constexpr int minElongation = 10;
    return std::ranges::any_of(CollectObjectsInRect(search.Lines, rect), [&](const CLineDocumentModelObject* line) {
        return Intersects(line->GetRect(), surroundings) &&
               line->GetRect().Width() >= minElongation * line->GetRect().Height() && line->GetQuality() >= minQuality;
    });
}

// Pieces of ink that lie mostly in the columns of the rectangle, as long as there are any. A frame holds back those
// that reach into the text.
CSRect addComponents(const CIncutSearch& search, const CSRect& band, const CSRect& rect)
{
    const int tolerance = search.PointsToPixels(1);
    const auto frame = findFrame(search, rect);
    const auto sticksOut = [&](const CSRect& own) {
        return std::ranges::any_of(AllSides, [&](TSide side) {
            const int distance = GetSideCoordinate(own, side) - GetSideCoordinate(frame[side], side);
            // On a start side, outside means a smaller coordinate, so the sign is turned: ink from
            // 90 at a frame from 100 sticks out by 10. Sides without a frame hold back nothing.
            return !frame[side].IsEmpty() && (IsStartSide(side) ? -distance : distance) > tolerance;
        });
    };

    const CSRect surroundings = Inflated(band, 2 * search.LineHeight, 2 * search.LineHeight);
    CSRect result = rect;
    auto components = CollectObjectsInRect(*search.Content.RasterComponents, band);
    std::erase_if(components, [&](const CRasterComponent* component) {
        const CSRect& own = component->GetRect();
        return !Contains(search.Rect, own) || !Contains(GetRows(band), GetRows(own));
    });
    // Repeated until a pass adds nothing, since ink that missed the rectangle before may meet it
    // once it has grown. A pass that adds something also removes it from the list, so the loop
    // ends.
    for (bool hasGrown = true; std::exchange(hasGrown, false);) {
        std::erase_if(components, [&](const CRasterComponent* component) {
            const CSRect& own = component->GetRect();
            if (Contains(result, own))
                return true;
            // Not yet a refusal: the piece stays in the list for the next pass. One held back by
            // the frame below is removed for good.
            if (!Intersects(own, result) || GetHorzOverlap(own, result) <= own.Width() / 2)
                return false;
            if (!sticksOut(own) || !isCrossedByLongLine(search, own, surroundings)) {
                result |= own;
                hasGrown = true;
            }
            return true;
        });
    }
    return result;
}

// Choosing the side

bool hasWords(const CIncutSearch& search, const CSRect& strip)
{
    const auto words = CollectObjectsInRect(*search.Content.WordFragments, strip);
    return std::ranges::any_of(words, [&](const CWordFragment* word) {
        return std::max(word->GetRect().Width(), word->GetRect().Height()) >= search.LineHeight / 4;
    });
}

TIncutSide chooseSide(const CIncutSearch& search, const CSRect& rect)
{
    const CSRect left = GetStripBeside(rect, S_Left, search.Rect.left),
                 right = GetStripBeside(rect, S_Right, search.Rect.right);
    // At an edge of the area there is no room for text on that side, so the incut stands there. A
    // rectangle over the full width has no side.
    if (left.IsEmpty() || right.IsEmpty())
        return left.IsEmpty() == right.IsEmpty() ? TIncutSide::None
               : left.IsEmpty()                  ? TIncutSide::Left
                                                 : TIncutSide::Right;

    bool isLeftFree = !hasWords(search, left), isRightFree = !hasWords(search, right);
    // With words on both sides only those in lines count, since the others may be noise or parts
    // of a drawing. A side without any line area is then free.
    if (!isLeftFree && !isRightFree) {
        long long leftText = 0, rightText = 0, textInside = 0;
        for (const CLineDocumentModelObject* line : CollectObjectsInHorzStrip(search.Lines, rect.top, rect.bottom)) {
            const CSRect& own = line->GetRect();
            leftText += 1LL * own.Height() * std::max(std::min(own.right, rect.left) - own.left, 0);
            rightText += 1LL * own.Height() * std::max(own.right - std::max(own.left, rect.right), 0);
            textInside += GetArea(own & rect);
        }
        // The rectangle covers mostly text itself: 1000 pixels of lines inside need at least 500
        // beside it.
        if (2 * (leftText + rightText) < textInside)
            return TIncutSide::None;
        isLeftFree = leftText == 0;
        isRightFree = rightText == 0;
    }
    if (isLeftFree == isRightFree)
        return TIncutSide::None;
    return isLeftFree ? TIncutSide::Left : TIncutSide::Right;
}

}

std::optional<CTextColumnIncut> FitIncut(const CIncutSearch& search, TIncutSearchKind kind, const CSRect& rect)
{
    CSRect content = rect;
    if (const CSRect band = getBandBetweenLines(search, rect); band != rect)
        content = addComponents(search, band, addSeparators(search, rect));

    const TIncutSide side = chooseSide(search, content);
    // For None this gives the rectangle to the right edge, which must not be used; the next test
    // drops it.
    const CSRect place = search.GetRectAtSide(content, side);
    if (side == TIncutSide::None || place.IsEmpty() || !search.IsWidthAllowed(place.Width()))
        return {};
    return CTextColumnIncut{.Rect = place,
        .Width = place.Width(),
        .Side = side,
        .Kinds = kind,
        .IsSingleObject = search.IsDominatedByFragment(place)};
}

bool LiesInText(const CIncutSearch& search, const CSRect& rect)
{
    const int margin = search.LineHeight;
    // The search area is widened as well, because a line that doesn't touch the rectangle can
    // still contain it once it is inflated.
    return std::ranges::any_of(CollectObjectsInRect(search.Lines, Inflated(rect, margin, margin)),
               [&](const auto* line) { return Contains(Inflated(line->GetRect(), margin / 2, margin), rect); }) ||
           std::ranges::any_of(search.Extracted->DropCaps,
               [&](const auto& dropCap) { return Contains(Inflated(dropCap->GetRect(), margin, margin), rect); });
}

}
