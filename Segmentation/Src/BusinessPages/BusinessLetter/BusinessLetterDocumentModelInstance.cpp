/*
 * Holds the finished parts of a letter and presents them as a list of objects, a layout and a
 * covered region. For the layout, paragraphs and pictures are divided by their position relative
 * to the body: those above and below it are ordered in rows, those beside it are merged with the
 * columns. The parts are fixed at construction, so the three views agree.
 */
#include "BusinessPages/BusinessLetter/BusinessLetterDocumentModelInstance.h"

#include "FoundLayout/FoundLayoutCreator.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

CBusinessLetterDocumentModelInstance::CBusinessLetterDocumentModelInstance(const CDocumentModelGenerator& generator,
    CQuality quality, CTextColumns columns, CParagraphs paragraphs, CPictureObjects pictures)
    : CDocumentModelInstance(generator, quality),
      columns(std::move(columns)),
      paragraphs(std::move(paragraphs)),
      pictures(std::move(pictures))
{
}

void CBusinessLetterDocumentModelInstance::CollectObjects(CDocumentModelObjects& objects) const
{
    // Grouped by kind, not in reading order; only BuildFoundLayout puts the objects in order.
    objects.insert(objects.end(), columns.begin(), columns.end());
    objects.insert(objects.end(), paragraphs.begin(), paragraphs.end());
    objects.insert(objects.end(), pictures.begin(), pictures.end());
}

// A row is made of the highest object that is left and all that share rows with it, from left to right.
static void orderInRows(CDocumentModelObjects& objects)
{
    Vtl::QuickSort(objects, ByTopThenLeft);
    for (auto row = objects.begin(); row != objects.end();) {
        // The first object alone sets the height of the row. If it covers 0 to 20, one from 15 to
        // 40 joins it, but one from 30 to 50 doesn't, although it meets the second.
        const CSInterval rows = GetRows((*row)->GetRect());
        // Must be stable: the objects left over stay sorted by top, so the next row again begins
        // with the highest. The row takes at least its first object, so the loop ends.
        const auto end = std::stable_partition(
            row + 1, objects.end(), [&](const auto& object) { return Intersects(GetRows(object->GetRect()), rows); });
        std::stable_sort(row, end, ByLeft);
        row = end;
    }
}

Vtl::CPtr<CFoundLayout> CBusinessLetterDocumentModelInstance::BuildFoundLayout() const
{
    const CSRect body = GetBoundingRect(columns);
    CDocumentModelObjects above, beside, below;
    const auto place = [&](const Vtl::CPtr<const CDocumentModelObject>& object) {
        // The top decides first. With a body from 100 to 500, an object from 90 to 520 goes above,
        // one from 450 to 520 below, and one from 100 to 500 beside.
        const CSRect& rect = object->GetRect();
        (rect.top < body.top ? above : rect.bottom > body.bottom ? below : beside).Add(object);
    };
    std::ranges::for_each(paragraphs, place);
    std::ranges::for_each(pictures, place);
    orderInRows(above);
    orderInRows(below);
    // The columns join only after the rows are made; this part is ordered by top alone, and by
    // left where tops are equal.
    beside.insert(beside.end(), columns.begin(), columns.end());
    Vtl::QuickSort(beside, ByTopThenLeft);

    CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
    for (const CDocumentModelObjects& objects : {above, beside, below}) {
        for (const auto& object : objects)
            creator.AddObject(*object, *GetRegion());
    }
    return creator.GetFoundLayout();
}

Vtl::CPtr<const Image::IRegion> CBusinessLetterDocumentModelInstance::BuildCoveredRegion() const
{
    const CRegionPtr covered = CreateEmptyRegion();
    // Columns count with their exact region, so gaps in it stay uncovered, while paragraphs and
    // pictures cover their whole rectangle.
    for (const auto& column : columns)
        covered->UniteWith(*column->GetRegion());
    for (const auto& paragraph : paragraphs)
        covered->UniteWithRect(paragraph->GetRect());
    for (const auto& picture : pictures)
        covered->UniteWithRect(picture->GetRect());
    return covered;
}

}
