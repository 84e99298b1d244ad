/*
 * Turns words, lines, drawings and objects of the source document into qualities that are high for
 * a picture and low for text. Most answers come from ramps between two limits, which depend on the
 * text height, the language group or on whether the page comes from source text. CalculateQuality
 * weighs words against drawings by area, while the text layer question looks for a single word
 * that lies outside all other source objects. Profile and likeness are left to helpers. Nothing is
 * changed between calls, so the questions can be asked in any order.
 */
#include "Pictures/PictureQualityCalculator.h"

#include "Pictures/Quality/Drawings.h"
#include "Pictures/Quality/TextProfile.h"
#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

bool isTextRun(const Vtl::CPtr<const CXObjectInfoItem>& item)
{
    return dynamic_cast<const CXTextRunObjectInfo*>(&*item) != nullptr;
}
bool hasTextRun(const CWordFragment& word)
{
    return word.XInfo && std::ranges::any_of(word.XInfo->Items, isTextRun);
}
// A word with both kinds of items passes this test and hasTextRun; one whose list of items is
// empty passes neither.
bool hasOtherSourceObject(const CWordFragment& word)
{
    return word.XInfo && !std::ranges::all_of(word.XInfo->Items, isTextRun);
}

}

// The content is held by reference, so it has to live as long as this object, just like the page.
// Language group and text type are read once, and later changes to them have no effect here.
CPictureQualityCalculator::CPictureQualityCalculator(const Corvaine::IPageObjects& page, int textHeight)
    : page(page),
      content(*page.GetContent()),
      textHeight(textHeight),
      likeness(page.GetLanguageInfo()->GetLanguageGroup()),
      isSpecialLanguage(Glossaro::IsSpecialLanguageGroup(page.GetLanguageInfo()->GetLanguageGroup())),
      isSourceText(page.GetLanguageInfo()->TextType == Corvaine::TT_Source)
{
}

CQuality CPictureQualityCalculator::CalculateQuality(const CSRect& rect, const CWords& words) const
{
    const CQuality minTextQuality(isSpecialLanguage ? 768 : 1001), minSourceTextQuality(512);
    Vtl::CArray<CQualityPerPiece> pieces;
    long long textArea = 0;
    for (const CWordFragment* word : words) {
        const int area = static_cast<int>(GetArea(word->GetRect()));
        // Words that have a kernel height on a page of source text are accepted from a much lower
        // quality on.
        const bool isSourceWord = isSourceText && word->GetKernelHeight() != -1;
        const bool isText = word->TextQuality >= (isSourceWord ? minSourceTextQuality : minTextQuality);
        if (isText)
            textArea += area;
        pieces.Add({isText && isSourceText ? CQuality::BestQuality : word->TextQuality, area});
    }
    // Drawings enter as pieces that are no text at all, weighted by the part of their rectangle
    // that lies inside. The more they cover, the lower the combined text quality and the better
    // the picture.
    for (const CRasterComponent* drawing : CollectDrawings(content, rect))
        pieces.Add({CQuality::WorstQuality, static_cast<int>(GetArea(drawing->GetRect() & rect))});
    const CQuality textQuality = pieces.empty() ? CQuality::WorstQuality : CQuality::CombineQualities(pieces);

    // If the estimate fails, too, -1 becomes 0. Squared below, -1 would pass for a height of one
    // pixel.
    const int height =
        std::max(textHeight != -1 ? textHeight : EstimateTextHeight(words, likeness, content.GetResolution()), 0);
    // Beyond 1024 squares of the text height, the size of the rectangle no longer excuses text.
    // With a height of 20 the limit is 409600 pixels: in a rectangle of 1000 by 1000, text lowers
    // the quality from 102400 pixels on, and at 204800 it is the worst.
    const long long area = std::min(GetArea(rect), 1024LL * height * height);
    return CalculateDescendingQuality(textQuality.Value(), 512, 682) *
           CalculateDescendingQuality(textArea, area / 4, area / 2);
}

