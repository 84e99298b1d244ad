/*
 * Puts a page of several columns together from its parts: the columns, the incuts, and an upper
 * and a lower part where they exist. Means of line height and gap come from the columns alone. For
 * the layout, incuts are first placed relative to the columns and sorted, then everything is added
 * in reading order; the covered region is united from the same parts.
 */
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"

#include "FoundLayout/FoundLayoutCreator.h"
#include "Toolset/Src/Numbers/WeightedMean.h"

namespace Velmora {

namespace {

using CColumns = Vtl::CArray<Vtl::CPtr<const CTextColumnDocumentModelObject>>;

// -1 if no column has a weight.
int getMean(const CColumns& columns, const auto& getValue, const auto& getWeight)
{
    CWeightedMean mean;
    for (const CTextColumnDocumentModelObject* column : columns)
        mean.Add(getValue(*column), getWeight(*column));
    return mean.Get();
}

// In the order in which they are read.
enum class TIncutPlace { AboveColumn, BelowColumn, Elsewhere };

struct CPlacedIncut {
    TIncutPlace Place = TIncutPlace::Elsewhere;
    int Column = 0, Top = 0; // the first column that has the incut above or below it
    const CDocumentModelInstance* Instance;
};

// Walks from the first column that overlaps the incut in x through its neighbours that do so too,
// until one lies wholly below or above it; touching counts. The index stays that of the first one,
// even if a later column decides. An incut in rows 100 to 200 over columns 0 and 1, which begin at
// 150 and 200, runs into column 0 but ends where column 1 begins: AboveColumn, with index 0.
CPlacedIncut placeIncut(const CAnalyzedIncut& incut, const CColumns& columns)
{
    const CSRect& rect = incut.Incut.Rect;
    const auto sharesColumns = [&](const auto& column) { return GetHorzOverlap(column->GetRect(), rect) > 0; };
    const auto first = std::ranges::find_if(columns, sharesColumns);
    const int index = static_cast<int>(first - columns.begin());
    for (auto column = first; column != columns.end() && sharesColumns(*column); ++column) {
        if (rect.bottom <= (*column)->GetRect().top)
            return {TIncutPlace::AboveColumn, index, rect.top, incut.Instance};
        if ((*column)->GetRect().bottom <= rect.top)
            return {TIncutPlace::BelowColumn, index, rect.top, incut.Instance};
    }
    // Reached if no column shares the incut's x range, or if it stands beside the text of all that
    // do. Column and Top stay 0, so such incuts tie in the later sort.
    return {.Instance = incut.Instance};
}

}

CMultyColumnDocumentModelInstance::CMultyColumnDocumentModelInstance(const CDocumentModelGenerator& generator,
    CQuality quality, CColumns columns, CAnalyzedIncuts incuts, Vtl::CPtr<const CDocumentModelInstance> upperInstance,
    Vtl::CPtr<const CDocumentModelInstance> lowerInstance)
    : CDocumentModelInstance(generator, quality),
      columns(std::move(columns)),
      incuts(std::move(incuts)),
      upperInstance(std::move(upperInstance)),
      lowerInstance(std::move(lowerInstance))
{
}

void CMultyColumnDocumentModelInstance::CollectObjects(CDocumentModelObjects& objects) const
{
    objects.AppendArray({columns.begin(), columns.end()});
    for (const CAnalyzedIncut& incut : incuts)
        incut.Instance->CollectObjects(objects);
    if (upperInstance)
        upperInstance->CollectObjects(objects);
    if (lowerInstance)
        lowerInstance->CollectObjects(objects);
}

void CMultyColumnDocumentModelInstance::CollectSubInstances(Vtl::CArray<const CDocumentModelInstance*>& instances) const
{
    if (upperInstance)
        instances.Add(upperInstance);
    for (const CAnalyzedIncut& incut : incuts)
        instances.Add(incut.Instance);
    if (lowerInstance)
        instances.Add(lowerInstance);
}

int CMultyColumnDocumentModelInstance::GetMeanLineHeight() const
{
    return getMean(columns, std::mem_fn(&CTextColumnDocumentModelObject::GetMeanLineHeight),
        std::mem_fn(&CTextColumnDocumentModelObject::GetConformingLinesCount));
}

int CMultyColumnDocumentModelInstance::GetMeanLineGap() const
{
    return getMean(columns, std::mem_fn(&CTextColumnDocumentModelObject::GetMeanInterlineGap),
        [](const CTextColumnDocumentModelObject& column) {
            // Only gaps within paragraphs count: 10 lines in 3 paragraphs have 7. A column of
            // one-line paragraphs thus has no weight.
            return column.GetConformingLinesCount() - column.GetConformingParagraphsCount();
        });
}

Vtl::CPtr<CFoundLayout> CMultyColumnDocumentModelInstance::BuildFoundLayout() const
{
    Vtl::CArray<CPlacedIncut> placedIncuts;
    for (const CAnalyzedIncut& incut : incuts)
        placedIncuts.Add(placeIncut(incut, columns));
    // Compares by place, then column, then top: above the columns, an incut at column 0 with top
    // 50 comes before one at column 1 with top 10. Those placed Elsewhere keep the order in which
    // they were given.
    std::ranges::stable_sort(
        placedIncuts, {}, [](const CPlacedIncut& incut) { return std::tuple(incut.Place, incut.Column, incut.Top); });

    CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
    const auto add = [&](const CDocumentModelInstance* instance) {
        if (instance)
            creator.AddFoundLayout(*instance->GetFoundLayout(), FLM_Auto);
    };
    const auto addIncuts = [&](TIncutPlace place) {
        for (const CPlacedIncut& incut : placedIncuts) {
            if (incut.Place == place)
                add(incut.Instance);
        }
    };
    add(upperInstance);
    addIncuts(TIncutPlace::AboveColumn);
    for (const auto& column : columns)
        creator.AddObject(*column, *column->GetRegion());
    addIncuts(TIncutPlace::BelowColumn);
    addIncuts(TIncutPlace::Elsewhere);
    add(lowerInstance);
    return creator.GetFoundLayout();
}

Vtl::CPtr<const Image::IRegion> CMultyColumnDocumentModelInstance::BuildCoveredRegion() const
{
    const CRegionPtr covered = CreateEmptyRegion();
    for (const auto& column : columns)
        covered->UniteWithRect(column->GetRect());
    Vtl::CArray<const CDocumentModelInstance*> subInstances;
    // Brings in the upper part, the incuts and the lower part. A new kind of part must be listed
    // there too, or its area will be missing here.
    CollectSubInstances(subInstances);
    for (const CDocumentModelInstance* instance : subInstances)
        covered->UniteWith(*instance->GetCoveredRegion());
    return covered;
}

}
