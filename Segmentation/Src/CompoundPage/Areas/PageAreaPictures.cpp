/*
 * Sorts out what is drawn in an area from the page's word fragments, raster components and
 * drawings. Fragments that don't pass as text become pictures of their own, pictures of the source
 * document are returned as the words they are, and places that may be parts of mixed pictures are
 * kept unless a rule is found to cross them. The text test is shared, so that the first two
 * searches judge a word alike.
 */
#include "CompoundPage/Areas/PageAreaPictures.h"

#include "Pictures/ComplexPictureSeeds.h"
#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

const CPageContent& getContent(const CDocumentModelContext& area)
{
    return *area.PageObjects->GetContent();
}

Vtl::CArray<const CWordFragment*> collectWords(const CDocumentModelContext& area)
{
    return CollectObjectsInRegion(*getContent(area).WordFragments, *area.GetRegion());
}

bool isText(const CDocumentModelContext& area, const CWordFragment& word)
{
    constexpr CQuality minMarkQuality(102);
    const bool isSpecial = Glossaro::IsSpecialLanguageGroup(area.PageObjects->GetLanguageInfo()->GetLanguageGroup());
    // Either quality is enough. A word with a text quality of 150 is text in a special language
    // group, but elsewhere it needs a punctuation quality of at least 102.
    return word.TextQuality >= CQuality(isSpecial ? 102 : 246) || word.PunctuationQuality >= minMarkQuality;
}

// A piece of the page's edge, or of a rule, that the area cuts.
bool isCutStroke(const CDocumentModelContext& area, const CWordFragment& word)
{
    const auto [smaller, larger] = std::minmax({word.GetRect().Width(), word.GetRect().Height()});
    // A stroke of 60 x 10 pixels is long enough, one of 50 x 10 isn't. One that lies wholly in the
    // area is no cut stroke and can still become a picture.
    return larger > 5 * smaller && word.TextQuality < CQuality(64) && !RegionContains(*area.GetRegion(), word);
}

// Whether the host knows its pixels: a mask only says where another picture shows.
bool hasImage(const CWordFragment& word)
{
    return std::ranges::any_of(word.XInfo->Items, [](const auto& item) {
        const auto* const source = dynamic_cast<const CXRasterImageObjectInfo*>(&*item);
        return source != nullptr && source->Image && !source->Image->IsMask();
    });
}

// A rule that runs from one side of the place to the other, not along its edge.
bool isCrossedByRule(const CPageContent& content, const CSRect& place, bool isVertical)
{
    constexpr CQuality minBlackQuality(769), minDottedQuality(897);
    // At 300 dpi this is about 9 pixels on either side, so rules close to the edges don't count. A
    // place no wider than both margins together has no inside left and is never crossed.
    const int margin = PointsToPixels(2, content.GetResolution()) + 1;
    const CSRect inside = InflatedAlong(place, isVertical, 0, -margin);
    if (inside.IsEmpty())
        return false;
    return std::ranges::any_of(
        CollectSeparatorVariantsInRect(content, inside, isVertical, SK_Ruled), [&](const CSeparatorVariant separator) {
            // Across its direction the rule must lie within the narrowed place, and along it the
            // rule must cover the full length. One that ends halfway doesn't cross.
            return separator.GetQuality() >= (separator.IsBlack() ? minBlackQuality : minDottedQuality) &&
                   Contains(GetExtentAcross(inside, isVertical), GetExtentAcross(separator.GetRect(), isVertical)) &&
                   Contains(GetExtentAlong(separator.GetRect(), isVertical), GetExtentAlong(inside, isVertical));
        });
}

}

CPictureObjects FindAreaPictures(const CDocumentModelContext& area)
{
    CPictureObjects pictures;
    for (const CWordFragment* word : collectWords(area)) {
        // A word with raster info counts unless it is a cut stroke. One without it counts only if
        // it is a picture of the source document and the area uses source text.
        const bool isDrawn = word->RasterInfo ? !isCutStroke(area, *word) : area.IsSourceText() && word->IsXPicture();
        if (!isDrawn || isText(area, *word))
            continue;
        const auto picture = CPictureDocumentModelObject::Create(word->GetRegion()->Clone(), area.PageObjects);
        picture->SetBaseQuality(CQuality::BestQuality);
        picture->Update();
        pictures.Add(picture);
    }
    return pictures;
}

Vtl::CArray<const CWordFragment*> FindAreaPictureWords(const CDocumentModelContext& area)
{
    const long long areaSize = GetArea(area.GetRect());
    auto words = collectWords(area);
    std::erase_if(words, [&](const CWordFragment* word) {
        // FindAreaPictures passes over these, as they have no raster info and the text isn't from
        // the source.
        const bool isUnseen = !word->RasterInfo && !area.IsSourceText() && !isText(area, *word);
        // Ten times the overlap is compared with nine times the area, which avoids fractions. In
        // an area of 1000 x 1000 pixels a picture of 950 x 950 is left out, one of 900 x 900
        // stays. Both sizes are those of rectangles, so notches of the area don't matter.
        return !word->IsXPicture() || !(isUnseen || hasImage(*word)) ||
               10 * GetArea(word->GetRect() & area.GetRect()) >= 9 * areaSize;
    });
    return words;
}

Vtl::CArray<Vtl::CPtr<const CRectangularObject>> FindAreaPictureParts(const CDocumentModelContext& area)
{
    const CPageContent& content = getContent(area);
    const CComplexPictureSearchContext search(
        content, *area.GetRegion(), /*ignoresCoveringPicture*/ !area.IsSourceText());
    const auto isCrossed = [&](const CSRect& place) {
        return isCrossedByRule(content, place, false) || isCrossedByRule(content, place, true);
    };

    Vtl::CArray<Vtl::CPtr<const CRectangularObject>> parts;
    for (const CRasterComponent* seed : CreateComplexPictureSeeds(search)) {
        // Seeds are components of the page and are shared, while the places found below get new
        // objects.
        if (!isCrossed(seed->GetRect()))
            parts.Add(seed);
    }
    const bool isFromSource = area.IsSourceText();
    for (const CSRect& place :
        isFromSource ? CollectVectorDrawingRects(search, *area.PageObjects) : CollectTextPictureRects(search)) {
        // A place that sticks out of the area is dropped whole, not cut.
        if (area.GetRegion()->ContainsRect(place) && !(isFromSource && isCrossed(place)))
            parts.Add(new CRectangularObject(place));
    }
    return parts;
}

}
