#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Images/WhiteMargins.h"

#include <algorithm>

// What the search for shadows measures again and again: text and ink in a rectangle, and what lies at its sides.

namespace Velmora {

// How much text the lines have in the rectangle. Good and long ones count most: a perfect line that lies inside counts
// as many times as it is longer than high. Lines whose shape contradicts their direction don't count.
int CalculateTextLinesWeightInRect(const CSRect& rect, const CLines& lines);

// Black pixels of all its words.
int CalculateLineWordsPixelCount(const CLineFragment& line);
// The mean thickness of the strokes of a line's words, by area and in whole pixels; -1: nothing is known of their ink.
int CalculateMeanStrokeThickness(const CLineFragment& line);
// Text has no strokes so thick.
inline bool HasThickStrokes(const CLineFragment& line)
{
    return CalculateMeanStrokeThickness(line) > 20;
}

// How wide the narrowest white margin of the rectangle is: the worst up to minMargin, the best from maxMargin on.
CQuality CalculateMinDistanceQuality(
    const CSRect& rect, const CScanImages& images, const CMarginScan& scan, int minMargin, int maxMargin);

// Drawings and blots are no contents of a table.
CQuality CalculateTableContentsQuality(const CSRect& table, const CPageContent& content);
// Black rules end where their table ends.
CQuality CalculateTableRulesQuality(const CSRect& table, const CPageContent& content, int textHeight);

// How much of the rectangle lies on a pattern or a tint; overlapping ones count twice, but never for more than all of
// it.
long long GetTextureArea(const CPageContent& content, const CSRect& rect);

// How close an object lies to the nearer one of two opposite borders: the best up to the first distance, the worst from
// the second on.
CQuality RateBorderCloseness(CSInterval borders, CSInterval object, int best, int worst);
// How close a rule lies to that side of the rectangle which runs along it.
CQuality CalculateDistanceFromBorderQuality(const CBlackSeparator& separator, const CSRect& extent, int textHeight);

int CountPageBlackPixelsInRect(const CSRect& rect, const CPageContent& content);
// How little ink a picture has besides that of its dark areas and its other objects: the best if the rest is up to
// goodRest of theirs, the worst from maxRest on. If they have none, it is the worst, too.
CQuality CalculateOwnInkQuality(const CSRect& picture, const CPageContent& content,
    const Vtl::CArray<const CInvertedZone*>& zones, long long objectsInk, const Vtl::rational& goodRest,
    const Vtl::rational& maxRest);

// Objects count with their own shape if they have one.

// In pixels.
inline long long GetArea(const CShapedObject& object)
{
    return object.HasShape() ? object.OwnRegion->GetArea() : GetArea(object.GetRect());
}
// Around what the object has in the rectangle; all zeros: nothing.
inline CSRect GetRectOfPart(const CShapedObject& object, const CSRect& rect)
{
    return object.HasShape() ? GetRegionRect(*GetIntersection(*object.OwnRegion, rect)) : object.GetRect() & rect;
}

// The objects that lie in the rectangle. Each may stick out on any side by a tenth of its longer side, but by no more
// than the limit.
template<class T>
Vtl::CArray<const T*> CollectObjectsMostlyInRect(
    const CRectangularObjectsContainer<T>& objects, const CSRect& rect, int maxOverhang)
{
    Vtl::CArray<const T*> found = CollectObjectsInRect(objects, rect);
    std::erase_if(found, [&](const T* object) {
        const CSRect& own = object->GetRect();
        const int overhang = std::min(maxOverhang, std::max(own.Width(), own.Height()) / 10);
        return !Contains(Inflated(rect, overhang, overhang), own);
    });
    return found;
}

// The rectangles of what is at least five lines of text wide and high, and lies in the region.
Vtl::CArray<CSRect> CollectLargeRectsInRegion(
    const CRasterComponents& components, const Image::IRegion& region, int textHeight);

// Of things with a Rect, the surest first: drops those that cover more than eight tenths of an earlier one.
template<class T>
void DropCoveringLaterOnes(Vtl::CArray<T>& things)
{
    for (int i = 0; i < things.Size(); ++i) {
        const CSRect earlier = things[i].Rect;
        const auto isCovering = [&](const T& thing) {
            return GetArea(thing.Rect & earlier) > 8 * GetArea(earlier) / 10;
        };
        things.erase(std::remove_if(things.begin() + i + 1, things.end(), isCovering), things.end());
    }
}

// What the other rectangle has below, above, left and right of the first, in this order and over its whole length:
// strips overlap at the corners.
Vtl::CArray<CSRect> CollectStripsOutsidePageRect(const CSRect& pageRect, const CSRect& otherPageRect);

// Whether it overlaps one of them. Empty ones overlap nothing.
bool IntersectsAnyRect(const CSRect& rect, const Vtl::CArray<CSRect>& others);

// Text in these scripts can be told from noise by reading it.
bool IsRecognizableLanguageGroup(int group);

}
