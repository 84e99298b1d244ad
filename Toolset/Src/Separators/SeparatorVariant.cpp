/*
 * Answers queries about separators of several kinds at once. forEachCollection picks the page's
 * collections by kind and direction, and the callable given to it searches each; it is generic, so
 * that one body serves all the collections.
 */
#include "Toolset/Src/Separators/SeparatorVariant.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

void forEachCollection(const CPageContent& content, bool isVertical, CSeparatorKinds kinds, auto visit)
{
    if (kinds.Has(SVK_Black))
        visit(*content.BlackSeparators[isVertical]);
    if (kinds.Has(SVK_Dotted))
        visit(*content.DottedSeparators[isVertical]);
    if (kinds.Has(SVK_Gradient))
        visit(*content.GradientSeparators[isVertical]);
    if (kinds.Has(SVK_White) && isVertical)
        visit(*content.WhiteSeparators[isVertical]);
}

}

CSeparatorVariants CollectSeparatorVariantsInRect(
    const CPageContent& content, const CSRect& rect, bool isVertical, CSeparatorKinds kinds)
{
    CSeparatorVariants found;
    forEachCollection(content, isVertical, kinds, [&](const auto& separators) {
        // The type of the pointer selects the variant's constructor and thereby its kind.
        for (const auto* separator : CollectObjectsInRect(separators, rect))
            found.Add(separator);
    });
    return found;
}

bool HasSeparatorsInRect(const CPageContent& content, const CSRect& rect, bool isVertical, CSeparatorKinds kinds)
{
    bool isFound = false;
    // After the first hit the remaining collections are still visited, but not searched.
    forEachCollection(content, isVertical, kinds,
        [&](const auto& separators) { isFound = isFound || HasObjectsInRect(separators, rect); });
    return isFound;
}

bool AreSeparatorsParallelWithAlignedEnds(CSeparatorVariant a, CSeparatorVariant b, int maxEndShift, int minDistance)
{
    // Directions are compared first, since the check of the rectangles is given only that of the
    // first separator. An empty variant is an internal error here.
    return a.IsVertical() == b.IsVertical() &&
           AreRectsParallelWithAlignedEnds(a.GetRect(), b.GetRect(), a.IsVertical(), maxEndShift, minDistance);
}

}
