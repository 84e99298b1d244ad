/*
 * Searches a part of a page image for objects with a classifier and keeps the results in a cache
 * that all locators share. Requests arrive in page coordinates, are converted to those of the
 * source image for the search and the cache, and the results are converted back. The cache is
 * created before an analysis and destroyed after it.
 */
#include "BusinessPages/BusinessLetterObjectsLocator.h"

#include "Platform/Classification/ClassifiersManager.h"
#include "Toolset/Src/AnalysisCache.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// All in the coordinates of the source image.
struct CSearchedPlace {
    CPagePtr Page;
    Vtl::CRect Rect;
    Vtl::CArray<CLocatedObject> Objects;
};

CAnalysisCache<CSearchedPlace> cache;

Vtl::CPtr<Image::IImage> getImage(const Corvaine::IPageObjects& page)
{
    const Vtl::CPtr<Image::IImage> gray = page.GetImage(Image::IT_Gray);
    // Gray is preferred; the best available image stands in if there is none.
    return gray ? gray : page.GetBestAvailableImage();
}

}

CBusinessLetterObjectsLocator::CBusinessLetterObjectsLocator(CPagePtr page)
    : page(std::move(page)),
      locator(*CClassifiersManager::GetObject()->GetObjectsOnImageLocator(u"LocateBusinessObjects", u"Locator"))
{
    GetImageResolution(this->page->GetBestAvailableImage()->GetInfo()); // checks that it is the same on both axes
}

bool CBusinessLetterObjectsLocator::IsWorthwhile(
    const CPageContent& content, const CSRect& rect, CQuality maxTextQuality, int maxTextHeight)
{
    // One word must meet both conditions; a high word and another doubtful one aren't enough.
    return std::ranges::any_of(CollectObjectsInRect(*content.WordFragments, rect), [&](const CWordFragment* word) {
        return word->TextQuality < maxTextQuality && word->GetRect().Height() > maxTextHeight;
    });
}

Vtl::CArray<CLocatedObject> CBusinessLetterObjectsLocator::Locate(const CSRect& rect) const
{
    Vtl::CRect place = rect;
    page->ConvertToSource(place);
    Vtl::CArray<CLocatedObject> objects;
    // A known place answers even if nothing was found in it, so empty results save the search too.
    const CSearchedPlace* known = cache.Find(
        [&](const CSearchedPlace& searched) { return searched.Page == page && searched.Rect.Contains(place); });
    if (known != nullptr) {
        // The known place may be larger, so only objects that touch the wanted one are taken.
        std::ranges::copy_if(known->Objects, std::back_inserter(objects),
            [&](const CLocatedObject& object) { return !(object.Rect & place).IsEmpty(); });
    } else {
        locator.LocateOnRect(getImage(*page), place, objects);
        // Must come before the conversion below, since the cache holds source coordinates.
        cache.Add({page, place, objects});
    }
    for (CLocatedObject& object : objects)
        page->ConvertToPage(object.Rect);
    return objects;
}

void CBusinessLetterObjectsLocator::CreateLocatedObjectsCache()
{
    cache.Create();
}

void CBusinessLetterObjectsLocator::DestroyLocatedObjectsCache()
{
    cache.Destroy();
}

}
