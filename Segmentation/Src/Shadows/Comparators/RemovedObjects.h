#pragma once

#include "Shadows/Comparators/ShadowComparisonContext.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

#include <array>

// Rules and large words that the first hypothesis of a pair cuts off and the second keeps: how much of them looks like
// noise in one respect, and in the last value in all.

namespace Velmora {

// By closeness to the border, being in no picture, thinness, being in no table, no frame with text, no tangle of rules
// with text and no inverted zone; each by length.
std::array<double, 8> MeasureRemovedSeparators(
    const CShadowComparisonContext& context, const CShadowHypothesesPair& pair);
// By no likeness to text, closeness to the left or right and to the top or bottom edge of the page, a long shape, and
// being outside the page's text; then, negative, the numbers of those on frames and on tangles of rules.
std::array<double, 8> MeasureRemovedWords(const CShadowComparisonContext& context, const CShadowHypothesesPair& pair);

// The objects of a hypothesis' search context that it takes for shadow and that reach into the strips; each once.
template<class T>
Vtl::CArray<const T*> CollectShadowsInStrips(const CRectangularObjectsContainer<T>& objects,
    const CShadowHypothesis& hypothesis, const Vtl::CArray<CSRect>& strips)
{
    Vtl::CArray<const T*> found;
    for (auto strip = strips.begin(); strip != strips.end(); ++strip) {
        for (const T* object : CollectObjectsInRect(objects, *strip)) {
            const auto state = hypothesis.Result.ObjectStates.find(object);
            Vtl::CheckInternal(state != hypothesis.Result.ObjectStates.end());
            const bool isNew = std::none_of(
                strips.begin(), strip, [&](const CSRect& earlier) { return Intersects(earlier, object->GetRect()); });
            if (isNew && state->second == TShadowObjectStatus::Shadow)
                found.Add(object);
        }
    }
    return found;
}

}
