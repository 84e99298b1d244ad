/*
 * Reads the texts and ruled tables that lie on pictures. For each picture, the places of nested
 * blocks and of its tables are set aside, then dark words are gathered into lines and texts, and
 * light words likewise, either from the page itself or from an inverted reading of the picture.
 * Tables must be found before texts, or their words would be read a second time as texts. The
 * results are stored in the picture's own entry.
 */
#include "ComplexPictures/PictureTexts.h"

#include "FoundLayout/FoundLayoutConverter.h"
#include "Pictures/LightText.h"
#include "Pictures/PictureTextFetcher.h"
#include "Pictures/TextObstacles.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
#include "Tables/TablesExtractor.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

class CPictureTextsFinder {
public:
    // The parts of the picture that belong to others already are lent.
    CPictureTextsFinder(
        const CPicturesPage& page, const CComplexPictureRegion& picture, const Image::IRegion& takenPlaces)
        : page(page),
          pageObjects(page.Context.PageObjects),
          languageGroup(pageObjects->GetLanguageInfo()->GetLanguageGroup()),
          picture(picture),
          takenPlaces(takenPlaces),
          area(GetIntersection(*picture.Region, *page.Context.GetRegion()))
    {
    }

    CUnconstrainedTexts Find() const;

private:
    CUnconstrainedTexts fetch(bool isInverted) const;
    CUnconstrainedTexts fetchLightText(const CPagePtr& inverted) const;
    void removeDoubtfulWords(CWords& words) const;
    CUnconstrainedTexts makeTexts(const CWords& words, const Image::IRegion& region, const CPagePtr& source) const;

    const CPicturesPage& page;
    const CPagePtr& pageObjects;
    // Read through pageObjects, so it has to stay declared after it: members are initialized in
    // the order of their declaration.
    const int languageGroup;
    const CComplexPictureRegion& picture;
    const Image::IRegion& takenPlaces;
    // The picture cut to the context's region, so that no words from beyond the region are taken.
    const CRegionPtr area;
};

CUnconstrainedTexts CPictureTextsFinder::Find() const
{
    CUnconstrainedTexts texts = fetch(/*isInverted*/ false);
    // An inverted reading is made just where hidden text is allowed, the picture has a large
    // drawing, and its words do not look like noise. Otherwise the light words already known to
    // the page must do; the two ways are never combined.
    const bool canBeHidden = !page.Context.Has(AF_ProhibitHiddenText) &&
                             HasLargeDrawing(*page.Content.WordFragments, picture.Rect, page.TextHeight) &&
                             !IsNoise(*page.Content.WordFragments, picture.Rect);
    if (canBeHidden)
        texts.AppendArray(
            ReadInverted(pageObjects, *area, [this](const CPagePtr& inverted) { return fetchLightText(inverted); }));
    else
        texts.AppendArray(fetch(/*isInverted*/ true));
    return texts;
}

CUnconstrainedTexts CPictureTextsFinder::fetch(bool isInverted) const
{
    CWords words = CollectWordsInside(page.Content, *area, isInverted);
    // A word that even partly enters a taken place is dropped, so that no text gets two owners.
    std::erase_if(words, [this](const CWordFragment* word) { return RegionIntersects(takenPlaces, *word); });
    removeDoubtfulWords(words);
    return makeTexts(words, *picture.Region, pageObjects);
}

// Beside sure words, others must not be much larger, nor have a shape of their own.
void CPictureTextsFinder::removeDoubtfulWords(CWords& words) const
{
    // Special language groups demand a much higher quality of a word before it serves as a measure
    // for others.
    const CQuality sureQuality(Glossaro::IsSpecialLanguageGroup(languageGroup) ? 921 : 528);
    int maxHeight = 0;
    for (const CWordFragment* word : words) {
        if (word->TextQuality >= sureQuality)
            maxHeight = std::max(maxHeight, word->GetRect().Height());
    }
    // Without a sure word there is nothing to measure by, and all words stay.
    if (maxHeight == 0)
        return;
    std::erase_if(words, [&](const CWordFragment* word) {
        // Sure words are kept whatever their size. If the tallest of them is 30 high, a doubtful
        // word goes from a height of 60 on; one of 59 stays, unless it has a shape.
        return word->TextQuality < sureQuality && (word->HasShape() || word->GetRect().Height() >= 2 * maxHeight);
    });
}

