/*
 * Turns a region into one reading of pictures and the texts around them, or into none. A cheap
 * test first rejects regions where no picture could start. Then seeds grow into picture regions,
 * other models read what is left around them, and the texts on the pictures are found. A single
 * picture takes a shorter path than several, which may still exchange places with the surroundings
 * and be united. The result is assembled and rated last.
 */
#include "ComplexPictures/ComplexPicturesDocumentModelGenerator.h"

#include "ComplexPictures/PictureQualities.h"
#include "ComplexPictures/PictureTexts.h"
#include "ComplexPictures/ReadingAssembly.h"
#include "ComplexPictures/Regions/PictureRegions.h"
#include "ComplexPictures/SurroundingAreas.h"
#include "ComplexPictures/SurroundingBlocks.h"
#include "Pictures/ComplexPictureSeeds.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

// Whether the region has anything that a picture could grow from: a large one of the source document, a large piece of
// ink that is no word, or much of such ink.
bool mayHavePictures(const CDocumentModelContext& context)
{
    constexpr CQuality maxDoubtfulQuality(383), maxNonTextQuality(128);
    const CPageContent& content = *context.PageObjects->GetContent();
    const Image::IRegion& region = *context.GetRegion();
    const int minSize = CalculateMinimalPictureSize(content, region);
    const auto isPicture = [&](const CWordFragment* fragment) {
        const CSRect& rect = fragment->GetRect();
        // Both sides must reach the minimal size, so a long thin rule is no picture, and the
        // fragment must lie wholly in the region.
        return std::min(rect.Width(), rect.Height()) >= minSize && Contains(context.GetRect(), rect) &&
               RegionContains(region, *fragment);
    };
    if (std::ranges::any_of(CollectObjectsInRect(*content.PictureFragments, context.GetRect()), isPicture))
        return true;

    // Ink of doubtful quality (129 to 383) counts only if it is large. The surest non-text (up to
    // 128) also adds up in small pieces, until it fills an eighth of the region.
    long long nonTextArea = 0;
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, context.GetRect())) {
        if (word->TextQuality > maxDoubtfulQuality)
            continue;
        if (isPicture(word))
            return true;
        if (word->TextQuality <= maxNonTextQuality)
            nonTextArea += GetArea(word->GetRect());
    }
    return nonTextArea >= region.GetArea() / 8;
}

// What lies around the pictures, found by other models. What these refuse goes to the pictures.
CNestedAnalyses readSurroundings(const CPicturesPage& page, CComplexPictureRegions& pictures)
{
    // The order matters: blocks are chosen from the analyses, the places refused there go to the
    // pictures, and only then are the regions formed anew from both.
    CNestedAnalyses analyses = ReadAreasAroundPictures(page, pictures);
    const auto refusedPlaces = ChooseBlocks(analyses, page, pictures);
    GivePlacesToPictures(refusedPlaces, page, analyses, pictures);
    ReformPictureRegions(pictures, page, analyses);
    return analyses;
}

}

// Ends the generator before any costly work. The scan for pictures comes last, as it goes through
// the fragments of the page.
void CComplexPicturesDocumentModelGenerator::Prepare()
{
    if (context.IsSourceText() || context.Has(AF_ProhibitPictures) || CountParts(*context.GetRegion()) != 1 ||
        !mayHavePictures(context))
        SetExhausted();
}

Vtl::CPtr<CDocumentModelInstance> CComplexPicturesDocumentModelGenerator::GenerateNextInstance()
{
    // Set before anything else, so that each return below ends the generation.
    SetExhausted();
    const CPicturesPage page = DescribePicturesPage(context);
    if (page.Seeds.empty())
        return nullptr;
    auto [pictures, isSinglePicture] = FormPictureRegions(page);
    if (pictures.empty())
        return nullptr;

    CNestedAnalyses analyses;
    if (isSinglePicture) {
        analyses = ReadAreaAroundPicture(page, pictures.front());
        FindPictureTables(page, pictures.front());
        FindPictureTexts(page, analyses, pictures);
    } else {
        // The inner text is looked for only where it isn't known yet, and before the surroundings
        // are read, which may use and change these regions.
        for (CComplexPictureRegion& picture : pictures)
            picture.HasText = picture.HasText || HasTextInside(*picture.Region, page);
        analyses = readSurroundings(page, pictures);
        FindPictureTexts(page, analyses, pictures);
        UnifyPictureRegions(pictures, page, analyses);
    }
    // The steps above can change the list of pictures, so it is checked again.
    if (pictures.empty())
        return nullptr;

    CPicturesReading reading = AssembleReading(page, pictures, analyses);
    // The pictures are rated before the whole reading, whose quality is calculated from them. Both
    // need the reading before it is moved into the instance.
    RatePictures(context, reading.Pictures, reading.LineHeight);
    const CQuality quality = RateReading(context, reading.Pictures, reading.Blocks, reading.LineHeight);
    return new CComplexPicturesDocumentModelInstance(*this, quality, std::move(reading));
}

}
