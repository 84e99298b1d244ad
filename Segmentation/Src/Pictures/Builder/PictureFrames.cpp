/*
 * Adjusts the outline of a picture to boxes and rules around it. SnapToFrame compares the bounding
 * rectangle with the boxes of the scene. The first that fits replaces all the rectangles by one,
 * and separators are then not looked at. Otherwise extendToSeparators runs twice on the same
 * array, first sideways and then up and down, so that the second pass starts from what the first
 * has widened.
 */
#include "Pictures/Builder/PictureFrames.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

namespace {

constexpr int searchDistanceInPoints = 36, minSeparatorLengthInPoints = 30;

// Both are much the same place.
bool fills(const CSRect& picture, const CSRect& box)
{
    // For a box of area 900, the picture must cover at least 600 of it, and both together may take
    // up at most 1350.
    return 3 * GetArea(box & picture) >= 2 * GetArea(box) && 3 * GetArea(box) >= 2 * GetArea(box | picture);
}

// The sides of the picture that are clearly inside the box move out to it.
CSRect extendToBox(const CSRect& picture, const CSRect& box)
{
    constexpr int marginsInBox = 25;
    CSRect extended = picture;
    // In a box 500 wide, a left side 21 pixels inside moves and one 20 inside stays. Where the
    // picture sticks out the difference is negative, so no side is ever pulled in.
    if (marginsInBox * (picture.left - box.left) > box.Width())
        extended.left = box.left;
    if (marginsInBox * (picture.top - box.top) > box.Height())
        extended.top = box.top;
    if (marginsInBox * (box.right - picture.right) > box.Width())
        extended.right = box.right;
    if (marginsInBox * (box.bottom - picture.bottom) > box.Height())
        extended.bottom = box.bottom;
    return extended;
}

// The way goes up and down if it is vertical, to horizontal separators.
void extendToSeparators(Vtl::CArray<CSRect>& picture, const CPictureScene& scene, bool isWayVertical)
{
    const CSRect bounds = GetBoundingRect(picture);
    const int distance = scene.ToPixels(searchDistanceInPoints);
    const int minLength = scene.ToPixels(minSeparatorLengthInPoints);
    const CSRect searchRect = InflatedAlong(bounds, isWayVertical, distance, 0) & scene.Rect;
    for (const CSeparatorVariant separator :
        CollectSeparatorVariantsInRect(scene.Content, searchRect, !isWayVertical, SK_Black | SK_Gradient)) {
        const int length = GetExtentAcross(separator.GetRect(), isWayVertical).Length();
        const CSRect besidePicture = InflatedAlong(separator.GetRect(), isWayVertical, 0, distance) & searchRect;
        if (length < minLength || length > GetExtentAcross(besidePicture, isWayVertical).Length())
            continue;
        for (CSRect& rect : picture) {
            const CSRect extended = MakeRect(
                GetHull(GetExtentAlong(rect, isWayVertical), GetExtentAlong(separator.GetRect(), isWayVertical)),
                GetExtentAcross(rect, isWayVertical), isWayVertical);
            // Checked for each rectangle by itself: text in the way of one doesn't hold back the
            // others.
            if (!scene.HasProtectedLines(extended))
                rect = extended;
        }
    }
}

}

void SnapToFrame(Vtl::CArray<CSRect>& picture, const CPictureScene& scene)
{
    const CSRect bounds = GetBoundingRect(picture);
    const auto box =
        std::ranges::find_if(scene.GetBoxes(), [&](const CSRect& candidate) { return fills(bounds, candidate); });
    if (box != scene.GetBoxes().end()) {
        picture = {extendToBox(bounds, *box)};
        return;
    }
    extendToSeparators(picture, scene, /*isWayVertical*/ false);
    extendToSeparators(picture, scene, /*isWayVertical*/ true);
}

}
