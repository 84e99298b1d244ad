/*
 * Keeps the shape of one growing picture and decides which pieces may join it. The caller asks for
 * an open side, offers pieces to Absorb and closes the side when none was taken. Absorb first
 * rules out pieces that don't suit the picture, then tries the plain union with the rectangle, and
 * only then a new rectangle past the obstacles. Shape changes go through addPart and setRect,
 * which keep the bounds up to date and open the sides that must be searched again.
 */
#include "Pictures/Builder/PictureHypothesis.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

constexpr Vtl::CEnumSet<TSide> allSides{S_Left, S_Top, S_Right, S_Bottom};

// Side by side like two strips of one picture.
bool isFlushWith(const CSRect& strip, const CSRect& picture, TSide side)
{
    // Under a picture that ends at 300, a strip as wide that starts at 299 fits, while one that
    // starts at 297 overlaps too far. Left and right ends may differ by two pixels each.
    constexpr int maxShift = 1, maxEndShift = 2; // pixels
    const bool isVertical = IsVerticalSide(side);
    const CSInterval first = GetExtentAlong(strip, isVertical), second = GetExtentAlong(picture, isVertical);
    return GetHorzGap(strip, picture) == 0 && GetVertGap(strip, picture) == 0 &&
           std::abs(GetSideCoordinate(picture, side) - GetSideCoordinate(strip, GetOppositeSide(side))) <= maxShift &&
           std::abs(first.start - second.start) <= maxEndShift && std::abs(first.end - second.end) <= maxEndShift;
}

// Whether it is beside the rectangle and reaches farther out than its side.
bool reachesBeyond(const CSRect& object, const CSRect& rect, TSide side)
{
    const bool isVertical = IsVerticalSide(side);
    const int reach = GetSideCoordinate(object, side) - GetSideCoordinate(rect, side);
    return GetOverlap(GetExtentAlong(object, isVertical), GetExtentAlong(rect, isVertical)) > 0 &&
           (IsStartSide(side) ? reach < 0 : reach > 0);
}

bool isNear(const CSRect& object, const CSRect& rect)
{
    constexpr int maxGapInSizes = 8;
    // The allowed gap grows with the object: one of 10 by 3 pixels may be 80 away, one of 50 by 50
    // up to 400.
    return std::max(GetHorzGap(object, rect), GetVertGap(object, rect)) <=
           maxGapInSizes * std::max(object.Width(), object.Height());
}

// No picture grows into a frame or out of one, and specks are part of a picture only in a frame.
bool respectsBoxes(const CSRect& object, const CSRect& rect, const CPictureScene& scene)
{
    const long long textHeight = scene.GetTextHeight();
    // With a text height of 30, an object of 12 by 12 pixels is a speck, since 6 * 144 is less
    // than 900.
    if (6 * GetArea(object) < textHeight * textHeight && !scene.IsInBox(object))
        return false;
    return std::ranges::all_of(
        scene.GetBoxes(), [&](const CSRect& box) { return Contains(box, rect) == Contains(box, object); });
}

// The object stretched until it reaches the rectangle's side.
CSRect stretchTo(const CSRect& object, const CSRect& rect, TSide side)
{
    // Stretched back towards the rectangle, the object keeps its extent along the side. This is
    // the narrowest straight connection between the two.
    return object | GetStripBeside(object, GetOppositeSide(side), GetSideCoordinate(rect, side));
}

}

CPictureHypothesis::CPictureHypothesis(const Vtl::CArray<CSRect>& rects, AuxInfo::IDocumentImage* xPicture)
{
    for (const CSRect& rect : rects)
        addPart(rect);
    if (xPicture)
        xPictures.Add(xPicture);
}

Vtl::CArray<CSRect> CPictureHypothesis::GetRects() const
{
    Vtl::CArray<CSRect> rects;
    for (const CPart& part : parts)
        rects.Add(part.Rect);
    return rects;
}

bool CPictureHypothesis::Covers(const CSRect& rect) const
{
    // A place that only several rectangles together would cover doesn't count.
    return Contains(bounds, rect) &&
           std::ranges::any_of(parts, [&](const CPart& part) { return Contains(part.Rect, rect); });
}

CPictureHypothesis::COpenSide CPictureHypothesis::FindOpenSide() const
{
    // The newest rectangle is searched first.
    for (int i = parts.Size() - 1; i >= 0; --i) {
        for (const TSide side : {S_Bottom, S_Right, S_Top, S_Left}) {
            if (parts[i].OpenSides.Has(side))
                return {i, side};
        }
    }
    return {};
}

