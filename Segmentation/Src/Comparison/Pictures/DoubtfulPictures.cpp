/*
 * Scores pictures that may be no pictures, or only fragments of one. The classifier comparator and
 * PenalizeElongatedPictures speak up only when the other reading contains an empty page; the gap
 * and inversion penalties work against other readings as well. For inversion, a reading is first
 * flattened into its nested instances, then its pictures are gathered separately from normal and
 * from inverted ones and converted to the context's page, where their regions can be compared.
 */
#include "Comparison/Pictures/DoubtfulPictures.h"

#include "FoundLayout/FoundLayoutConverter.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

#include <cmath>

namespace Velmora {

namespace {

Vtl::CArray<Vtl::CPtr<CFoundPictureBlock>> getPictures(const CDocumentModelInstance& instance)
{
    return CollectFoundBlocks<CFoundPictureBlock>(instance);
}

// One of the instances that make up a reading.
struct CPartOfReading {
    const CDocumentModelInstance* Instance;
    bool IsInverted; // against the page: it reads light print, on a copy where that is dark
};

using CPartsOfReading = Vtl::CArray<CPartOfReading>;

// The instance itself and, depth first, all that it is made of.
CPartsOfReading collectParts(const CDocumentModelInstance& instance, bool isInsideInverted = false)
{
    // Two inversions cancel out: an inverted instance inside an inverted one is marked false
    // again, as it reads the print as it stands on the page.
    const bool isInverted = isInsideInverted != (instance.GetKind() == DMK_InvertedModel);
    CPartsOfReading collected{{&instance, isInverted}};
    for (const CDocumentModelInstance* part : GetParts(instance))
        collected.AppendArray(collectParts(*part, isInverted));
    return collected;
}

// Those that lie wholly in the region of the instance's page, as regions of the context's page.
void collectPicturesInRegion(const CDocumentModelContext& context, const CDocumentModelInstance& instance,
    const Image::IRegion& region, Vtl::CArray<CRegionPtr>& pictures)
{
    for (const CFoundPictureBlock* picture : getPictures(instance)) {
        // The test comes before the conversion because the region is in the coordinates of the
        // instance's own page, not in those of the context's page.
        if (!picture->IsScreenshot && region.Contains(picture->GetRegion()))
            pictures.Add(CFoundLayoutConverter::ConvertRegionBetween(
                picture->GetRegion(), *instance.GetEnvironment(), *context.PageObjects));
    }
}

// What was read as it stands on the page, each picture by the instance that found it.
Vtl::CArray<CRegionPtr> collectNormalPictures(const CDocumentModelContext& context, const CPartsOfReading& reading)
{
    Vtl::CArray<CRegionPtr> pictures;
    for (const auto& [instance, isInverted] : reading) {
        if (isInverted)
            continue;
        // The areas of the parts are cut out so that a picture found by a part isn't taken from
        // its parent once more. This goes for inverted parts too, although they are skipped
        // themselves. The region is cloned because Subtract changes it in place.
        const CRegionPtr own = instance->GetRegion()->Clone();
        for (const CDocumentModelInstance* part : GetParts(*instance))
            own->Subtract(*CFoundLayoutConverter::ConvertRegionBetween(
                *part->GetRegion(), *part->GetEnvironment(), *instance->GetEnvironment()));
        collectPicturesInRegion(context, *instance, *own, pictures);
    }
    return pictures;
}

// Zones of light print that turned out to be nothing but a picture.
Vtl::CArray<CRegionPtr> collectInvertedPictures(const CDocumentModelContext& context, const CPartsOfReading& reading)
{
    Vtl::CArray<CRegionPtr> pictures;
    for (const auto& [instance, isInverted] : reading) {
        // A single block means that there is nothing beside it in the zone; if that block is no
        // picture, nothing gets added.
        if (instance->GetKind() == DMK_InvertedModel && instance->GetFoundLayout()->GetBlocks().Size() == 1)
            collectPicturesInRegion(context, *instance, *instance->GetRegion(), pictures);
    }
    if (!pictures.empty()) {
        const Vtl::CArray<CRegionPtr> normal = collectNormalPictures(context, reading);
        // A picture that the same reading has also found without inversion isn't held against it.
        // Equality is exact here: a region that differs by a few pixels stays in the list.
        std::erase_if(pictures, [&](const auto& picture) {
            return std::ranges::any_of(normal, [&](const auto& other) { return picture->IsEqualTo(*other); });
        });
    }
    return pictures;
}

}

// The base class sets params before the members are built, so the classifier can already take the
// page objects from it.
CDocumentModelInstancesComparatorByPictureClassifier::CDocumentModelInstancesComparatorByPictureClassifier(
    const CDocumentModelContext& context, TPictureEvidence evidence)
    : CInstancesComparatorBase(context), evidence(evidence), classifier(*params.PageObjects)
{
}

int CDocumentModelInstancesComparatorByPictureClassifier::Compare(const CDocumentModelInstancesPair& pair) const
{
    // Swapping the two instances only flips the sign. A side gets points only if the opposite one
    // contains an empty page.
    return scoreAgainstEmptyPage(pair.First, pair.Second) - scoreAgainstEmptyPage(pair.Second, pair.First);
}

int CDocumentModelInstancesComparatorByPictureClassifier::scoreAgainstEmptyPage(
    const CDocumentModelInstance& instance, const CDocumentModelInstance& empty) const
{
    if (FindModelInstance(empty, DMK_EmptyPageModel) == nullptr)
        return 0;
    const CRegionPtr common = CreateEmptyRegion(); // what both take for pictures
    for (const CFoundPictureBlock* picture : getPictures(empty))
        common->UniteWith(picture->GetRegion());

    double sure = 0, doubtful = 0; // in pixels
    for (const CFoundPictureBlock* picture : getPictures(instance)) {
        constexpr int sparseness = 12; // so many pixels for a black one
        const Image::IRegion& region = picture->GetRegion();
        // Only what goes beyond the common pictures counts, so a picture that the empty page has
        // as well adds nothing and costs no classification.
        const long long area = region.GetArea() - region.GetAreaInRegion(*common);
        if (area == 0)
            continue;
        const long long ink = ImageWrapper::CountBlackPixelsInRegion(
            *params.PageObjects->GetContent()->ExtendedImage->GetImage(), region);
        // More than one black pixel in 12 settles the matter without the classifier: 11000 black
        // ones in 120000 are enough, since 12 * 11000 = 132000. Ink is counted in the whole
        // picture, even if a part of it is common to both.
        const double probability =
            sparseness * ink > region.GetArea()
                ? 1
                : classifier.EstimatePictureProbability(region, TPictureQuestion::IsDescriptive).ToDouble();
        sure += probability * static_cast<double>(area);
        doubtful += (1 - probability) * static_cast<double>(area);
    }
    // The root turns an area into something like a side length, so that large pictures don't
    // outweigh everything else. A sure picture of 400 by 400 gives 400 / 4 = 100 points. At a
    // probability of 0.75 its doubtful 40000 pixels give -50 as evidence against.
    return evidence == TPictureEvidence::For ? Vtl::Round(std::sqrt(sure) / 4) : -Vtl::Round(std::sqrt(doubtful) / 4);
}

int PenalizeElongatedPictures(
    const CDocumentModelContext&, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr int usualElongation = 5, strangeElongation = 20, maxPenalty = 10;
    if (FindModelInstance(other, DMK_EmptyPageModel) == nullptr)
        return 0;
    CQuality quality = CQuality::BestQuality;
    for (const CFoundPictureBlock* picture : getPictures(judged)) {
        // The shorter side is taken as the width, whichever way the picture lies. For a width of
        // 100 the ramp runs from a length of 500 to one of 2000. Qualities are multiplied, so
        // several long pictures add to the doubt.
        const auto [width, length] = std::minmax({picture->GetRect().Width(), picture->GetRect().Height()});
        if (picture->DocumentImages.IsEmpty())
            quality = quality * CalculateDescendingQuality(length, usualElongation * width, strangeElongation * width);
    }
    return InterpolateByQuality(0, maxPenalty, !quality);
}

int PenalizeGapsInPictures(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr int maxPenalty = 25;
    const int resolution = context.PageObjects->GetContent()->GetResolution();
    const CFoundBlocks blocks = other.GetFoundLayout()->GetBlocks();
    CQuality quality = CQuality::BestQuality;
    for (const CFoundPictureBlock* picture : getPictures(judged)) {
        // Screenshots, framed pictures, those with document images and those of irregular shape
        // are exempt from the check for gaps.
        const bool isJudged = !picture->IsScreenshot && !picture->IsFramed && picture->DocumentImages.IsEmpty() &&
                              picture->GetRegion().IsRectangle();
        if (isJudged)
            quality = quality * RateGapBetweenBlocks(picture->GetRect(), blocks, resolution);
    }
    return InterpolateByQuality(0, maxPenalty, !quality);
}

int PenalizeInvertedParts(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr int maxPenalty = 25;
    const Vtl::CArray<CRegionPtr> invertedPictures = collectInvertedPictures(context, collectParts(judged));
    if (invertedPictures.empty())
        return 0;
    const Vtl::CArray<CRegionPtr> normalPictures = collectNormalPictures(context, collectParts(other));
    int penalty = 0;
    for (const CRegionPtr& part : invertedPictures) {
        for (const CRegionPtr& picture : normalPictures) {
            // Both lists are in the coordinates of the context's page. A part of 20000 pixels in a
            // picture of 100000 costs 25 * 20000 / 100000 = 5, and one that fills the picture
            // costs 25. The sum over several parts has no upper limit.
            if (picture->Contains(*part))
                penalty += static_cast<int>(Vtl::RoundDiv(maxPenalty * part->GetArea(), picture->GetArea()));
        }
    }
    return penalty;
}

}
