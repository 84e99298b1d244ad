/*
 * Grows the seeds of a page into picture regions, and judges whether words fill enough of a
 * region. Each seed that nothing covers yet is grown on its own; a result that looks like text
 * leaves only its count and area behind, while the others are gathered and merged. This tally and
 * the merged regions together decide whether one picture stands for the whole page. If not, the
 * searched pictures join the list as rectangles, and the merging runs once more.
 */
#include "ComplexPictures/Regions/PictureRegions.h"

#include "ComplexPictures/Regions/PicturesMerging.h"
#include "ComplexPictures/Regions/SinglePicture.h"
#include "Pictures/PictureClassifier.h"
#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

bool liesInSearchedPicture(const Image::IRegion& seed, const CPicturesPage& page)
{
    return std::ranges::any_of(page.XPictures, [&](const auto& picture) {
        return Contains(picture->GetRect(), GetRegionRect(seed)) &&
               (!picture->HasShape() || picture->OwnRegion->Contains(seed));
    });
}

// Asks for the seed's whole box, so a seed whose box juts out of a picture still grows on its own.
bool isCovered(const Image::IRegion& seed, const CComplexPictureRegions& pictures)
{
    return std::ranges::any_of(pictures, [rect = seed.GetBoundingRect()](const CComplexPictureRegion& picture) {
        return picture.Region->ContainsRect(rect);
    });
}

bool looksLikeText(const Image::IRegion& region, const CPictureClassifier& classifier, bool isPhoto)
{
    constexpr CQuality minQuality(256), confidenceInPhotos(682);
    CQuality isDescriptive = classifier.EstimatePictureProbability(region, TPictureQuestion::IsDescriptive);
    if (isPhoto)
        isDescriptive = isDescriptive | confidenceInPhotos;
    return classifier.EstimatePictureProbability(region, TPictureQuestion::IsPictureNotText) * isDescriptive <
           minQuality;
}

}

CFormedPictures FormPictureRegions(const CPicturesPage& page)
{
    const Corvaine::IPageObjects& pageObjects = *page.Context.PageObjects;
    const CPictureClassifier classifier(pageObjects);
    CPictureGrower grower(page);
    CComplexPictureRegions pictures;
    CRefusedPictures refused;
    for (const CRegionPtr& seed : page.Seeds) {
        if (liesInSearchedPicture(*seed, page) || isCovered(*seed, pictures))
            continue;
        CComplexPictureRegion picture = grower.Grow(*seed);
        if (looksLikeText(*picture.Region, classifier, pageObjects.IsSourceImagePhoto())) {
            ++refused.Count;
            refused.Area += picture.Region->GetArea();
        } else {
            pictures.Add(std::move(picture));
        }
    }
    MergePictures(pictures, grower, page);
    if (const auto single = FindSinglePicture(pictures, refused, page))
        return {{*single}, true};

    // Seeds in these pictures were skipped above, so they enter only here. The regions keep
    // pointers to them, so the page must outlive the result.
    for (const auto& picture : page.XPictures)
        pictures.Add({.Rect = picture->GetRect(),
            .Region = Image::CreateRegion(picture->GetRect()),
            .IsRectangular = true,
            .Objects = {&*picture}});
    MergePictures(pictures, grower, page);
    return {std::move(pictures)};
}

// A text layer is always text. Words count by their quality, and one alone is never enough on a large picture.
bool HasTextInside(const Image::IRegion& region, const CPicturesPage& page)
{
    const CSRect rect = GetRegionRect(region);
    const auto touchesRegion = [&](const CWordFragment* word) { return RegionIntersects(region, *word); };
    if (std::ranges::any_of(CollectObjectsInRect(*page.Content.TextLayerFragments[false], rect), touchesRegion))
        return true;

    const bool isSpecialLanguage =
        Glossaro::IsSpecialLanguageGroup(page.Context.PageObjects->GetLanguageInfo()->GetLanguageGroup());
    const CQuality minTextQuality(isSpecialLanguage ? 640 : 419);
    const int lineLengthInPoints = isSpecialLanguage ? 128 : 440, lineHeightInPoints = 8;
    const int resolution = page.Content.GetResolution();
    const long long lineArea =
        1LL * PointsToPixels(lineLengthInPoints, resolution) * PointsToPixels(lineHeightInPoints, resolution);
    // A quarter of the region must be filled, but no more than one line. With a line of 60000
    // pixels, a region of 40000 needs 10000, and one of 240000 or more needs 60000.
    long long missingArea = std::min(region.GetArea() / 4, lineArea);
    for (const CWordFragment* word : CollectObjectsInRect(*page.Content.WordFragments, rect)) {
        if (missingArea <= 0)
            break;
        // One word gives at most a quarter of a line, here 15000 pixels: enough for the small
        // region, while the large one needs at least four words.
        if (word->TextQuality >= minTextQuality && touchesRegion(word))
            missingArea -= InterpolateByQuality(
                0, static_cast<int>(std::min(GetArea(word->GetRect()), lineArea / 4)), word->TextQuality);
    }
    return missingArea <= 0;
}

}