TAbsorption CPictureHypothesis::Absorb(
    const CPictureMaterial& material, COpenSide side, const CPictureScene& scene, const CPictureObstacles& obstacles)
{
    const CSRect& object = material.GetRect();
    // A copy, because addPart can move the array, and the old rectangle is needed after it.
    const CSRect rect = GetRectOf(side);
    CXPictures newPictures;
    if (material.Word)
        material.Word->AddXPicturesTo(newPictures);
    // Pictures with images from the source document and pieces without them don't mix, in either
    // direction.
    if (newPictures.IsEmpty() != xPictures.IsEmpty())
        return TAbsorption::Never;
    // Compared with the bounds of the whole picture, which may still grow until the strip fits.
    if (!xPictures.IsEmpty() && !isFlushWith(object, bounds, side.Side))
        return TAbsorption::Later;
    if (!reachesBeyond(object, rect, side.Side) || !isNear(object, rect))
        return TAbsorption::Later;
    if (!respectsBoxes(object, rect, scene))
        return TAbsorption::Never;

    const CSRect united = rect | object;
    const int minSize = 3 * scene.GetTextHeight();
    // With a text height of 20, both width and height must be at least 60.
    const auto isLarge = [&](const CSRect& place) { return place.Width() >= minSize && place.Height() >= minSize; };
    if (!obstacles.Touch(united)) {
        if (!isLarge(united))
            return TAbsorption::Never;
        setRect(parts[side.Part], united);
        return TAbsorption::Done;
    }

    // Left to the nearer rectangle, which can reach the object by a shorter way.
    if (hasNearerPart(object, side))
        return TAbsorption::Later;
    const CSRect bridge = stretchTo(object, rect, side.Side);
    // If even the direct way is blocked, no wider rectangle around it can be free.
    if (obstacles.Touch(bridge))
        return TAbsorption::Never;
    const CSRect added = obstacles.Clip(united, bridge);
    if (!isLarge(added))
        return TAbsorption::Never;
    addPart(added);
    // The old rectangle also widens towards the new one, as far as the obstacles allow.
    setRect(parts[side.Part], obstacles.Clip(rect | added, rect));
    if (AuxInfo::IDocumentImage* const xPicture = material.Word ? GetOnlyXPicture(*material.Word) : nullptr)
        xPictures.Add(xPicture);
    return TAbsorption::Done;
}

// Whether another rectangle beside the object is nearer to it than the one whose side it lies beyond.
bool CPictureHypothesis::hasNearerPart(const CSRect& rect, COpenSide side) const
{
    const bool isVertical = IsVerticalSide(side.Side);
    const auto getDistance = [&](const CSRect& other) {
        return GetGap(GetExtentAcross(other, isVertical), GetExtentAcross(rect, isVertical));
    };
    const int distance = getDistance(GetRectOf(side));
    // Rectangles on the far side of the object count too. The starting one can't beat its own
    // distance.
    return std::ranges::any_of(parts, [&](const CPart& part) {
        return GetOverlap(GetExtentAlong(part.Rect, isVertical), GetExtentAlong(rect, isVertical)) > 0 &&
               getDistance(part.Rect) < distance;
    });
}

bool CPictureHypothesis::CanMerge(const CPictureHypothesis& other, const CWordFragments& pictureFragments) const
{
    const auto overlapsOther = [&](const CPart& part) {
        return std::ranges::any_of(
            other.parts, [&](const CPart& otherPart) { return Intersects(part.Rect, otherPart.Rect); });
    };
    if (!Intersects(bounds, other.bounds) || std::ranges::none_of(parts, overlapsOther))
        return false;
    if (xPictures.IsEmpty() && other.xPictures.IsEmpty())
        return true;

    // Not when they would enclose much of other pictures.
    const CSRect united = bounds | other.bounds;
    long long foreignArea = 0;
    for (const CWordFragment* picture : CollectObjectsInRect(pictureFragments, united)) {
        const CSRect& rect = picture->GetRect();
        // What lies inside either of the bounds is no new area. Where the two overlap it is
        // subtracted twice, hence the floor at zero.
        foreignArea += std::max(GetArea(rect & united) - GetArea(rect & bounds) - GetArea(rect & other.bounds), 0LL);
    }
    // In a union of 8000 pixels, 500 may belong to others.
    return 16 * foreignArea <= GetArea(united);
}

void CPictureHypothesis::Merge(const CPictureHypothesis& other, const CPictureObstacles& obstacles)
{
    // Each rectangle is joined to the first own one it intersects if their union is free of
    // obstacles, and is otherwise added beside them. Rectangles added here are candidates for the
    // next ones.
    for (const CPart& added : other.parts) {
        const auto part = std::ranges::find_if(parts, [&](const CPart& own) {
            return Intersects(own.Rect, added.Rect) && !obstacles.Touch(own.Rect | added.Rect);
        });
        if (part != parts.end())
            setRect(*part, part->Rect | added.Rect);
        else
            addPart(added.Rect);
    }
}

void CPictureHypothesis::addPart(const CSRect& rect)
{
    parts.Add({rect, allSides});
    bounds |= rect;
}

// A side that has moved opens, and so do those that have become longer with it.
void CPictureHypothesis::setRect(CPart& part, const CSRect& rect)
{
    for (const TSide side : AllSides) {
        // If only the right side moves, the top and bottom open with it and the left stays as it
        // was. The old rectangle must still be in place for this comparison.
        if (GetSideCoordinate(rect, side) != GetSideCoordinate(part.Rect, side))
            part.OpenSides |= {GetPreviousSide(side), side, GetNextSide(side)};
    }
    part.Rect = rect;
    // The bounds can only widen here, so a rectangle must not be made smaller by this method.
    bounds |= rect;
}

AuxInfo::IDocumentImage* GetOnlyXPicture(const CWordFragment& word)
{
    if (!word.XInfo || !word.IsXPicture() || word.XInfo->Items.Size() != 1)
        return nullptr;
    // An item of another kind gives null. The result is a plain pointer that doesn't keep the
    // image alive.
    const auto* const info = dynamic_cast<const CXRasterImageObjectInfo*>(&*word.XInfo->Items[0]);
    return info ? &*info->Image : nullptr;
}

}
