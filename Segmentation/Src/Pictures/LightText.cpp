/*
 * Reads light text on dark ground by inverting an area of a page, handing the inverted page to a
 * reader and bringing the texts back to the coordinates of the page. Inverted pages are kept in a
 * cache shared by all calls, which the two functions at the end create and destroy around its use.
 * Two further tests judge from the word fragments whether a picture holds a large drawing or mere
 * noise.
 */
#include "Pictures/LightText.h"

#include "Toolset/Src/AnalysisCache.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectConversion.h"

namespace Velmora {

namespace {

// To find the objects of a picture costs as much as on a page of its size, and many models ask for the same pictures.
struct CInvertedPicture {
    CPagePtr Page;
    CRegionPtr Area; // on the source
    CPagePtr Inverted;
};
CAnalysisCache<CInvertedPicture> invertedPictures;

CPagePtr invertPicture(const CPagePtr& page, const CRegionPtr& area)
{
    // Areas are compared by their shape, as callers come with region objects of their own.
    const CInvertedPicture* const known = invertedPictures.Find(
        [&](const CInvertedPicture& picture) { return picture.Page == page && picture.Area->IsEqualTo(*area); });
    if (known != nullptr)
        return known->Inverted;
    const CPagePtr inverted = page->Derive(*area, Corvaine::RT_None, false, false, /*isInverted*/ true);
    invertedPictures.Add({page, area, inverted});
    return inverted;
}

}

bool HasLargeDrawing(const CWordFragments& words, const CSRect& picture, int textHeight)
{
    constexpr int minHorzRuns = 33;
    // With print 20 high, a fragment needs sides above 20 and 80 and at least 33 horizontal runs.
    return std::ranges::any_of(CollectObjectsInRect(words, picture), [&](const CWordFragment* word) {
        const int width = word->GetRect().Width(), height = word->GetRect().Height();
        return word->RasterInfo && std::min(width, height) > textHeight && std::max(width, height) > 4 * textHeight &&
               word->RasterInfo->HorzRuns >= minHorzRuns;
    });
}

bool IsNoise(const CWordFragments& words, const CSRect& picture)
{
    constexpr int minPixelsPerRun = 6; // less has no room for light letters either
    constexpr int maxPieces = 50000;   // twice as many as on any real page
    int pieces = 0;
    for (const CWordFragment* word : CollectObjectsInRect(words, picture)) {
        if (!word->RasterInfo)
            continue;
        const long long area = GetArea(word->GetRect());
        const int runs = std::min(word->RasterInfo->HorzRuns, word->RasterInfo->VertRuns);
        pieces += word->RasterInfo->Components.Size();
        // Noise is either too many pieces in all, or one fragment over more than half the picture
        // with too little area for its runs. A fragment of 600 by 400 has 240000 pixels and is
        // noise from 40001 runs on. The smaller of the two run counts is used, so stripes in one
        // direction don't suffice.
        if (pieces > maxPieces ||
            (2 * area > GetArea(picture) && area < static_cast<long long>(minPixelsPerRun) * runs))
            return true;
    }
    return false;
}

CUnconstrainedTexts ReadInverted(const CPagePtr& page, const Image::IRegion& area,
    const std::function<CUnconstrainedTexts(const CPagePtr& inverted)>& reader)
{
    const CRegionPtr inSource = GetRegionInSource(area, *page);
    if (inSource->IsEmpty())
        return {};
    const CPagePtr inverted = invertPicture(page, inSource);
    CUnconstrainedTexts texts = reader(inverted);
    for (const auto& text : texts) {
        text->ConvertCoordinates(*inverted, *page);
        text->SetAdditional(true);
    }
    return texts;
}

void CreateInvertedPicturesCache()
{
    invertedPictures.Create();
}

void DestroyInvertedPicturesCache()
{
    invertedPictures.Destroy();
}

}
