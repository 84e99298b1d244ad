/*
 * Keeps the texts and objects found on a page and turns them into a layout or into the region they
 * cover. Both are worked out from the same constant members. Pictures take a way of their own into
 * the layout: they are grown, clipped to the model's region and split into parts, while the other
 * objects go to the creator as they are.
 */
#include "PageModels/TextOnly/TextOnlyDocumentModelInstance.h"

#include "FoundLayout/Creator/FoundContainerFiller.h"

namespace Velmora {

CTextOnlyDocumentModelInstance::CTextOnlyDocumentModelInstance(const CDocumentModelGenerator& generator,
    CUnconstrainedTexts texts, TextOnly::CPageObjectsFound objects, bool isEmergency)
    : CDocumentModelInstance(generator, FixedQuality),
      texts(std::move(texts)),
      found(std::move(objects)),
      isEmergency(isEmergency)
{
}

void CTextOnlyDocumentModelInstance::CollectObjects(CDocumentModelObjects& objects) const
{
    const auto add = [&](const auto& some) { objects.insert(objects.end(), some.begin(), some.end()); };
    add(texts);
    add(found.Pictures);
    add(found.Tables);
    add(found.Charts);
    add(found.Screenshots);
}

Vtl::CPtr<CFoundLayout> CTextOnlyDocumentModelInstance::BuildFoundLayout() const
{
    CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
    const auto add = [&](const auto& objects) {
        for (const auto& object : objects)
            creator.AddObject(*object, *GetRegion());
    };
    add(texts);
    for (const auto& picture : found.Pictures)
        addPicture(*picture, creator);
    add(found.Tables);
    add(found.Charts);
    add(found.Screenshots);
    return creator.GetFoundLayout();
}

// It gets a margin like text, unless that would touch a neighbour: then it grows by one pixel only.
void CTextOnlyDocumentModelInstance::addPicture(
    const CPictureDocumentModelObject& picture, CFoundLayoutCreator& creator) const
{
    const int margin = CFoundBlock::GetTextMargin(GetEnvironment()->GetContent()->GetResolution());
    const auto grow = [&](int distance) {
        // Inflate changes a region in place, so a clone is grown: the picture's own region is
        // needed again for the second try and for the covered region.
        const CRegionPtr region = picture.GetRegion().Region->Clone();
        region->Inflate(distance, distance);
        return region;
    };
    CRegionPtr region = grow(margin);
    if (touchesNeighbour(*region, picture))
        region = grow(1);
    // Growing may have carried the region past the edge of the model's own, so the clipping has to
    // come after it.
    region->IntersectWith(*GetRegion());

    for (const CRegionPtr& part : GetRegionParts(*region)) {
        // Clipping can leave slivers. With a margin of 5, parts of 1 by 200 and of 5 by 5 are
        // dropped, and one of 2 by 6 stays.
        const auto [shorter, longer] = std::minmax({GetRegionRect(*part).Width(), GetRegionRect(*part).Height()});
        if (shorter > 1 && longer > margin)
            creator.AddBlock(new CFoundPictureBlock(part, CreatePictureProperties(picture)));
    }
    for (const auto& object : picture.GetInnerObjects())
        creator.AddObject(*object, *region);
}

bool CTextOnlyDocumentModelInstance::touchesNeighbour(
    const Image::IRegion& region, const CPictureDocumentModelObject& picture) const
{
    const CSRect rect = GetRegionRect(region);
    return std::ranges::any_of(texts, [&](const auto& text) {
        return Intersects(text->GetRect(), rect) && text->GetRegion()->Intersects(region);
    }) || std::ranges::any_of(found.Pictures, [&](const auto& other) {
        // The picture is told from its neighbours by address, so the caller must pass an element
        // of found.Pictures: a copy would touch the original.
        return other != &picture && Intersects(other->GetRect(), rect) && other->GetRegion().Region->Intersects(region);
    });
}

Vtl::CPtr<const Image::IRegion> CTextOnlyDocumentModelInstance::BuildCoveredRegion() const
{
    Vtl::CArray<CSRect> rects = found.GetRects(); // united at once: one by one would take the square of their number
    for (const auto& text : texts)
        rects.AppendArray(GetRegionSRects(*text->GetRegion()));
    for (const auto& picture : found.Pictures)
        rects.AppendArray(GetRegionSRects(*picture->GetRegion().Region));
    return CreateRegionFromSRects(rects);
}

}
