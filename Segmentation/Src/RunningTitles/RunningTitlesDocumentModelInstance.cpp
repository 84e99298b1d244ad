/*
 * Builds objects, layout and covered region of the page from its running titles and the reading of
 * the body, both fixed at construction. The layout follows the order of reading: left titles,
 * headers, body, footers, right titles, each group sorted into columns first. Lists of objects and
 * the region take the titles as they come. All three go on into the body, so it may not be null.
 */
#include "RunningTitles/RunningTitlesDocumentModelInstance.h"

#include "FoundLayout/FoundLayoutCreator.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

// Titles that stand above each other, be it only partly, are a column. The columns are read from left to right.
static CRunningTitles sortForReading(CRunningTitles titles)
{
    Vtl::QuickSort(titles, ByLeft);
    // Each pass takes one column, which works only because the titles are sorted by their left
    // edges. Spans 0-50, 40-90 and 100-150 give two columns: 40 lies before 50, which widens the
    // first to 90, and 100 begins the second.
    for (int first = 0, last = 0; first < titles.Size(); first = last) {
        int right = titles[first]->GetRect().right;
        for (last = first + 1; last < titles.Size() && titles[last]->GetRect().left < right; ++last)
            right = std::max<int>(right, titles[last]->GetRect().right);
        Vtl::QuickSort(&titles[first], last - first, ByTop);
    }
    return titles;
}

CRunningTitlesDocumentModelInstance::CRunningTitlesDocumentModelInstance(
    const CDocumentModelGenerator& generator, CQuality quality, CTitles titles, Vtl::CPtr<CDocumentModelInstance> body)
    : CDocumentModelInstance(generator, quality), titles(std::move(titles)), body(std::move(body))
{
    // The parameter of the same name has been moved from by now, so the field has to be named
    // through this.
    Vtl::CheckInternal(this->body != nullptr);
}

void CRunningTitlesDocumentModelInstance::CollectObjects(CDocumentModelObjects& objects) const
{
    for (const TSide side : {S_Top, S_Bottom, S_Left, S_Right})
        objects.insert(objects.end(), titles[side].begin(), titles[side].end());
    body->CollectObjects(objects);
}

Vtl::CPtr<CFoundLayout> CRunningTitlesDocumentModelInstance::BuildFoundLayout() const
{
    CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
    for (const TSide side : {S_Left, S_Top})
        creator.AddFoundLayout(*buildTitlesLayout(side), FLM_Auto);
    creator.AddFoundLayout(*body->GetFoundLayout(), FLM_Flatten);
    for (const TSide side : {S_Bottom, S_Right})
        creator.AddFoundLayout(*buildTitlesLayout(side), FLM_Auto);
    return creator.GetFoundLayout();
}

Vtl::CPtr<CFoundLayout> CRunningTitlesDocumentModelInstance::buildTitlesLayout(TSide side) const
{
    CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
    for (const auto& title : sortForReading(titles[side]))
        creator.AddObject(*title, *GetRegion());
    return creator.GetFoundLayout();
}

Vtl::CPtr<const Image::IRegion> CRunningTitlesDocumentModelInstance::BuildCoveredRegion() const
{
    const CRegionPtr covered = body->GetCoveredRegion()->Clone();
    for (const CRunningTitles& group : titles)
        for (const auto& title : group)
            covered->UniteWithRect(title->GetRect());
    return covered;
}

}
