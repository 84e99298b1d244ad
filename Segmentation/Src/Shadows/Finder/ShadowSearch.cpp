/*
 * Turns a search context into one list of objects to be judged and tracks the content known so
 * far. Every object starts undecided; accepting one marks it and widens the content by its
 * rectangle.
 */
#include "Shadows/Finder/ShadowSearch.h"

namespace Velmora {

CShadowSearch::CShadowSearch(const CShadowSearchContext& searchContext)
    : Context(searchContext),
      ContentRects(searchContext.KeptRects),
      ContentRect(GetBoundingRect(searchContext.KeptRects))
{
    Objects.Reserve(searchContext.WordFragments->Size() + searchContext.BlackSeparators->Size() +
                    searchContext.DottedSeparators->Size() + searchContext.InvertedZones->Size());
    const auto add = [this](TJudgedKind kind, const auto& objects) {
        for (const auto& object : objects)
            Objects.push_back({kind, *object, object->GetRect()});
    };
    // Words have to stay first: with five of them, index 3 is the same word here and in the
    // context, and the first black separator gets index 5.
    add(TJudgedKind::Word, *searchContext.WordFragments);
    add(TJudgedKind::BlackSeparator, *searchContext.BlackSeparators);
    add(TJudgedKind::DottedSeparator, *searchContext.DottedSeparators);
    add(TJudgedKind::InvertedZone, *searchContext.InvertedZones);
}

void CShadowSearch::AddContent(CJudgedObject& object)
{
    object.Status = TShadowObjectStatus::Content;
    ContentRects.Add(object.Rect);
    ContentRect |= object.Rect;
}

std::span<const CSRect> CShadowSearch::GetRects(const CShapedObject& object) const
{
    // The span only lends the rectangles, which belong to the cache or to the object.
    if (object.HasShape())
        return Context.WordRectsCache->GetRects(object);
    return {&object.GetRect(), 1};
}

}
