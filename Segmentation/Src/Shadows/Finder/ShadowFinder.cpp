// Where the hypothesis is sure of it, objects are content or shadow. What is left of the page lies around the content.
// The undecided objects follow the border: first it moves inwards past noise, then it settles where it parts the fewest
// of them.

#include "Shadows/Finder/ShadowFinder.h"

#include "Platform/Language/LanguageGroup.h"
#include "Shadows/Finder/NoiseRemover.h"
#include "Shadows/Finder/RegionFormer.h"
#include "Toolset/Src/Images/Regions.h"

#include <cmath>
#include <numbers>

namespace Velmora {

namespace {

CSRect getUprightRect(const Image::IRegion& region, const Corvaine::IPageObjects& page)
{
    const CSRect& pageRect = page.GetContent()->GetPageRect();
    const double angle = page.GetSkewAngle().ToDouble() * std::numbers::pi / 180;
    const int slant = std::min(Vtl::Round(std::abs(std::tan(angle)) * pageRect.Height()), pageRect.Width() / 4);
    return GetRegionRect(region) & Inflated(pageRect, -slant, 0);
}

// What lies wholly in the rectangles that the hypothesis names. Content comes first.
void judgeSureObjects(CShadowSearch& search)
{
    const CRegionPtr shadow = CreateRegionFromSRects(search.Context.CutRects);
    const CSRect shadowRect = GetRegionRect(*shadow);
    for (CJudgedObject& object : search.Objects) {
        if (Contains(search.ContentRect, object.Rect))
            object.Status = TShadowObjectStatus::Content;
        else if (Contains(shadowRect, object.Rect) && RegionContains(*shadow, object.Object))
            object.Status = TShadowObjectStatus::Shadow;
    }
}

// The number of a chapter or of the page, which by itself is no word: no blot is drawn so finely, and nothing else
// stands near it.
bool isLoneSign(const CShadowSearchContext& searchContext, const CJudgedObject& object)
{
    constexpr CQuality maxDensity(614);
    if (!object.IsWord() || object.Object.HasShape() || !object.GetWord().RasterInfo)
        return false;
    const int size = std::max(object.Rect.Width(), object.Rect.Height());
    // By their shape: a dark edge that runs around a corner of the page has a rectangle as large as the page.
    const CSRect surroundings = Inflated(object.Rect, searchContext.TextHeight, searchContext.TextHeight);
    const auto isNear = [&](const CWordFragment* word) { return Intersects(*word, surroundings); };
    return 3 * size >= searchContext.TextHeight && size <= 4 * searchContext.TextHeight &&
           QualityOfRatio(object.GetWord().RasterInfo->BlackPixels, GetArea(object.Rect)) <= maxDensity &&
           std::ranges::count_if(CollectObjectsInRect(*searchContext.WordFragments, surroundings), isNear) == 1 &&
           !HasObjectsInRect(*searchContext.BlackSeparators, surroundings);
}

// Rules along the edge of the content open and close tables; lone signs stand above and below it.
void addContentNearby(CShadowSearch& search)
{
    const int textHeight = search.Context.TextHeight;
    const CSRect edge = Inflated(search.ContentRect, textHeight, textHeight);
    const CSRect columns = Inflated(search.ContentRect, 2 * textHeight, INT16_MAX);
    for (CJudgedObject& object : search.Objects) {
        if (object.Status == TShadowObjectStatus::Undecided &&
            (object.IsSeparator() ? Contains(edge, object.Rect)
                                  : Contains(columns, object.Rect) && isLoneSign(search.Context, object)))
            search.AddContent(object);
    }
}

// Holes, gutters and dark edges don't reach far into the page. What else stands there is print, however worn or unlike
// text.
void addContentInside(CShadowSearch& search, const CSRect& pageRect)
{
    const int margin = std::min(pageRect.Width(), pageRect.Height()) / 8;
    const CSRect inside = Inflated(pageRect, -margin, -margin);
    for (CJudgedObject& object : search.Objects) {
        if (object.IsWord() && object.Status == TShadowObjectStatus::Undecided && Contains(inside, object.Rect))
            search.AddContent(object);
    }
}

bool isWeakWord(const CWordFragment& word, int languageGroup)
{
    const int minQuality =
        Glossaro::IsSpecialLanguageGroup(languageGroup) ? (word.HasShape() ? 512 : 102) : (word.HasShape() ? 749 : 478);
    return word.TextQuality < CQuality(minQuality);
}

// Words and separators beyond the rectangle are shadow, and so are weak words that reach into it only a little. Zones
// wait.
void judgeObjectsOutside(CShadowSearch& search, int languageGroup)
{
    for (CJudgedObject& object : search.Objects) {
        if (object.Kind == TJudgedKind::InvertedZone || Contains(search.KeptRect, object.Rect))
            continue;
        const bool isOutside = !Intersects(object.Rect, search.KeptRect);
        if (isOutside || (object.IsWord() && isWeakWord(object.GetWord(), languageGroup) &&
                             GetArea(object.Rect) > 10 * GetArea(object.Rect & search.KeptRect)))
            object.Status = TShadowObjectStatus::Shadow;
    }
}

// Once the noise is cut off, the undecided objects belong where most of them lies. Specks stay undecided.
void judgeUndecidedObjects(CShadowSearch& search)
{
    for (CJudgedObject& object : search.Objects) {
        const bool isSpeck = object.IsWord() && std::max(object.Rect.Width(), object.Rect.Height()) < 5;
        if (object.Status != TShadowObjectStatus::Undecided || isSpeck)
            continue;
        const long long area = GetArea(object.Object);
        const CQuality shareOutside = QualityOfRatio(area - GetAreaInRect(object.Object, search.KeptRect), area);
        if (shareOutside >= CQuality(614))
            object.Status = TShadowObjectStatus::Shadow;
        else if (shareOutside < CQuality(256))
            object.Status = TShadowObjectStatus::Content;
    }
}

}

CShadowFinder::CShadowFinder(const Image::IRegion& region, const Corvaine::IPageObjects& page)
    : region(region),
      page(page),
      uprightRect(getUprightRect(region, page)),
      languageGroup(page.GetLanguageInfo()->GetLanguageGroup())
{
}

std::optional<CShadowFinderResult> CShadowFinder::Find(const CShadowSearchContext& searchContext) const
{
    CShadowSearch search(searchContext);
    judgeSureObjects(search);
    if (!search.ContentRect.IsEmpty()) {
        addContentInside(search, uprightRect);
        addContentNearby(search);
    }
    search.KeptRect = uprightRect | search.ContentRect;
    if (search.KeptRect.IsEmpty())
        return std::nullopt;
    judgeObjectsOutside(search, languageGroup);

    RemoveNoise(search, page);
    Vtl::CheckInternal(search.ContentRect.IsEmpty() || Contains(search.KeptRect, search.ContentRect));
    if (search.KeptRect.IsEmpty())
        return std::nullopt;
    judgeUndecidedObjects(search);

    const CPageWithoutShadows left = FormPageWithoutShadows(search, region, *page.GetContent());
    CShadowFinderResult result{left.Rect, left.Region, {}};
    result.ObjectStates.reserve(search.Objects.size());
    for (const CJudgedObject& object : search.Objects)
        result.ObjectStates.emplace(&object.Object, object.Status);
    return result;
}

}
