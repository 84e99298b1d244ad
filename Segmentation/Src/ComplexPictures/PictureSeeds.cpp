/*
 * Finds the areas from which pictures are formed, and tells places of text from places of
 * pictures. Candidates come from large ink and from dense specks; they are cut to the context's
 * region, split into connected parts, rid of page edges and text, and sorted by size. The text
 * test weighs the words in a place against its free area and turns to the picture classifier when
 * a region stays in doubt. Callers elsewhere can put the same test to a rectangle or a region.
 */
#include "ComplexPictures/PictureSeeds.h"

#include "Pictures/ComplexPictureSeeds.h"
#include "Pictures/GradientComponentsBuilder.h"
#include "Pictures/PictureClassifier.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

class CSeedsFinder {
public:
    // Holds references into the context, so a finder must not outlive it.
    explicit CSeedsFinder(const CDocumentModelContext& context)
        : context(context),
          region(*context.GetRegion()),
          rect(context.GetRect()),
          content(*context.PageObjects->GetContent())
    {
    }

    Vtl::CArray<CRegionPtr> Find() const;

private:
    void addHalftones(Vtl::CArray<CRegionPtr>& seeds) const;
    bool isPageEdge(const Image::IRegion& seed) const;
    bool isNearBorder(const CSRect& place) const;
    bool isBorderStrip(const CSRect& place) const;
    int toPixels(int points) const { return PointsToPixels(points, content.GetResolution()); }

    const CDocumentModelContext& context;
    const Image::IRegion& region;
    const CSRect& rect;
    const CPageContent& content;
};

Vtl::CArray<CRegionPtr> CSeedsFinder::Find() const
{
    Vtl::CArray<CRegionPtr> areas = CreateComplexPictureSeedRegions({content, region});
    addHalftones(areas);

    Vtl::CArray<CRegionPtr> seeds;
    // Cutting an area to the region can break it up, so the parts are taken afterwards, and the
    // filters below judge each part by itself.
    for (const CRegionPtr& area : areas)
        seeds.AppendArray(GetRegionParts(*GetIntersection(*area, region)));
    std::erase_if(seeds, [this](const CRegionPtr& seed) { return isPageEdge(*seed) || IsTextPlace(context, *seed); });
    // Stable, so that seeds of equal area keep the order in which they were found.
    std::ranges::stable_sort(seeds, std::greater(), [](const CRegionPtr& seed) { return seed->GetArea(); });
    return seeds;
}

// Where specks are dense, with the white between them. Too many of them are noise all over the page.
void CSeedsFinder::addHalftones(Vtl::CArray<CRegionPtr>& seeds) const
{
    constexpr int maxSpecksCount = 8192;
    const int maxSpeckSide = toPixels(2), maxGap = toPixels(4), maxSmallSide = toPixels(32);
    const auto getLargerSide = [](const CSRect& place) { return std::max(place.Width(), place.Height()); };

    Vtl::CArray<CPictureFragment> specks;
    for (const CRasterComponent* component : CollectObjectsInRect(*content.NonTextComponents, rect)) {
        // Larger components are left out here.
        if (getLargerSide(component->GetRect()) < maxSpeckSide)
            specks.Add(CPictureFragment(component->GetRect()));
    }
    // Gives up on halftones altogether rather than working with a part of the specks; the seeds
    // found before stay.
    if (specks.Size() > maxSpecksCount)
        return;
    for (const CPictureFragment& halftone : CGradientComponentsBuilder(content, maxSpeckSide, maxGap).Build(specks)) {
        if (getLargerSide(halftone.GetRect()) <= maxSmallSide)
            continue;
        const CRegionPtr area = CreateRegionFromSRects(halftone.Specks);
        // Growing and then shrinking by the same amount closes narrow gaps and leaves the outline
        // about where it was. At 144 dpi the gap is 8, so each speck grows by 4, and two that
        // stand 6 apart merge.
        area->Inflate(maxGap / 2, maxGap / 2);
        area->Inflate(-(maxGap / 2), -(maxGap / 2));
        for (const CRegionPtr& part : GetRegionParts(*area)) {
            // Measured again, because a group that is large as a whole may still consist of small
            // separate pieces.
            if (getLargerSide(GetRegionRect(*part)) > maxSmallSide)
                seeds.Add(part);
        }
    }
}

// The dark edge that a scan may have around its page.
bool CSeedsFinder::isPageEdge(const Image::IRegion& seed) const
{
    // Testing each rectangle of the seed, and not just the one around it, lets a frame along
    // several sides pass as an edge, while a picture that reaches from the border far into the
    // page fails.
    return isNearBorder(GetRegionRect(seed)) &&
           std::ranges::all_of(GetRegionSRects(seed), [this](const CSRect& part) { return isBorderStrip(part); });
}