CUnconstrainedTexts CPictureTextsFinder::fetchLightText(const CPagePtr& inverted) const
{
    // The inverted page has coordinates of its own, so regions of the picture must be carried over
    // before they are compared with its words.
    const auto carryOver = [&](const Image::IRegion& region) {
        return CFoundLayoutConverter::ConvertRegionBetween(region, *pageObjects, *inverted);
    };
    const CRegionPtr taken = carryOver(takenPlaces);
    const CWordFragments& allWords = *inverted->GetContent()->WordFragments;
    CWords words(allWords.begin(), allWords.end());
    // Light text appears dark on the inverted page. What is marked as inverted there is dark on
    // the real page, where the first pass has looked for it already.
    std::erase_if(
        words, [&](const CWordFragment* word) { return word->IsInverted || RegionIntersects(*taken, *word); });
    // The source is the inverted page here, since obstacles, region and words must all come from
    // the same page.
    return makeTexts(words, *carryOver(*area), inverted);
}

CUnconstrainedTexts CPictureTextsFinder::makeTexts(
    const CWords& words, const Image::IRegion& region, const CPagePtr& source) const
{
    constexpr CTextObstaclesLimits limits{
        .MinEdgeQuality = CQuality(103), .MinEdgeStrength = 51, .MinGapQuality = CQuality(103)};
    // A ratio rather than a number of pixels. Hieroglyphic scripts get less than half the gap of
    // others, 3/5 against 4/3.
    const Vtl::rational maxGap =
        Glossaro::IsHieroglyphicLanguageGroup(languageGroup) ? Vtl::rational{3, 5} : Vtl::rational{4, 3};
    const auto lines =
        Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
            ->BuildLines(words, CollectTextObstacles(*source->GetContent(), GetRegionRect(region), limits),
                {.MaxGap = maxGap, .MaxShift = {2, 3}});
    // Texts on a picture that shows none are marked as additional. Later steps rely on this mark
    // to keep them from turning a picture into a background.
    return CPictureTextFetcher(region, source).Fetch(*lines, /*isAdditional*/ !picture.HasText);
}

// The blocks and tables that reach into the picture.
CRegionPtr collectTakenPlaces(const CNestedAnalyses& analyses, const CComplexPictureRegion& picture)
{
    // A region of its own, so that uniting leaves the regions of the blocks unchanged.
    const CRegionPtr places = CreateEmptyRegion();
    for (const CNestedAnalysis& analysis : analyses) {
        for (const CNestedBlock& block : analysis.Blocks) {
            // The rectangles decide whether a block counts; its whole region is then added, even
            // where it extends beyond the picture.
            if (Intersects(block.Block->GetRect(), picture.Rect))
                places->UniteWith(block.Block->GetRegion());
        }
    }
    for (const auto& table : picture.Tables)
        places->UniteWithRect(table->GetRect());
    return places;
}

}

void FindPictureTexts(const CPicturesPage& page, const CNestedAnalyses& analyses, CComplexPictureRegions& pictures)
{
    for (CComplexPictureRegion& picture : pictures) {
        // The taken places are a temporary that the finder merely refers to. It lives until the
        // end of this statement, so the search has to be finished within it.
        if (picture.HasText || !page.Context.Has(AF_ProhibitHiddenText))
            picture.Texts = CPictureTextsFinder(page, picture, *collectTakenPlaces(analyses, picture)).Find();
    }
}

void FindPictureTables(const CPicturesPage& page, CComplexPictureRegion& picture)
{
    const CDocumentModelContext& context = page.Context;
    // Leaves the picture's tables as they were, by default empty.
    if (!picture.HasText || context.Has(AF_ProhibitTables))
        return;
    picture.Tables =
        CTablesExtractor(picture.Region, context.PageObjects, context.Recognizer, {.IsSeparatorsOnly = true}).Extract();
}

}
