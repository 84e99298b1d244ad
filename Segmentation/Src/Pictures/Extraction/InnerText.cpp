#include "Pictures/Extraction/InnerText.h"

#include "Pictures/PictureTextFetcher.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/AnalysisCache.h"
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

// Reads the picture as a page of its own, with light and dark exchanged.
CUnconstrainedTexts fetchFromInvertedPicture(const CPictureSearch& search, const CSRect& picture)
{
    const CRegionPtr area = GetRegionInSource(*GetIntersection(search.Region, picture), *search.Page);
    if (area->IsEmpty())
        return {};
    const CPagePtr page = InvertPicture(search.Page, area);
    const CPageContent& content = *page->GetContent();
    const CSRect rect = ConvertRectBetween(picture, *search.Page, *page);

    CWords words = CollectObjectsInRect(*content.WordFragments, rect);
    std::erase_if(
        words, [&](const CWordFragment* word) { return word->IsInverted || !Contains(rect, word->GetRect()); });
    const auto lines = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
                           ->BuildLines(words, CollectTextObstacles(content, content.GetPageRect()),
                               {.TextHeight = search.TextHeight, .MaxShift = {2, 3}});
    CUnconstrainedTexts texts =
        CPictureTextFetcher(*Image::CreateRegion(rect), page).Fetch(*lines, /*isAdditional*/ true);
    for (const auto& text : texts)
        text->ConvertCoordinates(*page, *search.Page);
    return texts;
}

}

CUnconstrainedTexts FetchTextInPicture(const CPictureSearch& search, const CSRect& picture, const CLineFragments& lines)
{
    const CRegionPtr region = GetIntersection(search.Region, picture);
    const CPictureTextFetcher fetcher(*region, search.Page);
    if (!HasLargeDrawing(search.Words, picture, search.TextHeight) ||
        IsNoise(*search.Page->GetContent()->WordFragments, picture))
        return fetcher.Fetch(lines, /*isAdditional*/ true);
    CLines darkLines = CollectObjectsInRect(lines, picture);
    std::erase_if(darkLines, [](const CLineFragment* line) { return line->IsInverted; });
    CUnconstrainedTexts texts = fetcher.Fetch(darkLines, /*isAdditional*/ true);
    texts.AppendArray(fetchFromInvertedPicture(search, picture));
    return texts;
}

bool HasLargeDrawing(const CWordFragments& words, const CSRect& picture, int textHeight)
{
    constexpr int minHorzRuns = 33;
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
        if (pieces > maxPieces ||
            (2 * area > GetArea(picture) && area < static_cast<long long>(minPixelsPerRun) * runs))
            return true;
    }
    return false;
}

CObstacles CollectTextObstacles(const CPageContent& content, const CSRect& rect, const CTextObstaclesLimits& limits)
{
    CObstacles obstacles;
    for (const CBlackSeparator* rule : CollectObjectsInRect(*content.BlackSeparators[true], rect))
        obstacles.Add(rule);
    for (const CGradientSeparator* edge : CollectObjectsInRect(*content.GradientSeparators[true], rect)) {
        if (edge->Quality >= limits.MinEdgeQuality || edge->Strength >= limits.MinEdgeStrength)
            obstacles.Add(edge);
    }
    for (const CWhiteSeparator* gap : CollectObjectsInRect(*content.WhiteSeparators[true], rect)) {
        if (gap->Quality >= limits.MinGapQuality)
            obstacles.Add(gap);
    }
    return obstacles;
}

CPagePtr InvertPicture(const CPagePtr& page, const CRegionPtr& area)
{
    const CInvertedPicture* const known = invertedPictures.Find(
        [&](const CInvertedPicture& picture) { return picture.Page == page && picture.Area->IsEqualTo(*area); });
    if (known != nullptr)
        return known->Inverted;
    const CPagePtr inverted = page->Derive(*area, Corvaine::RT_None, false, false, /*isInverted*/ true);
    invertedPictures.Add({page, area, inverted});
    return inverted;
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
