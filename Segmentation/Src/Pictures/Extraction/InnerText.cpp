/*
 * Collects the text that lies in a picture. Where the picture holds no large drawing, or is noise,
 * the given lines are fetched as they are. Otherwise the dark ones are fetched first, and light
 * text is added from lines built anew on an inverted page.
 */
#include "Pictures/Extraction/InnerText.h"

#include "Pictures/LightText.h"
#include "Pictures/PictureTextFetcher.h"
#include "Pictures/TextObstacles.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Geometry/RectConversion.h"

namespace Velmora {

static CUnconstrainedTexts fetchLightText(const CPictureSearch& search, const CSRect& picture, const CPagePtr& inverted)
{
    const CPageContent& content = *inverted->GetContent();
    // The words below belong to the inverted page, so the rectangle must be in its coordinates
    // before they are looked up.
    const CSRect rect = ConvertRectBetween(picture, *search.Page, *inverted);
    CWords words = CollectObjectsInRect(*content.WordFragments, rect);
    std::erase_if(
        words, [&](const CWordFragment* word) { return word->IsInverted || !Contains(rect, word->GetRect()); });
    const auto lines = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
                           ->BuildLines(words, CollectTextObstacles(content, content.GetPageRect()),
                               {.TextHeight = search.TextHeight, .MaxShift = {2, 3}});
    return CPictureTextFetcher(*Image::CreateRegion(rect), inverted).Fetch(*lines, /*isAdditional*/ true);
}

CUnconstrainedTexts FetchTextInPicture(const CPictureSearch& search, const CSRect& picture, const CLineFragments& lines)
{
    const CRegionPtr region = GetIntersection(search.Region, picture);
    const CPictureTextFetcher fetcher(*region, search.Page);
    if (!HasLargeDrawing(search.Words, picture, search.TextHeight) ||
        IsNoise(*search.Page->GetContent()->WordFragments, picture))
        return fetcher.Fetch(lines, /*isAdditional*/ true);
    CLines darkLines = CollectObjectsInRect(lines, picture);
    // Inverted lines are left out because light text is read from the inverted page below; kept,
    // the same text could come twice.
    std::erase_if(darkLines, [](const CLineFragment* line) { return line->IsInverted; });
    CUnconstrainedTexts texts = fetcher.Fetch(darkLines, /*isAdditional*/ true);
    texts.AppendArray(ReadInverted(
        search.Page, *region, [&](const CPagePtr& inverted) { return fetchLightText(search, picture, inverted); }));
    return texts;
}

}
