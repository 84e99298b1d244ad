#include "Shadows/Finder/ShadowSearch.h"

namespace Velmora {

CShadowSearch::CShadowSearch(const CShadowSearchContext& context)
    : Context(context), ContentRects(context.KeptRects), ContentRect(GetBoundingRect(context.KeptRects))
{
    Objects.Reserve(context.WordFragments->Size() + context.BlackSeparators->Size() + context.DottedSeparators->Size() +
                    context.InvertedZones->Size());
    const auto add = [this](TJudgedKind kind, const auto& objects) {
        for (const auto& object : objects)
            Objects.push_back({kind, *object, object->GetRect()});
    };
    add(TJudgedKind::Word, *context.WordFragments);
    add(TJudgedKind::BlackSeparator, *context.BlackSeparators);
    add(TJudgedKind::DottedSeparator, *context.DottedSeparators);
    add(TJudgedKind::InvertedZone, *context.InvertedZones);
}

void CShadowSearch::AddContent(CJudgedObject& object)
{
    object.Status = TShadowObjectStatus::Content;
    ContentRects.Add(object.Rect);
    ContentRect |= object.Rect;
}

std::span<const CSRect> CShadowSearch::GetRects(const CShapedObject& object) const
{
    if (object.HasShape())
        return Context.WordRectsCache->GetRects(object);
    return {&object.GetRect(), 1};
}

}