bool CSeedsFinder::isNearBorder(const CSRect& place) const
{
    const int maxDistance = toPixels(12);
    const auto isSideNear = [&](TSide side) {
        return std::abs(GetSideCoordinate(place, side) - GetSideCoordinate(rect, side)) < maxDistance;
    };
    if (std::ranges::none_of(AllSides, isSideNear))
        return false;
    // A frame or an angle has a large rectangle that is no strip, but it comes near both a
    // vertical and a horizontal side. A large picture at a single side is turned down here.
    return isBorderStrip(place) ||
           ((isSideNear(S_Left) || isSideNear(S_Right)) && (isSideNear(S_Top) || isSideNear(S_Bottom)));
}

// Whether the far side, too, lies near the border.
bool CSeedsFinder::isBorderStrip(const CSRect& place) const
{
    const int maxWidth = toPixels(32);
    return std::ranges::any_of(AllSides, [&](TSide side) {
        // Compares the side away from the border with the border itself. At 144 dpi the limit is
        // 64: with the left border at 0, a part from 2 to 50 is a strip along it, one from 2 to
        // 300 is not.
        return std::abs(GetSideCoordinate(place, GetOppositeSide(side)) - GetSideCoordinate(rect, side)) < maxWidth;
    });
}

// The area is the region, if there is one, else the rectangle.
bool isTextPlace(const CDocumentModelContext& context, const CSRect& rect, const Image::IRegion* region)
{
    constexpr CQuality minSureQuality(384), minTextQuality(513), minDoubtfulQuality(256), minPictureQuality(512);
    constexpr int margin = 3;
    const CPageContent& content = *context.PageObjects->GetContent();
    const int unit = PointsToPixels(8, content.GetResolution());

    const Vtl::CArray<const CWordFragment*> words = CollectObjectsInRect(*content.WordFragments, rect);
    // The mean is no better than the best of them. Among drawings that spares the measuring of all their common areas.
    if (std::ranges::none_of(words, [&](const auto* word) { return word->TextQuality >= minDoubtfulQuality; }))
        return false;

    long long coveredArea = 0;
    Vtl::CArray<CQualityPerPiece> pieces;
    for (const CWordFragment* word : words) {
        const long long area = region != nullptr ? GetAreaInRegion(*word, *region) : GetAreaInRect(*word, rect);
        if (area <= 0)
            continue;
        // A single sure word that surrounds the whole place settles it, for instance when the
        // place is a piece of a large letter. The margin allows for outlines that differ by a few
        // pixels.
        if (word->TextQuality >= minSureQuality && Contains(Inflated(word->GetRect(), margin, margin), rect))
            return true;
        coveredArea += area;
        // A word tells the more the surer it is to be text, or none.
        const int size = static_cast<int>(area / unit);
        // Zero in the middle of the scale, full at both ends. An area of 3200 with a unit of 16
        // gives a size of 200: a quarter of the way up, |100 - 200| = 100; halfway, |200 - 200| =
        // 0, and the word is left out.
        const int weight = std::abs(InterpolateByQuality(0, 2 * size, word->TextQuality) - size);
        if (weight != 0)
            pieces.Add({word->TextQuality, weight});
    }
    // No word inside has anything to say, so the place is not held to be text.
    if (pieces.empty())
        return false;

    const long long wholeArea = region != nullptr ? region->GetArea() : GetArea(rect);
    // Words are credited with 7/4 of their area, for the white that belongs to text. Of 7000
    // pixels with 2000 covered, 3500 are free; with 4000 covered, none.
    const long long freeArea = std::max(wholeArea - 7 * coveredArea / 4, 0LL);
    // Free area speaks against text, at half the weight per pixel that a word can have. It counts
    // at least 1, so sure words never stand entirely unopposed.
    pieces.Add({CQuality::WorstQuality, std::max(static_cast<int>(freeArea / (2 * unit)), 1)});
    const CQuality quality = CQuality::CombineQualities(pieces);
    if (quality >= minTextQuality)
        return true;
    // The classifier is asked last, and just for a region whose words leave the mean between 256
    // and 512. A rectangle in that range is no text place.
    return region != nullptr && quality >= minDoubtfulQuality &&
           CPictureClassifier(*context.PageObjects)
                   .EstimatePictureProbability(*region, TPictureQuestion::IsPictureNotText) < minPictureQuality;
}

}

Vtl::CArray<CRegionPtr> FindPictureSeeds(const CDocumentModelContext& context)
{
    return CSeedsFinder(context).Find();
}

bool IsTextPlace(const CDocumentModelContext& context, const CSRect& rect)
{
    return isTextPlace(context, rect, nullptr);
}

bool IsTextPlace(const CDocumentModelContext& context, const Image::IRegion& region)
{
    return isTextPlace(context, GetRegionRect(region), &region);
}

}