CQuality CPictureQualityCalculator::CalculateSizeQuality(const CSRect& rect) const
{
    if (textHeight == -1)
        return CQuality::BestQuality;
    const bool isHieroglyphic = Glossaro::IsHieroglyphicLanguageGroup(page.GetLanguageInfo()->GetLanguageGroup());
    // With a text height of 20 a side is too small up to 30 pixels and good from 60 on, for
    // hieroglyphic groups 20 and 40. The two sides are multiplied, so a long but thin strip fails.
    const int minSize = isHieroglyphic ? textHeight : 3 * textHeight / 2;
    const int goodSize = isHieroglyphic ? 2 * textHeight : 3 * textHeight;
    return CalculateAscendingQuality(rect.Width(), minSize, goodSize) *
           CalculateAscendingQuality(rect.Height(), minSize, goodSize);
}

CQuality CPictureQualityCalculator::CalculateAreaQuality(
    const CSRect& rect, bool isImage, bool hasXPictures, const CLines& lines) const
{
    return RateTextProfile(
        rect, lines, page, {.IsImage = isImage, .HasXPictures = hasXPictures, .TextHeight = textHeight});
}

CQuality CPictureQualityCalculator::CalculateTextWordsCountQuality(const CWords& words, bool isImage) const
{
    const CQuality minTextQuality(isSpecialLanguage ? 921 : 978);
    const int count = static_cast<int>(
        std::ranges::count_if(words, [&](const CWordFragment* word) { return word->TextQuality >= minTextQuality; }));
    // Less sure words count in special languages, so more of them are let through before the
    // quality falls: 10 instead of 1, and 16 instead of 4 in an image.
    if (isSpecialLanguage)
        return isImage ? CalculateDescendingQuality(count, 16, 32) : CalculateDescendingQuality(count, 10, 24);
    return isImage ? CalculateDescendingQuality(count, 4, 29) : CalculateDescendingQuality(count, 1, 40);
}

// Where the source document has lines, pictures or drawings of its own, words are expected.
CRegionPtr CPictureQualityCalculator::createSourceObjectsRegion(const CSRect& rect) const
{
    Vtl::CArray<CSRect> rects;
    for (const auto& lines : content.TextLayerFragments) {
        for (const CWordFragment* line : CollectObjectsInRect(*lines, rect)) {
            // On a page of source text, a line that sticks out of the rectangle is no excuse for
            // the words in it. On other pages its inner part is.
            if (!isSourceText || Contains(rect, line->GetRect()))
                rects.Add(line->GetRect() & rect);
        }
    }
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, rect)) {
        if (hasOtherSourceObject(*word))
            rects.Add(word->GetRect() & rect);
    }
    for (const CVectorDrawing* drawing : CollectObjectsInRect(*content.VectorDrawings, rect))
        rects.Add(drawing->GetRect() & rect);
    return CreateRegionFromSRects(rects);
}

CQuality CPictureQualityCalculator::CalculateTextLayerQuality(const CSRect& rect) const
{
    constexpr CQuality minTextQuality(716);
    if (content.TextLayerFragments[false]->IsEmpty())
        return CQuality::BestQuality;
    const CRegionPtr sourceObjects = createSourceObjectsRegion(rect);
    // Without other source objects there is nothing to compare the words with, and if these cover
    // the whole rectangle, no word can lie outside them.
    if (sourceObjects->IsEmpty() || sourceObjects->ContainsRect(rect))
        return CQuality::BestQuality;
    // One such word is enough. At least half of it must lie inside: of a word of 40 by 20 pixels,
    // 400 of the 800. A neighbour that only reaches in does not spoil the rectangle.
    const bool hasLooseWord =
        std::ranges::any_of(CollectObjectsInRect(*content.WordFragments, rect), [&](const CWordFragment* word) {
            return word->TextQuality >= minTextQuality && hasTextRun(*word) &&
                   !RegionIntersects(*sourceObjects, *word) &&
                   2 * GetArea(word->GetRect() & rect) >= GetArea(word->GetRect());
        });
    return hasLooseWord ? CQuality::WorstQuality : CQuality::BestQuality;
}

CQuality CPictureQualityCalculator::CalculateLineTextQuality(const CLineFragment& line, int height) const
{
    return likeness.RateLine(line, height);
}

CQuality CPictureQualityCalculator::CalculateParagraphTextQuality(const CParagraphDocumentModelObject& paragraph) const
{
    return likeness.RateParagraph(paragraph);
}

}
