/*
 * Builds the text lines of a region out of its words, with the separators as obstacles, and keeps
 * the results for later calls. BuildRegionLines first gathers all that the lines depend on into an
 * entry without lines and looks for an equal one in the cache. Only when there is none does it
 * have the lines built and adds the entry. Callers with the same source thus get the very same
 * lines object, so its pointer can serve as a key elsewhere.
 */
#include "Tables/Hypotheses/RegionLines.h"

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/AnalysisCache.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

namespace {

struct CCachedLines {
    Vtl::CPtr<const CPageContent> Content; // kept, so that no other words get the addresses of these
    CLinesParams Params;
    CWords Words;
    Vtl::CArray<CSRect> Separators;
    Vtl::CPtr<const CLineFragments> Lines;

    // Lines stays out of the comparison, because the entry that is looked up has none yet.
    bool HasSameSource(const CCachedLines& other) const
    {
        return Content == other.Content && Params == other.Params && Words == other.Words &&
               Separators == other.Separators;
    }
};

CAnalysisCache<CCachedLines> cache;

CWords collectWords(const Image::IRegion& region, const Corvaine::IPageObjects& page)
{
    constexpr CQuality minMarkQuality(512);
    const bool isSpecial = Glossaro::IsSpecialLanguageGroup(page.GetLanguageInfo()->GetLanguageGroup());
    const CQuality minTextQuality(isSpecial ? 256 : 248);
    CWords words = CollectObjectsInRect(*page.GetContent()->WordFragments, GetRegionRect(region));
    // One of the two qualities is enough to keep a word: text quality 250 passes at 248 but not at
    // 256, unless the punctuation reaches 512. The words were collected by the rectangle around
    // the region, so those that miss the region itself go here.
    std::erase_if(words, [&](const CWordFragment* word) {
        return (word->TextQuality < minTextQuality && word->PunctuationQuality < minMarkQuality) ||
               !RegionIntersects(region, *word);
    });
    return words;
}

// White separators keep the columns apart, so words may stand further from each other than elsewhere. Where the source
// document gives nothing but text, there may be none.
CLinesParams chooseLinesParams(const Corvaine::IPageObjects& page)
{
    const bool isBareText = page.GetLanguageInfo()->TextType == Corvaine::TT_Source && !page.HasSourceObjects();
    return {.MaxGap = isBareText ? Vtl::rational(3, 4) : Vtl::rational(3, 2)};
}

}

Vtl::CPtr<const CLineFragments> BuildRegionLines(
    const Image::IRegion& region, const Corvaine::IPageObjects& page, const CSeparatorVariants& separators)
{
    CCachedLines lines{page.GetContent(), chooseLinesParams(page), collectWords(region, page), {}, nullptr};
    CObstacles obstacles;
    for (const CSeparatorVariant separator : separators) {
        obstacles.Add(&separator.GetSeparator());
        lines.Separators.Add(separator.GetRect());
    }
    if (const CCachedLines* known = cache.Find([&](const CCachedLines& entry) { return entry.HasSameSource(lines); }))
        return known->Lines;

    lines.Lines = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
                      ->BuildLines(lines.Words, obstacles, lines.Params);
    // Taken out before the entry is moved into the cache, since it must not be read after that.
    const Vtl::CPtr<const CLineFragments> result = lines.Lines;
    cache.Add(std::move(lines));
    return result;
}

void CreateRegionLinesCache()
{
    cache.Create();
}

void DestroyRegionLinesCache()
{
    cache.Destroy();
}

}
